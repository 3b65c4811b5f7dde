#include "database/Schema.h"
#include "database/Schemateile.h"

QList<Tabelle> Schema_Artikel() {
    return {
        {
            .Name = "ast_stufe", // kinds of articles
            .Key = "Stufe_id",
            .Spalten = {{"Stufe", "3"}, {"Bezeichnung", "200 (50)"}},
            .Anfang = {{"Stufe_id,Stufe,Bezeichnung", {"0,100,'Artikel'"}},
                       {"Stufe,Bezeichnung",
                        {"101,'Paket'", "102,'Leistung'", "9,'Sonderleistung'", "50,'Arbeitszeit'"}}},
        },
        {
            .Name = "ast_Herkunft",
            .Key = "Herkunft_id",
            .Spalten = {{"Beschreibung", "200 (255)"}, {"Kurztext", "200 (255)"}},
            .Anfang = {{"Herkunft_id,Beschreibung,Kurztext", {"1,'zentral gepflegt','Dorwen Farnheid'"}}},
        },
        {
            .Name = "Rabatte",
            .Key = "Rabatte_id",
            .Spalten = {{"Kurz", "200 (20)"}, {"Rabatt", "3", !Geld, {0, 1000, true}}},
            .Anfang = {{"Rabatte_id,Kurz,Rabatt", {"0,'d0',100"}}},
        },
        {
            .Name = "ast_Hersteller",
            .Key = "Hersteller_id",
            .Spalten = {{"Hersteller", "200 (255)"}, {"ID", "3"}}, // articles refer to ID
            .Anfang = {{"Hersteller,ID", {"'Sonstige',1"}}},
        },
        {
            .Name = "ast_Lieferant",
            .Key = "Lieferant_id",
            .Spalten =
                {
                    {"Lieferant", "3"}, // number, 1 to 999; other tables refer to it
                    {"Firma", "200 (50)"},
                    {"DB_Name", "200 (50)"},
                    {"Ansprechpartner", "200 (50)"},
                    {"Anschrift1", "200 (50)"},
                    {"Anschrift2", "200 (50)"},
                    {"Anschrift3", "200 (50)"},
                    {"Strasse", "200 (50)"},
                    {"LKZ", "200 (16)"},
                    {"PLZ", "200 (16)"},
                    {"Ort", "200 (50)"},
                    {"Telefon1", "200 (30)"},
                    {"Telefon2", "200 (30)"},
                    {"Mobil", "200 (30)"},
                    {"Fax", "200 (30)"},
                    {"Email", "200 (255)"},
                    {"VK_Faktor", "5", !Geld, Aufschlag},
                    {"Datum_Update", "135"},
                    {"Datum_Stand", "135"},
                    {"DN_Datenbank", "200 (255)"}, // the supplier's own price database
                    {"DN_Server", "200 (255)"},
                    {"DN_Systemdb", "200 (255)"},
                },
        },
        {
            .Name = "AST_Rabattgruppe",
            .Key = "Rabattgruppe_id",
            .Spalten =
                {
                    {"RGR", "200 (6)"},
                    {"Liefer", "3"},
                    {"Bezeichnung", "200 (255)"},
                    {"Prozent", "5", !Geld, Anteil}, // 0.35 takes 35 % off
                },
            .Indizes = {{"Liefer", "RGR"}},
        },
        {
            .Name = "AST_Warengruppen",
            .Key = "Warengruppen_id",
            .Spalten =
                {
                    {"Hauptwarengruppe", "200 (3)"},
                    {"Warengruppe", "200 (10)"},
                    {"Bezeichnung", "200 (255)"},
                },
        },
        // Groups that other programs add to the office's own.
        {
            .Name = "Warengruppen",
            .Key = "Warengruppen_id",
            .Spalten =
                {
                    {"Hauptwarengruppe", "200 (3)"},
                    {"Warengruppe", "200 (10)"},
                    {"Bezeichnung", "200 (255)"},
                },
        },
        {
            .Name = "Rabattgruppen",
            .Key = "Rabattgruppen_id",
            .Spalten = {{"Rabattgruppe", "200 (10)"}, {"Bezeichnung", "200 (255)"}},
        },
        {
            .Name = "Artikel",
            .Key = "Artikel_id",
            .Spalten =
                {
                    {"Datum_Registration", "135"},
                    {"UniKey", "10"}, // the same in every database that knows the article
                    {"Matchcode", "200 (255)"},
                    {"Kurztext", "200 (255)"},
                    {"Produktart", "200 (255)"},
                    {"Produkttyp", "200 (255)"},
                    {"Produktzusatz", "200 (255)"},
                    {"Stufe", "3"},
                    {"Menge", "5", !Geld, Menge},
                    {"Einheit", "200 (4)"},
                    {"VK", "131 (18,0)"},
                    {"VK_Liste", "131 (18,0)"},
                    {"VK_MWST_ID", "3"},
                    {"Rabatt", "200 (5)"}, // "R": may be discounted, "F": fixed price
                    {"Datum_Artikel", "135"},
                    {"Datum_Stand", "135"},
                    {"Hersteller_id", "3"},
                    {"Fremd_artikel", "3"},
                    {"Auslauf_Artikel", "3"},
                    {"Kommisions_Artikel", "3"},
                    {"Lager_Artikel", "3"},
                    {"Export_id", "3"},
                    {"Hauptwarengruppe", "200 (3)"},
                    {"Warengruppe", "200 (10)"},
                    {"EK_Manuell", "131 (18,0)"},
                    {"Rabattgruppe", "200 (10)"},
                    {"VPE", "5", !Geld, Menge},
                    {"VPE_Korr", "3"},
                    {"LSGruppe", "200 (50)"},
                    {"Nummer", "200 (255)"},
                    {"EK", "131 (18,0)"},
                    {"Aktualisierung_VK", "3"}, // 1: VK_Liste follows VK
                    {"Aktualisierung_EK", "3"}, // 1: EK_Manuell follows EK
                    {"VK_Faktor", "5", !Geld, Aufschlag},
                    {"LP_rund", "3"},
                },
            .Indizes = {{"Matchcode"}, {"Hersteller_id"}},
        },
        {
            .Name = "Ast_A_A", // what a package or service consists of
            .Key = "A_A_id",
            .Spalten =
                {
                    {"Artikel_id", "3"},
                    {"Artikel_n_id", "3"}, // the component
                    {"nn", "3"},
                    {"Menge", "5", !Geld, Menge},
                    {"hochrechnen", "3"}, // 0: the same quantity for any number of packages
                },
            .Indizes = {{"Artikel_id"}, {"Artikel_n_id"}},
        },
        {
            .Name = "ast_Datanorm", // an article as its supplier knows it
            .Key = "Datanorm_id",
            .Spalten =
                {
                    {"Artikel_id", "3"},
                    {"Lagergruppe", "200 (50)"},
                    {"KBN", "200 (15)"},
                    {"Lieferant", "3"},
                    {"Datum_Update", "135"},
                    {"RGR", "200 (6)"},
                    {"EK", "131 (18,0)"}, // the supplier's list price
                    {"VK_Faktor", "5", !Geld, Aufschlag},
                    {"EK_MWST_ID", "3"},
                    {"Datum_Stand", "135"},
                },
            .Indizes = {{"Artikel_id", "Lieferant"}, {"KBN", "Lieferant"}, {"Lieferant"}},
        },
        {
            .Name = "Lager",
            .Key = "Lager_id",
            .Spalten = {{"Artikel_id", "3"}, {"Datanorm_id", "3"}},
            .Indizes = {{"Artikel_id"}},
        },
    };
}

const QList<Tabelle>& Schema_Datanorm() {
    static const QList<Tabelle> schema = {
        {
            .Name = "DNA_Datanorm",
            .Key = "dn_id",
            .Spalten =
                {
                    {"KBN", "200 (15)"}, // the supplier's article number
                    {"Kurztext1", "200 (255)"},
                    {"Kurztext2", "200 (255)"},
                    {"Mengeneinheit", "200 (4)"},
                    {"Rabattgruppe", "200 (6)"},
                    {"Warenhauptgruppe", "200 (3)"},
                    {"Warengruppe", "200 (10)"},
                    {"EK_Preis", "131 (18,0)"},
                    {"Listenpreis", "131 (18,0)"},
                    {"preis", "3"},
                    {"textkennz", "200 (10)"},
                    {"Preiskennz", "200 (10)"},
                    {"preiseinheit", "200 (10)"},
                    {"langtextnummer", "200 (50)"},
                    {"alternativ", "200 (15)"}, // the number that took this one's place
                    {"Zustand", "200 (1)"},     // what was changed by hand
                    {"Datum_stand", "135"},
                },
            .Eindeutig = {"KBN"},
        },
        {
            .Name = "rb_Datanorm",
            .Key = "rb_id",
            .Spalten =
                {
                    {"Rabattgruppe", "200 (6)"},
                    {"Rabattgruppe_Text", "200 (255)"},
                    {"Prozent", "5"},
                    {"anzahl", "5"}, // 0.65 instead of 35 percent
                },
        },
    };
    return schema;
}
