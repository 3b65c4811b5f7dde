/*
 * Keeps a tree of records in a flat grid: row 1 is the root, and the parts of a record stand
 * directly below it, one level deeper. Each row with SUBITEMS emits DataRekursion, whose handler
 * calls cInsert() or cTempInsert(), and the rows these add emit it again, so the tree grows depth
 * first. Lists such as that of Obere() count from 0, rows of the grid from 1, hence the many + 1
 * and - 1. Rows from cTempInsert() carry the value Neu until cSaveGrid() has written them.
 */
#include "gridframe/Gliederungstabelle.h"

#include "gridframe/Hochrechnung.h"
#include "platform/text/Case.h"
#include "platform/text/Dates.h"
#include "platform/text/Numbers.h"

static constexpr int Neu = 1; // value of a row that is not in the database yet

// Wurzel_id must be set before, since it becomes the ID of row 1.
void Gliederungstabelle::aufbauen() {
    cGridTabelle::aufbauen();
    grid_->setText(1, "EBENE", "0");
    grid_->setText(1, "ID", QString::number(Wurzel_id));
    // All levels are set before the first part is fetched, because einfuegen() derives the level
    // of new rows from the row above them.
    for (int row = grid_->rowCount(); row > 1; --row) {
        grid_->setLevel(row, 1);
        grid_->setText(row, "EBENE", "1");
    }
    // Jumps over the rows just added, which have already asked for their own parts: when row 2
    // brings rows 3 to 5, row 6 is next.
    for (int row = 2; row <= grid_->rowCount(); ++row)
        row += Unterpositionen(row);
}

QStringList Gliederungstabelle::Spalte(QAnyStringView Feldname) const {
    const int spalte = grid_->column(Feldname);
    QStringList texte;
    for (int row = 1; row <= grid_->rowCount(); ++row)
        texte << grid_->text(row, spalte);
    return texte;
}

QList<int> Gliederungstabelle::Obere() const {
    return Obere_Zeilen(Spalte("ID"), Spalte("V_ID"));
}

void Gliederungstabelle::Mengen(const QList<int>& oben) {
    const int ebene = grid_->column("EBENE"), menge = grid_->column("MENGE"),
              anzahl = grid_->column("ANZAHL"), hochrechnen = grid_->column("HOCHRECHNEN");
    if (menge < 0 || anzahl < 0)
        return;
    QList<Gliederungsmenge> mengen;
    // Without the column HOCHRECHNEN each row counts as 1; a cell without a number becomes -1,
    // which keeps it apart from a 0 that is written there.
    for (int row = 1; row <= grid_->rowCount(); ++row)
        mengen << Gliederungsmenge{
            int(Zahl(row, ebene)), Zahl(row, menge),
            hochrechnen < 0 ? 1 : int(text::toNumber(grid_->text(row, hochrechnen)).value_or(-1)),
            Zahl(row, anzahl)};
    Mengen_hochrechnen(mengen, oben);
    for (int row = 1; row <= grid_->rowCount(); ++row)
        if (mengen[row - 1].Anzahl != Zahl(row, anzahl))
            setZahl(row, anzahl, mengen[row - 1].Anzahl);
}

// Quantities come before the sums, so that whatever reads ANZAHL from here on finds the new
// values. The lower sums go into their own rows, the total into row 1.
void Gliederungstabelle::cBerechnenGrid() {
    const QList<int> oben = Obere();
    Mengen(oben);
    for (int col = 1; col <= felder.size(); ++col)
        if (felder.at(col - 1).Subtotal)
            setZahl(1, col,
                    Summe_Unterpositionen(
                        oben, [&](int zeile) { return Summand(zeile + 1, col); },
                        [&](int zeile, double summe) { setZahl(zeile + 1, col, summe); }));
}

void Gliederungstabelle::cInsert(int Row, const QString& SQLFrom, const QString& SQLWhere,
                                 const QString& sqlOrder) {
    einfuegen(Row, Abfrage(SQLFrom, SQLWhere, sqlOrder), false);
}

void Gliederungstabelle::cTempInsert(int Row, const QString& SQLFrom, const QString& SQLWhere,
                                     const QString& sqlOrder) {
    einfuegen(Row, Abfrage(SQLFrom, SQLWhere, sqlOrder), true);
}

// Row is always the last row filled so far. Below row 4 the first record becomes row 5; if it
// brings two parts, 6 and 7, Row is 7 and the next record becomes row 8, behind them.
void Gliederungstabelle::einfuegen(int Row, const QString& SQL, bool neu) {
    const int ebene = grid_->level(Row) + 1;
    for (Recordset zeilen(datenbank_.cn, SQL); zeilen.next();) {
        // The empty text is for column 0, which belongs to no field; field i is therefore column i
        // + 1.
        QStringList zellen = {{}};
        for (const cFeld& feld : std::as_const(felder))
            zellen << (feld.wird_gelesen() ? feld.Zelltext(zeilen[feld.Feldname]) : QString());
        Row = grid_->addRow(zellen, Row + 1);
        // Level and value must be set before Unterpositionen(): the handler may add rows below
        // this one at once, and they take their level from it.
        grid_->setLevel(Row, ebene);
        grid_->setText(Row, "EBENE", QString::number(ebene));
        grid_->setRowValue(Row, neu ? Neu : 0);
        Row += Unterpositionen(Row);
    }
}

// Counts by comparing the number of rows, so the handler must add its rows before the signal
// returns; a queued connection would give 0.
int Gliederungstabelle::Unterpositionen(int Row) {
    const int bisher = grid_->rowCount();
    if (text::numberOrZero(grid_->text(Row, "SUBITEMS")) != 0)
        Q_EMIT DataRekursion(Row);
    return grid_->rowCount() - bisher;
}

bool Gliederungstabelle::HasChanged() const {
    for (int row = 1; grid_ && row <= grid_->rowCount(); ++row)
        if (grid_->rowValue(row) == Neu)
            return true;
    return false;
}

// Goes from top to bottom, so a new record is inserted before its parts and its key is known when
// they need it. The grid is changed only after the commit: if an insert fails, the rows are still
// marked as new.
void Gliederungstabelle::cSaveGrid() {
    const QList<int> oben = Obere();
    const QString stand = datenbank_.inSQL_Datetime(text::now());
    QMap<int, QString> keys; // by row
    Transaction aenderung(datenbank_.cn);
    for (int row = 1; row <= grid_->rowCount(); ++row) {
        if (grid_->rowValue(row) != Neu)
            continue;
        QStringList namen = {"Datum_Stand"}, werte = {stand};
        for (const cFeld& feld : std::as_const(felder)) {
            // EditFeldname is table and column with a comma between; fields of other tables are
            // not written.
            if (!text::same(feld.EditFeldname.section(u',', 0, 0), quelle_))
                continue;
            QString text = grid_->text(row, feld.Feldname);
            // A part of a new record gets the key that this was just given; below an existing one
            // V_ID stays as it is in the grid.
            if (text::same(feld.Feldname, u"V_ID"))
                text = keys.value(oben[row - 1] + 1, text);
            const auto wert = text.isEmpty() ? "Null" : SQL_Wert(feld, text);
            // Leaves before the commit, so the rows inserted until then are not kept either.
            if (!wert)
                return;
            namen << feld.EditFeldname.section(u',', -1);
            werte << *wert;
        }
        datenbank_.cn.execute("Insert into " + quelle_ + " (" + namen.join(u',') + ") values ("
                              + werte.join(u',') + ")");
        // Must follow its own insert directly, as the next one brings another key.
        keys[row] = QString::number(datenbank_.cn.lastKey());
    }
    aenderung.commit();
    for (auto key = keys.begin(); key != keys.end(); ++key) {
        for (const cFeld& feld : std::as_const(felder))
            if (text::same(feld.Feldname, u"ID"))
                grid_->setText(key.key(), feld.Feldname, key.value());
        // Only parts of rows saved just now get another V_ID.
        if (const int row = oben[key.key() - 1] + 1; keys.contains(row))
            grid_->setText(key.key(), "V_ID", keys[row]);
        // Takes the mark away, so that a second cSaveGrid() does not insert the row again.
        grid_->setRowValue(key.key(), 0);
    }
}

// A new row exists in the grid alone until cSaveGrid(), so its edits go past cGridTabelle to the
// check of cl_flexgrid.
void Gliederungstabelle::validate(GridEdit& edit) {
    if (grid_->rowValue(edit.row) == Neu)
        cl_flexgrid::validate(edit);
    else
        cGridTabelle::validate(edit);
}
