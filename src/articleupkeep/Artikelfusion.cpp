#include "articleupkeep/Artikelfusion.h"

#include "articleupkeep/Artikelverweise.h"
#include "articleupkeep/Hinterlegung.h"
#include "database/Lesen.h"
#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "shell/Eingabefehler.h"
#include "shell/SQL_Text.h"

static void uebertragen(const Artikelverweis& verweis, const QString& alter, const QString& ziel) {
    const QString &tabelle = verweis.Tabelle, &spalte = verweis.Spalte,
                  des_alten = " where " + spalte + u'=' + alter;
    QString neue;
    if (verweis.einmal_je) {
        neue = " and not exists (select * from " + tabelle + " as X where X." + spalte + u'=' + ziel;
        for (const QString& andere : *verweis.einmal_je)
            neue += QString(" and (X.%1=%2.%1 or (X.%1 is Null and %2.%1 is Null))").arg(andere, tabelle);
        neue += u')';
    }
    Connection& cn = oDatenbank->cn;
    cn.execute("Update " + tabelle + " set " + spalte + u'=' + ziel + des_alten + neue);
    cn.execute("Delete from " + tabelle + des_alten);
    if (verweis.einmal_je && verweis.einmal_je->contains("Artikel_id")) // nothing goes with itself
        cn.execute("Delete from " + tabelle + " where Artikel_id=" + ziel + " and Artikel_n_id=" + ziel);
}

/// What the target lacks of a double's parts, texts and pictures.
static void uebernehmen(const QString& alter, const QString& ziel) {
    Connection& cn = oDatenbank->cn;
    if (SQL_Anzahl(cn, "Ast_A_A", "Artikel_id=" + ziel) == 0)
        cn.execute("Update Ast_A_A set Artikel_id=" + ziel + " where Artikel_id=" + alter
                   + " and Artikel_n_id<>" + ziel);
    for (const QString gleich : {"=", "<>"})
        cn.execute("Update adp_S_Itemtext set Item_ID=" + ziel + " where Item_ID=" + alter + " and Nametext"
                   + gleich + "'Abbildung' and not exists (select * from adp_S_Itemtext as X where X.Item_ID="
                   + ziel + " and X.Struktur_ID=adp_S_Itemtext.Struktur_ID and X.Nametext" + gleich
                   + "'Abbildung')");
}

static void zusammenfassen(const QString& alter, const QString& ziel) {
    // The target keeps parts and texts of its own, and on pages where both stand those that it has there.
    oDatenbank->cn.execute("Delete from Ast_A_A where Artikel_id=" + alter);
    oDatenbank->cn.execute("Delete from adp_S_Itemtext where Item_ID=" + alter
                           + " and (Struktur_ID=0 or exists (select * from adp_S_Item as SI where "
                             "SI.Struktur_ID=adp_S_Itemtext.Struktur_ID and SI.Item_ID="
                           + ziel + "))");
    for (const Artikelverweis& verweis : Artikelverweis::alle())
        uebertragen(verweis, alter, ziel);
    oDatenbank->cn.execute("Delete from Artikel where Artikel_id=" + alter);
}

static void zusammenfassen(qint64 Ziel_id, qint64 alter_id, bool doppelt) {
    Connection& cn = oDatenbank->cn;
    const LongCommand geduld(cn);
    Transaction alles(cn);
    if (doppelt)
        uebernehmen(SQL_Zahl(alter_id), SQL_Zahl(Ziel_id));
    const auto lesen = [&](qint64 id) {
        return Recordset(cn, "Select Matchcode,Stufe from Artikel where Artikel_id=" + SQL_Zahl(id));
    };
    Recordset ziel = lesen(Ziel_id), alter = lesen(alter_id);
    const bool vorhanden = ziel.next() & alter.next();

    // What holds the old one will hold the target, so it must not be among the target's own parts.
    QList<qint64> halter =
        Ids_lesen(cn, "Select Artikel_id from Ast_A_A where Artikel_n_id=" + SQL_Zahl(alter_id));
    halter.removeAll(Ziel_id);
    if (doppelt) // one of the parts that it took may contain it
        halter << Ziel_id;
    if (!vorhanden || alter_id == Ziel_id || alter[1].wholeOr(0) != ziel[1].wholeOr(0)
        || Behaelter(halter).contains(Ziel_id))
        throw Eingabefehler("Matchcode", "Die Artikel '" + (ziel.row() < 0 ? QString() : ziel[0].text())
                                             + "' und '" + (alter.row() < 0 ? QString() : alter[0].text())
                                             + "'\rkönnen nicht zusammengefaßt werden!");
    zusammenfassen(SQL_Zahl(alter_id), SQL_Zahl(Ziel_id));
    alles.commit();
}

void Doppelten_zusammenfassen(qint64 Ziel_id, qint64 alter_id) {
    zusammenfassen(Ziel_id, alter_id, true);
}

void Exec_Fusion(qint64 Ziel_id, const QString& Matchcode) {
    const QString getippt = Matchcode.trimmed();
    Recordset alter(oDatenbank->cn, "Select Artikel_id from Artikel where Matchcode=" + SQL_Text(getippt)
                                        + " order by Artikel_id");
    if (!alter.next())
        throw Eingabefehler("Matchcode", "Artikel '" + getippt + "' nicht gefunden!");
    zusammenfassen(Ziel_id, alter[0].whole(), false);
}
