#include "articleupkeep/Rabattgruppe.h"

#include "articles/Artikelableitung.h"
#include "database/Lesen.h"
#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"

void Umbenennen_Rabattgruppe(qint64 Rabattgruppe_id, const QString& bisher, const QString& RGR) {
    if (RGR.trimmed().isEmpty())
        throw Error("Bitte Rabattgruppe angeben!");
    Connection& cn = oDatenbank->cn;
    const QString diese = " where Rabattgruppe_id=" + SQL_Zahl(Rabattgruppe_id),
                  neue = SQL_Text(RGR.trimmed());
    Transaction alles(cn, Locks::Articles);
    Recordset gruppe(cn, "Select RGR,Liefer from AST_Rabattgruppe" + diese);
    if (!gruppe.next())
        throw Error("Die Rabattgruppe ist nicht mehr vorhanden.");
    if (gruppe[0].text() != bisher)
        throw Error("Die Rabattgruppe heißt inzwischen " + gruppe[0].text()
                    + ".\rBitte öffnen Sie die Liste neu.");
    const QString alte = SQL_Text(gruppe[0]), lieferant = SQL_Zahl(gruppe[1].wholeOr(0));
    if (SQL_Anzahl(cn, "AST_Rabattgruppe",
                   "RGR=" + neue + " and Liefer=" + lieferant + " and Rabattgruppe_id<>"
                       + SQL_Zahl(Rabattgruppe_id))
        > 0)
        throw Error("Der Lieferant hat schon eine Rabattgruppe " + RGR.trimmed() + u'.');
    const QString ihre = " where RGR=" + alte + " and Lieferant=" + lieferant;
    const QList<qint64> artikel = Ids_lesen(cn, "Select Artikel_id from ast_Datanorm" + ihre);
    for (const QString& liste : SQL_Listen(artikel + Verkaufsartikel_von(artikel)))
        cn.execute("Update Artikel set Rabattgruppe=" + neue + " where Rabattgruppe=" + alte
                   + " and Artikel_id in (" + liste + ')');
    cn.execute("Update ast_Datanorm set RGR=" + neue + ihre);
    cn.execute("Update AST_Rabattgruppe set RGR=" + neue + diese);
    alles.commit();
}
