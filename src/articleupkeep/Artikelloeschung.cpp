#include "articleupkeep/Artikelloeschung.h"

#include "articles/Artikelableitung.h"
#include "articleupkeep/Artikelwissen.h"
#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"

#include <QSet>

QString Loeschergebnis::Meldung() const {
    return QString("%1 Artikel wurden gelöscht.\r%2 Artikel wurden Auslauf-Artikel.")
        .arg(geloescht)
        .arg(ausgelaufen);
}

const QString Artikel_in_Benutzung = " (exists (select * from Ast_A_A as AA where "
                                     "AA.Artikel_n_id=Artikel.Artikel_id) or exists (select * from "
                                     "adp_S_Item as SI where SI.Item_ID=Artikel.Artikel_id))";

static void ohneArtikel(const QString& tabelle, const QString& spalte, const QString& bedingung = {}) {
    oDatenbank->cn.execute("Delete from " + tabelle + " where " + bedingung
                           + "not exists (select * from Artikel as A where A.Artikel_id=" + tabelle + u'.'
                           + spalte + ")");
}

void Wissensreste_loeschen() {
    for (const Artikelwissen& wissen : Wissen_von_Artikeln())
        ohneArtikel(wissen.Tabelle, wissen.Artikelspalte, wissen.Artikelspalte + "<>0 and ");
}

void Artikelreste_loeschen() {
    ohneArtikel("ast_Datanorm", "Artikel_id", "Artikel_id<>0 and ");
    ohneArtikel("Ast_A_A", "Artikel_id");
    ohneArtikel("adp_S_Itemtext", "Item_ID");
    Wissensreste_loeschen();
}

Loeschergebnis Loeschen_Artikel(const QList<qint64>& ids) {
    if (ids.isEmpty())
        throw Error("Keine Artikel zum Löschen ausgewählt!");
    Connection& cn = oDatenbank->cn;
    Transaction alles(cn);
    Loeschergebnis ergebnis;
    QSet<qint64> mit_Leistungen(ids.begin(), ids.end());
    for (const qint64 id : Verkaufsartikel_von(ids))
        mit_Leistungen << id;
    const QStringList listen = SQL_Listen(mit_Leistungen.values());
    for (const QString& liste : listen)
        ergebnis.ausgelaufen +=
            cn.execute("Update Artikel set Auslauf_Artikel=1 where Artikel_id in (" + liste + ")");
    for (const QString& liste : listen)
        ergebnis.geloescht += cn.execute("Delete from Artikel where Artikel_id in (" + liste + ") and not"
                                         + Artikel_in_Benutzung);
    ergebnis.ausgelaufen -= ergebnis.geloescht;
    Artikelreste_loeschen();
    alles.commit();
    return ergebnis;
}
