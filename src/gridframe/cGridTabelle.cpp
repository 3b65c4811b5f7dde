#include "gridframe/cGridTabelle.h"

#include "gridframe/Hochrechnung.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Case.h"
#include "platform/text/Dates.h"
#include "platform/text/Length.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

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
                             const QString& sqlOrder) {
    try {
        oeffnen(Abfrage(SQLFrom, SQLWhere, sqlOrder), Eingabe::Behalten);
    } catch (const DataError& fehler) {
        say("Fehler:" + text::fromNumberWithSign(fehler.number()) + u'\n' + fehler.text());
        return;
    }
    quelle_ = SQLFrom.trimmed().section(u' ', 0, 0);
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
    grid_->setText(1, "ANZAHL", "1");
    grid_->setText(1, "MENGE", "1");
    grid_->setText(1, "SUBITEMS", QString::number(grid_->rowCount() - 1));
    grid_->setRight(1, -1, Grid::Right::Locked);
}

double cGridTabelle::Zahl(int Row, int Col) const {
    return text::numberOrZero(grid_->text(Row, Col));
}

void cGridTabelle::setZahl(int Row, int Col, double wert) {
    grid_->setText(Row, Col, text::fromNumber(wert));
}

double cGridTabelle::Summand(int Row, int Col) {
    const cFeld& feld = felder.at(Col - 1);
    if (feld.Rechnung)
        setZahl(Row, Col, Runden(feld.Rechnung([&](QAnyStringView name) {
                    return text::numberOrZero(grid_->text(Row, name));
                })));
    // Of amounts the shown ones are added, so that the sum is that of what the user sees.
    return feld.Faktor == 1 ? Zahl(Row, Col) : text::numberOrZero(grid_->shown(Row, Col));
}

void cGridTabelle::cBerechnenGrid() {
    if (!hatSummen(felder))
        return;
    const int menge = grid_->column("MENGE"), anzahl = grid_->column("ANZAHL");
    for (int row = 2; menge >= 0 && anzahl >= 0 && row <= grid_->rowCount(); ++row)
        if (const double zahl = Zahl(row, menge); zahl != Zahl(row, anzahl))
            setZahl(row, anzahl, zahl);
    for (int col = 1; col <= felder.size(); ++col) {
        if (!felder.at(col - 1).Subtotal)
            continue;
        double summe = 0;
        for (int row = 2; row <= grid_->rowCount(); ++row)
            summe += Summand(row, col);
        setZahl(1, col, summe);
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

// Edits

void cGridTabelle::validate(GridEdit& edit) {
    cl_flexgrid::validate(edit);
    const cFeld& feld = felder[edit.column - 1];
    const QStringList ziel = feld.EditFeldname.split(u',');
    if (ziel.size() != 3)
        return;
    const QString id = grid_->text(edit.row, ziel[1]);
    if (!text::isNumber(id))
        return;
    const auto wert = SQL_Wert(feld, edit.text);
    if (!wert)
        return edit.refuse();

    const QString key = felder[ziel[1]].TabellenFeldName();
    const auto speichern = [&](bool fremdes_ersetzen) {
        Transaction aenderung(datenbank_.cn, Locks::Articles);
        Recordset jetzt(datenbank_.cn,
                        "Select " + ziel[2] + " from " + ziel[0] + " where " + key + u'=' + SQL_Zahl(id));
        if (!jetzt.next())
            throw DataError(DataError::NoRow, "Der Datensatz wurde inzwischen gelöscht.");
        if (!fremdes_ersetzen && ist_fremd(edit, feld.Zelltext(jetzt[0])))
            throw Fremde_Aenderung("Der Eintrag");
        Satzwerte werte = Satzwerte{{ziel[2], *wert}} + Folgewerte(feld);
        if (!feld.Mitgehend.isEmpty())
            werte << std::pair(feld.Mitgehend, SQL_mitgehend(feld.Mitgehend, ziel[2], *wert));
        Satz_schreiben(datenbank_.cn, ziel[0], key, id.toLongLong(), werte);
        aenderung.commit();
    };
    try {
        speichern(false);
    } catch (const Fremde_Aenderung&) { // the cell shows it
        if (!Fremdes_ersetzen(grid_->shown(edit.row, edit.column)))
            return edit.refuse();
        speichern(true);
    }
    const int schluessel = grid_->column(ziel[1]);
    const QString bisher = grid_->text(edit.row, edit.column);
    for (int row = 1; row <= grid_->rowCount(); ++row) { // the same record may stand there twice
        if (grid_->text(row, schluessel) != id)
            continue;
        if (!bisher.isEmpty() && text::same(grid_->text(row, feld.Mitgehend), bisher))
            grid_->setText(row, feld.Mitgehend, edit.text);
        if (row != edit.row)
            grid_->setText(row, edit.column, edit.text);
    }
}

/// Whether the cell's new text would replace one that the user has never seen. Then he sees it now.
bool cGridTabelle::ist_fremd(const GridEdit& edit, const QString& gespeichert) {
    const auto gezeigt = [&](const QString& text) {
        grid_->setText(edit.row, edit.column, text);
        return grid_->shown(edit.row, edit.column);
    };
    const QString bisher = grid_->text(edit.row, edit.column), gesehen = grid_->shown(edit.row, edit.column),
                  neu = gezeigt(edit.text), jetzt = gezeigt(gespeichert);
    if (jetzt != gesehen && jetzt != neu) {
        cBerechnenGrid();
        return true;
    }
    gezeigt(bisher);
    return false;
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
        text = text::cut(text, field.size);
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
