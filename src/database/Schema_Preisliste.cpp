#include "database/Schemateile.h"

QList<Tabelle> Schema_Preisliste() {
    return {
        {
            .Name = "adp_register", // registers (Kapitel 0) and their chapters
            .Key = "Reg_ID",
            .Spalten =
                {
                    {"Pref", "200 (50)"}, // Null: the current price list
                    {"Reg", "200 (5)"},
                    {"Kapitel", "3"},
                    {"Register", "200 (50)"},
                    {"Nametext", "200 (255)"},
                    {"Datum_Stand", "135"},
                },
        },
        {
            .Name = "adp_Struktur", // pages
            .Key = "Struktur_ID",
            .Spalten =
                {
                    {"Datum_Registration", "135"},
                    {"UniKey", "10"},
                    {"Pref", "200 (50)"},
                    {"Reg", "200 (50)"},
                    {"Kapitel", "3"},
                    {"Seite", "3"},
                    {"Register", "200 (50)"}, // "01.2.3"
                    {"Nametext", "200 (255)"},
                    {"Datum_Stand", "135"},
                    {"Datum_Struktur", "135"},
                    {"Nametext0", "200 (255)"},
                    {"Nametext1", "200 (255)"},
                },
            .Indizes = {{"Reg", "Kapitel"}},
        },
        {
            .Name = "adp_S_Text", // texts and pictures of a page
            .Key = "S_Text_ID",
            .Spalten =
                {
                    {"Struktur_ID", "3"},
                    {"Nametext", "200 (255)"}, // the element of the template that shows it
                    {"Datasource", "200 (255)"},
                    {"Memo", "201"},
                    {"Ebene", "3"},
                    {"nn", "3"},
                    {"Schutzgrad", "3"},
                    {"Datum_Stand", "135"},
                },
            .Indizes = {{"Struktur_ID"}},
        },
        {
            .Name = "adp_S_Item", // articles of a page
            .Key = "S_Item_ID",
            .Spalten =
                {
                    {"Struktur_ID", "3"},
                    {"Item_ID", "3"},
                    {"Item_Tabelle", "200 (255)"},
                    {"Attribute", "200 (255)"},
                    {"Ebene", "3"},
                    {"nn", "3"},
                    {"Datum_Stand", "135"},
                },
            .Indizes = {{"Struktur_ID", "Item_ID"}, {"Item_ID"}},
        },
        {
            .Name = "adp_S_Itemtext", // texts and pictures of an article, on one page or (0) everywhere
            .Key = "S_Itemtext_ID",
            .Spalten =
                {
                    {"Struktur_ID", "3"},
                    {"Item_ID", "3"},
                    {"Item_Tabelle", "200 (255)"},
                    {"Nametext", "200 (255)"},
                    {"Datasource", "200 (255)"},
                    {"Memo", "201"},
                    {"Ebene", "3"},
                    {"nn", "3"},
                    {"Schutzgrad", "3"},
                    {"Datum_Stand", "135"},
                },
            .Indizes = {{"Struktur_ID", "Item_ID"}, {"Item_ID"}},
        },
        {
            .Name = "Frames", // templates of the pages
            .Key = "Frames_ID",
            .Spalten =
                {
                    {"Register", "200 (255)"}, // name of the template
                    {"Name", "200 (255)"},
                    {"Item_typ", "200 (255)"},
                    {"pnn", "3"}, // number of the template
                    {"frame", "5"},
                    {"pnne", "3"},
                    {"Indentleft", "3"}, // lengths in twips
                    {"Indenttop", "3"},
                    {"Width", "3"},
                    {"Height", "3"},
                    {"Align", "3"},
                    {"Datasource", "200 (255)"},
                    {"Datamember", "200 (255)"},
                    {"Dataformat", "200 (255)"},
                    {"Font", "200 (255)"},
                    {"ForeColor", "3"},
                    {"Border", "3"},
                    {"BorderColor", "3"},
                    {"Backstyle", "3"},
                    {"BackColor", "3"},
                    {"Datum_Stand", "135"},
                },
        },
        {
            .Name = "MV",
            .Key = "MV_ID",
            .Spalten =
                {
                    {"Gruppe1", "200 (255)"},
                    {"Gruppe2", "200 (255)"},
                    {"Gruppe3", "200 (255)"},
                    {"Unterlage", "200 (255)"},
                    {"Datum_Stand", "135"},
                },
        },
        {
            .Name = "ZV",
            .Key = "ZV_ID",
            .Spalten =
                {
                    {"Gruppe1", "200 (255)"},
                    {"Gruppe2", "200 (255)"},
                    {"Gruppe3", "200 (255)"},
                    {"Zeichnung", "200 (255)"},
                    {"Datum_Stand", "135"},
                },
        },
    };
}
