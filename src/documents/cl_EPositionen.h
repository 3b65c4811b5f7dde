#pragma once

#include "documents/Positionsliste.h"

#include <optional>

/// The positions of a quotation, an order or an invoice: plain values with everything that the office does to
/// them. Windows show them and pass on what the user types.
///
///     cl_EPositionen& positionen = angebot.Positionen;
///     positionen.einfuegen(0, {.typ = Postyp::Position, .Nummer = "PU-100", .Menge = 2, .VK = 12'000});
///     positionen.Fertig();
///     positionen.Summe(&Position::VK)       24000
///
/// Only rows of type Position count in sums and get new prices.
class cl_EPositionen : public Positionsliste<Position> {
public:
    using Preis = qint64 Position::*; ///< which price of a position: &Position::Liste

    /// Adds positions of a stored document from row `stelle` on; no ids: all of them. `Basistabelle` is
    /// "Vorgang" or "Rechnung". With `Storno` they get negated quantities. How many came.
    int ZuLaden(int stelle, const QString& Basistabelle, qint64 Vorgang_id, const QList<qint64>& ids,
                bool mitLangtext, bool Storno);

    /// Before they are stored in `Tabelle`: where a colleague has deleted or merged the article meanwhile,
    /// the one that the stored row has got takes its place, or that with the same number. Returns the
    /// positions that have none any more.
    QStringList Artikel_abgleichen(const QString& Tabelle);

    /// Adds a row; an Error when its amounts don't fit into a document.
    void einfuegen(int stelle, const Position& zeile = {});
    /// Changes rows all or not at all: after an Error, also for amounts that don't fit, they are as before.
    ///
    ///     positionen.aendern([&] { positionen[0].Menge = menge; });
    void aendern(const std::function<void()>& aenderung);

    /// Numbers the rows and empties what titles do not have.
    void Fertig() override;

    /// What a row shows as its price: the selling price, or what an optional position costs more by list than
    /// the one that it replaces.
    qint64 Einzelpreis(int stelle) const;
    qint64 Gesamt(int stelle) const; ///< the same for the quantities of both

    /// A price times the quantity, over all positions or over those that are open to discounts.
    qint64 Summe(Preis preis, bool nur_Rabattfaehige = false) const;
    qint64 Summe_VKMin() const; ///< the lowest that they may be sold for; no window shows it today

    /// Prices the positions that are open to discounts in proportion to their list prices, so that all
    /// positions together cost `netto`. Hundredths that rounding leaves over go to positions with a whole
    /// quantity, the first ones first, as long as no price stands out. `mindestens`: they go to all, the
    /// largest quantity first, and what no price can take is above `netto`. False when there is nothing to
    /// spread it over, or the others cost more than that.
    bool Festpreis(qint64 netto, bool mindestens = false);
    /// Prices them at a percentage of `bezug`; at 100 every position returns to it.
    void PosRabatt(Preis bezug, double prozent);
    /// The percentage of their list prices that more than half of those open to discounts cost: one of these,
    /// or another one that two articles at least have in common; a single one may as well have a price of its
    /// own. A free position at its list price says nothing about that: it costs what was typed.
    std::optional<double> Rabattstufe(QList<double> stufen) const;
    /// Prices them at a percentage of what they cost. Those without a purchase price keep theirs.
    void Kosten_aufschlagen(double prozent);

private:
    Position Ersetzte(int stelle) const; ///< the one above an optional position, below the same title
    void Rest_verteilen(qint64 rest);
    void Aufrunden(qint64 netto);
    void pruefen(const Position& weitere = {}) const;
};
