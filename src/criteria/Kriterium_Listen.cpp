#include "articleupkeep/Rabattgruppe.h"
#include "criteria/Kriterium.h"
#include "platform/text/Case.h"

namespace {

cFeld Spalte(const char* feld, const char* titel, double breite) {
    return {.Feldname = feld, .Header = titel, .width = breite};
}

cFeld fest(const char* feld, const char* titel, double breite) {
    cFeld spalte = Spalte(feld, titel, breite);
    spalte.Readonly = true;
    return spalte;
}

cFeld Provision(const char* feld, const char* titel, double breite) {
    cFeld spalte = Spalte(feld, titel, breite);
    spalte.Formatstring = "0.00";
    return spalte;
}

} // namespace

const QList<Kriterium>& Kriterium::alle() {
    static const QList<Kriterium> kriterien = {
        {
            .Key = "ast_stufe",
            .Tabelle = "ast_stufe",
            .ID = "Stufe_id",
            .Sortierung = "Stufe",
            .Felder = {fest("Stufe", "Stufe", 1000), Spalte("Bezeichnung", "Bezeichnung", 2800)},
            .bleibt = "1=1",
            .Klassenwerte =
                "select Stufe,Bezeichnung from ast_stufe where Bezeichnung is not Null order by Stufe",
            .Klassenspalte = "Stufe",
        },
        {
            .Key = "ast_Lieferant",
            .Tabelle = "ast_Lieferant",
            .ID = "Lieferant_id",
            .Sortierung = "Firma",
            .Felder = {fest("Lieferant", "Lief.-Nr.", 900), Spalte("Firma", "Firma", 2600),
                       Spalte("Telefon1", "Telefon1", 1400), Spalte("Fax", "Fax", 1400),
                       Spalte("LKZ", "Land", 600), Spalte("PLZ", "PLZ", 800), Spalte("Ort", "Ort", 1400),
                       Spalte("Anschrift1", "Anschrift1", 2000), Spalte("Anschrift2", "Anschrift2", 1200),
                       Spalte("Anschrift3", "Anschrift3", 1200), Spalte("Strasse", "Strasse", 2000)},
            .Rahmen = "frm_lieferant",
            .Titel = "Neuer Lieferant",
            .Knopf = "cmd_lieferant",
            .Eingaben = {Eingabe{"tx_lnummer", "Lief.-Nr.:", "Lieferant", "Bitte Lieferantennummer angeben!",
                                 Eingabe::Lieferantennummer},
                         Eingabe{"Tx_Firma", "Firma:", "Firma", "Bitte Firma angeben!"}},
            .schon_da = "Lieferantennummer existiert bereits!",
            .Verweiswert = "E.Lieferant",
            .Verweise = {{"ast_Datanorm", "Lieferant"}},
            .benutzt = "Lieferant konnte nicht gelöscht werden!\rPrüfen Sie das Liefersortiment und "
                       "Auslaufartikel.",
            .gehen_mit = {{"AST_Rabattgruppe", "Liefer"}},
            .Klassenwerte = "select Lieferant,Firma from ast_Lieferant where Lieferant>0 order by Firma",
        },
        {
            .Key = "ast_herkunft",
            .Tabelle = "ast_Herkunft",
            .ID = "Herkunft_id",
            .Sortierung = "Kurztext",
            .Felder = {fest("Herkunft_id", "ID", 1000), Spalte("Kurztext", "Herkunft", 1800),
                       Spalte("Beschreibung", "Beschreibung", 2800)},
            .bleibt = "1=1",
            .Klassenwerte = "select Herkunft_id,Kurztext from ast_Herkunft order by Kurztext",
            .Klassenspalte = "Fremd_artikel",
        },
        {
            .Key = "anrede",
            .Tabelle = "anrede",
            .ID = "anrede_ID",
            .Sortierung = "anrede_ID",
            .Felder = {Spalte("anrede", "Anrede", 2800)},
            .Rahmen = "frm_Anrede",
            .Titel = "Neue Anrede",
            .Knopf = "cmd_anrede",
            .Eingaben = {Eingabe{"Tx_anrede", "Anrede:", "anrede", "Bitte Anrede angeben!"}},
            .schon_da = "Anrede existiert bereits!",
        },
        {
            .Key = "briefanrede",
            .Tabelle = "briefanrede",
            .ID = "briefanrede_ID",
            .Sortierung = "briefanrede_ID",
            .Felder = {Spalte("Briefanrede", "Briefanrede", 3800)},
            .Rahmen = "frm_briefanrede",
            .Titel = "Neue Briefanrede",
            .Knopf = "cmd_briefanrede",
            .Eingaben = {Eingabe{"tx_Briefanrede", "Briefanrede:", "Briefanrede",
                                 "Bitte Briefanrede angeben!"}},
            .schon_da = "Briefanrede existiert bereits!",
        },
        {
            .Key = "adr_herkunft",
            .Tabelle = "adr_herkunft",
            .ID = "herkunft_ID",
            .Sortierung = "Kurztext",
            .Felder = {fest("Kurztext", "Herkunft", 1800), Spalte("Beschreibung", "Beschreibung", 2800)},
            .Rahmen = "frm_adr_herkunft",
            .Titel = "Neue Herkunft",
            .Knopf = "cmd_adr_herkunft",
            .Eingaben = {Eingabe{"tx_adr_herkunft", "Herkunft:", "Kurztext", "Bitte Herkunft angeben!"}},
            .schon_da = "Herkunft existiert bereits!",
        },
        {
            .Key = "Vorgangsart",
            .Tabelle = "Vorgangsart",
            .ID = "Vorgangsart_id",
            .Sortierung = "Vorgangsart",
            .Felder = {Spalte("Vorgangsart", "Bezeichnung", 2800)},
            .Rahmen = "frm_Vorgangsart",
            .Titel = "Neue Vorgangsart",
            .Knopf = "Cmd_Vorgangsart",
            .Eingaben = {Eingabe{"Tx_Vorgangsart", "Vorg.-Art:", "Vorgangsart",
                                 "Bitte Vorgangsart angeben!"}},
            .schon_da = "Vorgangsart existiert bereits!",
        },
        {
            .Key = "Mitarbeiter",
            .Tabelle = "Mitarbeiter",
            .ID = "Mitarbeiter_ID",
            .Sortierung = "Suchname",
            .Felder = {fest("Signatur", "Sign.", 900),
                       Spalte("Suchname", "Suchname", 2800),
                       Spalte("Dokumentanrede", "Anrede Dok.", 1900),
                       Spalte("Konto_Provision", "Prov. Konto", 1200),
                       Provision("Liste_prov", "Prov. LP", 1000),
                       Provision("Nachlass_prov", "Prov. Nachl.", 1200),
                       Provision("VK_prov", "Prov. VK", 1000),
                       {.Feldname = "MwST_ohne",
                        .Header = "o. Mwst",
                        .width = 900,
                        .Auswahl = {{"0", "mit"}, {"1", "ohne"}}}},
            .Rahmen = "frm_mitarbeiter",
            .Titel = "Neuer Mitarbeiter",
            .Knopf = "cmd_mitarbeiter(0)",
            .Eingaben = {Eingabe{"tx_signatur", "Signatur:", "Signatur",
                                 "Bitte Mitarbeiter-Signatur angeben!"}},
            .schon_da = "Signatur existiert bereits!",
            .Hinweis = "„Anrede Dok.“ steht auf Dokumenten, zum Beispiel „Frau Kern“.\n"
                       "Wer ein „Prov. Konto“ hat, ist in Vorgängen als „Vertr.“ wählbar.",
            .Verweiswert = "E.Mitarbeiter_ID",
            .Verweise = {{"Vorgang", "Vertreter_id"},
                         {"Vorgang", "Bearbeiter_id"},
                         {"Rechnung", "Vertreter_id"},
                         {"Rechnung", "Bearbeiter_id"},
                         {"Mahnung", "Vertreter_id"},
                         {"Mahnung", "Bearbeiter_id"},
                         {"Provision", "Mitarbeiter_id"},
                         {"Provision", "Bearbeiter_id"}},
            .benutzt = "Mitarbeiter konnte nicht gelöscht werden!\rEr steht in Vorgängen.",
        },
        {
            .Key = "Rabatte",
            .Tabelle = "Rabatte",
            .ID = "Rabatte_id",
            .Sortierung = "Kurz",
            .Felder = {fest("Kurz", "Rab.-Stufe", 1100), Spalte("Rabatt", "% v. Liste", 1100)},
            .Rahmen = "frm_rab",
            .Titel = "Neue Rab.-Stufe",
            .Knopf = "cmd_rab",
            .Eingaben = {Eingabe{"tx_rab", "Rab.-KZ:", "Kurz", "Bitte Rabattstufe angeben!"},
                         Eingabe{"tx_rabwert", "% v. Liste:", "Rabatt", "Prozentsatz unzulässig!",
                                 Eingabe::Prozentsatz, "100", "Für 7 % Rabatt tippen Sie 93."}},
            .schon_da = "Rabattstufe existiert bereits!",
            .bleibt = "Kurz='d0'", // the whole list price
        },
        {
            .Key = "konto",
            .Tabelle = "Konto",
            .ID = "Konto_ID",
            .Sortierung = "Konto",
            .Felder = {fest("Konto", "Bu.-Konto", 1100), Spalte("Kontoname", "Kontoname", 2800),
                       Spalte("BLZ", "BLZ", 1400), Spalte("KNr", "Kontonr.", 1800)},
            .Rahmen = "frm_Geldkonto",
            .Titel = "Neues Konto",
            .Knopf = "cmd_geldkonto",
            .Eingaben = {Eingabe{"Tx_Geldkontonr", "Konto-Nr.:", "Konto", "Bitte Konto-Nummer angeben!",
                                 Eingabe::Kontonummer}},
            .schon_da = "Konto existiert bereits!",
            .Hinweis = "Die Bankverbindung auf Rechnungen ändern Sie unter „Dokument“, „Seitenlayout“.",
            .Verweiswert = "right('00000'+E.Konto,5)",
            .Verweise = {{"Zahlungen", "Konto"}},
            .benutzt = "Konto konnte nicht gelöscht werden!\rEs sind Zahlungen darauf gebucht.",
        },
        {
            .Key = "Rabattgruppe",
            .Tabelle = "AST_Rabattgruppe",
            .ID = "Rabattgruppe_id",
            .Sortierung = "Rabattgruppe_id",
            .Felder = {fest("Rabattgruppe_id", "Rabattgruppe_id", 1600),
                       Spalte("RGR", "RGR", 1200),
                       Spalte("Liefer", "Liefer", 1200),
                       Spalte("Bezeichnung", "Bezeichnung", 2800),
                       {.Feldname = "Prozent", .width = 1200, .Formatstring = "#,##0.00", .Faktor = 0.01}},
            .Rahmen = "frm_rabattgruppe2",
            .Titel = "Neue Rabattgruppe",
            .Knopf = "cmd_rabattgruppe2",
            .Eingaben = {Eingabe{"tx_Rabattgruppe2", "Bezeichnung:", "Bezeichnung",
                                 "Bitte Bezeichnung angeben!"}},
            .schon_da = "Rabattgruppen-Bezeichnung existiert bereits!",
            .bleibt = Rabattgruppe_benutzt,
            .benutzt = "Rabattgruppe konnte nicht gelöscht werden!\rSie hat noch Artikel.",
        },
        {
            .Key = "Hersteller",
            .Tabelle = "ast_Hersteller",
            .ID = "Hersteller_id",
            .Sortierung = "Hersteller_id",
            .Felder = {fest("Hersteller_id", "Hersteller_id", 1400), Spalte("Hersteller", "Hersteller", 2800),
                       fest("ID", "ID", 1200)},
            .Rahmen = "frm_hersteller",
            .Titel = "Neuer Hersteller",
            .Knopf = "cmd_hersteller",
            .Eingaben = {Eingabe{"tx_hersteller", "Hersteller:", "Hersteller", "Bitte Hersteller angeben!"}},
            .schon_da = "Hersteller existiert bereits!",
            .Verweiswert = "E.ID",
            .Verweise = {{"Artikel", "Hersteller_id"}},
            .benutzt = "Hersteller konnte nicht gelöscht werden!\rEr hat noch Artikel.",
            .Folgenummer = "ID", // by which articles know him
        },
        {
            .Key = "Lieferant",
            .Tabelle = "ast_Lieferant",
            .ID = "Lieferant_id",
            .Sortierung = "Lieferant_id",
            .Felder = {fest("Lieferant_id", "Lieferant_id", 1200), fest("Lieferant", "Lieferant", 1200),
                       Spalte("Firma", "Firma", 2600), Spalte("DB_Name", "DB_Name", 1600),
                       Spalte("Ansprechpartner", "Ansprechpartner", 1800),
                       Spalte("Anschrift1", "Anschrift1", 2000), Spalte("Anschrift2", "Anschrift2", 1200),
                       Spalte("Anschrift3", "Anschrift3", 1200), Spalte("Strasse", "Strasse", 2000),
                       Spalte("LKZ", "LKZ", 600)},
            .Rahmen = "frm_lieferant2",
            .Titel = "Neuer Lieferant",
            .Knopf = "cmd_lieferant2",
            .Eingaben = {Eingabe{"tx_lieferant2", "Lieferant:", "Firma", "Bitte Lieferant angeben!"}},
            .schon_da = "Lieferant existiert bereits!",
            .Hinweis = "Wer in der Spalte „Lieferant“ eine Nummer hat, ist bei Artikeln wählbar.",
            .bleibt = "1=1",
        },
    };
    return kriterien;
}

QList<Kriteriengruppe> Kriterienbaum(const QString& Programm) {
    const QString name = text::lower(Programm);
    const bool haus = name == "plenvo" || name == "hallvig";
    QList<Kriteriengruppe> gruppen;
    if (name != "tivra") {
        gruppen << Kriteriengruppe{
            "AST", "Artikelstamm", {{"ast_stufe", "Kategorie"}, {"ast_Lieferant", "Lieferant"}}};
        if (haus)
            gruppen[0].Kriterien << std::pair("ast_herkunft", "Herkunft");
        else if (name != "rechnung")
            gruppen[0].Kriterien << std::pair("Hersteller", "Hersteller");
    }
    gruppen << Kriteriengruppe{
        "ADR",
        "Adressen",
        {{"anrede", "Anrede"}, {"briefanrede", "Briefanrede"}, {"adr_herkunft", "Herkunft"}}};
    gruppen << Kriteriengruppe{"V", "Vorgänge", {{"Vorgangsart", "Vorgangsart"}}};
    Kriteriengruppe verwaltung{"VV", "Verwaltung", {{"Rabatte", "Rab.-Stufen"}}};
    if (name != "tivra") {
        verwaltung.Kriterien.prepend({"Mitarbeiter", "Mitarbeiter"});
        verwaltung.Kriterien << std::pair("konto", "Konten");
    }
    if (haus)
        verwaltung.Kriterien << std::pair("Rabattgruppe", "Rabattgruppe")
                             << std::pair("Hersteller", "Hersteller") << std::pair("Lieferant", "Lieferant");
    return gruppen << verwaltung;
}
