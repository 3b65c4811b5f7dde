#pragma once

#include "database/cl_Datenbank.h"
#include "gridframe/cFeldliste.h"
#include "platform/grid/Grid.h"

#include <QPointer>

// Which class shows what:
//
//   cl_flexgrid      lists: customers, journals, evaluations, criteria
//   cl_fgAllgemein   such lists with computed columns: orders and their material
//   cGridTabelle     tables with a sum at the top, or whose edits go to several database tables: articles,
//                    their parts, what the selector knows
//
// No window has a Gliederungstabelle or cl_flexgrid1 today.

/// Lays out a list with the narrow first column and the heading that all of them have.
void Listenspalten_setzen(Grid* grid, QList<GridColumn> spalten);

/// Shows a query in a grid. The columns come from a cFeldliste; the rows are bound, not copied, so 100,000 of
/// them cost what the query costs.
///
///     Journal = std::make_unique<cl_flexgrid>(felder);
///     Journal->fg_show(fgrid, "from Rechnung as R where ... order by R.Nummer desc");
///     fgrid->text(row, "Rechnung_ID");          cells are read from the grid, by key
///     Journal->Ids("Rechnung_ID");              {12, 15, 20}: the selected rows
///
/// Grid column 0 is a narrow one to select rows with; the fields follow from 1. A window makes a new object
/// for every list and keeps it as long as the grid shows it. Printing walks over grid() and `felder`.
class cl_flexgrid : public QObject, protected GridListener {
    Q_OBJECT
public:
    /// What the user may do, and what becomes of it.
    enum class Eingabe {
        Keine,     ///< a list to read
        Speichern, ///< each edit goes at once into the row of the query's first table
        Behalten,  ///< edits stay in the grid, whose owner stores them; rows can be added and removed
    };

    explicit cl_flexgrid(cFeldliste felder = {}, cl_Datenbank& datenbank = *oDatenbank);
    ~cl_flexgrid() override;

    cFeldliste felder;       ///< without any, the grid shows all fields of the query
    double Headerheight = 0; ///< twips; 0 leaves the grid's
    /// The column with each row's own id: marked rows stay marked when they are read again.
    QString Schluessel;

    /// Shows what the database refused; the grid is empty then.
    void fg_show(Grid* grid, const QString& SQL_From, Eingabe eingabe = Eingabe::Keine);
    /// Asks the database again. The rows that are marked stay so, see Schluessel, as do widths that the user
    /// changed.
    void fg_refresh();
    // No window calls these two today.
    /// Only the rows for which a condition like "Stufe=100" holds; "" for all.
    void fg_filter(const QString& bedingung);
    /// After a change of `felder`.
    void fg_Layoutrefresh();

    Grid* grid() const { return grid_; }
    /// A cell of the current row; "" while that is the heading.
    QString cGridSpalteText(QAnyStringView Feldname) const;
    /// The ids in a column of the selected rows, or of all. Empty cells are left out; an Error when one is no
    /// number.
    QList<qint64> Ids(QAnyStringView Feldname, bool alle = false) const;
    /// The same joined by ",", for an "in (...)".
    QString cGridSpalteTextListe(QAnyStringView Feldname, bool alle = false) const;
    /// The first row with that id in a column; 0: there is none.
    int Zeile_von(QAnyStringView Feldname, const QString& id) const;

protected:
    /// Reads the rows; a DataError leaves everything as it was.
    void oeffnen(const QString& SQL, Eingabe eingabe);
    /// Takes the grid over, lays it out and binds the rows.
    void zeigen(Grid* grid);
    /// The rows have come, at first or again: for what a derived class adds to them.
    virtual void nachLaden() {}
    void validate(GridEdit& edit) override;
    /// Asks before an edit takes the place of what a colleague has stored in the cell meanwhile.
    static bool Fremdes_ersetzen(const QString& jetzt);

    cl_Datenbank& datenbank_;
    QPointer<Grid> grid_;
    std::shared_ptr<Recordset> zeilen_ = std::make_shared<Recordset>();

private:
    GridColumn Gridspalte(const cFeld& feld) const;
    Range Bereich(const cFeld& feld) const;
    void binden();
    void uebernehmen(Grid* grid);

    QString abfrage_;
    QString tabelle_; ///< into which Speichern writes
    Eingabe eingabe_ = Eingabe::Keine;
};
