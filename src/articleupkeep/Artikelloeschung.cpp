#include "articleupkeep/Artikelloeschung.h"

#include "database/Arbeitsdatenbank.h"
#include "shell/SQL_Text.h"

#include <QSet>

QString Loeschergebnis::Meldung() const {
    return QString("%1 Artikel wurden gelöscht.\r%2 Artikel wurden Auslauf-Artikel.")
        .arg(geloescht)
        .arg(ausgelaufen);
}

void Artikelreste_loeschen() {
    const auto ohneArtikel = [](const QString& tabelle, const QString& spalte,
                                const QString& bedingung = {}) {
        oDatenbank->cn.execute("Delete from " + tabelle + " where " + bedingung
                               + "not exists (select * from Artikel as A where A.Artikel_id=" + tabelle + u'.'
                               + spalte + ")");
    };
    ohneArtikel("ast_Datanorm", "Artikel_id", "Artikel_id<>0 and ");
    ohneArtikel("Ast_A_A", "Artikel_id");
    ohneArtikel("adp_S_Itemtext", "Item_ID");
}

/// With the services that have one of them as their only part.
static QList<qint64> mit_Verkaufsartikeln(const QList<qint64>& ids) {
    QSet<qint64> alle(ids.begin(), ids.end());
    const QStringList listen = SQL_Listen(ids);
    for (const QString& liste : listen)
        for (Recordset leistungen(oDatenbank->cn,
                                  "Select A.Artikel_id from Artikel as A inner join Ast_A_A as AA on "
                                  "AA.Artikel_id=A.Artikel_id where AA.Artikel_n_id in ("
                                      + liste + ") and A.Stufe=" + SQL_Zahl(arbeitsdatenbank.Stufe_Leistung)
                                      + " and (select count(*) from Ast_A_A as AA1 where "
                                        "AA1.Artikel_id=AA.Artikel_id)=1");
             leistungen.next();)
            alle << leistungen[0].whole();
    return alle.values();
}

Loeschergebnis Loeschen_Artikel(const QList<qint64>& ids) {
    if (ids.isEmpty())
        throw Error("Keine Artikel zum Löschen ausgewählt!");
    Connection& cn = oDatenbank->cn;
    Transaction alles(cn);
    Loeschergebnis ergebnis;
    const QStringList listen = SQL_Listen(mit_Verkaufsartikeln(ids));
    for (const QString& liste : listen)
        ergebnis.ausgelaufen +=
            cn.execute("Update Artikel set Auslauf_Artikel=1 where Artikel_id in (" + liste + ")");
    for (const QString& liste : listen)
        ergebnis.geloescht += cn.execute(
            "Delete from Artikel where Artikel_id in (" + liste
            + ") and not exists (select * from Ast_A_A as AA where AA.Artikel_n_id=Artikel.Artikel_id)"
              " and not exists (select * from adp_S_Item as SI where SI.Item_ID=Artikel.Artikel_id)");
    ergebnis.ausgelaufen -= ergebnis.geloescht;
    Artikelreste_loeschen();
    alles.commit();
    return ergebnis;
}
