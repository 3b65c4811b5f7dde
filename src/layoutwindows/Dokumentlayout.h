#pragma once

#include "layouts/Dokumentlayout_Werte.h"
#include "layoutwindows/Schriftprobe.h"
#include "platform/forms/Window.h"
#include "shell/Dokumentart.h"

class QGridLayout;
class QTabBar;

/// How each kind of document looks on paper: its fonts, distances and lines, set on a small picture of the
/// printed page.
///
///     (new Dokumentlayout)->Einstellung(Beleg::Rechnung);   // returns when the window is closed
class Dokumentlayout : public Window {
    Q_OBJECT
public:
    Dokumentlayout();
    /// Opens with the tab of a kind of document, or with the first one when it has none.
    void Einstellung(Beleg Druckform);

private:
    void aufbauen();
    QWidget* Adressfeld();
    QWidget* Nummernfeld();
    QWidget* Hauptteil();
    void Abstandszeile(QGridLayout* seite, int index);
    void Textzeile(QGridLayout* seite, QWidget* inhalt, int index);

    Closing mayClose() override;
    /// Asks about entries that are not stored; false: the user stays with them.
    bool Karte_verlassen();
    void Karte_gewaehlt(int karte);
    void Laden(int karte);
    void Voreinstellung();
    void Uebernehmen();
    void Fenster_fuellen(const Dokumentlayout_Werte& werte);
    /// What the window shows; what the user left alone as it was loaded, to the twip.
    Dokumentlayout_Werte Werte() const;
    template<typename Layout, typename Feld>
    void Felder(Layout& werte, Feld feld) const;

    int Karte_ = 0; ///< whose layout is shown
    Dokumentlayout_Werte gespeichert_, gezeigt_;
    bool Voreinstellung_ = false; ///< is shown: to be stored whole

    QTabBar* TabStrip1;
    Schriftprobe *Lb_adresse, *LB_Ladresse, *Lb_adresse2, *LB_NFHeader, *LB_NFBez, *LB_NFWert, *Lb_Tabheader,
        *lb_tabvalue, *Lb_tabsummen;
    CheckBox *Chk_Ladresse, *Chk_NFBackground, *Chk_NFTableborder, *Chk_tabheaderBackground,
        *Chk_tabheaderTableborder;
    std::array<CheckBox*, 3> Chk_tabborder; ///< horizontal lines, vertical lines, frame
    ComboBox* cb_nummernfeld;
    std::array<NumberBox*, 6> Tx_Einzug;
    std::array<NumberBox*, 2> TX_Breite;
    std::array<NumberBox*, 4> tx_Abstand;
    NumberBox* tx_Zeilenabstand;
};
