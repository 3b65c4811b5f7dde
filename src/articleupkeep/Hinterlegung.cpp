#include "articleupkeep/Hinterlegung.h"

#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"

QSet<qint64> Behaelter(const QList<qint64>& teile) {
    QSet<qint64> alle;
    for (QList<qint64> stufe = teile; !stufe.isEmpty();) {
        QList<qint64> naechste;
        const QStringList listen = SQL_Listen(stufe);
        for (const QString& liste : listen)
            for (Recordset zeilen(oDatenbank->cn,
                                  "Select distinct Artikel_id from Ast_A_A where Artikel_n_id in (" + liste
                                      + ")");
                 zeilen.next();)
                if (const qint64 id = zeilen[0].wholeOr(0); !alle.contains(id)) {
                    alle << id;
                    naechste << id;
                }
        stufe = naechste;
    }
    return alle;
}

qint64 Einfuegen_Hinterlegung(qint64 Artikel_id, const QList<qint64>& neue, qint64 statt) {
    Connection& cn = oDatenbank->cn;
    const QString id = SQL_Zahl(Artikel_id);
    Transaction alles(cn);
    Recordset behaelter(cn, "Select Matchcode,Kurztext from Artikel where Artikel_id=" + id);
    if (!behaelter.next())
        throw Error("Der Artikel ist nicht mehr vorhanden.");
    const QSet<qint64> darueber = Behaelter({Artikel_id});
    for (const qint64 neuer : neue)
        if (neuer == Artikel_id || darueber.contains(neuer))
            throw Error(QString("'%1 - %2' würde sich selbst enthalten!")
                            .arg(behaelter[0].text(), behaelter[1].text()));
    if (statt != 0 && !neue.isEmpty() && SQL_Anzahl(cn, "Ast_A_A", "A_A_id=" + SQL_Zahl(statt)) == 0)
        throw Error("Der Eintrag, der ersetzt werden soll, ist nicht mehr vorhanden.");

    const QString eines = "1,1"; // Menge and hochrechnen
    int nn = 1;
    qint64 erste = 0;
    const auto einfuegen = [&](QString menge) {
        for (const qint64 neuer : neue)
            if (cn.execute("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge,hochrechnen) Select " + id
                           + ",Artikel_id," + SQL_Zahl(nn++) + u',' + menge
                           + " from Artikel where Artikel_id=" + SQL_Zahl(neuer))
                > 0) {
                menge = eines;
                if (erste == 0)
                    erste = cn.lastKey();
            }
    };
    Recordset teile(cn, "Select A_A_id from Ast_A_A where Artikel_id=" + id + " order by nn,A_A_id");
    for (; teile.next(); ++nn) {
        const QString zeile = " where A_A_id=" + SQL_Zahl(teile[0]);
        if (teile[0].whole() != statt) {
            cn.execute("Update Ast_A_A set nn=" + SQL_Zahl(nn) + zeile);
            continue;
        }
        einfuegen(QString("(Select Menge from Ast_A_A%1),(Select hochrechnen from Ast_A_A%1)").arg(zeile));
        cn.execute("Delete from Ast_A_A" + zeile);
    }
    if (statt == 0)
        einfuegen(eines);
    // Without parts, calculations switch "EK autom." off. That it was on shows by EK and EK_Manuell being the
    // same: then the next part switches it on again, unless the user has typed another cost meanwhile.
    if (teile.rowCount() == 1 && neue.isEmpty())
        cn.execute("Update Artikel set EK=case when Aktualisierung_EK=1 then EK_Manuell end where Artikel_id="
                   + id);
    else if (teile.rowCount() == 0)
        cn.execute("Update Artikel set Aktualisierung_EK=1 where EK=EK_Manuell and Artikel_id=" + id);
    alles.commit();
    return erste;
}
