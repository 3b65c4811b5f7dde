#include "database/Schemateile.h"

/// Amounts, terms, address and people: the same for invoices and dunning letters.
static const QList<Spalte> Belegspalten = {
    {"Fest_Brutto", "3"},
    {"Rabatt_netto", "3"},
    {"Rabatt_brutto", "3"},
    {"Rabatt_prozent", "3"},
    {"VK_Liste", "200 (30)", Geld},
    {"VK_Prov", "200 (30)", Geld},
    {"VK_Listeprov", "200 (30)", Geld},
    {"VK_preis", "200 (30)", Geld},
    {"MWST_Satz", "200 (30)", !Geld, Steuersatz},
    {"VK_brutto", "200 (30)", Geld},
    {"VK_mwst", "200 (30)", Geld},
    {"Nachlass_netto", "200 (30)", Geld},
    {"Versandkosten", "200 (30)", Geld},
    {"Datum_zahlung_bis", "135"},
    {"Zahlungsbedingungen", "200 (255)"},
    {"lAnschrift1", "200 (255)"},
    {"lAnschrift2", "200 (255)"},
    {"lAnschrift3", "200 (255)"},
    {"lStrasse", "200 (255)"},
    {"lLKZ", "200 (16)"},
    {"lPLZ", "200 (16)"},
    {"lOrt", "200 (255)"},
    {"Vertreter_id", "3"},
    {"Bearbeiter_id", "3"},
    {"Bearbeiter", "3"},
    {"stufe", "3"},
};

QList<Tabelle> Schema_Rechnungen() {
    return {
        {
            .Name = "Rechnung", // invoices and credit notes
            .Key = "Rechnung_ID",
            .Spalten =
                QList<Spalte>{
                    {"Nummer", "3", !Geld, Belegnummer},
                    {"Adressen_id", "3"},
                    {"Suchname", "200 (50)"},
                    {"Vorgangstyp_id", "3"},
                    {"Vorgangsart_id", "3"},
                    {"Vorgangsart", "200 (50)"},
                    {"Vorgang_id", "3"},
                    {"Lieferschein_id", "3"},
                    {"Warenausgang_id", "3"},
                    {"Datum_Rechnung", "135"},
                    {"Datum_Überführung", "135"},
                    {"Datum_bis", "135"},
                    {"vor_Lieferung", "135"},
                    {"Datum_Storno", "135"},
                    {"Datum_Druck", "135"},
                    {"Datum_Stand", "135"},
                } + Belegspalten
                + QList<Spalte>{
                    {"Mahnstufe", "3"},
                    {"Brutto_offen", "200 (30)", Geld},
                    {"Nachlass_prozent", "5", !Geld, Prozente}, // while Rabatt_prozent is set
                    {"Steuerschuld", "3"}, // 1: the customer owes the tax
                    {"Datum_Steuer", "135"}, // when its tax was chosen
                    // Brutto_offen without the dunning fees that were paid, too; Null where none was
                    {"Offen_ohne_Gebuehr", "200 (30)", Geld},
                },
            .Indizes = {{"Nummer"}, {"Adressen_id"}, {"Vorgang_id"}, {"Suchname"}, {"Datum_Rechnung"}},
        },
        Positionstabelle("Rechnung"),
        {
            .Name = "Zahlungen",
            .Key = "Zahlungen_ID",
            .Spalten =
                {
                    {"Rechnung_id", "3"},
                    {"Nummer", "3", !Geld, Belegnummer},
                    {"Betrag", "200 (30)", Geld},
                    {"Datum_Zahlung", "135"},
                    {"Konto", "200 (6)"},
                    {"Bemerkung", "200 (255)"},
                },
            .Indizes = {{"Rechnung_id"}, {"Nummer"}},
        },
        {
            .Name = "Mahnung",
            .Key = "Mahnung_ID",
            .Spalten =
                QList<Spalte>{
                    {"Nummer", "3", !Geld, Belegnummer}, // counts for each customer
                    {"Adressen_id", "3"},
                    {"Vorgang_id", "3"},
                    {"Suchname", "200 (50)"},
                    {"Mahnungstyp_id", "3"},
                    {"Mahnungsart", "200 (50)"},
                    {"Datum_Mahnung", "135"},
                    {"Datum_Überführung", "135"},
                    {"Datum_bis", "135"},
                    {"vor_Lieferung", "135"},
                    {"Datum_Druck", "135"},
                    {"Datum_Stand", "135"},
                } + Belegspalten,
            .Indizes = {{"Adressen_id"}},
        },
        {
            .Name = "Mahnung_pos",
            .Key = "Mahnung_Pos_ID",
            .Spalten =
                {
                    {"Mahnung_id", "3"},
                    {"Rechnung_id", "3"},
                    {"nn", "3"},
                    {"Postyp", "3"},
                    {"Pos", "200 (30)"},
                    {"Titel", "200 (30)"},
                    {"Matchcode", "200 (30)"},
                    {"Kurztext", "200 (255)"},
                    {"VK_Gesamt", "200 (30)", Geld},
                    {"VK_Offen", "200 (30)", Geld},
                    {"VK_Zahlung", "200 (30)", Geld},
                    {"Mahnstufe", "3"},
                    {"Datum_Rechnung", "135"},
                    {"Datum_Zahlung", "135"},
                    {"Datum_Stand", "135"},
                },
            .Indizes = {{"Mahnung_id"}, {"Rechnung_id"}},
        },
        {
            .Name = "Provision", // commission statements
            .Key = "Provision_id",
            .Spalten =
                {
                    {"Nummer", "3", !Geld, Belegnummer},
                    {"Datum_Provision", "135"},
                    {"Mitarbeiter_id", "3"},
                    {"Bearbeiter_id", "3"},
                    {"Adressen_id", "3"},
                    {"VK_NettoGesamt", "131 (18,0)"},
                    {"VK_MwST", "131 (18,0)"},
                    {"VK_Brutto", "131 (18,0)"},
                    {"Datum_Stand", "135"},
                },
        },
        {
            .Name = "Provision_pos",
            .Key = "Provision_pos_id",
            .Spalten =
                {
                    {"Provision_id", "3"},
                    {"Vorgang_id", "3"},
                    {"nn", "3"},
                    {"Postyp", "3"},
                    {"Pos", "200 (30)"},
                    {"Titel", "200 (30)"},
                    {"Nummer", "200 (30)"},
                    {"Vorgang", "200 (255)"},
                    {"Datum_Vorgang", "135"},
                    {"VK_Liste", "131 (18,0)"},
                    {"VK_Preis", "131 (18,0)"},
                    {"VK_ListeProv", "131 (18,0)"},
                    {"VK_Prov", "131 (18,0)"},
                    {"Betrag", "131 (18,0)"},
                    {"Datum_Stand", "135"},
                },
            .Indizes = {{"Provision_id"}},
        },
    };
}
