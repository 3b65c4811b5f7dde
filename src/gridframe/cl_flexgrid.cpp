#include "gridframe/cl_flexgrid.h"

#include "database/Schema.h"
#include "database/Schreiben.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Colors.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

static constexpr const char* Treiber = "Liste"; // of a grid: the object that answers its edits

void Listenspalten_setzen(Grid* grid, QList<GridColumn> spalten) {
    spalten.prepend({.width = 200});
    grid->setColumns(spalten);
    grid->setFixedColumns(1);
    grid->setBackColor(0, -1, look::heading);
    grid->setTextColor(0, -1, qRgb(255, 255, 255));
    grid->setBold(0, -1, true);
}

cl_flexgrid::cl_flexgrid(cFeldliste spalten, cl_Datenbank& datenbank)
    : felder(std::move(spalten)), datenbank_(datenbank) {}

cl_flexgrid::~cl_flexgrid() {
    uebernehmen(nullptr);
}

void cl_flexgrid::uebernehmen(Grid* grid) {
    if (grid_ && grid_->property(Treiber).value<QObject*>() == this) {
        grid_->removeListener(this);
        grid_->setProperty(Treiber, {});
    }
    grid_ = grid;
    if (!grid)
        return;
    if (auto* vorige = qobject_cast<cl_flexgrid*>(grid->property(Treiber).value<QObject*>()))
        grid->removeListener(vorige);
    grid->setProperty(Treiber, QVariant::fromValue<QObject*>(this));
    grid->addListener(this);
}

void cl_flexgrid::oeffnen(const QString& SQL, Eingabe eingabe) {
    const BusyPointer busy;
    zeilen_ = std::make_shared<Recordset>(
        datenbank_.cn, SQL, eingabe == Eingabe::Speichern ? Recordset::Updatable : Recordset::ReadOnly);
    abfrage_ = SQL;
    eingabe_ = eingabe;
}

void cl_flexgrid::fg_show(Grid* grid, const QString& SQL_From, Eingabe eingabe) {
    tabelle_ = SQL_From.section(u' ', 1, 1, QString::SectionSkipEmpty).remove(u'(');
    const QString SQL = felder.SQL(SQL_From);
    try {
        oeffnen(SQL, eingabe);
        return zeigen(grid);
    } catch (const DataError& fehler) { // else the grid would keep another list's rows
        ADO_Fehler_anzeigen(fehler);
        zeilen_ = std::make_shared<Recordset>();
        abfrage_ = SQL; // fg_refresh() tries it again
        eingabe_ = eingabe;
    }
    zeigen(grid);
}

void cl_flexgrid::zeigen(Grid* grid) {
    uebernehmen(grid);
    if (felder.isEmpty())
        for (const Field& field : zeilen_->fields())
            felder << cFeld{field.name};

    const Grid::Filling filling(grid);
    QList<GridColumn> spalten;
    for (const cFeld& feld : std::as_const(felder))
        spalten << Gridspalte(feld);
    Listenspalten_setzen(grid, spalten);
    grid->setSelecting(eingabe_ == Eingabe::Keine ? Grid::Selecting::Rows : Grid::Selecting::Cells);
    if (Headerheight > 0)
        grid->setRowHeight(0, Headerheight);
    if (std::none_of(spalten.begin(), spalten.end(),
                     [](const GridColumn& spalte) { return spalte.editable; }))
        grid->setBackColor(-1, -1, Grid::lockedColor);
    grid->setKey(Schluessel);
    binden();
}

void cl_flexgrid::binden() {
    const Grid::Filling filling(grid_);
    grid_->bind(zeilen_, eingabe_ == Eingabe::Speichern);
    nachLaden();
}

GridColumn cl_flexgrid::Gridspalte(const cFeld& feld) const {
    GridColumn spalte = {.key = feld.Feldname,
                         .title = feld.Header.isEmpty() ? feld.Feldname : feld.Header,
                         .format = feld.Formatstring,
                         .width = feld.width,
                         .hidden = !feld.Visible,
                         .editable = eingabe_ != Eingabe::Keine && !feld.Readonly,
                         .wraps = feld.Mehrzeilig,
                         .fills = feld.VarCol,
                         .range = Bereich(feld),
                         .choices = feld.Auswahl,
                         .factor = feld.Faktor,
                         .tip = feld.Tip};
    if (!feld.ParameterSQL.isEmpty() && !zeilen_->fields().isEmpty()) // else the list could not be read
        for (Recordset werte(datenbank_.cn, feld.ParameterSQL); werte.next();)
            spalte.choices << std::pair(werte["D"].text(), werte["N"].text());
    const int field = zeilen_->fieldIndex(feld.Feldname);
    const bool zahl =
        feld.Faktor != 1 || !feld.wird_gelesen() || (field >= 0 && zeilen_->fields()[field].isNumber());
    if (zahl && spalte.choices.isEmpty())
        spalte.alignment = Qt::AlignRight;
    return spalte;
}

/// Which numbers go into the column that an edit is written to.
Range cl_flexgrid::Bereich(const cFeld& feld) const {
    const bool eigenes = feld.EditFeldname.isEmpty();
    const QString tabelle = eigenes ? tabelle_ : feld.EditFeldname.section(u',', 0, 0),
                  spalte = eigenes ? feld.TabellenFeldName() : feld.EditFeldname.section(u',', -1);
    const Spalte* ziel = Schemaspalte_suchen(tabelle, spalte);
    return ziel ? ziel->Bereich : Range();
}

void cl_flexgrid::fg_refresh() {
    if (!grid_ || !grid_->finishEdit())
        return;
    const bool erstmals = zeilen_->fields().isEmpty(); // what they hold tells how the columns look
    try {
        oeffnen(abfrage_, eingabe_);
    } catch (const DataError& fehler) {
        ADO_Fehler_anzeigen(fehler);
        return;
    }
    erstmals ? zeigen(grid_) : binden();
}

void cl_flexgrid::fg_filter(const QString& bedingung) {
    if (!grid_ || !grid_->finishEdit())
        return;
    zeilen_->setFilter(bedingung);
    binden();
}

void cl_flexgrid::fg_Layoutrefresh() {
    if (grid_)
        for (int i = 0; i < felder.size(); ++i)
            grid_->changeColumn(i + 1, Gridspalte(felder[i]));
}

bool cl_flexgrid::Fremdes_ersetzen(const QString& jetzt) {
    return ask(Fremde_Aenderung("Der Eintrag").Frage({jetzt}));
}

// The edited cell itself keeps its text: who owns the grid computes it from the other column.
void cl_flexgrid::validate(GridEdit& edit) {
    const cFeld& feld = felder[edit.column - 1];
    if (eingabe_ == Eingabe::Speichern) {
        const QString gesehen = grid_->text(edit.row, edit.column),
                      jetzt =
                          feld.Zelltext(zeilen_->reread(edit.row - 1, zeilen_->fieldIndex(feld.Feldname)));
        if (jetzt != gesehen && jetzt != edit.text && !Fremdes_ersetzen(jetzt)) // the cell shows it
            return edit.refuse();
    }
    if (feld.Editfeld.isEmpty())
        return;
    const QString vorher = grid_->text(edit.row, edit.column);
    const double zahl = text::toNumber(edit.text).value_or(text::numberOrZero(vorher));
    grid_->setText(edit.row, feld.Editfeld, text::fromNumber(text::toWhole(zahl * feld.Faktor)));
    edit.text = vorher;
}

QString cl_flexgrid::cGridSpalteText(QAnyStringView Feldname) const {
    const int zeile = grid_ ? grid_->currentRow() : 0;
    return zeile > 0 ? grid_->text(zeile, Feldname) : QString();
}

QList<qint64> cl_flexgrid::Ids(QAnyStringView Feldname, bool alle) const {
    QList<qint64> ids;
    if (!grid_)
        return ids;
    const int spalte = grid_->column(Feldname);
    const QList<int> zeilen = alle ? QList<int>() : grid_->selectedRows();
    for (int i = 0; i < (alle ? grid_->rowCount() : zeilen.size()); ++i)
        if (const Value id = grid_->text(alle ? i + 1 : zeilen[i], spalte); !id.isEmpty())
            ids << id.whole();
    return ids;
}

QString cl_flexgrid::cGridSpalteTextListe(QAnyStringView Feldname, bool alle) const {
    return SQL_Liste(Ids(Feldname, alle));
}

int cl_flexgrid::Zeile_von(QAnyStringView Feldname, const QString& id) const {
    const int spalte = grid_ && !id.isEmpty() ? grid_->column(Feldname) : -1;
    for (int zeile = 1; spalte >= 0 && zeile <= grid_->rowCount(); ++zeile)
        if (grid_->text(zeile, spalte) == id)
            return zeile;
    return 0;
}
