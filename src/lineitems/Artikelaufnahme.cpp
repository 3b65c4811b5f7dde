#include "lineitems/Artikelaufnahme.h"

#include "articles/Artikelableitung.h"
#include "articles/Artikelpreise.h"
#include "articles/Bestandteile.h"
#include "database/Arbeitsdatenbank.h"
#include "platform/text/Case.h"
#include "shell/SQL_Text.h"

static constexpr int Hersteller_Sonstige = 1;

static Recordset Artikel_lesen(const QString& spalten, const QString& bedingung) {
    return {oDatenbank->cn, "Select " + spalten + " from Artikel where " + bedingung};
}

constexpr auto Stammspalten = "Artikel_id,Matchcode,Kurztext,Einheit,Rabatt,VK_Liste,EK_Manuell,Produkttyp";

/// Stands on the article, if there is one.
static Recordset Artikel_mit_Nummer(const QString& nummer, bool& gefunden) {
    Recordset artikel = Artikel_lesen(Stammspalten, "Matchcode=" + SQL_Text(nummer));
    // SQL Server also finds numbers that differ in accents or blanks.
    gefunden = artikel.next() && text::same(artikel["Matchcode"].text(), nummer);
    return artikel;
}

void Artikelaufnahme::uebernehmen(const Recordset& artikel, Position& position) const {
    position.Nummer = artikel["Matchcode"].text().trimmed(); // some have come with blanks
    position.Kurztext = artikel["Kurztext"].text();
    position.Einheit = artikel["Einheit"].text();
    position.Rabtyp = text::upper(artikel["Rabatt"].text()); // typed by hand in older databases
    position.Liste = Artikelpreis(artikel["VK_Liste"]);
    position.VK = Verkaufspreis(position.Liste, position.Rabtyp, stand_.Rabattfaktor);
    position.Artikel_id = artikel["Artikel_id"].whole();
    position.EK = artikel["EK_Manuell"].isNull() ? EK_der_Teile(position.Artikel_id)
                                                 : Artikelpreis(artikel["EK_Manuell"]);
    position.Produkttyp = artikel["Produkttyp"].text();
}

/// False when the article master does not know the position's number.
bool Artikelaufnahme::nach_Nummer(Position& position) const {
    bool gefunden = false;
    const Recordset artikel = Artikel_mit_Nummer(position.Nummer, gefunden);
    if (gefunden)
        uebernehmen(artikel, position);
    return gefunden;
}

/// By the number without its supplier: "1003" is one's own "1003_0". False when several are called so, and
/// for material that has no price to be sold at.
bool Artikelaufnahme::nach_kurzer_Nummer(Position& position) const {
    if (position.Nummer.isEmpty())
        return false;
    const QString anfang = Like_maskieren(position.Nummer + u'_');
    Recordset artikel =
        Artikel_lesen(Stammspalten, "VK_Liste<>0 and (Matchcode like " + SQL_Text(anfang + u'0')
                                        + " or Matchcode like " + SQL_Text(anfang + "[0-9][0-9][0-9]") + ")");
    if (artikel.rowCount() != 1 || !artikel.next()
        || !text::startsWith(artikel["Matchcode"].text(), position.Nummer))
        return false;
    uebernehmen(artikel, position);
    return true;
}

/// The position's own article, whatever number it has by now; false when there is none.
bool Artikelaufnahme::nach_Artikel(Position& position) const {
    if (position.Artikel_id == 0)
        return false;
    Recordset artikel = Artikel_lesen(Stammspalten, "Artikel_id=" + SQL_Zahl(position.Artikel_id));
    if (!artikel.next())
        return false;
    uebernehmen(artikel, position);
    return true;
}

void Artikelaufnahme::Suchen_Artikelnummer(int stelle, bool mitMenge) {
    Position position = positionen()[stelle];
    position.Nummer = position.Nummer.trimmed();
    zuordnen(position, mitMenge);
    positionen().aendern([&] { positionen()[stelle] = position; });
}

void Artikelaufnahme::zuordnen(Position& position, bool mitMenge) const {
    const qint64 vorher = position.Artikel_id, preis = position.VK;
    if (nach_Nummer(position) || nach_kurzer_Nummer(position)) {
        if (position.Artikel_id == vorher && position.Liste == 0)
            position.VK = preis;
        position.Langposition = false;
        if (position.Artikel_id != vorher)
            position.Abbildung.clear();
    } else {
        position.Artikel_id = 0;
        if (vorher != 0 && !position.Nummer.isEmpty()) { // nothing but its prices is left of that article
            position.Kurztext.clear();
            position.Einheit.clear();
            position.Produkttyp.clear();
            position.Abbildung.clear();
            position.Langposition = false;
        }
        if (position.Kurztext.isEmpty())
            position.Kurztext = Nicht_gefunden;
        if (position.typ == Postyp::Neu)
            position.Rabtyp = "R";
    }
    if (position.typ == Postyp::Neu && position.Menge == 0 && !mitMenge)
        position.Menge = 1;
    position.typ = Postyp::Position;
}

void Artikelaufnahme::Aktualisieren_Preise() {
    const bool Festpreis = stand_.oVorgang->Vorgabe() == Preisvorgabe::Festpreis;
    positionen().aendern([&] {
        for (Position& position : positionen()) {
            if (position.typ <= Postyp::Titel)
                continue;
            // As it was typed, and not the share of a fixed price.
            const qint64 preis = Festpreis && position.folgt_Liste() ? position.Liste : position.VK;
            if (!(nach_Artikel(position) || nach_Nummer(position)) || position.Liste == 0)
                position.VK = preis;
        }
    });
    if (Festpreis)
        stand_.oVorgang->Preisvorgabe_aufheben();
    positionen().Fertig();
}

QString Artikelaufnahme::Preishinweis() const {
    QList<qint64> alle, unbezahlte;
    for (const Position& position : std::as_const(positionen())) {
        alle << position.Artikel_id;
        if (position.zaehlt() && position.Artikel_id != 0 && position.VK == 0 && position.Liste == 0)
            unbezahlte << position.Artikel_id;
    }
    if (unbezahlte.isEmpty())
        return {};
    // What costs the office nothing either is a text, such as "bauseits". A package whose parts are sold
    // beside it is their heading.
    const QString Material = "Stufe=" + SQL_Zahl(arbeitsdatenbank.Stufe_Artikel),
                  mit_Teil = "exists (Select * from Ast_A_A as AA inner join Artikel as T on "
                             "T.Artikel_id=AA.Artikel_n_id where AA.Artikel_id=Artikel.Artikel_id and ";
    Recordset artikel = Artikel_lesen("Matchcode,Stufe",
                                      "Artikel_id in (" + SQL_Liste(unbezahlte) + ") and "
                                          + oDatenbank->subst_Null("VK_Liste", "0") + "=0 and (" + Material
                                          + " or EK_Manuell<>0 or " + mit_Teil + "T.EK_Manuell<>0)) and not "
                                          + mit_Teil + "T.Artikel_id in (" + SQL_Liste(alle) + "))");
    if (!artikel.next())
        return {};
    return "„" + artikel[0].text() + "“ hat keinen Verkaufspreis. "
           + (artikel[1].wholeOr(0) == arbeitsdatenbank.Stufe_Artikel
                  ? "Material wird unter „Artikel“ mit „Ableiten“ zur Leistung."
                  : "Geben Sie ihn unter „Artikel“ ein, dann die Nummer neu.");
}

void Artikelaufnahme::Artikel_zuordnen(Position& position) {
    bool gefunden = false;
    const Recordset artikel = Artikel_mit_Nummer(position.Nummer, gefunden);
    position.Artikel_id = gefunden ? artikel["Artikel_id"].whole() : 0;
    if (gefunden) {
        position.Nummer = artikel["Matchcode"].text();
        position.Einheit = artikel["Einheit"].text();
    }
}

/// "" when the article is gone. Packages tell how many of it as it is bought (`einzeln`).
static QString verkaufte_Nummer(qint64 Artikel_id, bool einzeln) {
    Recordset artikel = Artikel_lesen("Matchcode,Stufe", "Artikel_id=" + SQL_Zahl(Artikel_id));
    if (!artikel.next())
        return {};
    return artikel["Stufe"].wholeOr(0) == arbeitsdatenbank.Stufe_Artikel
               ? verkaufte_Nummer(Artikel_ableiten(Artikel_id, einzeln), einzeln)
               : artikel["Matchcode"].text();
}

/// None of what is sold as a whole.
static Recordset verkaufte_Bestandteile(const QString& Matchcode) {
    return {oDatenbank->cn,
            "Select A.Artikel_id,AA.Menge from ((Ast_A_A as AA inner join Artikel as A on "
            "A.Artikel_id=AA.Artikel_n_id) inner join Artikel as A1 on A1.Artikel_id=AA.Artikel_id) where "
            "A1.Matchcode="
                + SQL_Text(Matchcode) + " and " + SQL_einzeln_verkauft("AA.Artikel_id") + " order by AA.nn"};
}

bool Artikelaufnahme::Aufnahme_Artikel(const QString& Matchcode, int& stelle) {
    const auto aufnehmen = [&](const QString& nummer, double menge) {
        Position position{.Nummer = nummer, .Menge = menge};
        zuordnen(position, true);
        positionen().einfuegen(stelle++, position);
    };

    Recordset teile = verkaufte_Bestandteile(Matchcode);
    if (teile.rowCount() == 0) {
        aufnehmen(Matchcode, 1);
        Recordset artikel = Artikel_lesen("Hersteller_id", "Matchcode=" + SQL_Text(Matchcode));
        return artikel.next() && artikel[0].wholeOr(0) == Hersteller_Sonstige;
    }
    Recordset paket = Artikel_lesen("Kurztext", "Matchcode=" + SQL_Text(Matchcode));
    positionen().einfuegen(stelle++, {.typ = Postyp::Titel,
                                      .Titel = text::upper(Matchcode),
                                      .Kurztext = paket.next() ? paket[0].text() : QString()});
    while (teile.next())
        if (const QString nummer = verkaufte_Nummer(teile[0].whole(), true); !nummer.isEmpty())
            aufnehmen(nummer, teile["Menge"].numberOr(1));
    return false;
}

bool Artikelaufnahme::Aufnahme_Artikel(qint64 Artikel_id, int& stelle) {
    const QString nummer = verkaufte_Nummer(Artikel_id, false);
    return !nummer.isEmpty() && Aufnahme_Artikel(nummer, stelle);
}
