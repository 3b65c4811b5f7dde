#include "shell/Betrag.h"

#include "platform/text/Case.h"
#include "platform/text/Error.h"
#include "platform/text/Format.h"
#include "platform/text/Numbers.h"

__extension__ using Breit = __int128;

/// Of quantities: 0,335 counts exactly.
static constexpr qint64 Teile = 1'000'000;

static qint64 durch(Breit zaehler, Breit nenner) {
    const bool negativ = (zaehler < 0) != (nenner < 0);
    const Breit z = zaehler < 0 ? -zaehler : zaehler, n = nenner < 0 ? -nenner : nenner;
    const Breit ganz = (2 * z + n) / (2 * n);
    // No sum of a document's lines comes near the end of the range.
    constexpr qint64 groesster = 1'000'000'000'000'000;
    if (ganz > groesster)
        throw Error("Der Betrag ist zu groß.");
    return negativ ? -qint64(ganz) : qint64(ganz);
}

qint64 Zeilenbetrag(qint64 preis, double menge) {
    return durch(Breit(preis) * text::toWhole(menge * Teile), Teile);
}

qint64 Anteil(qint64 betrag, qint64 teil, qint64 ganzes) {
    return durch(Breit(betrag) * teil, ganzes);
}

qint64 Prozent(qint64 betrag, double prozent) {
    return Anteil(betrag, text::toWhole(prozent * Teile), 100 * Teile);
}

qint64 Artikelpreis(const Value& hundertstel) {
    return qint64(text::roundShown(hundertstel.numberOr(0), 0));
}

qint64 Verkaufspreis(qint64 liste, QStringView Rabtyp, double prozent) {
    return text::same(Rabtyp, u"R") ? Prozent(liste, prozent) : liste;
}

QString Betragstext(qint64 betrag) {
    return text::format(double(betrag) / 100, u"#,##0.00");
}
