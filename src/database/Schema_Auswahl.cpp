#include "database/Schemateile.h"

QList<Tabelle> Schema_Auswahl() {
    return {
        {
            .Name = "AST_Merkmalsgruppe",
            .Key = "Merkmalsgruppe_id",
            .Spalten =
                {
                    {"Gruppenname", "200 (50)"},
                    {"Merkmal", "200 (50)"},
                    {"Bezeichnung", "200 (255)"},
                    {"nn", "3"},
                },
        },
        {
            .Name = "AST_Merkmalsgruppe_A",
            .Key = "Gruppe_A_id",
            .Spalten = {{"MerkmalsGruppe_id", "3"}, {"Artikel_n_id", "3"}, {"UniKey_A", "10"}},
            .Indizes = {{"MerkmalsGruppe_id"}, {"Artikel_n_id"}},
        },
        {
            .Name = "AST_Alternativgruppe",
            .Key = "Gruppe_id",
            .Spalten = {{"Gruppenname", "200 (50)"}, {"nn", "3"}, {"alternativ", "3"}},
        },
        {
            .Name = "AST_Alternativgruppe_A",
            .Key = "Gruppe_A_id",
            .Spalten = {{"Gruppe_id", "3"}, {"Artikel_n_id", "3"}, {"UniKey_A", "10"}},
            .Indizes = {{"Gruppe_id"}, {"Artikel_n_id"}},
        },
        {
            .Name = "AST_Frage",
            .Key = "Frage_id",
            .Spalten =
                {
                    {"Frage", "200 (255)"},
                    {"px", "3"},
                    {"py", "3"},
                    {"nn", "3"},
                    {"Spalte", "3"},
                    {"AntwortArt", "3"},
                    {"AntwortStyle", "20 (30)"},
                    {"TipText", "200 (255)"},
                    {"TipTitel", "200 (255)"},
                    {"TipBreite", "3"},
                    {"TipStyle", "3"},
                },
        },
        {
            .Name = "AST_Frage_Value", // the answers
            .Key = "Frage_Value_id",
            .Spalten = {{"Frage_id", "3"}, {"nn", "3"}, {"Wert", "200 (255)"}},
            .Indizes = {{"Frage_id"}},
        },
        // What an answer leads to: articles, pages of the price list, further questions.
        {
            .Name = "AST_Frage_A",
            .Key = "Frage_A_id",
            .Spalten = {{"Frage_id", "3"}, {"Artikel_id", "3"}, {"Value_id", "3"}, {"UniKey", "10"}},
            .Indizes = {{"Frage_id"}, {"Artikel_id"}},
        },
        {
            .Name = "AST_Frage_Struktur",
            .Key = "Frage_Struktur_id",
            .Spalten = {{"Frage_id", "3"}, {"Struktur_id", "3"}, {"Value_id", "3"}, {"UniKey", "10"}},
            .Indizes = {{"Frage_id"}, {"Struktur_id"}},
        },
        {
            .Name = "AST_Frage_Frage",
            .Key = "Frage_Frage_id",
            .Spalten = {{"Frage_id", "3"}, {"Frage_n_id", "3"}, {"Value_id", "3"}},
            .Indizes = {{"Frage_id"}, {"Frage_n_id"}},
        },
        {
            .Name = "AST_Merkmal_A",
            .Key = "Merkmal_A_id",
            .Spalten = {{"Frage_id", "3"}, {"Artikel_id", "3"}, {"Value_id", "3"}, {"UniKey", "10"}},
            .Indizes = {{"Frage_id"}, {"Artikel_id"}},
        },
        {
            .Name = "AST_Leistung_A", // services that go with an article
            .Key = "Leistung_A_id",
            .Spalten = {{"Artikel_id", "3"}, {"Artikel_n_id", "3"}, {"UniKey", "10"}, {"UniKey_A", "10"}},
            .Indizes = {{"Artikel_id"}, {"Artikel_n_id"}},
        },
        {
            .Name = "Ast_Zubehör_A",
            .Key = "A_A_id",
            .Spalten =
                {
                    {"Artikel_id", "3"},
                    {"Artikel_n_id", "3"},
                    {"nn", "3"},
                    {"Menge", "5", !Geld, Menge},
                    {"hochrechnen", "3"},
                    {"Gruppe_n_id", "3"},
                    {"UniKey", "10"},
                    {"UniKey_A", "10"},
                },
            .Indizes = {{"Artikel_id"}, {"Artikel_n_id"}},
        },
    };
}
