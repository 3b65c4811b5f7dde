#include "selectoradmin/Zubehoer.h"

#include "database/Lesen.h"
#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"

#include <QSet>

QList<qint64> Ids_von(const QList<Zubehoerartikel>& artikel) {
    QList<qint64> ids;
    for (const Zubehoerartikel& einer : artikel)
        ids << einer.Artikel_id;
    return ids;
}

namespace {

/// Those that are not gone, in their order and each once.
QList<Zubehoerartikel> vorhandene(qint64 Artikel_id, const QList<Zubehoerartikel>& zubehoer) {
    QSet<qint64> offen;
    for (const QString& liste : SQL_Listen(Ids_von(zubehoer) << Artikel_id))
        for (const qint64 id :
             Ids_lesen(oDatenbank->cn, "Select Artikel_id from Artikel where Artikel_id in (" + liste + ')'))
            offen << id;
    if (!offen.remove(Artikel_id))
        throw Error("Der Artikel ist nicht mehr vorhanden.");
    QList<Zubehoerartikel> artikel;
    for (const Zubehoerartikel& einer : zubehoer)
        if (offen.remove(einer.Artikel_id))
            artikel << einer;
    return artikel;
}

void aufnehmen(qint64 Artikel_id, const QList<Zubehoerartikel>& zubehoer, bool am_Ende) {
    Connection& cn = oDatenbank->cn;
    const QString id = SQL_Zahl(Artikel_id);
    Transaction alles(cn);
    const QList<Zubehoerartikel> neue = vorhandene(Artikel_id, zubehoer);
    QSet<qint64> bisherige;
    qint64 nn = 0;
    for (Recordset zeilen(cn, "Select Artikel_n_id,nn from Ast_Zubehör_A where Artikel_id=" + id);
         zeilen.next();) {
        bisherige << zeilen[0].wholeOr(0);
        nn = qMax(nn, zeilen[1].wholeOr(0));
    }
    for (const Zubehoerartikel& einer : neue) {
        if (bisherige.contains(einer.Artikel_id)) {
            if (einer.Gruppe_id != 0)
                cn.execute("Update Ast_Zubehör_A set Gruppe_n_id=" + SQL_Zahl(einer.Gruppe_id)
                           + " where Artikel_id=" + id + " and Artikel_n_id=" + SQL_Zahl(einer.Artikel_id));
            continue;
        }
        cn.execute("Insert into Ast_Zubehör_A (Artikel_id,Artikel_n_id,nn,Gruppe_n_id) values ("
                   + QStringList{id, SQL_Zahl(einer.Artikel_id), am_Ende ? SQL_Zahl(++nn) : "Null",
                                 einer.Gruppe_id != 0 ? SQL_Zahl(einer.Gruppe_id) : "Null"}
                         .join(u',')
                   + ')');
    }
    alles.commit();
}

} // namespace

void Zuordnen_Zubehoer(qint64 Artikel_id, const QList<qint64>& zubehoer) {
    QList<Zubehoerartikel> artikel;
    for (const qint64 id : zubehoer)
        artikel << Zubehoerartikel{id};
    aufnehmen(Artikel_id, artikel, false);
}

void Einfuegen_Zubehoer(qint64 Artikel_id, const QList<Zubehoerartikel>& zubehoer) {
    aufnehmen(Artikel_id, zubehoer, true);
}

void Aufnehmen_Gruppe_als_Zubehoer(qint64 Artikel_id, qint64 Gruppe_id) {
    QList<Zubehoerartikel> artikel;
    for (const qint64 id :
         Ids_lesen(oDatenbank->cn, "Select Artikel_n_id from AST_Alternativgruppe_A where Gruppe_id="
                                       + SQL_Zahl(Gruppe_id) + " order by Gruppe_A_id"))
        artikel << Zubehoerartikel{id, Gruppe_id};
    Einfuegen_Zubehoer(Artikel_id, artikel);
}

static QString andere_der_Gruppe(qint64 Artikel_id, qint64 Gruppe_id) {
    return "AA.Gruppe_id=" + SQL_Zahl(Gruppe_id) + " and AA.Artikel_n_id<>" + SQL_Zahl(Artikel_id);
}

qint64 Andere_mit_Zubehoer(qint64 Artikel_id, qint64 Gruppe_id) {
    return SQL_Anzahl(oDatenbank->cn, "Artikel",
                      "Artikel_id in (Select AA.Artikel_n_id from AST_Alternativgruppe_A as AA inner join "
                      "Ast_Zubehör_A as ZA on ZA.Artikel_id=AA.Artikel_n_id where "
                          + andere_der_Gruppe(Artikel_id, Gruppe_id) + ')');
}

void Uebertragen_Zubehoer_Gruppe(qint64 Artikel_id, qint64 Gruppe_id) {
    Connection& cn = oDatenbank->cn;
    const QString id = SQL_Zahl(Artikel_id), andere = andere_der_Gruppe(Artikel_id, Gruppe_id);
    Transaction alles(cn);
    cn.execute("Delete from Ast_Zubehör_A where Artikel_id in (Select AA.Artikel_n_id from "
               "AST_Alternativgruppe_A as AA where "
               + andere + ')');
    cn.execute("Insert into Ast_Zubehör_A (Artikel_id,Artikel_n_id,nn,Menge,Gruppe_n_id) Select distinct "
               "AA.Artikel_n_id,ZA.Artikel_n_id,ZA.nn,ZA.Menge,ZA.Gruppe_n_id from Ast_Zubehör_A as ZA,"
               "AST_Alternativgruppe_A as AA where ZA.Artikel_id="
               + id + " and ZA.Artikel_n_id<>AA.Artikel_n_id and " + andere);
    alles.commit();
}

void Entfernen_Zubehoer(qint64 Artikel_id, const QList<qint64>& zubehoer) {
    Transaction alles(oDatenbank->cn);
    for (const QString& liste : SQL_Listen(zubehoer))
        oDatenbank->cn.execute("Delete from Ast_Zubehör_A where Artikel_id=" + SQL_Zahl(Artikel_id)
                               + " and Artikel_n_id in (" + liste + ')');
    alles.commit();
}

void Loeschen_Zubehoer(qint64 Artikel_id) {
    oDatenbank->cn.execute("Delete from Ast_Zubehör_A where Artikel_id=" + SQL_Zahl(Artikel_id));
}

void Setzen_Zubehoergruppe(qint64 Gruppe_id, const QList<qint64>& A_A_ids) {
    Transaction alles(oDatenbank->cn);
    if (SQL_Anzahl(oDatenbank->cn, "AST_Alternativgruppe", "Gruppe_id=" + SQL_Zahl(Gruppe_id)) == 0)
        throw Error("Die Gruppe ist nicht mehr vorhanden.");
    for (const QString& liste : SQL_Listen(A_A_ids))
        oDatenbank->cn.execute("Update Ast_Zubehör_A set Gruppe_n_id=" + SQL_Zahl(Gruppe_id)
                               + " where A_A_id in (" + liste + ')');
    alles.commit();
}
