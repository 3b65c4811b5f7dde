#pragma once

#include "gridframe/cGridTabelle.h"

/// A table of records with their parts, and the parts of these: its sums and quantities go through all
/// levels. The column SUBITEMS holds the number of a record's parts, which the owner adds; ID and V_ID say
/// what belongs to what, EBENE how deep. ANZAHL is computed from MENGE and HOCHRECHNEN. One column has a
/// Subtotal. No window has such a table today:
///
///     on(tabelle, &Gliederungstabelle::DataRekursion, this, [this](int Row) {
///         tabelle->cInsert(Row, "AST_A_A as AA", "AA.Artikel_id=" + SQL_Zahl(grid->text(Row, "ID")));
///     });
class Gliederungstabelle : public cGridTabelle {
    Q_OBJECT
public:
    using cGridTabelle::cGridTabelle;

    qint64 Wurzel_id = 0; ///< key of the record whose parts are listed

    void cBerechnenGrid() override;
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

protected:
    void validate(GridEdit& edit) override;
    void aufbauen() override;

private:
    QStringList Spalte(QAnyStringView Feldname) const; ///< its texts from row 1 on
    QList<int> Obere() const;                          ///< see Obere_Zeilen
    void Mengen(const QList<int>& oben);
    void einfuegen(int Row, const QString& SQL, bool neu);
    int Unterpositionen(int Row); ///< lets the owner add them; how many rows came
};
