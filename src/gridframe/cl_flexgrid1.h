#pragma once

#include "gridframe/cGridTabelle.h"

/// Supplier data whose cells all go into one table, found by the column `Keyname`; the supplier's article
/// number "KBN" always into Ast_Datanorm. What is typed into a column with an Editfeld goes into that column
/// and its field. No window lists such data today.
class cl_flexgrid1 : public cGridTabelle {
    Q_OBJECT
public:
    cl_flexgrid1(cFeldliste felder, const QString& Tabname, const QString& Keyname,
                 cl_Datenbank& datenbank = *oDatenbank);

protected:
    void validate(GridEdit& edit) override;
};
