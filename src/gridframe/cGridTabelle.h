#pragma once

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
/// A column with a Subtotal gives the table a row of sums at the top (row 1). Quantities are the columns
/// MENGE and HOCHRECHNEN, from which ANZAHL is computed; EBENE is 1.
///
/// With a column SUBITEMS, the number of a record's parts, the table is an outline. ID and V_ID say what
/// belongs to what, and the owner adds the parts. No window has such a table today:
///
///     on(tabelle, &cGridTabelle::DataRekursion, this, [this](int Row) {
///         tabelle->cInsert(Row, "AST_A_A as AA", "AA.Artikel_id=" + SQL_Zahl(grid->text(Row, "ID")));
///     });
class cGridTabelle : public cl_flexgrid {
    Q_OBJECT
public:
    explicit cGridTabelle(cFeldliste felder = {}, cl_Datenbank& datenbank = *oDatenbank);

    bool Breite_nach_Inhalt = false; ///< columns as wide as their texts

    /// `ID` is the key of the record whose parts are listed. A query that fails is reported and leaves the
    /// grid as it was.
    void cShowGrid(Grid* grid, const QString& SQLFrom, const QString& SQLWhere = {},
                   const QString& sqlOrder = {}, qint64 ID = 0);
    /// Quantities, computed columns and sums anew; after cells were set in code.
    void cBerechnenGrid();
    /// Sets a cell in all rows whose key column holds `Keyvalue`.
    void cSpalteEdit(QAnyStringView Keyname, const QString& Keyvalue, QAnyStringView VName,
                     const QString& Value);

    /// Adds the rows of a further query, with the same columns, below row `Row`.
    void cInsert(int Row, const QString& SQLFrom, const QString& SQLWhere = {}, const QString& sqlOrder = {});
    /// The same for records that are to be copied: cSaveGrid() writes them as new ones.
    void cTempInsert(int Row, const QString& SQLFrom, const QString& SQLWhere = {},
                     const QString& sqlOrder = {});
    bool HasChanged() const; ///< there are such rows
    /// Writes them into the first table of cShowGrid(), all or none: the columns that are edited there, and
    /// Datum_Stand. The keys they get are in the grid then.
    void cSaveGrid();

Q_SIGNALS:
    /// A row with SUBITEMS has come.
    void DataRekursion(int Row);
    /// The user has edited a cell and everything is computed; -1 and -1 after cSpalteEdit().
    void DataModified(int Row, int Col);

protected:
    /// Writes the typed text into the database.
    void validate(GridEdit& edit) override;
    /// After an edit by the user.
    virtual void nachrechnen(int Row, int Col);

private:
    double Zahl(int Row, int Col) const; ///< 0 for a cell that holds none
    void setZahl(int Row, int Col, double wert);
    QStringList Spalte(QAnyStringView Feldname) const; ///< its texts from row 1 on
    void aufbauen();                                   ///< the row at the top, and the parts of the others
    void Mengen();                                     ///< ANZAHL from MENGE, where there are both
    void nachLaden() override;
    QString Abfrage(const QString& SQLFrom, const QString& SQLWhere, const QString& sqlOrder) const;
    void einfuegen(int Row, const QString& SQL, bool neu);
    int Unterpositionen(int Row); ///< lets the owner add them; how many rows came
    void afterEdit(int Row, int Col) override;
    /// The typed text as SQL; empty when it does not fit, which the user has been told.
    std::optional<QString> SQL_Wert(const cFeld& feld, QString& text) const;

    QString quelle_; ///< first table of the query
    qint64 id_ = 0;
};
