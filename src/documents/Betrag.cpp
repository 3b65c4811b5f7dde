#include "documents/Betrag.h"

#include "platform/text/Error.h"
#include "platform/text/Numbers.h"

__extension__ using Breit = __int128;
static constexpr qint64 Teile = 1'000'000; // of a hundredth

static qint64 eng(Breit wert) {
    if (wert > std::numeric_limits<qint64>::max() || wert < std::numeric_limits<qint64>::min())
        throw Error("Der Betrag ist zu groß.");
    return qint64(wert);
}

/// Halves to even.
static qint64 durch(Breit zaehler, Breit nenner) {
    if (nenner < 0) {
        zaehler = -zaehler;
        nenner = -nenner;
    }
    const Breit ganz = zaehler / nenner, rest = zaehler % nenner, doppelt = rest < 0 ? -2 * rest : 2 * rest;
    const bool weiter = doppelt > nenner || (doppelt == nenner && ganz % 2 != 0);
    return eng(weiter ? ganz + (rest < 0 ? -1 : 1) : ganz);
}

Betrag Betrag::Hundertstel(qint64 hundertstel) {
    return Betrag(eng(Breit(hundertstel) * Teile));
}

Betrag Betrag::Wert(double wert) {
    return Betrag(text::toWhole(wert * 100 * Teile));
}

Betrag Betrag::Zeile(qint64 preis, double menge) {
    return Betrag(eng(Breit(preis) * text::toWhole(menge * Teile)));
}

qint64 Betrag::Hundertstel() const {
    return durch(Teile_, Teile);
}

double Betrag::Wert() const {
    return double(Teile_) / (100 * Teile);
}

Betrag Betrag::operator+(Betrag anderer) const {
    return Betrag(eng(Breit(Teile_) + anderer.Teile_));
}

Betrag Betrag::operator-(Betrag anderer) const {
    return Betrag(eng(Breit(Teile_) - anderer.Teile_));
}

Betrag Betrag::mal(qint64 zaehler, qint64 nenner) const {
    return Betrag(durch(Breit(Teile_) * zaehler, nenner));
}

qint64 Betrag::Anteil(qint64 teil, Betrag ganzes) const {
    return durch(Breit(teil) * Teile_, ganzes.Teile_);
}
