#pragma once

#include <QtGlobal>

#include <compare>

/// Money that stays exact while prices are multiplied and summed: whole hundredths with six more decimals.
/// Prices themselves are whole hundredths (qint64), as they are stored.
///
///     Betrag summe = Betrag::Zeile(333, 2.5);     3,33 for 2.5 pieces: 8,325
///     summe += Betrag::Hundertstel(100);
///     summe.Hundertstel()                         932: halves to even, what the database holds
///     summe.Wert()                                9.325: for cells and labels
///
/// An Error when a sum leaves the range of 92 thousand million.
class Betrag {
public:
    constexpr Betrag() = default;
    static Betrag Hundertstel(qint64 hundertstel);
    static Betrag Wert(double wert);
    /// A position's total. Quantities count with six decimals.
    static Betrag Zeile(qint64 preis, double menge);

    qint64 Hundertstel() const;
    double Wert() const;

    Betrag operator+(Betrag anderer) const;
    Betrag operator-(Betrag anderer) const;
    Betrag& operator+=(Betrag anderer) { return *this = *this + anderer; }
    Betrag& operator-=(Betrag anderer) { return *this = *this - anderer; }
    auto operator<=>(const Betrag&) const = default;

    Betrag mal(qint64 zaehler, qint64 nenner) const;
    /// The same in whole hundredths, rounded once: Anteil(19, 100) is 19 percent.
    qint64 Anteil(qint64 zaehler, qint64 nenner) const { return Anteil(zaehler, Hundertstel(nenner)); }
    /// What falls to a part of so many hundredths when this is spread over `ganzes`.
    qint64 Anteil(qint64 teil, Betrag ganzes) const;

private:
    explicit constexpr Betrag(qint64 teile) : Teile_(teile) {}
    qint64 Teile_ = 0;
};
