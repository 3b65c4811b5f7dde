#include "gridframe/cTabelle.h"

#include "gridframe/Gliederung.h"
#include "gridframe/Rechenterm.h"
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
    QList<int> oben = Obere_Zeilen(Spalte("ID"), Spalte("V_ID"));
    for (int i = 0; i < oben.size(); ++i)
        if (oben[i] >= 0 && ebene >= 0 && Zahl(i + 1, ebene) <= Zahl(oben[i] + 1, ebene))
            oben[i] = -1;
    const double gesamt = Summe_Unterpositionen(
        oben,
        [&](int zeile) {
            if (!text::isNumber(grid_->text(zeile + 1, preis)))
                setZahl(zeile + 1, preis, 0);
            const double wert = Runden(Zahl(zeile + 1, anzahl) * Zahl(zeile + 1, preis));
            setZahl(zeile + 1, summe, wert);
            return wert;
        },
        [&](int zeile, double wert) {
            const double menge = Zahl(zeile + 1, anzahl);
            setZahl(zeile + 1, summe, wert);
            setZahl(zeile + 1, preis, menge == 0 ? 0 : Runden(wert / menge));
        });
    setZahl(1, summe, gesamt);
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
    const int matchcode = grid_->column("MATCHCODE"), anzahl = grid_->column("ANZAHL");
    const QList<int> oben = Obere_Zeilen(Spalte("ID"), Spalte("V_ID"));
    struct Artikel {
        int row;
        double menge;
    };
    std::map<QString, Artikel> artikel;
    QList<Artikel> ohneNummer;
    for (int row = 2; row <= grid_->rowCount(); ++row) {
        const QString nummer = grid_->text(row, matchcode);
        const bool hatTeile = oben.value(row, -1) == row - 1;
        if (const auto gefunden = artikel.find(nummer); gefunden != artikel.end())
            gefunden->second.menge += Zahl(row, anzahl);
        else if (!hatTeile && nummer.isEmpty())
            ohneNummer << Artikel{row, Zahl(row, anzahl)};
        else if (!hatTeile)
            artikel.insert({nummer, {row, Zahl(row, anzahl)}});
    }

    Grid* liste = ziel.grid_;
    const Grid::Filling filling(liste);
    liste->setRowCount(1);
    const auto aufnehmen = [&](const Artikel& zeile) {
        if (zeile.menge == 0)
            return;
        const int neu = liste->addRow();
        for (const cFeld& feld : std::as_const(ziel.felder))
            liste->setText(neu, feld.Feldname, grid_->text(zeile.row, feld.Feldname));
        liste->setText(neu, "V_ID", "0");
        liste->setText(neu, "EBENE", "2");
        ziel.setZahl(neu, liste->column("ANZAHL"), zeile.menge);
    };
    for (const auto& [nummer, zeile] : artikel)
        aufnehmen(zeile);
    for (const Artikel& zeile : std::as_const(ohneNummer))
        aufnehmen(zeile);
    ziel.cBerechnenGrid();
    liste->fitColumns();
}
