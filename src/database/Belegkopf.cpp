#include "database/Belegkopf.h"

#include "platform/data/Recordset.h"
#include "platform/text/Numbers.h"
#include "shell/Betrag.h"
#include "shell/Einstellungen.h"

static constexpr int Prozent_1 = 100, Ganzes = 100 * Prozent_1;

static qint64 Nettobetrag(const Recordset& kopf) {
    return kopf["VK_Preis"].wholeOr(0) - kopf["Nachlass_netto"].wholeOr(0);
}

int MwSt_Satz_des_Bueros() {
    return text::toWhole32(einstellungen.MwSt_Satz * Prozent_1);
}

int MwSt_Satz(const Recordset& kopf) {
    const double satz = kopf["MWST_Satz"].numberOr(-1);
    if (satz < 0 || satz > Ganzes)
        return kopf["Steuerschuld"].wholeOr(0) != 0 ? 0 : MwSt_Satz_des_Bueros();
    return text::toWhole32(satz < Prozent_1 ? satz * Prozent_1 : satz); // was once stored as "7.6"
}

qint64 MwSt_Betrag(const Recordset& kopf) {
    if (!kopf["VK_mwst"].isEmpty())
        return kopf["VK_mwst"].wholeOr(0);
    if (!kopf["VK_brutto"].isEmpty())
        return kopf["VK_brutto"].wholeOr(0) - Nettobetrag(kopf);
    return Anteil(Nettobetrag(kopf), MwSt_Satz(kopf), Ganzes);
}

qint64 Bruttobetrag(const Recordset& kopf) {
    return kopf["VK_brutto"].isEmpty() ? Nettobetrag(kopf) + MwSt_Betrag(kopf) : kopf["VK_brutto"].wholeOr(0);
}

void Beleg_lesen(const QString& art, const Value& nummer, const std::function<void()>& lesen) {
    try {
        lesen();
    } catch (const DataError&) {
        throw;
    } catch (const Error& fehler) {
        throw Error(art + " " + nummer.text() + ": " + fehler.text());
    }
}
