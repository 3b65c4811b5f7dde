#pragma once

#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"
#include "shell/Einstellungen.h"

class Blattskizze;
class FRM_Firmendaten;
class QTabWidget;

/// The page layouts on which documents are printed, with their printers, margins and letterhead, and the
/// company's data.
///
///     (new V_Blattlayout)->openModal();
class V_Blattlayout : public Window {
    Q_OBJECT
public:
    V_Blattlayout();

protected:
    Closing mayClose() override;

private:
    void aufbauen();
    QWidget* Seitenformat();
    QWidget* Briefpapierzeile();

    void Laden(int layout);
    Drucklayout Eingaben() const;
    void speichern();
    bool Layout_verlassen();
    bool Firmendaten_verlassen();
    void Layout_wechseln(int layout);
    void Seite_wechseln(int seite);

    void Briefpapier_zeigen(const QString& datei);
    void Briefpapier_waehlen();
    void Briefpapier_bearbeiten();

    QTabWidget* TabStrip1;
    FRM_Firmendaten* Firmendaten;
    Blattskizze* Skizze;
    ComboBox *Cb_drucker, *cb_druckerliste;
    Label* Lb_druckername;
    NumberBox* tx_Kopien;
    QWidget* Briefpapierfelder; ///< for the standard layout only
    TextBox* tx_FormlayoutFile;

    int layout_ = 0;     ///< the entry of Cb_drucker that is shown
    Drucklayout bisher_; ///< as stored
};
