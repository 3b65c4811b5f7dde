#pragma once

#include "documents/Cl_Vorgang.h"

/// What positions bring, by list and to buy.
struct Preissummen {
    qint64 VK = 0, EK = 0, Liste = 0;
    bool operator==(const Preissummen&) const = default;
};

/// The sums of a document after its discount. Material are the positions that are open to discounts; a
/// discount comes off them.
///
///     const Kalkulation summen = Kalkulation::von(angebot);
///     Aufschlag(summen.Gesamt.VK, summen.Gesamt.EK)       25: a quarter more than it costs
struct Kalkulation {
    Preissummen Gesamt, Material;
    Preissummen Arbeitsleistung() const;

    static Kalkulation von(const Cl_Vorgang& vorgang);
    bool operator==(const Kalkulation&) const = default;
};

/// How far a price lies above another one, in percent of that; 0 when there is none.
double Aufschlag(qint64 preis, qint64 bezug);

/// What a document contains of an article of the level "Arbeitszeit".
struct Arbeitszeit {
    double Anzahl;
    QString Einheit, Matchcode, Kurztext;
};
/// All such articles, with what the positions' articles need of them, at whatever depth. Optional positions
/// do not count.
QList<Arbeitszeit> Arbeitszeiten(const cl_EPositionen& positionen);
