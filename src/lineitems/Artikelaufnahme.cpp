#include "lineitems/Artikelaufnahme.h"

#include "articles/Artikelableitung.h"
#include "database/Arbeitsdatenbank.h"
#include "documents/Positionsrechnung.h"
#include "platform/text/Case.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

static constexpr QRgb Warnfarbe = qRgb(248, 0, 0);
static constexpr int Hersteller_Sonstige = 1;

static Recordset Artikel_lesen(const QString& spalten, const QString& bedingung) {
    return {oDatenbank->cn, "Select " + spalten + " from Artikel where " + bedingung};
}

void Artikelaufnahme::Suchen_Artikelnummer(int Row) {
    Grid* grid = stand_.oVorgang->Positionen.grid();
    const auto text = [&](const char* spalte) { return grid->text(Row, spalte); };
    const auto setzen = [&](const char* spalte, const QString& wert) { grid->setText(Row, spalte, wert); };
    const auto Preis_setzen = [&](std::initializer_list<const char*> spalten, qint64 hundertstel) {
        for (const char* spalte : spalten)
            setzen(spalte, text::fromNumber(double(hundertstel) / 100));
    };

    const QString nummer = text("Nummer");
    Recordset artikel = Artikel_lesen("Artikel_id,Matchcode,Kurztext,Rabatt,VK_Liste,EK_Manuell,Produkttyp",
                                      "Matchcode=" + SQL_Text(nummer));
    // SQL Server also finds numbers that differ in accents or blanks.
    const bool gefunden = artikel.next() && text::same(artikel["Matchcode"].text(), nummer);

    if (gefunden && text("Postyp") == "0") {
        setzen("Titel", text::upper(nummer));
        setzen("Nummer", artikel["Kurztext"].text());
    } else if (gefunden) {
        const qint64 liste = artikel["VK_Liste"].wholeOr(0);
        const QString rabatt = artikel["Rabatt"].text();
        setzen("Nummer", artikel["Matchcode"].text());
        setzen("Kurztext", artikel["Kurztext"].text());
        grid->setTextColor(Row, grid->column("Kurztext"), 0);
        setzen("Rabtyp", rabatt);
        Preis_setzen({"VK_Preis"}, rabatt == "R" ? Rabattpreis(liste, stand_.Rabattfaktor) : liste);
        Preis_setzen({"FPreis", "Liste"}, liste);
        Preis_setzen({"EK_PREIS"}, artikel["EK_Manuell"].wholeOr(0));
        setzen("A_id", artikel["Artikel_id"].text());
        setzen("PTyp", artikel["Produkttyp"].text());
        setzen("LP", "0"); // a long text was the old article's
        setzen("Lang", {});
    } else {
        if (text("Kurztext").isEmpty()) {
            grid->setTextColor(Row, grid->column("Kurztext"), Warnfarbe);
            setzen("Kurztext", "!!! nicht gefunden !!!");
        }
        if (!text::isNumber(text("VK_Preis"))) {
            setzen("Rabtyp", "R");
            Preis_setzen({"VK_Preis", "FPreis", "Liste", "EK_PREIS"}, 0);
        }
        setzen("A_id", "0");
    }
    if (text("Postyp") != "0") {
        if (!text::isNumber(text("Menge")))
            setzen("Menge", "1");
        setzen("Postyp", "1");
    }
    stand_.oVorgang->Positionen.Fertig(Row);
}

/// A package with a service among its parts is sold part by part.
static Recordset verkaufte_Bestandteile(const QString& Matchcode) {
    return {oDatenbank->cn,
            "Select A.Artikel_id,A.Stufe,AA.Menge from ((Ast_A_A as AA inner join Artikel as A on "
            "A.Artikel_id=AA.Artikel_n_id) inner join Artikel as A1 on A1.Artikel_id=AA.Artikel_id) where "
            "A1.Matchcode="
                + SQL_Text(Matchcode)
                + " and exists (Select * from Artikel as A2 inner join Ast_A_A as AA2 on "
                  "AA2.Artikel_n_id=A2.Artikel_id where AA2.Artikel_id=AA.Artikel_id and A2.Stufe="
                + SQL_Zahl(arbeitsdatenbank.Stufe_Leistung) + ") order by AA.nn"};
}

bool Artikelaufnahme::Aufnahme_Artikel(const QString& Matchcode) {
    cl_EPositionen& positionen = stand_.oVorgang->Positionen;
    Grid* grid = positionen.grid();
    const auto Zeile_anlegen = [&](const QString& nummer, const QString& postyp, const QString& menge) {
        positionen.Einfügezeile();
        const int zeile = grid->currentRow();
        grid->setText(zeile, "Nummer", nummer);
        grid->setText(zeile, "Postyp", postyp);
        grid->setText(zeile, "Menge", menge);
        Suchen_Artikelnummer(zeile);
    };

    Recordset teile = verkaufte_Bestandteile(Matchcode);
    if (teile.rowCount() == 0) {
        Zeile_anlegen(Matchcode, {}, {});
        Recordset artikel = Artikel_lesen("Hersteller_id", "Matchcode=" + SQL_Text(Matchcode));
        return artikel.next() && artikel[0].wholeOr(0) == Hersteller_Sonstige;
    }
    Zeile_anlegen(text::upper(Matchcode), "0", {});
    while (teile.next()) {
        const bool gekauft = teile["Stufe"].wholeOr(0) == arbeitsdatenbank.Stufe_Artikel;
        const qint64 id = gekauft ? Artikel_ableiten(teile[0].whole()) : teile[0].whole();
        Recordset artikel = Artikel_lesen("Matchcode", "Artikel_id=" + SQL_Zahl(id));
        if (artikel.next())
            Zeile_anlegen(artikel[0].text(), {}, teile["Menge"].text());
    }
    return false;
}
