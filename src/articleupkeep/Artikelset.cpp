#include "articleupkeep/Artikelset.h"

#include "articles/Artikelnummer.h"
#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "platform/files/Files.h"
#include "platform/forms/Busy.h"
#include "platform/text/Case.h"
#include "platform/text/Dates.h"
#include "shell/SQL_Text.h"

static const QString geaendert = "geänd.", entfernt = "entf.", mehrdeutig = "!!! ";

void Einlesen_Hinterlegungsfile(const QString& datei) {
    Connection& cn = oDatenbank->cn;
    files::LineReader zeilen(datei);
    Hilfstabelle_anlegen(cn, "AST_UPDATE");
    Transaction alles(cn);
    cn.execute("Delete from AST_UPDATE");
    zeilen.next(); // the heading
    while (zeilen.next()) {
        const QStringList felder = zeilen.line().split(u';');
        if (felder.size() < 9)
            continue;
        QStringList werte;
        for (int i = 0; i < 5; ++i)
            werte << SQL_Text(felder[i]);
        cn.execute("Insert into AST_UPDATE (Matchcode1,Nummer1,Matchcode,Nummer,Kurztext,Code) values ("
                   + werte.join(u',') + u',' + SQL_Text(felder[8].trimmed().left(1)) + ")");
    }
    alles.commit();
}

void Abgleich_Update(QList<Setzeile>& zeilen) {
    Connection& cn = oDatenbank->cn;
    Hilfstabelle_anlegen(cn, "AST_UPDATE");
    Recordset saetze(cn, "Select A_id,Matchcode1,Matchcode,Nummer from AST_UPDATE order by A_id");
    QHash<QString, QList<int>> nach_Nummer;
    while (saetze.next()) {
        const QString alte = text::fold(saetze[1].text()), neue = text::fold(saetze[2].text());
        if (!alte.isEmpty())
            nach_Nummer[alte] << saetze.row();
        if (!neue.isEmpty() && neue != alte)
            nach_Nummer[neue] << saetze.row();
    }

    Transaction alles(cn);
    cn.execute("Update AST_UPDATE set Artikel_id=0");
    for (Setzeile& zeile : zeilen) {
        const QList<int> treffer = nach_Nummer.value(text::fold(zeile.KBN));
        if (treffer.isEmpty()) {
            if (!zeile.Upd.isEmpty()) // of an earlier file
                zeile = {.Artikel_id = zeile.Artikel_id, .KBN = zeile.KBN};
            continue;
        }
        QList<qint64> schluessel;
        for (const int satz : treffer)
            schluessel << saetze.value(satz, 0).whole();
        cn.execute("Update AST_UPDATE set Artikel_id=" + SQL_Zahl(zeile.Artikel_id) + " where A_id in ("
                   + SQL_Liste(schluessel) + ")");

        saetze.goTo(treffer.first());
        if (text::same(saetze[1].text(), zeile.KBN)) {
            zeile.NArtN = saetze[2].text();
            zeile.Upd = zeile.NArtN.isEmpty() ? entfernt : geaendert;
        } else {
            zeile.Upd = "alt";
        }
        if (!saetze[3].isEmpty())
            zeile.Koli = saetze[3].text();
        if (treffer.size() > 1)
            zeile.Upd.prepend(mehrdeutig);
    }
    alles.commit();
}

Wechselergebnis Ausfuehren_Update(const QList<Setzeile>& zeilen, int Lieferant) {
    Connection& cn = oDatenbank->cn;
    Wechselergebnis ergebnis;
    QList<qint64> entfallene;
    QList<Nummernwechsel> wechsel;
    QHash<QString, qint64> Artikel_id; // by old number
    for (const Setzeile& zeile : zeilen) {
        const QString alte = zeile.KBN.trimmed(), neue = zeile.NArtN.trimmed();
        if (zeile.Upd.endsWith(entfernt))
            entfallene << zeile.Artikel_id;
        if (zeile.Upd.endsWith(geaendert) && !neue.isEmpty()) {
            wechsel << Nummernwechsel{alte, neue};
            Artikel_id.insert(alte, zeile.Artikel_id);
        }
    }

    const QString stand = ",Datum_Stand=" + oDatenbank->inSQL_Datetime(text::now()) + " where Matchcode=";
    showStep("Die Artikelnummern werden geändert ...");
    const LongCommand geduld(cn);
    Transaction alles(cn);
    if (!entfallene.isEmpty())
        ergebnis.Loeschung = Loeschen_Artikel(entfallene);
    ergebnis.Vergeben << Nummern_wechseln(Lieferant, wechsel, [&](const Nummernwechsel& einer) {
        if (Verkaufsnummer_vergeben(einer))
            ergebnis.Verkaufsnummer_bleibt(einer);
        else
            cn.execute("Update Artikel set Matchcode=" + SQL_Text(einer.NKBN) + stand + SQL_Text(einer.KBN));
        cn.execute("Update Artikel set Matchcode=" + SQL_Text(Artikelnummer(einer.NKBN, Lieferant)) + stand
                   + SQL_Text(Artikelnummer(einer.KBN, Lieferant)));
        cn.execute("Update ast_Datanorm set KBN=" + SQL_Text(einer.NKBN)
                   + " where Artikel_id=" + SQL_Zahl(Artikel_id.value(einer.KBN)));
    });
    for (const Setzeile& zeile : zeilen) {
        if (zeile.Koli.trimmed().isEmpty())
            continue;
        const QString nummer = SQL_Text(Artikelnummer(zeile.Koli.trimmed(), Lieferant)),
                      id = SQL_Zahl(zeile.Artikel_id);
        if (SQL_Anzahl(cn, "Artikel", "Matchcode=" + nummer + " and Artikel_id<>" + id) > 0)
            ergebnis.Vergeben << zeile.KBN.trimmed() + " -> " + zeile.Koli.trimmed();
        else
            cn.execute("Update Artikel set Matchcode=" + nummer + " where Artikel_id=" + id);
    }
    alles.commit();
    return ergebnis;
}
