#include "dbtools/Konsistenz.h"

#include "articleupkeep/Artikelfusion.h"
#include "database/Arbeitsdatenbank.h"
#include "platform/forms/Busy.h"
#include "shell/Eingabefehler.h"
#include "shell/SQL_Text.h"

#include <QSet>

/// Rows X for which there is another one Y.
static QString doppelt(const QString& tabelle, const QString& bedingung) {
    return " exists (select * from " + tabelle + " as Y where " + bedingung + ")";
}

QList<Konsistenztest> Konsistenztests() {
    const QString seiten =
        "(adp_S_Item as X inner join adp_Struktur as S on S.Struktur_ID=X.Struktur_ID) where "
        "S.Pref is Null and X.Struktur_ID>0 and";
    return {
        {"DN1", "Datanorm (Artikel fehlt)", "ast_Datanorm", "Datanorm_id", "%1 - %2",
         "Select X.Datanorm_id,X.KBN,L.Firma from ast_Datanorm as X left join ast_Lieferant as L on "
         "L.Lieferant=X.Lieferant where not exists (select * from Artikel as A where "
         "A.Artikel_id=X.Artikel_id and A.Stufe="
             + SQL_Zahl(arbeitsdatenbank.Stufe_Artikel) + ") order by X.Datanorm_id"},
        // The oldest one stays, as when the working database is opened.
        {"DN2", "Artikel (Datanormbezug doppelt)", "ast_Datanorm", "Datanorm_id", "%1 - %2 (%3)",
         "Select X.Datanorm_id,A.Matchcode,A.Kurztext,L.Firma from (ast_Datanorm as X left join Artikel as A "
         "on A.Artikel_id=X.Artikel_id) left join ast_Lieferant as L on L.Lieferant=X.Lieferant where "
         "X.Artikel_id<>0 and"
             + doppelt("ast_Datanorm", "Y.Artikel_id=X.Artikel_id and Y.Datanorm_id<X.Datanorm_id")
             + " order by X.Datanorm_id"},
        // From here on the newest.
        {"A1", "Artikel (Matchcode doppelt)", "Artikel", "Artikel_id", "%1 - %2",
         "Select X.Artikel_id,X.Matchcode,X.Kurztext,(select max(Z.Artikel_id) from Artikel as Z where "
         "Z.Matchcode=X.Matchcode and Z.Stufe=X.Stufe) as Ziel from Artikel as X where X.Matchcode<>'' and"
             + doppelt("Artikel", "Y.Matchcode=X.Matchcode and Y.Artikel_id>X.Artikel_id")
             + " order by X.Matchcode,X.Artikel_id"},
        {"A2", "Angebotsdarstellung (Doppel)", "adp_S_Itemtext", "S_Itemtext_ID", "%1 - %2 (%3)",
         "Select X.S_Itemtext_ID,A.Matchcode,A.Kurztext,X.Nametext from adp_S_Itemtext as X inner join "
         "Artikel as A on A.Artikel_id=X.Item_ID where X.Struktur_ID=0 and"
             + doppelt("adp_S_Itemtext", "Y.Struktur_ID=0 and Y.Item_ID=X.Item_ID and Y.Nametext=X.Nametext "
                                         "and Y.S_Itemtext_ID>X.S_Itemtext_ID")
             + " order by X.S_Itemtext_ID"},
        {"AA1", "Hinterlegung (Bestandteil doppelt)", "Ast_A_A", "A_A_id", "%1 <- %2 - %3",
         "Select X.A_A_id,A.Matchcode,T.Matchcode as Teil,T.Kurztext from (Ast_A_A as X left join Artikel as "
         "A on A.Artikel_id=X.Artikel_id) left join Artikel as T on T.Artikel_id=X.Artikel_n_id where"
             + doppelt("Ast_A_A", "Y.Artikel_id=X.Artikel_id and Y.Artikel_n_id=X.Artikel_n_id and "
                                  "Y.A_A_id>X.A_A_id")
             + " order by X.Artikel_id,X.A_A_id"},
        {"ADP1", "Preisliste (Artikel fehlt)", "adp_S_Item", "S_Item_ID", "%1 <- ",
         "Select X.S_Item_ID,S.Register from " + seiten
             + " not exists (select * from Artikel as A where A.Artikel_id=X.Item_ID) order by X.S_Item_ID"},
        {"ADP2", "Preisliste (Artikel doppelt)", "adp_S_Item", "S_Item_ID", "%1 <- %2",
         "Select X.S_Item_ID,S.Register,X.Item_ID from " + seiten
             + doppelt("adp_S_Item", "Y.Struktur_ID=X.Struktur_ID and Y.Item_ID=X.Item_ID and "
                                     "Y.S_Item_ID>X.S_Item_ID")
             + " order by X.Struktur_ID,X.Item_ID,X.S_Item_ID"},
    };
}

QList<Fund> Konsistenztest::suchen() const {
    QList<Fund> funde;
    Recordset zeilen(oDatenbank->cn, Abfrage);
    const int ziel = zeilen.fieldIndex("Ziel");
    while (zeilen.next()) {
        const QString a = zeilen[1].text();
        const auto text = [&](int feld) { return zeilen[feld].text(); };
        const QString muster = Muster;
        funde << Fund{zeilen[0].whole(), muster.contains("%3")   ? muster.arg(a, text(2), text(3))
                                         : muster.contains("%2") ? muster.arg(a, text(2))
                                                                 : muster.arg(a)};
        if (ziel >= 0 && zeilen[ziel] != zeilen[0])
            funde.last().Ziel = zeilen[ziel].wholeOr(0);
    }
    return funde;
}

/// Other articles may follow when this one cannot.
static void zusammenfassen(const QList<Fund>& artikel) {
    for (const Fund& doppelter : artikel)
        if (doppelter.Ziel != 0)
            try {
                Doppelten_zusammenfassen(doppelter.Ziel, doppelter.id);
            } catch (const Eingabefehler&) {
            }
}

void Konsistenz_herstellen(const QMap<QString, QList<Fund>>& funde) {
    Connection& cn = oDatenbank->cn;
    showStep("Die Fehler werden behoben ...");
    const LongCommand geduld(cn);
    Transaction alles(cn);
    for (const Konsistenztest& test : Konsistenztests()) {
        QSet<qint64> gefundene;
        for (const Fund& fund : funde.value(test.Code))
            gefundene << fund.id;
        if (gefundene.isEmpty())
            continue;
        QList<Fund> noch_falsche = test.suchen(); // colleagues go on working
        noch_falsche.removeIf([&](const Fund& fund) { return !gefundene.contains(fund.id); });
        if (qstrcmp(test.Tabelle, "Artikel") == 0) {
            zusammenfassen(noch_falsche);
            continue;
        }
        QList<qint64> ids;
        for (const Fund& fund : std::as_const(noch_falsche))
            ids << fund.id;
        for (const QString& liste : SQL_Listen(ids))
            cn.execute(QString("Delete from %1 where %2 in (%3)").arg(test.Tabelle, test.Schluessel, liste));
    }
    alles.commit();
}
