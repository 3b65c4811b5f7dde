#pragma once

#include "gridframe/cFeldliste.h"
#include "layouts/Dokumentlayout_Werte.h"
#include "printengine/cl_PrintV.h"

// The articles of a planned order as tables. The columns are those that Druckspalten() leaves of `felder`;
// Pos is counted. Hidden ones carry what the tables read by name:
//
//   Stufe        the article's level
//   IDSubitems, Parent_id    of an outline: the row, and the one it belongs to, 0 at the top
//   LSGruppe     of an outline: the packing list on which all below the row stands
//   Artikel_id   of an outline with packing lists: what is added up there

// The last row takes its place only where `Bottomspace` remains below it: the height of what closes the list.

/// Rows of a recordset, each with its own quantity.
struct Packliste {
    QString Gruppe;
    struct Posten {
        int Satz;
        double Menge;
    };
    QList<Posten> Artikel = {};
};

/// One row below the other, as the query has them.
void ALTabellendruck(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const cFeldliste& felder,
                     Recordset& rs, double Bottomspace = 0);
void ALTabellendruck(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const cFeldliste& felder,
                     Recordset& rs, const QList<Packliste::Posten>& zeilen, double Bottomspace = 0);

/// An outline: 1, 1.1, 1.1.1. A column Gruppe shows the groups' numbers; what these stand for is listed at
/// the end.
///
/// With a column LSGruppe it is a delivery note: whatever has no parts stands there with its quantity, or, in
/// a group below the top level, on one of the packing lists that are returned. Without it, it is a parts
/// list: only articles have quantities, and packages without parts are left out.
QList<Packliste> PLTabellendruck(cl_PrintV& druck, const Dokumentlayout_Werte& layout,
                                 const cFeldliste& felder, Recordset& rs, double Bottomspace = 0);
