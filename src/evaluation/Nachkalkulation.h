#pragma once

#include "documents/Position.h"
#include "planning/Planung.h"

/// What an order or a part of it brings in and what it costs: whole hundredths, without tax.
struct Ertrag {
    qint64 Liste = 0, VK = 0; ///< by list prices; as it was sold
    qint64 Material = 0, Arbeitszeit = 0;

    qint64 Rohgewinn_Material() const { return VK - Material; }
    qint64 Rohgewinn() const { return Rohgewinn_Material() - Arbeitszeit; }
};

/// The post-calculation of an order. Its values may be changed, to see what would become of the profit; only
/// purchase prices can be stored.
///
///     Nachkalkulation auftrag(17);
///     auftrag.Arbeitszeiten[0].Stunden = 8;
///     auftrag.rechnen();
///     auftrag.gesamt().Rohgewinn()
class Nachkalkulation {
public:
    struct Arbeitszeit {
        QString Signatur, Mitarbeiter;
        double Stunden = 0;
        qint64 Satz = 0; ///< for one hour
        qint64 Kosten() const { return Zeilenbetrag(Satz, Stunden); }
    };
    /// An article of the order with its whole quantity. Each free position is one of its own.
    struct Material {
        int Zeile; ///< where it first stands in the bill of materials
        double Menge;
    };

    explicit Nachkalkulation(qint64 Vorgang_id);

    QList<Position> Positionen; ///< with the discount on the whole order as last one
    Stueckliste Teile;          ///< none before the order is planned
    QList<Arbeitszeit> Arbeitszeiten;
    /// After each change of these. An Error when an amount is larger than any may be.
    void rechnen();

    const QList<Material>& Materialliste() const { return material_; } ///< by number
    qint64 Kosten(const Material& material) const;
    qint64 Kosten(int teil) const { return teilekosten_[teil]; } ///< with all that it consists of
    const Ertrag& gesamt() const { return gesamt_; }
    /// The positions that are open to discounts, less the material of the whole order.
    const Ertrag& rabattfaehig() const { return rabattfaehig_; }
    /// The others, less the hours.
    const Ertrag& nicht_rabattfaehig() const { return nicht_rabattfaehig_; }

    /// Articles of which something else is planned than the order sells, a line each: the material does not
    /// fit then. What the planner has added by himself is no difference.
    QStringList andere_Mengen() const;

    void EK_aktualisieren(); ///< to what the articles cost now
    /// Stores the purchase prices in the planning. An Error when a colleague has changed one of them: his
    /// price is here then, beside the other new ones.
    void EK_speichern();
    bool hat_neue_Preise() const { return !neue_Preise().isEmpty(); } ///< to be stored

private:
    QMap<qint64, qint64> neue_Preise() const; ///< by the rows' ids

    Planung planung_; ///< as it is stored
    QList<Material> material_;
    QList<qint64> teilekosten_;
    Ertrag gesamt_, rabattfaehig_, nicht_rabattfaehig_;
};
