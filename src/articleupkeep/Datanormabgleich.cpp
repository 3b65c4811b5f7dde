#include "articleupkeep/Datanormabgleich.h"

#include "articles/Datanorm.h"
#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"

/// Their numbers as SQL literals, in lists that fit into a statement.
static QStringList KBN_Listen(int Lieferant, const std::optional<QList<qint64>>& Artikel_ids) {
    const QString nummern =
        "Select distinct KBN from ast_Datanorm where not KBN is Null and Lieferant=" + SQL_Zahl(Lieferant);
    QStringList abfragen = {nummern};
    if (Artikel_ids) {
        abfragen = SQL_Listen(*Artikel_ids);
        for (QString& liste : abfragen)
            liste = nummern + " and Artikel_id in (" + liste + ")";
    }
    constexpr int laenge = 500;
    QStringList listen;
    int anzahl = 0;
    for (const QString& abfrage : std::as_const(abfragen))
        for (Recordset zeilen(oDatenbank->cn, abfrage); zeilen.next(); ++anzahl)
            if (anzahl % laenge == 0)
                listen << SQL_Text(zeilen[0]);
            else
                listen.last() += u',' + SQL_Text(zeilen[0]);
    return listen;
}

void Aktualisieren_Datanorm(int Lieferant, const Datanormabgleich& umfang) {
    Connection &cn = oDatenbank->cn, &sortiment = Sortiment_von(Lieferant);
    Transaction alles(cn);
    if (umfang.Rabattgruppen)
        Rabattgruppen_uebernehmen(Lieferant, true);
    const QStringList listen = KBN_Listen(Lieferant, umfang.Artikel_ids);
    for (const QString& liste : listen) {
        Recordset saetze(sortiment,
                         "Select KBN,Mengeneinheit,Kurztext1,Kurztext2,Rabattgruppe,Listenpreis from "
                         "DNA_Datanorm where KBN in ("
                             + liste + ")");
        while (saetze.next()) {
            const QString welche =
                " where Lieferant=" + SQL_Zahl(Lieferant) + " and KBN=" + SQL_Text(saetze["KBN"]);
            // A record without a price leaves the last one known.
            const Value& preis = saetze["Listenpreis"];
            cn.execute("Update ast_Datanorm set RGR=" + SQL_Text(saetze["Rabattgruppe"])
                       + (preis.isNull() ? QString() : ",EK=" + SQL_Zahl(preis.whole())) + welche);
            cn.execute(
                "Update Artikel set Einheit=" + SQL_Text(saetze["Mengeneinheit"])
                + (umfang.Kurztext
                       ? ",Kurztext=" + SQL_Text(saetze["Kurztext1"].text() + saetze["Kurztext2"].text())
                       : QString())
                + " where Artikel_id in (Select Artikel_id from ast_Datanorm" + welche + ")");
        }
    }
    alles.commit();
}

void Rabattgruppen_auffuellen(int Lieferant) {
    Recordset gruppen(Sortiment_von(Lieferant), "Select Rabattgruppe,Rabattgruppe_Text from rb_Datanorm");
    Transaction alles(oDatenbank->cn);
    Rabattgruppen_uebernehmen(Lieferant, false);
    while (gruppen.next())
        oDatenbank->cn.execute("Update AST_Rabattgruppe set Bezeichnung=" + SQL_Text(gruppen[1])
                               + " where RGR=" + SQL_Text(gruppen[0]) + " and Liefer=" + SQL_Zahl(Lieferant));
    alles.commit();
}

void Rabattgruppen_zuruecksetzen(int Lieferant) {
    oDatenbank->cn.execute("Update AST_Rabattgruppe set Prozent=0 where Liefer=" + SQL_Zahl(Lieferant));
}
