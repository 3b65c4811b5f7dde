#pragma once

#include "database/Schreiben.h"
#include "gridframe/cl_flexgrid.h"

/// A table that calculates and whose edits find their own way into the database.
///
///     Tabelle = std::make_unique<cGridTabelle>(cFeldliste{
///         cFeld::Versteckt("A_ID", "A.Artikel_id"),
///         {"Matchcode", "A.matchcode", "A.-Nr."},
///         {.Feldname = "Bezeichnung", .SQLTerm = "A.kurztext", .EditFeldname = "Artikel,A_ID,Kurztext"},
///     });
///     Tabelle->cShowGrid(grid, "Artikel as A", "A.stufe=100", "A.matchcode");
///
/// All columns but the Readonly ones can be edited. One with an EditFeldname is written as soon as the user
/// leaves the cell: owners need no handler for that. A text that is too long is cut, with a message. What the
/// database refuses is shown and the old text returns.
///
/// A column with a Subtotal gives the table a row of sums at the top (row 1); ANZAHL is computed from MENGE
/// then.
class cGridTabelle : public cl_flexgrid {
    Q_OBJECT
public:
    explicit cGridTabelle(cFeldliste felder = {}, cl_Datenbank& datenbank = *oDatenbank);

    bool Breite_nach_Inhalt = false; ///< columns as wide as their texts

    /// A query that fails is reported and leaves the grid as it was.
    void cShowGrid(Grid* grid, const QString& SQLFrom, const QString& SQLWhere = {},
                   const QString& sqlOrder = {});
    /// Quantities, computed columns and sums anew; after cells were set in code.
    virtual void cBerechnenGrid();
    /// Sets a cell in all rows whose key column holds `Keyvalue`.
    void cSpalteEdit(QAnyStringView Keyname, const QString& Keyvalue, QAnyStringView VName,
                     const QString& Value);

Q_SIGNALS:
    /// The user has edited a cell and everything is computed; -1 and -1 after cSpalteEdit().
    void DataModified(int Row, int Col);

protected:
    /// Writes the typed text into the database. Asks before it replaces what a colleague has typed there.
    void validate(GridEdit& edit) override;
    /// What changes in the same record along with a column.
    virtual Satzwerte Folgewerte(const cFeld& /*feld*/) const { return {}; }
    /// After an edit by the user.
    virtual void nachrechnen(int Row, int Col);
    /// Adds the row of sums, if there is one. The records are in the grid.
    virtual void aufbauen();

    double Zahl(int Row, int Col) const; ///< 0 for a cell that holds none
    void setZahl(int Row, int Col, double wert);
    /// Computes a cell of a column with a Subtotal, and tells what it adds to the sum.
    double Summand(int Row, int Col);
    QString Abfrage(const QString& SQLFrom, const QString& SQLWhere, const QString& sqlOrder) const;
    /// The typed text as SQL; empty when it does not fit, which the user has been told.
    std::optional<QString> SQL_Wert(const cFeld& feld, QString& text) const;

    QString quelle_; ///< first table of the query

private:
    bool ist_fremd(const GridEdit& edit, const QString& gespeichert);
    void nachLaden() override;
    void afterEdit(int Row, int Col) override;
};
