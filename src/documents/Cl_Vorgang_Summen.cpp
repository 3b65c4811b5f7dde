#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "documents/Belegsummen.h"
#include "documents/Cl_Vorgang.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

Cl_Vorgang::Summen Cl_Vorgang::rechnen() const {
    if (vorgangstyp == Beleg::Mahnung) {
        Summen summen{};
        for (const Mahnposition& position : Gemahnte) {
            summen.Liste += position.Rechnungsbetrag;
            summen.Netto += position.Faellig;
        }
        summen.Brutto = summen.Netto + Zusatz_SQL_VALUE;
        return summen;
    }
    const qint64 netto = Positionen.Summe(&Position::VK);
    const qint64 nachlass = Vorgabe_ == Preisvorgabe::Prozent ? Prozent(netto, Nachlass_prozent_)
                            : !schreibt_gut()                 ? Nachlass_betrag_
                            : Zuschlag_gutschreiben_          ? -Nachlass_betrag_
                                                              : -std::abs(Nachlass_betrag_);
    const Belegsummen summen = Belegsummen_berechnen(netto, nachlass, MWST_SATZ_SQL_VALUE);
    return {.Liste = Positionen.Summe(&Position::Liste),
            .Netto = netto,
            .Nachlass = nachlass,
            .MwSt = summen.MwSt,
            .Brutto = summen.Brutto,
            .ProvListe = Positionen.Summe(&Position::Liste, true),
            .ProvPreis = Positionen.Summe(&Position::VK, true) - nachlass};
}

/// Older documents without sums get computed ones.
void Cl_Vorgang::Summen_lesen(const Recordset& kopf, int vorzeichen) {
    if (kopf["VK_Preis"].isNull() || kopf["VK_brutto"].isNull())
        return Summen_berechnen();
    const auto betrag = [&](const char* spalte) { return vorzeichen * kopf[spalte].wholeOr(0); };
    Liste_SQL_VALUE = betrag("VK_Liste");
    Netto_SQL_VALUE = betrag("VK_Preis");
    Brutto_SQL_VALUE = betrag("VK_brutto");
    if (vorgangstyp != Beleg::Mahnung) {
        Nachlass_netto_SQL_Value = betrag("Nachlass_netto");
        MWST_SQL_VALUE = betrag("VK_mwst");
        ProvListe_SQL_VALUE = betrag("VK_Listeprov");
        ProvPreis_SQL_Value = betrag("VK_Prov");
    }
    Summen_halten();
}

Cl_Vorgang::Summen Cl_Vorgang::jetzige_Summen() const {
    return {.Liste = Liste_SQL_VALUE,
            .Netto = Netto_SQL_VALUE,
            .Nachlass = Nachlass_netto_SQL_Value,
            .MwSt = MWST_SQL_VALUE,
            .Brutto = Brutto_SQL_VALUE,
            .ProvListe = ProvListe_SQL_VALUE,
            .ProvPreis = ProvPreis_SQL_Value};
}

/// From now on the present sums hold, whatever is computed from the same positions, discount and rate.
void Cl_Vorgang::Summen_halten() {
    gehaltene_ = {rechnen(), jetzige_Summen()};
}

void Cl_Vorgang::Summen_berechnen() {
    Summen summen = rechnen();
    if (gehaltene_ && gehaltene_->first == summen)
        summen = gehaltene_->second;
    Liste_SQL_VALUE = summen.Liste;
    Netto_SQL_VALUE = summen.Netto;
    Nachlass_netto_SQL_Value = summen.Nachlass;
    MWST_SQL_VALUE = summen.MwSt;
    Brutto_SQL_VALUE = summen.Brutto;
    ProvListe_SQL_VALUE = summen.ProvListe;
    ProvPreis_SQL_Value = summen.ProvPreis;
}

// What the price is to be

void Cl_Vorgang::Preisvorgabe_aufheben() {
    if (std::exchange(Vorgabe_, Preisvorgabe::Gesamt) != Preisvorgabe::Gesamt)
        gehaltene_.reset();
    Nachlass_prozent_ = 0;
    Nachlass_betrag_ = 0;
}

std::function<void()> Cl_Vorgang::Preisvorgabe_merken() {
    return [this, vorgabe = Vorgabe_, prozent = Nachlass_prozent_, betrag = Nachlass_betrag_,
            gehaltene = gehaltene_] {
        Vorgabe_ = vorgabe;
        Nachlass_prozent_ = prozent;
        Nachlass_betrag_ = betrag;
        gehaltene_ = gehaltene;
    };
}

/// The document gives money back, and its discount makes less of that.
bool Cl_Vorgang::schreibt_gut() const {
    return istGutschrift() && Positionen.Summe(&Position::VK) < 0;
}

qint64 Cl_Vorgang::Gutgeschriebene_id() const {
    const QList<qint64> rechnungen =
        Ids_lesen(oDatenbank->cn, "Select Rechnung_id from Rechnung as R where Datum_Storno is Null and "
                                  "Nummer<>0 and Nummer="
                                      + SQL_Zahl(nummer) + " and Rechnung_id<>" + SQL_Zahl(id_Vorgang)
                                      + " and not " + SQL_istGutschrift("R"));
    return rechnungen.isEmpty() ? 0 : rechnungen.last();
}

bool Cl_Vorgang::Nachlass_gilt_weiter() const {
    if (Vorgabe_ != Preisvorgabe::Prozent)
        return false;
    if (!istGutschrift() || std::ranges::none_of(Positionen, &Position::zaehlt)) // what comes next decides
        return true;
    cl_EPositionen berechnete;
    berechnete.Laden("Rechnung", Gutgeschriebene_id());
    if (berechnete.isEmpty())
        return true;
    const auto von_dort = [&](const Position& eine) {
        return eine.zaehlt() && std::ranges::any_of(berechnete, [&](const Position& dort) {
                   return dort.Nummer == eine.Nummer
                          && (eine.Artikel_id != 0 || dort.Kurztext == eine.Kurztext
                              || (dort.VK == eine.VK && eine.VK != 0)); // only its text was changed
               });
    };
    return std::ranges::any_of(Positionen, von_dort);
}

void Cl_Vorgang::Nachlass_setzen(Preisvorgabe vorgabe, double prozent, qint64 netto, bool getippt) {
    Preisvorgabe_aufheben();
    if (prozent == 0 && netto == 0)
        return;
    Vorgabe_ = vorgabe;
    Nachlass_prozent_ = prozent;
    Nachlass_betrag_ = !schreibt_gut() ? netto : getippt ? std::abs(netto) : -netto;
    Zuschlag_gutschreiben_ &= !getippt;
}

void Cl_Vorgang::Nachlass_geben(qint64 netto, bool getippt) {
    Nachlass_setzen(Preisvorgabe::Netto, 0, netto, getippt);
    Summen_berechnen();
}

void Cl_Vorgang::Nachlass_prozent_geben(double prozent) {
    Nachlass_setzen(Preisvorgabe::Prozent, prozent, 0, false);
    Summen_berechnen();
}

double Cl_Vorgang::Nachlass_prozent() const {
    if (Vorgabe_ == Preisvorgabe::Prozent)
        return Nachlass_prozent_;
    const bool leer = text::toWhole(double(Netto_SQL_VALUE) / 100) == 0;
    return leer ? 0 : double(Nachlass_netto_SQL_Value) * 100 / double(Netto_SQL_VALUE);
}

void Cl_Vorgang::Nachlass_brutto_geben(qint64 brutto, bool getippt) {
    const qint64 netto = Netto_aus_Brutto(brutto, MWST_SATZ_SQL_VALUE);
    Nachlass_setzen(Preisvorgabe::Brutto, 0, netto, getippt);
    Summen_berechnen();
    if (Nachlass_netto_SQL_Value != netto) // it has been turned
        brutto = -brutto;
    Brutto_halten(Belegsummen_berechnen(Netto_SQL_VALUE, 0, MWST_SATZ_SQL_VALUE).Brutto - brutto);
}

qint64 Cl_Vorgang::Nachlass_brutto() const {
    return Belegsummen_berechnen(Netto_SQL_VALUE, 0, MWST_SATZ_SQL_VALUE).Brutto - Brutto_SQL_VALUE;
}

void Cl_Vorgang::Festpreis_geben(qint64 brutto) {
    const qint64 netto = Netto_aus_Brutto(brutto, MWST_SATZ_SQL_VALUE);
    const bool verteilt = Positionen.Festpreis(netto);
    Festpreis_uebernehmen();
    Brutto_halten(brutto);
    if (verteilt && Brutto_SQL_VALUE != brutto) {
        const qint64 wenigstens =
            MWST_SATZ_SQL_VALUE == 0 ? netto : netto - 3; // the tax takes what is missing
        Positionen.Festpreis(wenigstens, true);
        Brutto_halten(brutto);
    }
    const qint64 summe = Positionen.Summe(&Position::VK);
    const bool darunter = summe > 0 ? netto >= 0 && netto < summe : netto <= 0 && netto > summe;
    if (Brutto_SQL_VALUE == brutto || !(verteilt || darunter))
        return;
    // What prices can't reach becomes a discount. Three pieces for 400,00 without tax cost a little more.
    Zuschlag_gutschreiben_ = true;
    Nachlass_geben(summe - netto, false);
    Brutto_halten(brutto);
}

void Cl_Vorgang::Festpreis_uebernehmen() {
    Preisvorgabe_aufheben();
    Vorgabe_ = Preisvorgabe::Festpreis;
}

/// A few cents may lie between what was asked for and what prices and rounding allow. The tax takes them, as
/// long as it remains that of the rate which is printed beside it.
void Cl_Vorgang::Brutto_halten(qint64 brutto) {
    Summen_berechnen();
    const qint64 rest = brutto - Brutto_SQL_VALUE;
    if (rest == 0 || MWST_SATZ_SQL_VALUE == 0 || std::abs(rest) > 5)
        return;
    MWST_SQL_VALUE += rest;
    Brutto_SQL_VALUE = brutto;
    Summen_halten();
}
