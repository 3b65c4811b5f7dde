#include "articleupkeep/Artikelfusion.h"

#include "articleupkeep/Artikelwissen.h"
#include "articleupkeep/Hinterlegung.h"
#include "database/Lesen.h"
#include "database/cl_Datenbank.h"
#include "shell/Eingabefehler.h"
#include "shell/SQL_Text.h"

static void zusammenfassen(const QString& alter, const QString& ziel) {
    const auto ersetzen = [&](const QString& tabelle, const QString& spalte, const QString& bedingung = {}) {
        oDatenbank->cn.execute("Update " + tabelle + " set " + spalte + u'=' + ziel + " where " + spalte
                               + u'=' + alter + bedingung);
    };
    const auto loeschen = [&](const QString& tabelle, const QString& bedingung) {
        oDatenbank->cn.execute("Delete from " + tabelle + " where " + bedingung);
    };

    // Where both were parts, or on the same page, the target's own row stays.
    ersetzen("Ast_A_A", "Artikel_n_id",
             " and not exists (select * from Ast_A_A as AA where AA.Artikel_id=Ast_A_A.Artikel_id and "
             "AA.Artikel_n_id="
                 + ziel + ")");
    loeschen("Ast_A_A", "Artikel_n_id=" + alter + " or Artikel_id=" + alter + " or (Artikel_id=" + ziel
                            + " and Artikel_n_id=" + ziel + ")");
    ersetzen("ast_Datanorm", "Artikel_id",
             " and not exists (select * from ast_Datanorm as DN where DN.Artikel_id=" + ziel + ")");
    loeschen("ast_Datanorm", "Artikel_id=" + alter);
    for (const QString seitentabelle : {"adp_S_Itemtext", "adp_S_Item"}) {
        ersetzen(seitentabelle, "Item_ID",
                 " and Struktur_ID<>0 and not exists (select * from adp_S_Item as SI where SI.Struktur_ID="
                     + seitentabelle + ".Struktur_ID and SI.Item_ID=" + ziel + ")");
        loeschen(seitentabelle, "Item_ID=" + alter);
    }
    for (const char* tabelle : {"Vorgang_pos", "Rechnung_pos", "STL_V_A", "STL_L_A"})
        ersetzen(tabelle, "Artikel_id");
    ersetzen("STL_V_A", "Artikel_n_id");
    Wissen_uebertragen(alter, ziel);
    loeschen("Artikel", "Artikel_id=" + alter);
}

void Artikel_zusammenfassen(qint64 Ziel_id, qint64 alter_id) {
    Connection& cn = oDatenbank->cn;
    Transaction alles(cn);
    const auto lesen = [&](qint64 id) {
        return Recordset(cn, "Select Matchcode,Stufe from Artikel where Artikel_id=" + SQL_Zahl(id));
    };
    Recordset ziel = lesen(Ziel_id), alter = lesen(alter_id);
    const bool vorhanden = ziel.next() & alter.next();

    // What holds the old one will hold the target, so it must not be among the target's own parts.
    QList<qint64> halter =
        Ids_lesen(cn, "Select Artikel_id from Ast_A_A where Artikel_n_id=" + SQL_Zahl(alter_id));
    halter.removeAll(Ziel_id);
    if (!vorhanden || alter_id == Ziel_id || alter[1].wholeOr(0) != ziel[1].wholeOr(0)
        || Behaelter(halter).contains(Ziel_id))
        throw Eingabefehler("Matchcode", "Die Artikel '" + (ziel.row() < 0 ? QString() : ziel[0].text())
                                             + "' und '" + (alter.row() < 0 ? QString() : alter[0].text())
                                             + "'\rkönnen nicht zusammengefaßt werden!");
    zusammenfassen(SQL_Zahl(alter_id), SQL_Zahl(Ziel_id));
    alles.commit();
}

void Exec_Fusion(qint64 Ziel_id, const QString& Matchcode) {
    const QString getippt = Matchcode.trimmed();
    Recordset alter(oDatenbank->cn, "Select Artikel_id from Artikel where Matchcode=" + SQL_Text(getippt)
                                        + " order by Artikel_id");
    if (!alter.next())
        throw Eingabefehler("Matchcode", "Artikel '" + getippt + "' nicht gefunden!");
    Artikel_zusammenfassen(Ziel_id, alter[0].whole());
}
