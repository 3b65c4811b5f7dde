#pragma once

#include "database/cl_Datenbank.h"
#include "planning/Planung.h"
#include "shell/Modulfenster.h"

#include <QTimer>

class Frm_druck;
class Grid;
class Lieferansicht;
class Materialliste;
class Planungsquellen;
class Stuecklistenansicht;
class cl_fgAllgemein;

/// Plans orders: takes them apart into a bill of materials, which the user changes, books what is delivered,
/// and orders from the suppliers.
class ast_Stueckliste : public Modulfenster {
    Q_OBJECT
public:
    ast_Stueckliste();
    ~ast_Stueckliste() override;

    qint64 Vorgang_Id() const { return planung_ ? planung_->Vorgang_id() : 0; } ///< the open order, or 0

protected:
    Closing mayClose() override { return verlassen() ? Closing::Close : Closing::Stay; }

private:
    enum Ansicht { Vorgaenge, Stueckliste, Lieferungen, Material };
    void aufbauen();
    void verbinden();

    /// False when the user keeps quantities that are not booked.
    bool verlassen();
    void waehlen(Ansicht ansicht);
    void zeigen(Ansicht ansicht, qint64 Vorgang_id = 0); ///< of this order; none for the list of orders
    void Ansicht_freigeben();
    void Befehle_anbieten();

    void Auftraege_listen(const TreeNode& node);
    void oeffnen(qint64 Vorgang_id, Ansicht ansicht);
    bool uebernehmen(qint64 Vorgang_id); ///< false when the user does not want to

    void Lieferung_zeigen(int Liefer_id);
    void Lieferungen_anbieten(int gewaehlte);
    void Lieferungen_aendern(const std::function<int()>& aenderung);
    void Lieferdatum_auffrischen();
    void liefern();
    void entfernen();
    void Lieferant_zeigen();
    void bestellen();
    void Druckausgabe_waehlen();

    const Datenbankzugang datenbank_;
    std::unique_ptr<Planung> planung_;
    Ansicht ansicht_ = Vorgaenge;
    TreeNode knoten_; ///< whose orders are listed

    std::array<PictureButton*, 4> cmd1;
    std::array<PictureButton*, 5> cmd3;
    Label* lb_Auftrag;
    QWidget* eingaben_;
    QList<QWidget*> fuer_Stueckliste_, fuer_Lieferungen_, fuer_Ausstehendes_, fuer_Material_;
    NumberBox *tx_Menge, *tx_Liefermenge;
    ComboBox *cb_Lieferung, *cb_Lieferant;
    DateBox* DTPicker1;
    Grid* fgrid;
    Planungsquellen* quellen_;
    FloatingPanel* Pic_rand;
    ::Frm_druck* Frm_druck_;
    bool Liefermenge_getippt_ = false;
    QDateTime Datum_vom_; ///< the day on which the delivery date was typed
    QTimer Uhr_;          ///< the window may stay open overnight

    // What fgrid shows: one of these
    std::unique_ptr<cl_fgAllgemein> Auftraege_;
    std::unique_ptr<Stuecklistenansicht> Stueckliste_;
    std::unique_ptr<Lieferansicht> Lieferung_;
    std::unique_ptr<Materialliste> Material_;
};
