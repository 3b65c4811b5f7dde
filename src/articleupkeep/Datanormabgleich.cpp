#include "articleupkeep/Datanormabgleich.h"

#include "articles/Artikelableitung.h"
#include "articles/Artikelnummer.h"
#include "articles/Datanorm.h"
#include "database/Lesen.h"
#include "database/cl_Datenbank.h"
#include "platform/forms/Busy.h"
#include "platform/text/Dates.h"
#include "shell/SQL_Text.h"

#include <QSet>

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

/// Also that of what sells the articles, unless the office has given it one of its own.
static void Kurztext_auffrischen(const QList<qint64>& Artikel_ids, const QString& Kurztext) {
    Connection& cn = oDatenbank->cn;
    for (const qint64 id : Artikel_ids) {
        const QString dieser = " where Artikel_id=" + SQL_Zahl(id),
                      alter = Texte_lesen(cn, "Select Kurztext from Artikel" + dieser).value(0);
        if (alter == Kurztext)
            continue;
        for (const QString& verkauft : SQL_Listen(Verkaufsartikel_von({id})))
            for (const QString spalte : {"Kurztext", "Produkttyp"})
                cn.execute(QString("Update Artikel set %1=%2 where %1=%3 and Artikel_id in (%4)")
                               .arg(spalte, SQL_Text(Kurztext), SQL_Text(alter), verkauft));
        cn.execute("Update Artikel set Kurztext=" + SQL_Text(Kurztext) + dieser);
    }
}

QString Abgleichergebnis::Meldung() const {
    return QString("Aktualisierte Artikel des Lieferanten: %1 von %2.").arg(aktualisiert).arg(alle)
           + (fehlen > 0 ? QString("\rIn seiner Datenbank nicht gefunden: %1.").arg(fehlen) : QString());
}

/// The result when these articles were found in the supplier's database.
static Abgleichergebnis ausgezaehlt(int Lieferant, const Datanormabgleich& umfang,
                                    const QSet<qint64>& gefundene) {
    const auto menge = [](const QList<qint64>& ids) { return QSet<qint64>(ids.begin(), ids.end()); };
    const QSet<qint64> alle = menge(
        Ids_lesen(oDatenbank->cn, "Select A.Artikel_id from Artikel as A left join ast_Datanorm as DN on "
                                  "DN.Artikel_id=A.Artikel_id where "
                                      + Lieferbedingung(Lieferant)));
    const QSet<qint64> gemeinte = umfang.Artikel_ids ? menge(*umfang.Artikel_ids) : alle;
    return {.aktualisiert = (alle & gefundene).size(),
            .alle = alle.size(),
            .fehlen = (gemeinte - gefundene).size()};
}

Abgleichergebnis Aktualisieren_Datanorm(int Lieferant, const Datanormabgleich& umfang) {
    Connection &cn = oDatenbank->cn, &sortiment = Sortiment_von(Lieferant);
    const QString heute = oDatenbank->inSQL_Datetime(text::now());
    showStep("Die Artikel werden mit denen des Lieferanten abgeglichen ...");
    const LongCommand geduld(cn);
    Transaction alles(cn, Locks::Articles);
    if (umfang.Rabattgruppen)
        Rabattgruppen_uebernehmen(Lieferant, true);
    QSet<qint64> gefundene;
    const QStringList listen = KBN_Listen(Lieferant, umfang.Artikel_ids);
    for (const QString& liste : listen) {
        Recordset saetze(sortiment,
                         "Select KBN,Mengeneinheit,Kurztext1,Kurztext2,Rabattgruppe,Listenpreis from "
                         "DNA_Datanorm where KBN in ("
                             + liste + ")");
        while (saetze.next()) {
            const QString welche =
                " where Lieferant=" + SQL_Zahl(Lieferant) + " and KBN=" + SQL_Text(saetze["KBN"]);
            cn.execute("Update ast_Datanorm set Datum_Update=" + heute + u',' + Datanorm_Angaben(saetze)
                       + welche);
            const QList<qint64> seine = Ids_lesen(cn, "Select Artikel_id from ast_Datanorm" + welche);
            gefundene.unite({seine.begin(), seine.end()});
            if (const Value einheit = saetze["Mengeneinheit"]; !einheit.isEmpty())
                for (const QString& ids : SQL_Listen(seine))
                    cn.execute("Update Artikel set Einheit=" + SQL_Text(einheit) + " where Artikel_id in ("
                               + ids + ")");
            if (umfang.Kurztext)
                Kurztext_auffrischen(seine, Datanorm_Kurztext(saetze));
        }
    }
    const Abgleichergebnis ergebnis = ausgezaehlt(Lieferant, umfang, gefundene);
    alles.commit();
    return ergebnis;
}

void Rabattgruppen_auffuellen(int Lieferant) {
    Recordset gruppen(Sortiment_von(Lieferant), "Select Rabattgruppe,Rabattgruppe_Text from rb_Datanorm");
    Transaction alles(oDatenbank->cn, Locks::Articles);
    Rabattgruppen_uebernehmen(Lieferant, false);
    while (gruppen.next())
        oDatenbank->cn.execute("Update AST_Rabattgruppe set Bezeichnung=" + SQL_Text(gruppen[1])
                               + " where RGR=" + SQL_Text(gruppen[0]) + " and Liefer=" + SQL_Zahl(Lieferant));
    alles.commit();
}

void Rabattgruppen_zuruecksetzen(int Lieferant) {
    oDatenbank->cn.execute("Update AST_Rabattgruppe set Prozent=0 where Liefer=" + SQL_Zahl(Lieferant));
}
