#pragma once

#include "database/cl_Datenbank.h"
#include "evaluation/cTabelle.h"
#include "shell/Modulfenster.h"

class Ertragsrahmen;
class QStackedWidget;
class QTabBar;
class cl_fgAllgemein;

/// The post-calculation: the user picks a planned order and sees what it brings in and what its material and
/// hours cost. He tries other prices and hours, and stores new purchase prices in the order's planning.
class F_Kalkulation : public Modulfenster {
    Q_OBJECT
public:
    F_Kalkulation();
    ~F_Kalkulation() override;

protected:
    Closing mayClose() override;

private:
    enum Ansicht { Vorgaenge = 1, Kalkulation };      ///< indexes of cmd1
    enum Blattart { Auftrag, Material, Teile, Zeit }; ///< of cmd4
    void aufbauen();
    QWidget* Arbeitsblaetter();
    QWidget* Summenfeld();

    void zeigen(Ansicht ansicht);
    void Auftragsliste_laden(const TreeNode& node);
    void Auftrag_waehlen(); ///< the current one of the list
    void Auftrag_laden();
    bool verlassen(); ///< false when the user wants to keep what he has typed
    void Blatt_waehlen(Blattart art);
    void Anzeigen_Summen();
    void Preise_aendern(void (Nachkalkulation::*aenderung)());

    const Datenbankzugang datenbank_;
    PictureButton *cmd1[3]{}, *cmd4[4]{}, *cmd5_EK_aktual, *cmd5_Speichern;
    NumberBox* tx_VNummer;
    Label* lb_Auftrag;
    Grid *fgrid, *VSFlexGrid[4]{};
    QStackedWidget* blaetter_;
    QTabBar* TabStrip1;
    Ertragsrahmen *Frm_Gesamt, *Frm_gesamt1, *Frm_gesamt2;

    qint64 gewaehlt_ = 0; ///< the order of the list that the number means; 0: it was typed
    std::unique_ptr<cl_fgAllgemein> T_fgrid;
    std::unique_ptr<Nachkalkulation> kalkulation_;
    bool EK_getippt_ = false;     ///< and not stored since
    bool andere_getippt_ = false; ///< prices, quantities and hours to try with, which "Speichern" leaves out
    std::unique_ptr<cTabelle> T[4]; ///< which it outlives
};
