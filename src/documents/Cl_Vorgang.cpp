#include "documents/Cl_Vorgang.h"

#include "database/Arbeitsdatenbank.h"
#include "database/Belegkopf.h"
#include "database/Lesen.h"
#include "database/OffenePosten.h"
#include "documents/Belegsummen.h"
#include "platform/text/Dates.h"
#include "shell/SQL_Text.h"

#include <set>

template<class Feld>
static auto& Element(Feld& feld, int i) {
    if (i < 0 || size_t(i) >= feld.size())
        throw Error("Index außerhalb des gültigen Bereichs.", 9);
    return feld[size_t(i)];
}

QString Cl_Vorgang::Lieferanschrift(int i) const {
    return Element(Lieferanschrift_, i);
}

void Cl_Vorgang::Set_Lieferanschrift(int i, const QString& s) {
    Element(Lieferanschrift_, i) = s;
}

Value Cl_Vorgang::Datum(int i) const {
    return Element(Datum_, i);
}

void Cl_Vorgang::Set_Datum(int i, const Value& d) {
    Element(Datum_, i) = d;
}

QString Cl_Vorgang::RTF(int i) const {
    return i >= 0 && i < 3 ? RTF_[size_t(i)] : QString();
}

void Cl_Vorgang::Set_RTF(int i, const QString& s) {
    if (i >= 0 && i < 3)
        RTF_[size_t(i)] = s;
}

void Cl_Vorgang::Laden(qint64 Vorgang_id) {
    Waehrung_pruefen();
    Recordset kopf;
    if (Vorgang_id != 0) {
        kopf.open(oDatenbank->cn,
                  "Select * from " + art.Tabelle + " where " + art.Key() + "=" + SQL_Zahl(Vorgang_id));
        if (!kopf.next())
            throw Error("Der Vorgang ist nicht mehr vorhanden.");
    }
    id_Vorgang = Vorgang_id;
    Datum_Stand_ = Vorgang_id == 0 ? Value() : kopf["Datum_Stand"];
    storniert_ = Vorgang_id != 0 && !Feldwert(kopf, "Datum_Storno").isNull();
    Bezugsvorgang_id = 0;
    gehaltene_.reset();
    if (Vorgang_id == 0 && vorgangstyp != Beleg::Mahnung)
        besteuern({.Satz = MwSt_Satz_des_Bueros()});
    Beleg_lesen(art.Name, Vorgang_id == 0 ? Value() : kopf["Nummer"], [&] {
        mit_Positionen([&](auto& positionen) { positionen.Laden(art.Tabelle, Vorgang_id); });
        if (Vorgang_id == 0 || vorgangstyp == Beleg::Provision)
            return;
        Kopf_lesen(kopf);
        Texte_lesen();
        Summen_lesen(kopf);
    });
    gespeicherte_ = Aussage_lesen();
}

Cl_Vorgang::Aussage Cl_Vorgang::Aussage_lesen() const {
    Aussage aussage{.id_Kunde = id_Kunde, .Vorgangstyp_id = Vorgangstyp_id, .Betraege = jetzige_Summen()};
    for (const QString& zeile : Lieferanschrift_)
        aussage.Lieferanschrift << zeile.trimmed();
    for (const size_t i : {0, 1})
        aussage.Datum[i] = Datum_[i].dateOr({}).date();
    std::ranges::copy_if(Positionen, std::back_inserter(aussage.Positionen),
                         [](const Position& position) { return position.typ != Postyp::Neu; });
    return aussage;
}

bool Cl_Vorgang::istSchlussrechnung() const {
    return vorgangstyp == Beleg::Rechnung
           && Rechnungsrolle{Vorgangstyp_id, Bezugsvorgang_id, Lieferung}.istSchlussrechnung();
}

bool Cl_Vorgang::Material_geaendert() const {
    const auto material = [](const auto& positionen) {
        std::multiset<std::tuple<QString, qint64, double>> alles;
        for (const Position& position : positionen)
            if (position.zaehlt())
                alles.emplace(position.Nummer, position.Artikel_id, position.Menge);
        return alles;
    };
    return gespeicherte_ && material(gespeicherte_->Positionen) != material(Positionen);
}

qint64 Cl_Vorgang::Mehrpreis() const {
    return gespeicherte_ ? Netto() - (gespeicherte_->Betraege.Netto - gespeicherte_->Betraege.Nachlass) : 0;
}

void Cl_Vorgang::Kopf_lesen(const Recordset& kopf) {
    const auto zahl = [&](const char* spalte) { return kopf[spalte].wholeOr(0); };
    nummer = int(zahl("Nummer"));
    id_Kunde = zahl("Adressen_id");
    Bearbeiter_id = zahl("Bearbeiter_id");
    for (const size_t i : {0, 1})
        Datum_[i] = kopf[art.Datum[i]];

    if (vorgangstyp == Beleg::Mahnung) {
        Vorgangsart = kopf["Mahnungsart"].text();
        Vorgangstyp_id = int(zahl("Mahnungstyp_id"));
        Zusatz_SQL_VALUE = zahl("Versandkosten");
        Anschrift_lesen(kopf);
        return;
    }
    if (vorgangstyp == Beleg::Rechnung) {
        Bezugsvorgang_id = zahl("Vorgang_id");
        Lieferung = !kopf["Lieferschein_id"].isNull();
    }
    if (vorgangstyp == Beleg::Angebot)
        hat_Auftrag = kopf["Datum_Überführung"].isDate();
    if (vorgangstyp == Beleg::Auftrag) {
        Datum_[0] = Datum_[0].dateOr(text::now());
        if (Datum_[1].isNull())
            Datum_[1] = kopf["Datum_bis"];
        Recordset angebot(oDatenbank->cn, "Select Vorgang_id from Vorgang where Nummer=" + SQL_Zahl(nummer)
                                              + " and stufe=" + SQL_Zahl(Stufe_Angebot));
        if (angebot.next())
            Bezugsvorgang_id = angebot[0].whole();
    }
    Vertreter_id = zahl("Vertreter_id");
    Vorgangstyp_id = int(zahl("Vorgangstyp_id"));
    Vorgangsart = kopf["Vorgangsart"].text();
    Steuer_lesen(kopf);
    Preisvorgabe_lesen(kopf);
    Anschrift_lesen(kopf);
}

void Cl_Vorgang::Anschrift_lesen(const Recordset& kopf) {
    suchname = kopf["Suchname"].text();
    for (size_t i = 1; i < Lieferanschrift_.size(); ++i)
        Lieferanschrift_[i] = kopf[QString("l") + Anschriftspalten[i - 1]].text();
}

void Cl_Vorgang::Steuer_lesen(const Recordset& kopf) {
    besteuern({.Schuld = kopf["Steuerschuld"].wholeOr(0) != 0, .Satz = int(kopf["MWST_Satz"].wholeOr(0))});
}

void Cl_Vorgang::besteuern(const Steuer& steuer) {
    Steuerschuld = steuer.Schuld;
    MWST_SATZ_SQL_VALUE = steuer.Satz;
    begonnene_Steuer_ = steuer;
}

void Cl_Vorgang::Steuer_zuruecksetzen() {
    if (id_Vorgang != 0 || Bezugsvorgang_id != 0 || Steuer_gewaehlt() || !(Leer() || Steuerschuld))
        return;
    besteuern({.Satz = MwSt_Satz_des_Bueros()});
    Summen_berechnen();
}

/// With its positions there: the stored amount holds until they change.
void Cl_Vorgang::Preisvorgabe_lesen(const Recordset& kopf, int vorzeichen) {
    const auto gesetzt = [&](const char* spalte) { return kopf[spalte].wholeOr(0) != 0; };
    const qint64 nachlass = vorzeichen * kopf["Nachlass_netto"].wholeOr(0);
    const double prozent =
        kopf["Nachlass_prozent"].numberOr(Prozentsatz(nachlass, Positionen.Summe(&Position::VK)));
    Zuschlag_gutschreiben_ = schreibt_gut();
    const bool gutgeschrieben = vorzeichen < 0; // a part that comes back has its part of the discount
    if ((gesetzt("Rabatt_prozent") || gutgeschrieben) && prozent != 0) // though its amount may still be 0
        Nachlass_setzen(Preisvorgabe::Prozent, prozent, 0, false);
    else if (nachlass != 0)
        Nachlass_setzen(gesetzt("Rabatt_brutto") && !gesetzt("Rabatt_netto") ? Preisvorgabe::Brutto
                                                                             : Preisvorgabe::Netto,
                        0, nachlass, false);
    else if (gesetzt("Fest_Brutto"))
        Festpreis_uebernehmen();
    else
        Preisvorgabe_aufheben();
}

void Cl_Vorgang::Texte_lesen() {
    const auto oeffnen = [&](const QString& tabelle) {
        return Recordset(oDatenbank->cn, "Select * from " + tabelle + " where Id=" + SQL_Zahl(id_Vorgang)
                                             + " and Bezeichnung=" + SQL_Text(art.Name));
    };
    if (Recordset brief = oeffnen("Anschreiben"); brief.next())
        RTF_[0] = brief["anschreiben"].text();
    if (Recordset texte = oeffnen("Vorgangstext"); texte.next()) {
        RTF_[1] = texte["Vorsatztext"].text();
        RTF_[2] = texte["Nachsatztext"].text();
    }
}

void Cl_Vorgang::ZuLaden(const QString& Tabname, qint64 Vorgang_id, bool mitLangtext) {
    Recordset kopf(oDatenbank->cn,
                   "Select * from " + Tabname + " where " + Tabname + "_id=" + SQL_Zahl(Vorgang_id));
    if (!kopf.next())
        throw Error("Der Vorgang ist nicht mehr vorhanden.");
    const bool gutschrift = Tabname == Dokumentart::von(Beleg::Rechnung).Tabelle && istGutschrift();
    const bool allein = Positionen.Leer();
    Beleg_lesen(Tabname, kopf["Nummer"], [&] {
        Positionen.ZuLaden(Positionen.size(), Tabname, Vorgang_id, {}, mitLangtext, gutschrift);
    });

    Steuer_lesen(kopf);
    const int vorzeichen = gutschrift ? -1 : 1; // of discount and sums, too
    Preisvorgabe_lesen(kopf, vorzeichen);
    if (allein)
        Summen_lesen(kopf, vorzeichen);
    if (const qint64 vertreter = kopf["Vertreter_id"].wholeOr(0))
        Vertreter_id = vertreter;
    Anschrift_lesen(kopf);
}
