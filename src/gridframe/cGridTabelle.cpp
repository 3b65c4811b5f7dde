#include "gridframe/cGridTabelle.h"

#include "gridframe/Hochrechnung.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Case.h"
#include "platform/text/Dates.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

static constexpr int Neu = 1; // value of a row that is not in the database yet

static bool hatSummen(const cFeldliste& felder) {
    return std::any_of(felder.begin(), felder.end(), [](const cFeld& feld) { return feld.Subtotal; });
}

cGridTabelle::cGridTabelle(cFeldliste spalten, cl_Datenbank& datenbank)
    : cl_flexgrid(std::move(spalten), datenbank) {
    Headerheight = 400;
    for (cFeld& feld : felder)
        feld.Readonly |= text::upper(feld.Feldname).endsWith(QStringView(u"_SUMME"))
                         || text::upper(feld.Feldname).endsWith(QStringView(u"_GESAMT"));
}

QString cGridTabelle::Abfrage(const QString& SQLFrom, const QString& SQLWhere,
                              const QString& sqlOrder) const {
    return felder.SQL("from " + SQLFrom + (SQLWhere.isEmpty() ? "" : " where " + SQLWhere)
                      + (sqlOrder.isEmpty() ? "" : " order by " + sqlOrder));
}

void cGridTabelle::cShowGrid(Grid* grid, const QString& SQLFrom, const QString& SQLWhere,
                             const QString& sqlOrder, qint64 ID) {
    try {
        oeffnen(Abfrage(SQLFrom, SQLWhere, sqlOrder), Eingabe::Behalten);
    } catch (const DataError& fehler) {
        say("Fehler:" + text::fromNumberWithSign(fehler.number()) + u'\n' + fehler.text());
        return;
    }
    quelle_ = SQLFrom.trimmed().section(u' ', 0, 0);
    id_ = ID;
    zeigen(grid);
    grid->setSelecting(Grid::Selecting::Rows);
    grid->setTextColor(0, -1, qRgb(255, 255, 0));
}

void cGridTabelle::nachLaden() {
    aufbauen();
    cBerechnenGrid();
    if (Breite_nach_Inhalt)
        grid_->fitColumns();
}

void cGridTabelle::aufbauen() {
    if (!hatSummen(felder))
        return;
    grid_->addRow({}, 1);
    grid_->setText(1, "EBENE", "0");
    grid_->setText(1, "ID", QString::number(id_));
    grid_->setText(1, "ANZAHL", "1");
    grid_->setText(1, "MENGE", "1");
    grid_->setText(1, "SUBITEMS", QString::number(grid_->rowCount() - 1));
    grid_->setRight(1, -1, Grid::Right::Locked);
    if (grid_->column("SUBITEMS") < 0)
        return;
    for (int row = grid_->rowCount(); row > 1; --row) {
        grid_->setLevel(row, 1);
        grid_->setText(row, "EBENE", "1");
    }
    for (int row = 2; row <= grid_->rowCount(); ++row)
        row += Unterpositionen(row);
}

double cGridTabelle::Zahl(int Row, int Col) const {
    return text::numberOrZero(grid_->text(Row, Col));
}

void cGridTabelle::setZahl(int Row, int Col, double wert) {
    grid_->setText(Row, Col, text::fromNumber(wert));
}

QStringList cGridTabelle::Spalte(QAnyStringView Feldname) const {
    const int spalte = grid_->column(Feldname);
    QStringList texte;
    for (int row = 1; row <= grid_->rowCount(); ++row)
        texte << grid_->text(row, spalte);
    return texte;
}

void cGridTabelle::Mengen() {
    const int ebene = grid_->column("EBENE"), menge = grid_->column("MENGE"),
              anzahl = grid_->column("ANZAHL"), hochrechnen = grid_->column("HOCHRECHNEN");
    if (ebene < 0 || menge < 0 || anzahl < 0)
        return;
    QList<Gliederungsmenge> mengen;
    for (int row = 1; row <= grid_->rowCount(); ++row)
        mengen << Gliederungsmenge{
            int(Zahl(row, ebene)), Zahl(row, menge),
            hochrechnen < 0 ? 1 : int(text::toNumber(grid_->text(row, hochrechnen)).value_or(-1)),
            Zahl(row, anzahl)};
    Mengen_hochrechnen(mengen, Obere_Zeilen(Spalte("ID"), Spalte("V_ID")));
    for (int row = 1; row <= grid_->rowCount(); ++row)
        if (mengen[row - 1].Anzahl != Zahl(row, anzahl))
            setZahl(row, anzahl, mengen[row - 1].Anzahl);
}

void cGridTabelle::cBerechnenGrid() {
    if (!hatSummen(felder))
        return;
    Mengen();
    QList<int> oben(grid_->rowCount(), 0);
    if (grid_->column("SUBITEMS") >= 0)
        oben = Obere_Zeilen(Spalte("ID"), Spalte("V_ID"));
    for (int i = 0; i < felder.size(); ++i) {
        if (!felder[i].Subtotal)
            continue;
        const auto blatt = [&](int zeile) {
            const int row = zeile + 1;
            if (felder[i].Rechnung) {
                const auto zahl = [&](QAnyStringView name) {
                    return text::numberOrZero(grid_->text(row, name));
                };
                setZahl(row, i + 1, Runden(felder[i].Rechnung(zahl)));
            }
            // Of amounts the shown ones are added, so that the sum is that of what the user sees.
            return felder[i].Faktor == 1 ? Zahl(row, i + 1) : text::numberOrZero(grid_->shown(row, i + 1));
        };
        const auto knoten = [&](int zeile, double summe) { setZahl(zeile + 1, i + 1, summe); };
        setZahl(1, i + 1, Summe_Unterpositionen(oben, blatt, knoten));
    }
}

void cGridTabelle::cSpalteEdit(QAnyStringView Keyname, const QString& Keyvalue, QAnyStringView VName,
                               const QString& Value) {
    const int key = grid_->column(Keyname), spalte = grid_->column(VName);
    bool gesetzt = false;
    for (int row = 1; row <= grid_->rowCount(); ++row)
        if (grid_->text(row, key) == Keyvalue) {
            grid_->setText(row, spalte, Value);
            gesetzt = true;
        }
    if (!gesetzt)
        return;
    cBerechnenGrid();
    Q_EMIT DataModified(-1, -1);
}

// Rows that the owner adds

void cGridTabelle::cInsert(int Row, const QString& SQLFrom, const QString& SQLWhere,
                           const QString& sqlOrder) {
    einfuegen(Row, Abfrage(SQLFrom, SQLWhere, sqlOrder), false);
}

void cGridTabelle::cTempInsert(int Row, const QString& SQLFrom, const QString& SQLWhere,
                               const QString& sqlOrder) {
    einfuegen(Row, Abfrage(SQLFrom, SQLWhere, sqlOrder), true);
}

void cGridTabelle::einfuegen(int Row, const QString& SQL, bool neu) {
    const int ebene = grid_->level(Row) + 1;
    for (Recordset zeilen(datenbank_.cn, SQL); zeilen.next();) {
        QStringList zellen = {{}};
        for (const cFeld& feld : std::as_const(felder))
            zellen << (feld.wird_gelesen() ? feld.Zelltext(zeilen[feld.Feldname]) : QString());
        Row = grid_->addRow(zellen, Row + 1);
        grid_->setLevel(Row, ebene);
        grid_->setText(Row, "EBENE", QString::number(ebene));
        grid_->setRowValue(Row, neu ? Neu : 0);
        Row += Unterpositionen(Row);
    }
}

int cGridTabelle::Unterpositionen(int Row) {
    const int bisher = grid_->rowCount();
    if (text::numberOrZero(grid_->text(Row, "SUBITEMS")) != 0)
        Q_EMIT DataRekursion(Row);
    return grid_->rowCount() - bisher;
}

bool cGridTabelle::HasChanged() const {
    for (int row = 1; grid_ && row <= grid_->rowCount(); ++row)
        if (grid_->rowValue(row) == Neu)
            return true;
    return false;
}

void cGridTabelle::cSaveGrid() {
    const QList<int> oben = Obere_Zeilen(Spalte("ID"), Spalte("V_ID"));
    const QString stand = datenbank_.inSQL_Datetime(text::now());
    QMap<int, QString> keys; // by row
    Transaction aenderung(datenbank_.cn);
    for (int row = 1; row <= grid_->rowCount(); ++row) {
        if (grid_->rowValue(row) != Neu)
            continue;
        QStringList namen = {"Datum_Stand"}, werte = {stand};
        for (const cFeld& feld : std::as_const(felder)) {
            if (!text::same(feld.EditFeldname.section(u',', 0, 0), quelle_))
                continue;
            QString text = grid_->text(row, feld.Feldname);
            if (text::same(feld.Feldname, u"V_ID"))
                text = keys.value(oben[row - 1] + 1, text);
            const auto wert = text.isEmpty() ? "Null" : SQL_Wert(feld, text);
            if (!wert)
                return;
            namen << feld.EditFeldname.section(u',', -1);
            werte << *wert;
        }
        datenbank_.cn.execute("Insert into " + quelle_ + " (" + namen.join(u',') + ") values ("
                              + werte.join(u',') + ")");
        keys[row] = QString::number(datenbank_.cn.lastKey());
    }
    aenderung.commit();
    for (auto key = keys.begin(); key != keys.end(); ++key) {
        for (const cFeld& feld : std::as_const(felder))
            if (text::same(feld.Feldname, u"ID"))
                grid_->setText(key.key(), feld.Feldname, key.value());
        if (const int row = oben[key.key() - 1] + 1; keys.contains(row))
            grid_->setText(key.key(), "V_ID", keys[row]);
        grid_->setRowValue(key.key(), 0);
    }
}

// Edits

void cGridTabelle::validate(GridEdit& edit) {
    cl_flexgrid::validate(edit);
    const cFeld& feld = felder[edit.column - 1];
    const QStringList ziel = feld.EditFeldname.split(u',');
    if (ziel.size() != 3 || grid_->rowValue(edit.row) == Neu)
        return;
    const QString id = grid_->text(edit.row, ziel[1]);
    if (!text::isNumber(id))
        return;
    const auto wert = SQL_Wert(feld, edit.text);
    if (!wert)
        return edit.refuse();
    if (datenbank_.cn.execute("Update " + ziel[0] + " set " + ziel[2] + u'=' + *wert + " where "
                              + felder[ziel[1]].TabellenFeldName() + u'=' + SQL_Zahl(id))
        == 0)
        throw DataError(DataError::NoRow, "Der Datensatz wurde inzwischen gelöscht.");
}

std::optional<QString> cGridTabelle::SQL_Wert(const cFeld& feld, QString& text) const {
    const Field field = zeilen_->fields().value(zeilen_->fieldIndex(feld.Feldname));
    if (field.isNumber() || feld.Faktor != 1) {
        const bool bruch = field.type == FieldType::Double || field.type == FieldType::Single;
        const auto zahl = !bruch && text.trimmed().isEmpty() ? 0 : text::toNumber(text);
        if (!zahl) {
            say("Unzulässige Eingabe eines numerischen Wertes!");
            return {};
        }
        const double wert = *zahl * feld.Faktor;
        if (bruch || feld.Faktor == 1)
            return SQL_Zahl(wert);
        const double ganzer = text::roundShown(wert, 0); // as the cell shows it
        text = text::fromNumber(ganzer / feld.Faktor);
        return SQL_Zahl(ganzer);
    }
    if (field.isDate()) {
        const auto datum = text::toDate(text);
        if (!datum && !text.trimmed().isEmpty()) {
            say("Unzulässige Eingabe eines Datums!");
            return {};
        }
        return datum ? datenbank_.inSQL_Datetime(*datum, {}, datum->time() == QTime(0, 0)) : "Null";
    }
    if (field.size > 0 && text.size() > field.size) {
        say(QString("Die zulässige Länge der Zeichenkette wurde überschritten!\n"
                    "Die Zeichenkette wird auf die Länge von %1 Zeichen gekürzt.")
                .arg(field.size));
        text.truncate(field.size);
    }
    return SQL_Text(text);
}

void cGridTabelle::afterEdit(int Row, int Col) {
    nachrechnen(Row, Col);
    Q_EMIT DataModified(Row, Col);
}

void cGridTabelle::nachrechnen(int /*Row*/, int /*Col*/) {
    cBerechnenGrid();
}
