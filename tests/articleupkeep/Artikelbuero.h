#pragma once

#include "WorkingOffice.h"
#include "shell/SQL_Text.h"

/// An office for tests of the article master.
struct Artikelbuero : WorkingOffice {
    using WorkingOffice::WorkingOffice;

    static QString zahl(qint64 wert) { return QString::number(wert); }

    static qint64 Artikel(const QString& matchcode, int stufe = 100) {
        run("Insert into Artikel (Matchcode,Kurztext,Stufe) values (" + SQL_Text(matchcode) + u','
            + SQL_Text("Text " + matchcode) + u',' + zahl(stufe) + ")");
        return oDatenbank->cn.lastKey();
    }
    /// "4711_001" of supplier 1, with its link.
    static qint64 Liefervon(int lieferant, const QString& KBN) {
        const qint64 id = Artikel(KBN + QString("_%1").arg(lieferant, 3, 10, QChar(u'0')));
        run("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN) values (" + zahl(id) + u',' + zahl(lieferant)
            + u',' + SQL_Text(KBN) + ")");
        return id;
    }
    static void Teil(qint64 behaelter, qint64 teil, int nn = 1) {
        run("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge,hochrechnen) values (" + zahl(behaelter)
            + u',' + zahl(teil) + u',' + zahl(nn) + ",2,0)");
    }
    static void aufSeite(qint64 artikel, int seite) {
        run("Insert into adp_S_Item (Struktur_ID,Item_ID) values (" + zahl(seite) + u',' + zahl(artikel)
            + ")");
    }
    /// The articles' numbers, sorted.
    static QString Nummern(const QString& bedingung = "1=1") {
        return rows("Select Matchcode from Artikel where " + bedingung + " order by Matchcode");
    }
};

/// The message of what a refused action throws; "" when it does not.
template<class Aktion>
QString Meldung(Aktion aktion) {
    try {
        aktion();
    } catch (const Error& fehler) {
        return fehler.text();
    }
    return {};
}
