#include "shell/Dokumentart.h"

#include "shell/SQL_Text.h"

static QString Liste(const QList<int>& zahlen) {
    return SQL_Liste({zahlen.begin(), zahlen.end()});
}

QString SQL_istGutschrift(const QString& X) {
    return QString("(%1.Vorgangstyp_id=%2 and not %1.Vorgangstyp_id is Null)").arg(X).arg(Art_Gutschrift);
}

std::span<const Dokumentart> Dokumentart::alle() {
    static const cVorgangsnummer schlicht("0"), fuenfstellig("00000");
    static const QList<int> auftragsstufen = {Stufe_Auftrag, Stufe_Planung, Stufe_Planung_Stern};
    // Those with a tab first.
    static const Dokumentart arten[] = {
        {.Typ = Beleg::Angebot,
         .Name = "Angebot",
         .Tabelle = "Vorgang",
         .Stufen = {Stufe_Angebot},
         .Datum = {"Vorgangsdatum", "Datum_bis"},
         .Nummer = Nummer_Angebot,
         .Zaehler = "ANummer",
         .Texte = "Angebot",
         .Loeschsperren = {"Vorgang as X where X.Nummer=K.Nummer and X.stufe in (" + Liste(auftragsstufen)
                           + ")"},
         .Loeschhinweis =
             "Es konnten nicht alle selektierten Angebote entfernt werden!\r\rAngebote, die in Aufträge "
             "überführt wurden,\r können erst entfernt werden,\rwenn der jeweilige Auftrag entfernt wurde.",
         .Quellen = {Beleg::Angebot},
         .Reiter = "AN",
         .Baumkey = "n0.",
         .Gruppiert = "(stufe=" + QString::number(Stufe_Angebot) + " or stufe is Null)",
         .Vorsatz = "AN",
         .Titel_bis = "bis:",
         .Datumstips = {"Angebotsdatum", "Angebot gültig bis"},
         .Dateivorsatz = "AN_",
         .Druckumfang = {"Kurzangebot", "ausführliches Angebot"},
         .ausfuehrlich = true,
         .Kopf = {.Nummer = &Nummer_Angebot,
                  .Bezug = &schlicht,
                  .Nr = "Ang.-Nr.:",
                  .Datum = "Vorg.-Dat.:",
                  .vorDatum = "gültig bis:",
                  .Kunde = "Kd.-Nr.:",
                  .Bestellangabe = "Bestellang.:",
                  .Bearbeiter = "Bearb.:",
                  .Paare = {{{"Angebotsnummer", "Datum"},
                             {"Bestellangaben", "gültig bis"},
                             {"Kundennummer", "Bearb.KZ "}}}}},
        {.Typ = Beleg::Auftrag,
         .Name = "Auftrag",
         .Tabelle = "Vorgang",
         .Stufen = auftragsstufen,
         .Datum = {"Datum_AB", "vor_Lieferung"},
         .Nummer = Nummer_Auftrag,
         .Zaehler = "ANummer",
         .Texte = "Auftrag",
         .Loeschsperren = {"Rechnung as X where X.Vorgang_id=K.Vorgang_id and not " + SQL_istGutschrift("X")},
         .Loeschhinweis =
             "Es konnten nicht alle selektierten Aufträge entfernt werden!\r\rAufträge, zu denen Rechnungen "
             "existieren,\r können erst entfernt werden,\rwenn die jeweiligen Rechnungen entfernt wurden.",
         .Quellen = {Beleg::Angebot, Beleg::Auftrag},
         .Reiter = "AB",
         .Baumkey = "u0.",
         .Gruppiert = "stufe in (" + Liste(auftragsstufen) + ")",
         .Vorsatz = "A",
         .Titel_bis = "L.-Dat:",
         .Datumstips = {"Auftragsdatum", "voraussichtl. Liefertermin"},
         .Dateivorsatz = "AB_",
         .Druckumfang = {"Auftragsbestätigung", "ausführlicher Auftrag"},
         .Druckhinweis = "Lieferscheine druckt\ndie „Auftragsplanung“.",
         .ausfuehrlich = true,
         .Kopf = {.Nummer = &Nummer_Auftrag,
                  .Bezug = &Nummer_Angebot,
                  .Nr = "AB.-Nr.:",
                  .Datum = "Vorg.-Dat.:",
                  .vorDatum = "vor.-Lief.:",
                  .Kunde = "Kd.-Nr.:",
                  .Bestellangabe = "Bestellang.:",
                  .Bearbeiter = "Bearb.:",
                  .Paare = {{{"Auftragsnummer", "Datum"},
                             {"Bestellangaben", "vor. Lief."},
                             {"Kundennummer", "Bearb.KZ "}}}}},
        {.Typ = Beleg::Rechnung,
         .Name = "Rechnung",
         .Tabelle = "Rechnung",
         .Stufen = {Stufe_Rechnung},
         .Datum = {"Datum_Rechnung", "Datum_bis"},
         .Nummer = Nummer_Rechnung,
         .Zaehler = "RNummer",
         .Texte = "Sonstige",
         .Arten = {{"Rechnung", "Rechnung"},
                   {"Teilrechnung"},
                   {"Gutschrift", "Gutschrift", "G", "G_"}, // has the number of its invoice
                   {"Anzahlung"}},
         .Loeschsperren = {"Mahnung_pos as X where X.Rechnung_id=K.Rechnung_id",
                           "Zahlungen as X where X.Rechnung_id=K.Rechnung_id",
                           // Credit notes, which would be money that the customer has to get then; those
                           // after a credit note would change their numbers.
                           "Rechnung as X where X.Nummer=K.Nummer and K.Nummer<>0 and "
                               + SQL_istGutschrift("X") + " and (X.Rechnung_id>K.Rechnung_id or not "
                               + SQL_istGutschrift("K") + ")"},
         .Loeschhinweis =
             "Es konnten nicht alle selektierten Rechnungen entfernt werden!\r\rRechnungen, zu denen "
             "Mahnungen oder Zahlungseingänge existieren,\r können erst entfernt werden,\rwenn die "
             "jeweiligen Mahnungen bzw. Zahlungseingänge entfernt wurden.\r\rEbenso bleiben Rechnungen, zu "
             "denen Gutschriften existieren,\r Gutschriften, denen weitere gefolgt sind,\r sowie "
             "Anzahlungen und Teilrechnungen, die eine Schlußrechnung abzieht,\r und deren "
             "Gutschriften.\r\rWas falsch ist, können Sie stornieren.",
         .Quellen = {Beleg::Auftrag},
         .Reiter = "R",
         .Baumkey = "r0.",
         .Vorsatz = "R",
         .Titel_bis = "bis:",
         .Datumstips = {"Rechnungsdatum", "Zahlung bis; Rechnungsdatum heißt „sofort“"},
         .Dateivorsatz = "R_",
         .Druckumfang = {"ohne Einzelpreise", "mit Einzelpreisen"},
         .Kopf = {.Nummer = &Nummer_Rechnung,
                  .Bezug = &Nummer_Auftrag,
                  .Nr = "RE.-Nr.:",
                  .Datum = "Datum:",
                  .Kunde = "Kd.-Nr.:",
                  .Bearbeiter = "Bearb.:",
                  .Paare = {{{"Rechnungs-Nr.", "Datum"},
                             {"Auftragsnummer", "v. Datum"},
                             {"Kundennummer", "Zahlbar bis "}}}}},
        {.Typ = Beleg::Mahnung,
         .Name = "Mahnung",
         .Tabelle = "Mahnung",
         .Stufen = {Stufe_Mahnung},
         .Datum = {"Datum_Mahnung", "Datum_bis"},
         .Nummer = Nummer_Mahnung,
         .Arten = {{"Erinnerung", "Erinnerung"},
                   {"1. Mahnung", "Mahnung1"},
                   {"2. Mahnung", "Mahnung2"},
                   {"3. Mahnung", "Mahnung3"},
                   {"Mahnbescheid"}},
         .Quellen = {Beleg::Rechnung},
         .Reiter = "M",
         .Baumkey = "m0.",
         .Titel_bis = "bis:",
         .Datumstips = {"Mahndatum", "Zahlungstermin"},
         .Dateivorsatz = "M_",
         .Druckumfang = {"ohne Erhöhung M.-St.", "mit Erhöhung M.-St."},
         .Druckhinweis = "Zum Versenden „mit Erhöhung“.",
         .Kopf = {.Nummer = &fuenfstellig,
                  .Bezug = &schlicht,
                  .Nr = "MA.-Nr.:",
                  .Datum = "Datum:",
                  .Kunde = "Kd.-Nr.:",
                  .Paare = {{{"Mahnung", "Datum"}, {"", ""}, {"Kundennummer", "Bearbeiter "}}}}},
        {.Typ = Beleg::Planung,
         .Name = "Planung", // printed for an order
         .Tabelle = "Vorgang",
         .Stufen = {Stufe_Planung, Stufe_Planung_Stern},
         .Datum = {"Datum_AB", "vor_Lieferung"},
         .Nummer = Nummer_Auftrag,
         .Zaehler = "ANummer",
         .Baumkey = "p0.",
         .Gruppiert = "stufe=" + QString::number(Stufe_Planung)
                      + " and Vorgang_id in (select Vorgang_id from STL_V_A)",
         .Kopf = {.Nummer = &Nummer_Auftrag,
                  .Bezug = &schlicht,
                  .Nr = "AB.-Nr.:",
                  .Datum = "Vorg.-Dat.:",
                  .vorDatum = "vor.-Lief.:",
                  .Kunde = "Kd.-Nr.:",
                  .Paare = {{{"Auftragsnummer", "Datum"},
                             {"Planer", "letzte Lief."},
                             {"Kundennummer", "Bearb.KZ "}}}}},
        {.Typ = Beleg::Provision,
         .Name = "Provision",
         .Tabelle = "Provision",
         .Datum = {"Datum_Provision", ""},
         .Nummer = Nummer_Provision,
         .Texte = "Provision",
         .Kopf = {.Nummer = &Nummer_Provision,
                  .Bezug = &schlicht,
                  .Nr = "Abr.-Nr.:",
                  .Datum = "Datum:",
                  .Kunde = "Energieber.:",
                  .Bearbeiter = "Bearb.:",
                  .Paare = {{{"Abr.-Nr.", "Datum"}, {"", ""}, {"Energieberater", "Bearbeiter "}}}}},
    };
    return arten;
}

std::span<const Dokumentart> Dokumentart::mit_Reiter() {
    const auto ohne = std::ranges::find_if(alle(), [](const Dokumentart& art) { return !*art.Reiter; });
    return {alle().begin(), ohne};
}

const Dokumentart& Dokumentart::von(Beleg typ) {
    return *std::ranges::find(alle(), typ, &Dokumentart::Typ);
}

Dokumentart::Unterart Dokumentart::Art(int Vorgangstyp_id) const {
    const auto oder = [](const char* eigenes, const char* allgemeines) {
        return *eigenes ? eigenes : allgemeines;
    };
    const Unterart eigene = Arten.value(Vorgangstyp_id);
    return {eigene.Name, oder(eigene.Texte, Texte), oder(eigene.Vorsatz, Vorsatz),
            oder(eigene.Dateivorsatz, Dateivorsatz)};
}

QString Dokumentart::Stufenliste() const {
    return Liste(Stufen);
}
