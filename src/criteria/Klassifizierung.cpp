#include "criteria/Klassifizierung.h"

#include "articles/Artikelnummer.h"
#include "criteria/Kriterium.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Schema.h"
#include "shell/SQL_Text.h"

QList<std::pair<qint64, QString>> Klassenwerte(const QString& kriterium) {
    if (kriterium == Auslaufkriterium)
        return {{1, "ja"}, {0, "nein"}};
    const Kriterium* liste = Kriterium::von(kriterium);
    QList<std::pair<qint64, QString>> werte;
    if (liste && *liste->Klassenwerte)
        for (Recordset zeilen(oDatenbank->cn, liste->Klassenwerte); zeilen.next();)
            if (!zeilen[0].isNull()) // else no article can get it
                werte << std::pair(zeilen[0].whole(), zeilen[1].text());
    return werte;
}

/// Returns how many have another one.
static qint64 Lieferant_zuweisen(const QString& Lieferant, const QString& welche) {
    Connection& cn = oDatenbank->cn;
    if (SQL_Anzahl(cn, "ast_Lieferant", "Lieferant=" + Lieferant) == 0)
        throw Error("Diesen Lieferanten gibt es nicht mehr.");
    const QString andere = "exists (select * from ast_Datanorm as DN where DN.Artikel_id=A.Artikel_id and "
                           "DN.Lieferant<>"
                           + Lieferant + ')';
    const qint64 behalten =
        Recordset(cn, "Select count(*) from Artikel as A where A." + welche + " and " + andere)
            .value(0, 0)
            .whole();
    cn.execute(QString("Insert into ast_Datanorm (Artikel_id,KBN,Lieferant,EK,VK_Faktor) select "
                       "A.Artikel_id,left(A.Matchcode,%1),%2,0,1 from Artikel as A where A.%3 and not exists "
                       "(select * from ast_Datanorm as DN where DN.Artikel_id=A.Artikel_id)")
                   .arg(Textlaenge("ast_Datanorm", "KBN"))
                   .arg(Lieferant, welche));
    const QString seine =
        " from ast_Datanorm as DN where DN.Artikel_id=Lager.Artikel_id and DN.Lieferant=" + Lieferant;
    cn.execute("Update Lager set Datanorm_id=(select min(DN.Datanorm_id)" + seine + ") where " + welche
               + " and exists (select *" + seine + ')');
    return behalten;
}

qint64 Zuweisen(const QString& kriterium, qint64 Wert, const QList<qint64>& Artikel_ids) {
    const QString wert = SQL_Zahl(Wert), spalte = kriterium == Auslaufkriterium
                                                      ? "Auslauf_Artikel"
                                                      : Kriterium::von(kriterium)->Klassenspalte;
    qint64 behalten = 0;
    Transaction alle(oDatenbank->cn);
    for (const QString& ids : SQL_Listen(Artikel_ids)) {
        const QString welche = "Artikel_id in (" + ids + ')';
        if (spalte.isEmpty())
            behalten += Lieferant_zuweisen(wert, welche);
        else
            oDatenbank->cn.execute("Update Artikel set " + spalte + u'=' + wert + " where " + welche);
    }
    alle.commit();
    return behalten;
}

QString Klassenbedingung(Artikelknoten knoten) {
    using enum Artikelknoten::Art;
    if (knoten.art == keine || !knoten.Seitenbedingung().isEmpty())
        return {};
    if (knoten.bestand == Artikelknoten::in_Gebrauch)
        knoten.bestand = Artikelknoten::alle;
    if (knoten.art == Rabattgruppe || knoten.art == Warengruppe)
        return "A.Stufe=" + SQL_Zahl(arbeitsdatenbank.Stufe_SArtikel)
               + (knoten.Stelle.isEmpty() ? QString() : " and " + knoten.Artikelbedingung());
    const int lieferant = knoten.Lieferant.value_or(0);
    if (lieferant == 0)
        return knoten.Artikelbedingung();
    // Also what he delivers under a number that doesn't say so, if the office keeps it in stock.
    return "((A.Stufe=" + SQL_Zahl(knoten.Stufe) + " and " + Nummernbedingung(lieferant)
           + ") or (A.Lager_Artikel=1 and exists (select * from ast_Datanorm as DN where "
             "DN.Artikel_id=A.Artikel_id and DN.Lieferant="
           + SQL_Zahl(lieferant) + ")))"
           + (knoten.Anfang.isEmpty()
                  ? QString()
                  : " and A.Matchcode like " + SQL_Text(Like_maskieren(knoten.Anfang) + u'%'));
}
