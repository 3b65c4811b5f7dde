#include "database/Schemateile.h"

Tabelle Positionstabelle(const QString& Belege) {
    return {
        .Name = Belege + "_pos",
        .Key = Belege + "_Pos_ID",
        .Spalten =
            {
                {Belege + "_id", "3"},
                {"Artikel_id", "3"},
                {"nn", "3"},
                {"Postyp", "3"}, // 0 title, 1 position, 2 optional position
                {"Pos", "200 (30)"},
                {"Titel", "200 (30)"},
                {"Matchcode", "200 (30)"},
                {"Kurztext", "200 (255)"},
                {"Menge_gesamt", "5"},
                {"Einheit", "200 (4)"},
                {"VK_preis", "200 (30)", Geld},
                {"VK_Liste", "200 (30)", Geld},
                {"Rabtyp", "200 (30)"},
                {"VK_Rabatt", "5"},
                {"Datum_Stand", "135"},
                {"Produkttyp", "200 (255)"},
                {"Langposition", "3"},
                {"Abbildung", "200 (255)"},
                {"Langtext", "201"},
                {"EK_preis", "200 (30)", Geld},
            },
        .Indizes = {{Belege + "_id"}, {"Artikel_id"}},
    };
}

QList<Tabelle> Schema_Vorgaenge() {
    return {
        {
            .Name = "V_stufe",
            .Key = "Stufe_id",
            .Spalten = {{"Stufe", "3"}, {"Bezeichnung", "200 (50)"}, {"Stand", "200 (2)"}},
            .Anfang = {{"Stufe,Bezeichnung,Stand",
                        {"80,'Angebot','AN'", "100,'Auftrag','AB'", "120,'Planung','P'"}}},
        },
        {
            .Name = "Vorgangsart",
            .Key = "Vorgangsart_id",
            .Spalten = {{"Vorgangsart", "200 (50)"}, {"Beschreibung", "200 (255)"}},
        },
        {
            .Name = "Vorgang", // quotations, orders and plans, told apart by stufe
            .Key = "Vorgang_ID",
            .Spalten =
                {
                    {"Adressen_id", "3"},
                    {"Nummer", "3", !Geld, Belegnummer},
                    {"Suchname", "200 (50)"},
                    {"Vorgangsdatum", "135"},
                    {"Datum_Vorgang", "135"},
                    {"Datum_Stand", "135"},
                    {"Datum_AB", "135"},
                    {"Datum_Bestellung", "135"},
                    {"vor_Lieferung", "135"},
                    {"Datum_Druck", "135"},
                    {"lAnschrift1", "200 (255)"}, // address of delivery
                    {"lAnschrift2", "200 (255)"},
                    {"lAnschrift3", "200 (255)"},
                    {"lStrasse", "200 (255)"},
                    {"lLKZ", "200 (16)"},
                    {"lPLZ", "200 (16)"},
                    {"lOrt", "200 (255)"},
                    {"Vertreter_id", "3"},
                    {"Bearbeiter_id", "3"},
                    {"Planer_id", "3"},
                    {"Vorgangstyp_id", "3"},
                    {"Vorgangsart", "200 (50)"},
                    {"stufe", "3"},
                    {"Datum_Überführung", "135"},
                    {"Datum_bis", "135"},
                    {"Fest_Brutto", "3"},
                    {"Rabatt_netto", "3"},
                    {"Rabatt_brutto", "3"},
                    {"Rabatt_prozent", "3"},
                    {"VK_Liste", "200 (30)", Geld},
                    {"VK_Prov", "200 (30)", Geld},
                    {"VK_Listeprov", "200 (30)", Geld},
                    {"MWST_Satz", "200 (30)", !Geld, Steuersatz},
                    {"VK_Preis", "200 (30)", Geld},
                    {"VK_brutto", "200 (30)", Geld},
                    {"VK_mwst", "200 (30)", Geld},
                    {"Nachlass_netto", "200 (30)", Geld},
                    {"Nachlass_prozent", "5", !Geld, Prozente}, // while Rabatt_prozent is set
                    {"Prov_Betrag", "131 (18,0)"},
                    {"Datum_Storno", "135"},
                    {"EK_Liste", "200 (30)", Geld},
                    {"Steuerschuld", "3"},   // 1: the customer owes the tax
                    {"Datum_Steuer", "135"}, // when its tax was chosen
                },
            .Indizes = {{"Adressen_id"}, {"Nummer"}, {"Suchname"}, {"Vorgangsdatum"}, {"Datum_AB"}},
        },
        Positionstabelle("Vorgang"),
        {
            .Name = "Vorgang_anschreiben",
            .Key = "Vorgang_anschreiben_ID",
            .Spalten = {{"Vorgang_id", "3"}, {"anschreiben", "201"}},
        },
        // Texts of documents of all kinds: Tabelle and Id say which document.
        {
            .Name = "Anschreiben",
            .Key = "Anschreiben_ID",
            .Spalten =
                {
                    {"Bezeichnung", "200 (30)"},
                    {"Tabelle", "200 (30)"},
                    {"Id", "3"},
                    {"Adressen_Id", "3"},
                    {"anschreiben", "201"},
                    {"Datum_Druck", "135"},
                    {"Datum_Stand", "135"},
                },
            .Indizes = {{"Id"}},
        },
        {
            .Name = "Vorgangstext",
            .Key = "Vorgangstext_ID",
            .Spalten =
                {
                    {"Bezeichnung", "200 (30)"},
                    {"Tabelle", "200 (30)"},
                    {"Id", "3"},
                    {"Vorsatztext", "201"},
                    {"Nachsatztext", "201"},
                    {"Positionstext", "201"},
                },
            .Indizes = {{"Id"}},
        },
        {
            .Name = "STL_V_A", // an order's positions taken apart down to the last component
            .Key = "V_A_ID",
            .Spalten =
                {
                    {"Vorgang_id", "3"},
                    {"V_id", "3"}, // the row above, 0 at the top
                    {"V_Ebene", "3"},
                    {"nn", "3"},
                    {"Artikel_id", "3"},
                    {"Artikel_n_id", "3"},
                    {"Menge", "5", !Geld, Menge},
                    {"hochrechnen", "3"},
                    {"Menge_gesamt", "5", !Geld, Menge},
                    {"Menge_geliefert", "5", !Geld, Menge},
                    {"VK_liste", "131 (18,0)"},
                    {"VK", "131 (18,0)"},
                    {"EK", "131 (18,0)", Geld, Kosten},
                    {"stufe", "3"},
                    {"Matchcode", "200 (30)"},
                    {"Kurztext", "200 (255)"},
                    {"Einheit", "200 (4)"},
                    {"LSGruppe", "200 (50)"},
                },
            .Indizes = {{"Vorgang_id"}, {"V_id"}, {"Artikel_n_id"}},
        },
        {
            .Name = "STL_L_A", // and its deliveries
            .Key = "L_A_ID",
            .Spalten =
                {
                    {"Vorgang_id", "3"},
                    {"Liefer_id", "3"},
                    {"L_id", "3"},
                    {"L_Ebene", "3"},
                    {"nn", "3"},
                    {"V_id", "3"},
                    {"Artikel_id", "3"},
                    {"Menge", "5", !Geld, Menge},
                    {"Menge_geliefert_temp", "5", !Geld, Menge},
                    {"Datum_Lieferung", "135"},
                    {"Datum_Stand", "135"},
                },
            .Indizes = {{"Vorgang_id"}, {"V_id"}},
        },
    };
}
