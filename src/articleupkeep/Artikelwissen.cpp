#include "articleupkeep/Artikelwissen.h"

#include "database/cl_Datenbank.h"

const QList<Artikelwissen>& Wissen_von_Artikeln() {
    static const QList<Artikelwissen> wissen = {
        {"AST_Frage_A", "Artikel_id", {"Frage_id", "Value_id"}},
        {"AST_Merkmal_A", "Artikel_id", {"Frage_id", "Value_id"}},
        {"AST_Alternativgruppe_A", "Artikel_n_id", {"Gruppe_id"}},
        {"AST_Leistung_A", "Artikel_id", {"Artikel_n_id"}},
        {"AST_Leistung_A", "Artikel_n_id", {"Artikel_id"}},
        // An accessory is an article or a group of alternatives.
        {"Ast_Zubehör_A", "Artikel_id", {"Artikel_n_id", "Gruppe_n_id"}},
        {"Ast_Zubehör_A", "Artikel_n_id", {"Artikel_id"}},
    };
    return wissen;
}

void Wissen_uebertragen(const QString& von, const QString& nach) {
    Connection& cn = oDatenbank->cn;
    for (const Artikelwissen& wissen : Wissen_von_Artikeln()) {
        const QString &tabelle = wissen.Tabelle, &artikel = wissen.Artikelspalte,
                      des_alten = " where " + artikel + u'=' + von;
        QString schon_bekannt = "select * from " + tabelle + " as W where W." + artikel + u'=' + nach;
        for (const QString& spalte : wissen.uebrige)
            schon_bekannt +=
                QString(" and (W.%1=%2.%1 or (W.%1 is Null and %2.%1 is Null))").arg(spalte, tabelle);
        cn.execute("Update " + tabelle + " set " + artikel + u'=' + nach + des_alten + " and not exists ("
                   + schon_bekannt + ')');
        cn.execute("Delete from " + tabelle + des_alten);
        if (wissen.uebrige.contains("Artikel_id")) // nothing goes with itself
            cn.execute("Delete from " + tabelle + " where Artikel_id=" + nach + " and Artikel_n_id=" + nach);
    }
}
