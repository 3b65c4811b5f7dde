#include "database/Schemateile.h"

QList<Tabelle> Schema_Adressen() {
    return {
        {
            .Name = "Adressen",
            .Key = "adressen_ID",
            .Spalten =
                {
                    {"Suchname", "200 (50)"},    {"Nummer", "3"},
                    {"Hauptname", "200 (30)"},   {"Vorname", "200 (30)"},
                    {"Datum_Stand", "135"},      {"Datum_Adressen", "135"},
                    {"Anschrift1", "200 (50)"},  {"Anschrift2", "200 (50)"},
                    {"Anschrift3", "200 (50)"},  {"Strasse", "200 (50)"},
                    {"LKZ", "200 (10)"},         {"PLZ", "200 (16)"},
                    {"Ort", "200 (50)"},         {"Anrede", "200 (50)"},
                    {"Briefanrede", "200 (50)"}, {"Telefon1", "200 (20)"},
                    {"Telefon2", "200 (20)"},    {"Mobil", "200 (20)"},
                    {"Fax", "200 (20)"},         {"EMail", "200 (255)"},
                    {"Konto", "200 (10)"},
                },
            .Indizes = {{"Suchname"}, {"Nummer"}},
        },
        {
            .Name = "adr_herkunft",
            .Key = "herkunft_ID",
            .Spalten = {{"Kurztext", "200 (50)"}, {"Beschreibung", "200 (255)"}},
        },
        {
            .Name = "anrede",
            .Key = "anrede_ID",
            .Spalten = {{"anrede", "200 (50)"}},
        },
        {
            .Name = "briefanrede",
            .Key = "briefanrede_ID",
            .Spalten = {{"Briefanrede", "200 (50)"}},
        },
        {
            .Name = "Mitarbeiter",
            .Key = "Mitarbeiter_ID",
            .Spalten =
                {
                    {"Signatur", "200 (10)"},
                    {"Suchname", "200 (255)"},
                    {"Dokumentanrede", "200 (50)"},
                    {"Datum_Stand", "135"},
                    {"Anschrift1", "200 (255)"},
                    {"Anschrift2", "200 (255)"},
                    {"Anschrift3", "200 (255)"},
                    {"Strasse", "200 (255)"},
                    {"LKZ", "200 (16)"},
                    {"PLZ", "200 (16)"},
                    {"Ort", "200 (255)"},
                    {"Telefon1", "200 (30)"},
                    {"Telefon2", "200 (30)"},
                    {"Mobil", "200 (30)"},
                    {"Fax", "200 (30)"},
                    {"Liste_prov", "5", !Geld, Prozente}, // commission rates
                    {"Nachlass_prov", "5", !Geld, Prozente},
                    {"VK_prov", "5", !Geld, Prozente},
                    {"MwST_ohne", "3"},
                    {"Konto_Provision", "200 (6)"}, // only sales representatives have one
                    {"Konto_Sicherung", "200 (6)"},
                },
        },
        // Addresses that came from elsewhere. The program only reads these two.
        {
            .Name = "adressarchiv",
            .Key = "adressen_id",
            .Spalten =
                {
                    {"suchname", "200 (50)"},
                    {"anschrift1", "200 (50)"},
                    {"anschrift2", "200 (50)"},
                    {"anschrift3", "200 (50)"},
                    {"strasse", "200 (50)"},
                    {"lkz", "200 (10)"},
                    {"plz", "200 (16)"},
                    {"ort", "200 (50)"},
                    {"telefon1", "200 (20)"},
                    {"telefon2", "200 (20)"},
                    {"mobil", "200 (20)"},
                    {"fax", "200 (20)"},
                    {"email", "200 (255)"},
                },
        },
        {
            .Name = "Mitarbeiter_adr_v",
            .Key = "Mitarbeiter_adr_id",
            .Spalten = {{"Mitarbeiter_id", "3"}, {"Adressen_id", "3"}},
        },
    };
}
