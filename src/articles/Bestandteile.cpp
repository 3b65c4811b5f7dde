#include "articles/Bestandteile.h"

#include "database/Arbeitsdatenbank.h"
#include "shell/SQL_Text.h"

static cFeldliste Felder() {
    cFeldliste felder = {
        cFeld::Versteckt("AA_ID", "AA.A_A_id"),
        cFeld::Versteckt("A_ID", "A.Artikel_id"),
        cFeld::Versteckt("Stufe", "A.Stufe"),
        {"Menge", "AA.Menge", "Menge", 900, "#,##0.00"},
        {"Einheit", "A.Einheit", "ME", 600},
        {.Feldname = "Hochrechnen",
         .SQLTerm = "AA.hochrechnen",
         .Header = "Ber.",
         .width = 600,
         .Auswahl = {{"0", "nein"}, {"1", "ja"}}},
        {"Anzahl", "0", "Anz.", 900, "#,##0.00"},
        {"Matchcode", "A.Matchcode", "A.-Nr.", 1500},
        {.Feldname = "Bezeichnung",
         .SQLTerm = "A.Kurztext",
         .Header = "Bezeichnung",
         .width = 4000,
         .VarCol = true},
        {"EK_Manuell", "A.EK_Manuell", "EK/ME", 1100, "#,##0.00", 100},
        {.Feldname = "EK_Summe",
         .SQLTerm = "(AA.Menge*A.EK_Manuell)",
         .Header = "Gesamt",
         .width = 1200,
         .Formatstring = "#,##0.00",
         .Faktor = 100,
         .Subtotal = true},
    };
    for (cFeld& feld : felder)
        feld.Readonly = true;
    return felder;
}

static const QString Quelle = "Ast_A_A as AA left join Artikel as A on A.Artikel_id=AA.Artikel_n_id";
static const QString Reihenfolge = "AA.nn,AA.A_A_id";

static QString Teile_von(qint64 Artikel_id) {
    return "AA.Artikel_id=" + SQL_Zahl(Artikel_id);
}

std::unique_ptr<cGridTabelle> Bestandteile_zeigen(Grid* grid, qint64 Artikel_id) {
    auto tabelle = std::make_unique<cGridTabelle>(Felder());
    tabelle->cShowGrid(grid, Quelle, Teile_von(Artikel_id), Reihenfolge);
    return tabelle;
}

std::unique_ptr<cGridTabelle> Bestandteile_bearbeiten(Grid* grid, qint64 Artikel_id) {
    cFeldliste felder = Felder();
    const auto bearbeiten = [&](const char* spalte, const char* feld) {
        felder[spalte].Readonly = false;
        felder[spalte].EditFeldname = QString("Ast_A_A,AA_ID,") + feld;
    };
    felder.removeAt(felder.Position("Anzahl"));
    felder.insert(felder.Position("Menge"), {"nn", "AA.nn", "Pos.", 900});
    felder.insert(felder.Position("EK_Manuell"),
                  {.Feldname = "SUBITEMS",
                   .SQLTerm = "(select count(*) from Ast_A_A as T where T.Artikel_id=AA.Artikel_n_id)",
                   .Header = "Teile",
                   .width = 600,
                   .Readonly = true});
    bearbeiten("nn", "nn");
    bearbeiten("Menge", "Menge");
    bearbeiten("Hochrechnen", "hochrechnen");
    felder["EK_Summe"].Rechnung = [](const Zeilenzahl& zahl) { return zahl("Menge") * zahl("EK_Manuell"); };
    auto tabelle = std::make_unique<cGridTabelle>(felder);
    tabelle->Schluessel = "AA_ID";
    tabelle->cShowGrid(grid, Quelle, Teile_von(Artikel_id), Reihenfolge);
    return tabelle;
}

Recordset Bestandteile_lesen(qint64 Artikel_id) {
    return {oDatenbank->cn,
            Felder().SQL("from " + Quelle + " where " + Teile_von(Artikel_id) + " order by " + Reihenfolge)};
}

QString SQL_einzeln_verkauft(const QString& Artikel_id) {
    return "exists (Select * from Artikel as A2 inner join Ast_A_A as AA2 on AA2.Artikel_n_id=A2.Artikel_id "
           "where AA2.Artikel_id="
           + Artikel_id + " and A2.Stufe=" + SQL_Zahl(arbeitsdatenbank.Stufe_Leistung) + ")";
}
