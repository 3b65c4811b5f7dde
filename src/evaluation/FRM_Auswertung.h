#pragma once

#include "database/cl_Datenbank.h"
#include "evaluation/Auswertung.h"
#include "shell/Modulfenster.h"

#include <array>

class Artikelauswahl;
class Excelrahmen;
class Grid;
class Listendruck;
class QGroupBox;
class Wahlfilter;
class cl_flexgrid;

/// The window of the evaluations: which articles were sold, who sold what, what the material of orders cost.
/// Each of the three modes has its tree; the node that the user looks at is evaluated.
class FRM_Auswertung : public Modulfenster {
    Q_OBJECT
public:
    FRM_Auswertung();
    ~FRM_Auswertung() override;

private:
    enum Art { Verkauf = 1, Umsatz, Einkauf }; ///< indexes of CMD_Tree
    void aufbauen();
    QWidget* Filterzeile();
    QWidget* Ergebnis();

    void waehlen(Art art);
    void Knoten_waehlen(const TreeNode& node);
    void auswerten();
    void erneut_auswerten(); ///< once there is something to renew
    Auswertungsfilter Filter() const;
    Auswertung Auswertung_zum_Knoten(const Auswertungsfilter& filter, QString& titel) const;
    void auffrischen(); ///< the last lists: they may have stood there for long, also since another mode
    void Drucken(bool liste, bool Zusammenfassung, bool vorschau);

    const Datenbankzugang datenbank_;
    Artikelauswahl* tree_left;
    std::array<PictureButton*, 4> CMD_Tree{}, cmd2{}; ///< mode; by which date
    PictureButton *cmd1_Excel, *cmd1_Drucken;
    DateBox* DTPicker1[2];
    Wahlfilter *Frm_Kunde, *Frm_Lieferant, *Frm_Vorgangsart;
    Label* hinweis_; ///< while there is no Frm_tabelle
    QGroupBox* Frm_tabelle;
    Grid *fgrid, *fgrid2, *fgrid_summe;
    FloatingPanel* Pic_rand;
    Excelrahmen* Frm_excel_;
    Listendruck* Frm_druck_;

    Art art_ = Umsatz;
    TreeNode knoten_; ///< evaluated last; none since the mode was chosen
    std::optional<Artikelknoten> artikel_;
    std::unique_ptr<cl_flexgrid> Liste_, Zusammenfassung_, Summen_;
    QList<QPointer<Window>> vorschau_;
};
