#include "gridframe/cTabelle.h"

#include "parts/Hochrechnung.h"
#include "platform/text/Numbers.h"

cTabelle::cTabelle(cFeldliste spalten, cl_Datenbank& datenbank)
    : cGridTabelle(std::move(spalten), datenbank) {
    Breite_nach_Inhalt = true;
}

void cTabelle::aufbauen() {
    const QList<int> folge = Gliederungsfolge(Spalte("ID"), Spalte("V_ID"));
    if (!std::is_sorted(folge.begin(), folge.end())) {
        QList<QStringList> zeilen;
        for (const int zeile : folge)
            zeilen << grid_->texts(zeile + 1);
        grid_->clearRows();
        for (const QStringList& zeile : std::as_const(zeilen))
            grid_->addRow(zeile);
    }
    grid_->addRow({"", "", "0", "0", "1", "Vorgang"}, 1);
    grid_->setRight(1, -1, Grid::Right::Locked);

    const int ebene = grid_->column("EBENE");
    for (int row = grid_->rowCount(); row > 1; --row)
        grid_->setLevel(row, ebene < 0 ? 1 : int(Zahl(row, ebene)));
    for (int row = 2; row <= grid_->rowCount(); ++row)
        if (grid_->level(row) == 1 || grid_->level(row + 1) > grid_->level(row))
            grid_->setBold(row, -1, true);
}

void cTabelle::cBerechnenGrid() {
    rechnen({"VK", "VK_PreisR", "VK_Liste", "VK_ListeR"});
}

void cTabelle::rechnen(const QStringList& summen) {
    Mengen(-1);
    const int anzahl = grid_->column("ANZAHL");
    for (const QString& name : summen) {
        const int spalte = grid_->column(name);
        if (spalte < 0)
            continue;
        double summe = 0;
        for (int row = 2; row <= grid_->rowCount(); ++row)
            summe += Runden(Zahl(row, spalte) * (anzahl < 0 ? 1 : Zahl(row, anzahl)));
        setZahl(1, spalte, summe);
    }
    Knotensumme("EK_SUMME", "EK_Manuell");
    Knotensumme("VK_Gesamt", "VK_Preis");
}

void cTabelle::Knotensumme(QAnyStringView Summe, QAnyStringView Preis) {
    const int summe = grid_->column(Summe), preis = grid_->column(Preis), anzahl = grid_->column("ANZAHL"),
              ebene = grid_->column("EBENE");
    if (summe < 0)
        return;
    QList<Kostenzeile> kosten;
    for (int row = 1; row <= grid_->rowCount(); ++row)
        kosten << Kostenzeile{ebene < 0 ? row : int(Zahl(row, ebene)), Zahl(row, anzahl), Zahl(row, preis)};
    setZahl(1, summe, Kosten_hochrechnen(kosten, Obere_Zeilen(Spalte("ID"), Spalte("V_ID"))));
    for (int row = 2; row <= grid_->rowCount(); ++row) {
        const Kostenzeile& zeile = kosten[row - 1];
        if (!zeile.Summe)
            continue;
        setZahl(row, summe, *zeile.Summe);
        if (zeile.Preis != Zahl(row, preis) || !text::isNumber(grid_->text(row, preis)))
            setZahl(row, preis, zeile.Preis);
    }
}

void cTabelle::nachrechnen(int Row, int Col) {
    const QString artikel = grid_->text(Row, "MATCHCODE");
    if (Col == grid_->column("EK_Manuell") && !artikel.isEmpty())
        cSpalteEdit("MATCHCODE", artikel, "EK_Manuell", grid_->text(Row, Col));
    else
        rechnen({"VK", "VK_Liste"});
}

void cTabelle::cSubstitute(QAnyStringView Fname_Ziel, QAnyStringView FName_quelle) {
    for (int row = 1; row <= grid_->rowCount(); ++row)
        if (const QString text = grid_->text(row, FName_quelle); text::isNumber(text))
            grid_->setText(row, Fname_Ziel, text);
    cBerechnenGrid();
}

void cTabelle::cArtikelliste(cTabelle& ziel) const {
    const int anzahl = grid_->column("ANZAHL");
    QList<double> mengen;
    for (int row = 1; row <= grid_->rowCount(); ++row)
        mengen << Zahl(row, anzahl);

    Grid* liste = ziel.grid_;
    const Grid::Filling filling(liste);
    liste->setRowCount(1);
    for (const Artikelmenge& menge :
         Artikelmengen(Spalte("MATCHCODE"), mengen, Obere_Zeilen(Spalte("ID"), Spalte("V_ID")))) {
        const int neu = liste->addRow();
        for (const cFeld& feld : std::as_const(ziel.felder))
            liste->setText(neu, feld.Feldname, grid_->text(menge.Zeile + 1, feld.Feldname));
        liste->setText(neu, "V_ID", "0");
        liste->setText(neu, "EBENE", "2");
        ziel.setZahl(neu, liste->column("ANZAHL"), menge.Anzahl);
    }
    ziel.cBerechnenGrid();
    liste->fitColumns();
}
