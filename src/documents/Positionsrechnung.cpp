#include "documents/Positionsrechnung.h"

#include "platform/text/Numbers.h"

#include <cmath>

Betrag Summe(const QList<Positionswert>& positionen) {
    Betrag summe;
    for (const Positionswert& position : positionen)
        summe += position.Gesamt();
    return summe;
}

/// A hundredth more on the price changes the total by the quantity, so only whole quantities up to `rest` can
/// take of it.
static void Rest_verteilen(QList<Positionswert>& positionen, qint64 rest) {
    struct Empfaenger {
        Positionswert* position;
        qint64 menge;
    };
    QList<Empfaenger> empfaenger;
    for (Positionswert& position : positionen)
        if (position.Rabatt && position.Menge != 0 && position.Menge == std::rint(position.Menge)
            && std::abs(position.Menge) <= double(std::abs(rest)))
            empfaenger << Empfaenger{&position, qint64(position.Menge)};

    while (rest != 0 && !empfaenger.isEmpty()) {
        QList<Empfaenger> weitere;
        for (const Empfaenger& e : std::as_const(empfaenger)) {
            if (std::abs(e.menge) > std::abs(rest))
                continue;
            const int richtung = (e.menge > 0) == (rest > 0) ? 1 : -1;
            e.position->Preis += richtung;
            rest -= richtung * e.menge;
            weitere << e;
        }
        empfaenger = weitere;
    }
}

bool Festpreis_verteilen(QList<Positionswert>& positionen, Betrag netto) {
    Betrag bezug, rest = netto;
    for (const Positionswert& position : std::as_const(positionen)) {
        if (position.Rabatt)
            bezug += Betrag::Zeile(position.Bezug, position.Menge);
        else
            rest -= position.Gesamt();
    }
    if (bezug == Betrag())
        return false;
    for (Positionswert& position : positionen)
        if (position.Rabatt)
            position.Preis = rest.Anteil(position.Bezug, bezug);
    Rest_verteilen(positionen, (netto - Summe(positionen)).Hundertstel());
    return true;
}

qint64 Rabattpreis(qint64 bezug, double prozent) {
    return Betrag::Zeile(bezug, prozent).Anteil(1, 100);
}

void Rabatt_anwenden(QList<Positionswert>& positionen, double prozent) {
    for (Positionswert& position : positionen)
        if (position.Rabatt || prozent == 100)
            position.Preis = Rabattpreis(position.Bezug, prozent);
}
