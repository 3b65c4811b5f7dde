#include "articles/Artikelableitung.h"

#include "articles/Artikelpreise.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "database/Tabellen.h"
#include "shell/SQL_Text.h"

QList<qint64> Verkaufsartikel_von(const QList<qint64>& Artikel_ids) {
    QList<qint64> leistungen;
    for (const QString& ids : SQL_Listen(Artikel_ids))
        leistungen << Ids_lesen(oDatenbank->cn,
                                "Select A.Artikel_id from Artikel as A inner join Ast_A_A as AA on "
                                "AA.Artikel_id=A.Artikel_id where AA.Artikel_n_id in ("
                                    + ids + ") and A.Stufe=" + SQL_Zahl(arbeitsdatenbank.Stufe_Leistung)
                                    + " and (Select count(*) from Ast_A_A as AA1 where "
                                      "AA1.Artikel_id=AA.Artikel_id)=1 order by A.Artikel_id");
    return leistungen;
}

/// The number without the supplier, with as many "+" as make it a new one.
static QString freie_Nummer(const QString& Matchcode) {
    const qsizetype lieferant = Matchcode.lastIndexOf(u'_');
    QString nummer = lieferant > 0 ? Matchcode.left(lieferant) : Matchcode;
    while (SQL_Anzahl(oDatenbank->cn, "Artikel", "Matchcode=" + SQL_Text(nummer)) > 0)
        nummer += u'+';
    return nummer;
}

static qint64 anlegen(const QString& id) {
    Connection& cn = oDatenbank->cn;
    Recordset quelle(cn, "Select Matchcode,Stufe from Artikel where Artikel_id=" + id);
    if (!quelle.next())
        throw Error("Der Artikel ist nicht mehr vorhanden.");
    const bool rabattfaehig = quelle["Stufe"].wholeOr(0) == arbeitsdatenbank.Stufe_Artikel;
    cn.execute("Insert into Artikel (Matchcode,Kurztext,Produkttyp,Fremd_artikel,Hersteller_id,Stufe,Menge,"
               "Einheit,Rabatt,VK_MWST_ID,EK_Manuell,Aktualisierung_VK,Aktualisierung_EK,VK_Faktor) Select "
               + SQL_Text(freie_Nummer(quelle["Matchcode"].text())) + ",Kurztext,Kurztext,0,Hersteller_id,"
               + SQL_Zahl(arbeitsdatenbank.Stufe_Leistung) + ",1,Einheit," + (rabattfaehig ? "'R'" : "''")
               + ",VK_MWST_ID,EK_Manuell,1,1," + oDatenbank->subst_Null("VK_Faktor", "1")
               + " from Artikel where Artikel_id=" + id);
    const qint64 neuer = cn.lastKey();
    cn.execute("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge,hochrechnen) values (" + SQL_Zahl(neuer)
               + "," + id + ",1,1,1)");
    // Texts on pages of the price list are the pages' own.
    cn.execute("Insert into ADP_S_Itemtext (struktur_id,item_id,Nametext,Datasource,[memo],ebene,nn) Select "
               "struktur_id,"
               + SQL_Zahl(neuer)
               + ",Nametext,Datasource,[memo],ebene,nn from ADP_S_Itemtext where struktur_id=0 and item_id="
               + id);
    return neuer;
}

/// A set of five doesn't sell a single one.
static qint64 einzeln_verkauft(qint64 Artikel_id) {
    for (const qint64 id : Verkaufsartikel_von({Artikel_id}))
        if (SQL_Anzahl(oDatenbank->cn, "Ast_A_A", "Menge<>1 and Artikel_id=" + SQL_Zahl(id)) == 0)
            return id;
    return 0;
}

qint64 Artikel_ableiten(qint64 Artikel_id) {
    const QString id = SQL_Zahl(Artikel_id);
    Transaction alles(oDatenbank->cn, Locks::Articles);
    Preise_aktualisieren(Artikel_id);
    qint64 verkauft = einzeln_verkauft(Artikel_id);
    if (verkauft == 0)
        verkauft = anlegen(id);
    Preise_aktualisieren(verkauft);
    alles.commit();
    return verkauft;
}
