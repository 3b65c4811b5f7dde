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
    int gezeigt_ = -1; ///< which section the table shows

    PictureButton *cmd1, *cmd2, *cmd3; ///< Speichern, Rückgängig, Einfügen
    PictureButton* cmd4;               ///< keeps the explanation of the current key in view
    Grid* VSFlexGrid1;
    FloatingPanel* einfuegefenster_;
    QWidget *FRM_Hilfe, *frm_einfuegen;
    Label* txHelp;
    ComboBox* Combo1;
};
