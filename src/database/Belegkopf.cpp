#include "database/Belegkopf.h"

#include "database/Schreiben.h"
#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Numbers.h"
#include "shell/Betrag.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

static constexpr int Prozent_1 = 100, Ganzes = 100 * Prozent_1;

int MwSt_Satz_des_Bueros() {
    return text::toWhole32(einstellungen.MwSt_Satz * Prozent_1);
}

static int MwSt_Satz(const Recordset& kopf) {
    const double satz = kopf["MWST_Satz"].numberOr(-1);
    if (satz < 0 || satz > Ganzes)
        return kopf["Steuerschuld"].wholeOr(0) != 0 ? 0 : MwSt_Satz_des_Bueros();
    return text::toWhole32(satz < Prozent_1 ? satz * Prozent_1 : satz);
}

static qint64 Positionssumme(const QString& tabelle, const QString& id) {
    qint64 summe = 0;
    for (Recordset position(oDatenbank->cn, "Select VK_preis,Menge_gesamt from " + tabelle
                                                + "_pos where Postyp=1 and " + tabelle + "_id=" + id);
         position.next();)
        summe += Zeilenbetrag(position[0].wholeOr(0), position[1].numberOr(0));
    return summe;
}

static Satzwerte vollstaendige_Summen(const QString& tabelle, const Recordset& kopf) {
    const auto betrag = [&](const char* spalte, const auto& sonst) {
        return kopf[spalte].isEmpty() ? sonst() : kopf[spalte].wholeOr(0);
    };
    const int satz = MwSt_Satz(kopf);
    const qint64 preis = betrag("VK_Preis", [&] { return Positionssumme(tabelle, SQL_Zahl(kopf[0])); }),
                 netto = preis - kopf["Nachlass_netto"].wholeOr(0);
    const qint64 brutto = betrag(
        "VK_brutto", [&] { return netto + betrag("VK_mwst", [&] { return Anteil(netto, satz, Ganzes); }); });
    return {{"VK_Preis", SQL_Zahl(preis)},
            {"MWST_Satz", SQL_Zahl(satz)},
            {"VK_mwst", SQL_Zahl(betrag("VK_mwst", [&] { return brutto - netto; }))},
            {"VK_brutto", SQL_Zahl(brutto)}};
}

void Belegsummen_nachtragen() {
    QStringList luecken{"(MWST_Satz<>'0' and len(MWST_Satz)<3)"}; // percents
    for (const QString spalte : {"VK_Preis", "VK_mwst", "VK_brutto", "MWST_Satz"})
        luecken << spalte + " is Null" << spalte + "=''" << spalte + " like '%[.,]%'";
    Connection& cn = oDatenbank->cn;
    for (const QString tabelle : {"Vorgang", "Rechnung"}) {
        const QString key = tabelle + "_id", lueckenhafte = luecken.join(" or ");
        if (SQL_Anzahl(cn, tabelle, lueckenhafte) == 0)
            continue;
        Transaction alle(cn, Locks::Documents);
        Recordset kopf(cn, "Select " + key
                               + ",VK_Preis,Nachlass_netto,VK_mwst,VK_brutto,MWST_Satz,Steuerschuld from "
                               + tabelle + " where " + lueckenhafte);
        while (kopf.next())
            try {
                Satz_schreiben(cn, tabelle, key, kopf[0].whole(), vollstaendige_Summen(tabelle, kopf));
            } catch (const DataError&) {
                throw;
            } catch (const Error&) {
                // Impossible amounts: whoever opens it is told so.
            }
        alle.commit();
    }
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
