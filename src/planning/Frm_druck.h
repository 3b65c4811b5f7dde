#pragma once

#include "parts/Planungslisten.h"
#include "planning/Planung.h"
#include "printwindow/Druckrahmen.h"

class CheckBox;
class TickList;

/// Asks which lists of a planned order to print: articles, bill of materials, delivery notes, packing lists
/// and suppliers' orders.
///
///     Frm_druck_->Laden(planung);
///     on(Frm_druck_, &Frm_druck::gewaehlt, this, [this](bool vorschau) { Frm_druck_->Drucken(vorschau); });
class Frm_druck : public Druckrahmen {
    Q_OBJECT
public:
    explicit Frm_druck(QWidget* parent = nullptr);

    /// What can be printed of a planning; call it again when that has changed.
    /// `gezeigte`: the delivery in view, 0 for what is outstanding, -1 for none.
    void Laden(const Planung& planung, int gezeigte);
    /// What is ticked. False when there is still something to choose.
    bool Drucken(bool vorschau);
    bool Lieferung_gewaehlt() const; ///< a delivery note or a packing list is ticked

private:
    struct Angebot {
        CheckBox* gewaehlt;
        Planungsliste Liste;
        CheckBox* mit_Null = nullptr;
        TickList* Auswahl = nullptr;
        bool mitLieferanten = false;
    };
    QList<int> gewaehlte(const Angebot& angebot) const;
    QList<Ausgabe> Auftraege() const;

    QList<Angebot> angebote_;
    qint64 Vorgang_id_ = 0;
    int gezeigte_ = -1;
};

/// The deliveries of a planning as the user chooses them: "ausstehend", "L1 - 05.04.2024", each with its
/// Liefer_id.
QList<std::pair<int, QString>> Lieferungsnamen(const Planung& planung);
