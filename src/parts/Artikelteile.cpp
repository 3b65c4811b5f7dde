#include "parts/Artikelteile.h"

#include "database/Arbeitsdatenbank.h"
#include "database/Schema.h"
#include "platform/text/Length.h"
#include "shell/Betrag.h"
#include "shell/SQL_Text.h"

/// What Artikelzeile() reads, of "Artikel as A".
static constexpr char Artikelfelder[] =
    "A.Artikel_id,A.Stufe,A.Matchcode,A.Kurztext,A.Einheit,A.LSGruppe,A.EK_Manuell";

Stuecklistenzeile Artikelzeile(const Recordset& artikel) {
    static const int Nummer = Textlaenge("STL_V_A", "Matchcode"), Text = Textlaenge("STL_V_A", "Kurztext"),
                     Einheit = Textlaenge("STL_V_A", "Einheit"), Gruppe = Textlaenge("STL_V_A", "LSGruppe");
    return {.Artikel_id = artikel["Artikel_id"].wholeOr(0),
            .Stufe = int(artikel["Stufe"].wholeOr(0)),
            .Matchcode = text::cut(artikel["Matchcode"].text(), Nummer),
            .Kurztext = text::cut(artikel["Kurztext"].text(), Text),
            .Einheit = text::cut(artikel["Einheit"].text(), Einheit),
            .EK_Manuell = Artikelpreis(artikel["EK_Manuell"]),
            .LSGruppe = text::cut(artikel["LSGruppe"].text().trimmed(), Gruppe)};
}

QList<Stuecklistenzeile> Artikelzeilen_lesen(const QList<qint64>& Artikel_ids) {
    QHash<qint64, Stuecklistenzeile> gelesene;
    for (const QString& ids : SQL_Listen(Artikel_ids))
        for (Recordset artikel(oDatenbank->cn, QString("Select ") + Artikelfelder
                                                   + " from Artikel as A where A.Artikel_id in (" + ids
                                                   + ")");
             artikel.next();)
            gelesene.insert(artikel["Artikel_id"].whole(), Artikelzeile(artikel));
    QList<Stuecklistenzeile> zeilen;
    for (const qint64 id : Artikel_ids)
        if (const auto zeile = gelesene.constFind(id); zeile != gelesene.cend())
            zeilen << *zeile;
    return zeilen;
}

Teileverzeichnis Teile_lesen(QList<qint64> Artikel_ids) {
    Teileverzeichnis verzeichnis;
    while (!Artikel_ids.isEmpty()) {
        for (const qint64 id : std::as_const(Artikel_ids))
            verzeichnis.insert(id, {});
        QSet<qint64> naechste;
        for (const QString& ids : SQL_Listen(Artikel_ids)) {
            Recordset teile(
                oDatenbank->cn,
                QString("Select AA.Artikel_id as Behaelter,AA.Menge,AA.hochrechnen,") + Artikelfelder
                    + " from Ast_A_A as AA inner join Artikel as A on A.Artikel_id=AA.Artikel_n_id "
                      "where AA.Artikel_id in ("
                    + ids + ") order by AA.Artikel_id,AA.nn,AA.A_A_id");
            while (teile.next()) {
                Stuecklistenzeile teil = Artikelzeile(teile);
                teil.Menge = Stuecklistenzeile::gerundet(teile["Menge"].numberOr(0));
                teil.hochrechnen = teile["hochrechnen"].wholeOr(1) != 0;
                verzeichnis[teile["Behaelter"].whole()] << teil;
                if (teil.Stufe != arbeitsdatenbank.Stufe_Artikel && !verzeichnis.contains(teil.Artikel_id))
                    naechste << teil.Artikel_id;
            }
        }
        Artikel_ids = naechste.values();
    }
    return verzeichnis;
}
