#pragma once

#include "platform/files/IniFile.h"
#include "platform/grid/Grid.h"
#include "shell/Modulfenster.h"

/// Edits the settings file: its sections in the tree, the keys and values of one of them in the table.
/// Passwords show as dots. The program's help file explains the keys and knows those that may be added.
class frm_ini2 : public Modulfenster, private GridListener {
    Q_OBJECT
public:
    frm_ini2();

protected:
    Closing mayClose() override;

private:
    void aufbauen();

    void Laden();
    void Zeilen_in_den_Baum(int abschnitt);
    void Anzeigen_Abschnitt(int abschnitt);
    QString& Zeile(int row);

    void beforeEdit(GridEdit& edit) override;
    void validate(GridEdit& edit) override;
    void Loeschen();
    void geaendert();

    void Hilfe_zeigen(const QString& schluessel);
    void Einfuegeliste_zeigen();
    void Einfuegen();

    void Speichern();
    void Rueckgaengig();

    IniFile datei_, hilfe_;
    IniFile geladen_;  ///< datei_ as it was when it was last the same as the file
    int gezeigt_ = -1; ///< which section the table shows

    PictureButton *cmd_Speichern, *cmd_Rueckgaengig, *cmd_Einfuegen;
    PictureButton* cmd_Hilfe; ///< keeps the explanation of the current key in view
    Grid* Tabelle;
    FloatingPanel* einfuegefenster_;
    QWidget *FRM_Hilfe, *frm_einfuegen;
    Label* txHelp;
    ComboBox* cb_Schluessel;
};
