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

/// An outline: 1, 1.1, 1.1.1. Packages without parts are left out, and with a column LSGruppe also groups
/// below the top level: their articles are returned as packing lists. A column Gruppe shows the groups'
/// numbers. What these stand for is listed at the end.
QList<Packliste> PLTabellendruck(cl_PrintV& druck, const Dokumentlayout_Werte& layout,
                                 const cFeldliste& felder, Recordset& rs, double Bottomspace = 0);
