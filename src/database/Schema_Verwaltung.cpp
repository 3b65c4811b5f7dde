#include "database/Schemateile.h"

/// Each document prints from its row with the highest variant: 0 keeps the defaults, 1 is the user's.
static Tabelle::Zeilen Dokumentlayouts() {
    const QString schriften_Angebot = "Null,'Arial,8,1','Arial,10,0','Arial,14,1','Arial,6,0','Arial,8,0'";
    const QString schriften_Rechnung =
        "'Arial,10,1','Arial,8,1','Arial,8,0','Arial,14,1','Arial,6,0','Arial,8,0'";
    const QString ohne_Schriften = "Null,Null,Null,Null,Null,Null";
    struct Dokument {
        const char* Name;
        QString Schriften;
        int NFLayout, Breite1;
    };
    const Dokument dokumente[] = {
        {"Angebot", schriften_Angebot, 0, 2800},  {"Auftrag", ohne_Schriften, 0, 2800},
        {"Planung", ohne_Schriften, 0, 2800},     {"Rechnung", schriften_Rechnung, 1, 4000},
        {"Mahnung", schriften_Rechnung, 1, 4000}, {"Provision", schriften_Rechnung, 1, 4000},
    };
    Tabelle::Zeilen zeilen{
        .Spalten = "Dokumentname,Variante,DefFont1,ADRFont1,ADRFont2,ADRFont3,NFFont1,NFFont2,NFFont3,"
                   "NFLayout,LAdresse,NFBackground,NFTableborder,TabHeaderBackground,TabHeaderTableborder,"
                   "TabHeaderColor,TabBackground,TabTableborder,TabColor,TabZeilen,"
                   "Einzug0,Einzug1,Einzug2,Einzug3,Einzug4,Einzug5,Breite0,Breite1,"
                   "Abstand0,Abstand1,Abstand2,Abstand3",
    };
    for (int variante : {0, 1})
        for (const Dokument& d : dokumente)
            zeilen.Werte << QString("'%1',%2,'Arial,10,1,0,0',%3,%4,1,0,0,1,1,0,0,5,0,100,"
                                    "0,0,0,0,0,0,4000,%5,100,100,100,100")
                                .arg(d.Name)
                                .arg(variante)
                                .arg(d.Schriften)
                                .arg(d.NFLayout)
                                .arg(d.Breite1);
    return zeilen;
}

QList<Tabelle> Schema_Verwaltung() {
    return {
        {
            .Name = "db_version",
            .Key = "DB_Version_ID",
            .Spalten =
                {
                    {"Version", "3"},
                    {"Updateversion", "3"},
                    {"anschrift", "200 (255)"}, // sender's line above the address
                    {"sperre_Adresse", "3"},    // 1: no such line
                    {"Brieflogo", "200 (255)"},
                    {"Wtyp_DB", "200 (50)"}, // currency of all amounts
                    {"Kopffontsize1", "3"},
                    {"Kopfbold1", "3"},
                    {"Kopfunderline1", "3"},
                    {"Kopffontsize2", "3"},
                    {"Kopfbold2", "3"},
                },
            .Anfang = {{"Version,Updateversion,sperre_Adresse,Wtyp_DB,"
                        "Kopffontsize1,Kopfbold1,Kopfunderline1,Kopffontsize2,Kopfbold2",
                        {"5,0,0,'EUR',12,1,1,10,0"}}},
        },
        {
            .Name = "Firmendaten",
            .Key = "Firmendaten_id",
            .Spalten =
                {
                    {"anschrift1", "200 (255)"},
                    {"anschrift2", "200 (255)"},
                    {"anschrift3", "200 (255)"},
                    {"strasse", "200 (255)"},
                    {"lkz", "200 (255)"},
                    {"plz", "200 (255)"},
                    {"ort", "200 (255)"},
                    {"telefon1", "200 (255)"},
                    {"telefon2", "200 (255)"},
                    {"mobil", "200 (255)"},
                    {"fax", "200 (255)"},
                    {"email", "200 (255)"},
                },
            .Anfang = {{"anschrift1", {"Null"}}},
        },
        {
            .Name = "Nummern",
            .Key = "Nummern_ID",
            .Spalten =
                {
                    {"Nummernkreis", "3"},
                    {"ANummer", "3", !Geld, Belegnummer}, // last number of quotations and orders
                    {"RNummer", "3", !Geld, Belegnummer}, // last number of invoices and credit notes
                    {"ANFormat", "200 (50)"},
                    {"AFormat", "200 (50)"},
                    {"RFormat", "200 (50)"},
                    {"MFormat", "200 (50)"},
                    {"ProvFormat", "200 (50)"},
                    {"KFormat", "200 (50)"}, // customer numbers
                },
            .Anfang = {{"Nummernkreis,ANummer,RNummer,ANFormat,AFormat,RFormat,MFormat,ProvFormat,KFormat",
                        {"1,0,0,'000000','000000','000000','000','jjjjmm','000000'"}}},
        },
        {
            .Name = "Konto",
            .Key = "Konto_ID",
            .Spalten =
                {
                    {"Konto", "200 (6)"},
                    {"Kontoname", "200 (50)"},
                    {"BLZ", "200 (50)"},
                    {"KNr", "200 (50)"},
                    {"Kontotyp_id", "3"},
                },
            .Anfang = {{"Konto,Kontoname,Kontotyp_id", {"'1200','Bankkonto',1", "'8730','Skonto',1"}}},
        },
        {
            .Name = "Dokumentlayout",
            .Key = "Dokument_ID",
            .Spalten =
                {
                    {"Dokumentname", "200 (32)"},
                    {"Variante", "3"},
                    // Fonts: name, size, bold, italic, underlined
                    {"DefFont1", "200 (255)"},
                    {"ADRFont1", "200 (255)"},
                    {"ADRFont2", "200 (255)"},
                    {"ADRFont3", "200 (255)"},
                    {"NFFont1", "200 (255)"},
                    {"NFFont2", "200 (255)"},
                    {"NFFont3", "200 (255)"},
                    {"TabFont1", "200 (255)"},
                    {"TabFont2", "200 (255)"},
                    {"TabFont3", "200 (255)"},
                    {"NFLayout", "3"},
                    {"LAdresse", "3"},
                    {"NFBackground", "3"},
                    {"NFTableborder", "3"},
                    {"TabHeaderBackground", "3"},
                    {"TabHeaderTableborder", "3"},
                    {"TabHeaderColor", "3"},
                    {"TabBackground", "3"},
                    {"TabTableborder", "3"},
                    {"TabColor", "3"},
                    {"TabZeilen", "3"},
                    {"Einzug0", "3"},
                    {"Einzug1", "3"},
                    {"Einzug2", "3"},
                    {"Einzug3", "3"},
                    {"Einzug4", "3"},
                    {"Einzug5", "3"},
                    {"Breite0", "3"},
                    {"Breite1", "3"},
                    {"Abstand0", "3"},
                    {"Abstand1", "3"},
                    {"Abstand2", "3"},
                    {"Abstand3", "3"},
                },
            .Anfang = {Dokumentlayouts()},
        },
    };
}
