#include "journals/Journalbuch.h"

#include "database/OffenePosten.h"
#include "database/cl_Datenbank.h"
#include "documents/Rechnungsnummer.h"
#include "platform/text/Format.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"
#include "shell/cVorgangsnummer.h"

namespace {

constexpr auto Betragsformat = "#,##0.00", Datumsformat = "dd.mm.yyyy";

cFeld Betrag(const QString& Feldname, const QString& SQLTerm, const QString& Header, double breite = 1170) {
    return {Feldname, SQLTerm, Header, breite, Betragsformat, 100};
}

cFeld Datum(const QString& Feldname, const QString& SQLTerm, const QString& Header) {
    return {Feldname, SQLTerm, Header, 1190, Datumsformat};
}

/// Takes the room that is left.
cFeld Name(const QString& Feldname, const QString& SQLTerm, const QString& Header, double breite = 2000) {
    return {.Feldname = Feldname, .SQLTerm = SQLTerm, .Header = Header, .width = breite, .VarCol = true};
}

cFeldliste Kunde() {
    return {{"Knummer", "A.Nummer", "KNr.", 900, einstellungen.Kundennummer_Format},
            Name("KSuchname", "A.Suchname", "Kunde", 1800)};
}

/// A final invoice counts what was paid on all invoices of its order.
QString gezahlt() {
    const QString summe = "(select sum(convert(float,Z.Betrag)) from Zahlungen as Z";
    return QString("case when ") + SQL_istSchlussrechnung("R") + " then " + summe
           + " inner join Rechnung as X on X.Rechnung_id=Z.Rechnung_id where " + SQL_zahlt_fuer("X", "R")
           + ") else " + summe + " where Z.Rechnung_id=R.Rechnung_id) end";
}

Journalbuch Rechnungsbuch(const TreeNode& knoten) {
    const bool stornierte = knoten.key == "R5";
    const QString offen = SQL_offen("R"), etwas_offen = offen + "<>'0'";
    Journalbuch buch = {
        .Titel = "Rechnungsbuch",
        .vorgangstyp = Beleg::Rechnung,
        .Key = "Rechnung_ID",
        .felder =
            cFeldliste{{"Stand", stornierte ? "'S'" : "case when " + etwas_offen + " then 'O' else '' end",
                        "St", 400},
                       {"VArt", "R.Vorgangsart", "Art", 1300},
                       {"Nummer", SQL_Rechnungsnummer("R"), "Re.-Nr.", 1100},
                       Datum("Datum_Rechnung", "R.Datum_Rechnung", "Re.-Datum")},
        .Tabellen = "Rechnung as R left join Adressen as A on A.Adressen_id=R.Adressen_id",
        .Bedingungen = {stornierte ? "not R.Datum_Storno is Null" : "R.Datum_Storno is Null"},
        .Datumsspalte = "R.Datum_Rechnung",
        .Reihenfolge = "R.Nummer desc,R.Rechnung_id desc",
    };
    buch.felder << Kunde() << Betrag("VK_Brutto", "R.VK_brutto", "Re.-Betrag")
                << Betrag("BRUTTO_OFFEN", offen, "Betr. offen") << Betrag("Zahlungen", gezahlt(), "Zahlungen")
                << Betrag("Zahlbetrag", "case when " + SQL_faellig("R") + " then " + offen + " else '0' end",
                          "Betr. fällig")
                << Datum("Datum_bis", "R.Datum_bis", "Fällig ab")
                << cFeld::Versteckt("ADR_ID", "R.Adressen_id")
                << cFeld::Versteckt("Rechnung_ID", "R.Rechnung_ID");

    if (knoten.key != knoten.root)
        buch.Titel += " ( " + knoten.text + " )";
    if (!stornierte)
        buch.Zustaende = {
            {"alle", {}}, {"offen", etwas_offen}, {"fällig", etwas_offen + " and " + SQL_faellig("R")}};
    if (knoten.key == "R1")
        buch.Bedingungen << SQL_istSchlussrechnung("R");
    else if (knoten.key == "R2")
        buch.Bedingungen << SQL_istAbschlag("R") << "not " + SQL_hatSchlussrechnung("R");
    else if (knoten.key == "R3")
        buch.Bedingungen << SQL_istAbschlag("R") << SQL_hatSchlussrechnung("R");
    else if (knoten.key == "R4")
        buch.Bedingungen << "R.Vorgang_id=0";
    else if (!stornierte) {
        buch.Bedingungen << SQL_zaehlt("R");
        buch.Ausnahmen = "ohne Stornos und verrechnete Abschläge: links unter „Rechnungen“";
    }
    return buch;
}

Journalbuch Mahnungen() {
    const auto zahl = [](const char* spalte) {
        return "convert(float," + oDatenbank->subst_Null(spalte, "'0'") + ")";
    };
    Journalbuch buch = {
        .Titel = "Mahnungen",
        .vorgangstyp = Beleg::Mahnung,
        .Key = "Mahnung_ID",
        .felder =
            cFeldliste{{"MStufe", "M.Mahnungstyp_id", "M.-St.", 700},
                       {"Nummer", "M.Nummer", "M.-Nr.", 1000, "\\M" + Nummer_Mahnung.Formatstring_Nummer()},
                       Datum("Datum_Mahnung", "M.Datum_Mahnung", "M.-Datum")},
        .Tabellen = "Mahnung as M left join Adressen as A on A.Adressen_id=M.Adressen_id",
        .Datumsspalte = "M.Datum_Mahnung",
        .Reihenfolge = "M.Datum_Mahnung desc",
    };
    buch.felder << Kunde() << Betrag("Betrag", "M.VK_preis", "Mahnbetrag", 1300)
                << Betrag("Kosten", "M.Versandkosten", "Gebühr", 900)
                << Betrag("RBetrag", zahl("M.VK_preis") + "+" + zahl("M.Versandkosten"), "Zahlbetrag")
                << cFeld::Versteckt("ADR_ID", "M.Adressen_id")
                << cFeld::Versteckt("Mahnung_ID", "M.Mahnung_ID");
    return buch;
}

Journalbuch Auftragsbuch(const TreeNode& knoten, const Dokumentart& art) {
    const bool angebote = art.Stufen.contains(Stufe_Angebot);
    const QString datum = QString("V.") + art.Datum[0];
    // Quotations: turned into an order. Orders: planned, and planned in part.
    const QString stand = angebote
                              ? "case when V.Datum_Überführung is Null then '' else 'AB' end"
                              : "(case when V.Datum_Überführung is Null then '' else 'P' end)+(case when "
                                "V.stufe="
                                    + QString::number(Stufe_Planung_Stern) + " then 'P*' else '' end)";
    Journalbuch buch = {
        .Titel = angebote ? "Angebote" : "Auftragsbuch",
        .vorgangstyp = art.Typ,
        .Key = "Vorgang_ID",
        .felder = cFeldliste{{"Stand", stand, "St", 500},
                             {"Vart", "V.Vorgangsart", "Art", 1400},
                             {"Nummer", "V.Nummer", "V.-Nr.", 950, art.Nummer.Formatstring_Nummer()},
                             Name("VSuchname", "V.Suchname", "Vorgang"),
                             Datum("Datum_Vorgang", datum, "Datum")},
        .Tabellen = "Vorgang as V left join Adressen as A on A.Adressen_id=V.Adressen_id",
        .Bedingungen = {"V.stufe in (" + art.Stufenliste() + ")"},
        .Datumsspalte = datum,
        .Reihenfolge = "V.Nummer desc",
    };
    buch.felder << Kunde() << Betrag("VK_Brutto", "V.VK_brutto", "VK-Brutto")
                << cFeld{.Feldname = "VK_id",
                         .SQLTerm = "V.Vertreter_id",
                         .Header = "Verkäufer",
                         .width = 1700,
                         .Auswahl = {{"0", ""}}, // "ohne"
                         .ParameterSQL = "Select Suchname as N,Mitarbeiter_id as D from Mitarbeiter"}
                << cFeld::Versteckt("ADR_ID", "V.Adressen_id")
                << cFeld::Versteckt("Vorgang_ID", "V.Vorgang_id");
    if (!knoten.tag.isEmpty()) { // the documents whose names begin alike
        buch.Titel += " ( nach Suchname - " + knoten.tag + "* )";
        buch.Bedingungen << "V.Suchname like " + SQL_Text(Like_maskieren(knoten.tag) + "%");
    }
    return buch;
}

Journalbuch Zahlungseingaenge() {
    return {
        .Titel = "Zahlungseingänge",
        .Key = "Zahlungen_ID",
        .felder = cFeldliste{{"Konto", "Z.Konto", "Konto", 800, "00000"},
                             {"Beleg", "Z.Nummer", "Bel.-Nr.", 900},
                             {"Knummer", "A.Nummer", "KNr.", 900, einstellungen.Kundennummer_Format},
                             Name("Kunde", "A.Suchname", "Kunde"),
                             {"RNummer", SQL_Rechnungsnummer("R"), "Re.-Nr.", 1100},
                             Datum("datum_Rechnung", "R.Datum_Rechnung", "Re.-Dat"),
                             Betrag("Betrag", "Z.Betrag", "Betrag"),
                             Datum("datum_Zahlung", "Z.Datum_Zahlung", "Zahl.-Dat."),
                             Name("Bemerkung", "Z.Bemerkung", "Bemerkung"),
                             cFeld::Versteckt("Zahlungen_ID", "Z.Zahlungen_ID")},
        .Tabellen = "(Zahlungen as Z left join Rechnung as R on R.Rechnung_id=Z.Rechnung_id) left join "
                    "Adressen as A on A.Adressen_id=R.Adressen_id",
        .Datumsspalte = "Z.Datum_Zahlung",
        .Reihenfolge = "Z.Nummer desc,Z.Zahlungen_ID desc",
    };
}

} // namespace

std::optional<Journalbuch> Journalbuch::zu(const TreeNode& knoten) {
    for (const Beleg typ : {Beleg::Angebot, Beleg::Auftrag})
        if (const Dokumentart& art = Dokumentart::von(typ); knoten.root == art.Name)
            return Auftragsbuch(knoten, art);
    if (knoten.root == "Rroot")
        return Rechnungsbuch(knoten);
    if (knoten.root == "Mroot")
        return Mahnungen();
    if (knoten.root != "Zroot")
        return {};
    Journalbuch buch = Zahlungseingaenge();
    if (knoten.key != knoten.root) {
        buch.Titel += " (Konto: " + knoten.text + " )";
        buch.Konto = text::format(Key_ID(knoten.key), u"00000");
        buch.Bedingungen << "Z.Konto=" + SQL_Text(buch.Konto);
    }
    return buch;
}

Journalbuch Journalbuch::Zahlungen_zur_Rechnung(qint64 Rechnung_id) {
    const QString id = SQL_Zahl(Rechnung_id);
    Journalbuch buch = Zahlungseingaenge();
    buch.Bedingungen << "(Z.Rechnung_id=" + id
                            + " or Z.Rechnung_id in (select X.Rechnung_id from Rechnung as X,Rechnung as R "
                              "where "
                            + SQL_zahlt_fuer("X", "R") + " and " + SQL_istSchlussrechnung("R")
                            + " and R.Rechnung_id=" + id + "))";
    return buch;
}

QString Journalbuch::SQL_From(const QStringList& filter) const {
    const QStringList alle = Bedingungen + filter;
    return " from " + Tabellen + (alle.isEmpty() ? QString() : " where " + alle.join(" and ")) + " order by "
           + Reihenfolge;
}
