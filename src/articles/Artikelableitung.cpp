#include "articles/Artikelableitung.h"

#include "articles/Artikelpreise.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Tabellen.h"
#include "platform/text/Case.h"
#include "shell/SQL_Text.h"

namespace {

/// A service that sells an article: it is the only part.
struct Leistung {
    qint64 Artikel_id;
    bool abgeleitet; ///< bears the article's number
    bool einzeln;    ///< a set of five doesn't sell a single one
};

/// "4711_001" is sold as "4711", or with as many "+" behind it as make that a new number.
QString Verkaufsnummer(const QString& Matchcode) {
    const qsizetype lieferant = Matchcode.lastIndexOf(u'_');
    return lieferant > 0 ? Matchcode.left(lieferant) : Matchcode;
}

bool traegt(QString nummer, const QString& verkaufsnummer) {
    while (nummer.size() > verkaufsnummer.size() && nummer.endsWith(u'+'))
        nummer.chop(1);
    return text::same(nummer, verkaufsnummer);
}

QList<Leistung> Leistungen_mit(const QList<qint64>& Artikel_ids) {
    QList<Leistung> leistungen;
    for (const QString& ids : SQL_Listen(Artikel_ids))
        for (Recordset zeilen(
                 oDatenbank->cn,
                 "Select A.Artikel_id,A.Matchcode,Teil.Matchcode,AA.Menge from (Artikel as A inner join "
                 "Ast_A_A as AA on AA.Artikel_id=A.Artikel_id) inner join Artikel as Teil on "
                 "Teil.Artikel_id=AA.Artikel_n_id where AA.Artikel_n_id in ("
                     + ids + ") and A.Stufe=" + SQL_Zahl(arbeitsdatenbank.Stufe_Leistung)
                     + " and (Select count(*) from Ast_A_A as AA1 where AA1.Artikel_id=AA.Artikel_id)=1 "
                       "order by A.Artikel_id");
             zeilen.next();)
            leistungen << Leistung{.Artikel_id = zeilen[0].whole(),
                                   .abgeleitet = traegt(zeilen[1].text(), Verkaufsnummer(zeilen[2].text())),
                                   .einzeln = zeilen[3].numberOr(1) == 1};
    return leistungen;
}

QList<qint64> Ids(const QList<Leistung>& leistungen) {
    QList<qint64> ids;
    for (const Leistung& leistung : leistungen)
        ids << leistung.Artikel_id;
    return ids;
}

} // namespace

QList<qint64> Verkaufsartikel_von(const QList<qint64>& Artikel_ids) {
    return Ids(Leistungen_mit(Artikel_ids));
}

QList<qint64> Abgeleitete_von(const QList<qint64>& Artikel_ids) {
    QList<Leistung> leistungen = Leistungen_mit(Artikel_ids);
    leistungen.removeIf([](const Leistung& leistung) { return !leistung.abgeleitet; });
    return Ids(leistungen);
}

static QString freie_Nummer(const QString& Matchcode) {
    QString nummer = Verkaufsnummer(Matchcode);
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
    // What no supplier has a price for is sold at its own list price.
    const bool gekauft = SQL_Anzahl(cn, "ast_Datanorm", "EK<>0 and Artikel_id=" + id) > 0;
    cn.execute("Insert into Artikel (Matchcode,Kurztext,Produkttyp,Fremd_artikel,Hersteller_id,Stufe,Menge,"
               "Einheit,Rabatt,VK_MWST_ID,EK_Manuell,Aktualisierung_VK,Aktualisierung_EK,VK_Faktor) Select "
               + SQL_Text(freie_Nummer(quelle["Matchcode"].text())) + ",Kurztext,Kurztext,0,Hersteller_id,"
               + SQL_Zahl(arbeitsdatenbank.Stufe_Leistung) + ",1,Einheit," + (rabattfaehig ? "'R'" : "''")
               + ",VK_MWST_ID,EK_Manuell,1,1," + (gekauft ? "VK_Faktor" : "1")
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

/// 0: there is none yet.
static qint64 verkauft_als(qint64 Artikel_id, bool einzeln) {
    const QList<Leistung> leistungen = Leistungen_mit({Artikel_id});
    const auto erste = [&](bool Leistung::*art) {
        const auto leistung = std::ranges::find(leistungen, true, art);
        return leistung == leistungen.end() ? 0 : leistung->Artikel_id;
    };
    const qint64 abgeleitete = einzeln ? 0 : erste(&Leistung::abgeleitet);
    return abgeleitete != 0 ? abgeleitete : erste(&Leistung::einzeln);
}

qint64 Artikel_ableiten(qint64 Artikel_id, bool einzeln) {
    const QString id = SQL_Zahl(Artikel_id);
    Transaction alles(oDatenbank->cn, Locks::Articles);
    qint64 verkauft = verkauft_als(Artikel_id, einzeln);
    if (verkauft == 0)
        verkauft = anlegen(id);
    Preise_aktualisieren({verkauft});
    alles.commit();
    return verkauft;
}
