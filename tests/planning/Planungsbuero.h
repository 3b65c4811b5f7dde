#pragma once

#include "Test.h"
#include "WorkingOffice.h"
#include "planning/Planung.h"

/// An office with order 7: 2 packages P100 and 4 articles 4720_001. The package holds three 4711_001 for
/// each, one tool for all, and the package KLT of the group "Kleinteile" with 20 screws.
struct Planungsbuero : WorkingOffice {
    Planungsbuero() {
        artikel({"P100|101|0||", "4711_001|100|250||4711", "WZ_0|100|900||", "KLT|101|0|Kleinteile|",
                 "S5_001|100|5|Schrauben|S5", "4720_001|100|1000||4720"});
        run("Insert into ast_Lieferant (Lieferant,Firma) values (1,'West')");
        teil("P100", "4711_001", 3);
        teil("P100", "WZ_0", 1, 0);
        teil("P100", "KLT", 1);
        teil("KLT", "S5_001", 20);
        run("Insert into Vorgang (Vorgang_ID,Nummer,Suchname,stufe,Datum_AB) values "
            "(7,7,'Lindt',100,#04/01/2024#)");
        position("P100", 2, 55000, 50000);
        position("4720_001", 4, 1600, 1500);
    }

    static qint64 id(const QString& nummer) {
        return number("Select Artikel_id from Artikel where Matchcode='" + nummer + "'");
    }
    /// "number|level|purchase price|group|number of supplier 1"
    static void artikel(const QStringList& zeilen) {
        for (const QString& zeile : zeilen) {
            const QStringList teile = zeile.split(u'|');
            run(QString("Insert into Artikel (Matchcode,Kurztext,Stufe,EK_Manuell,LSGruppe,Einheit) values "
                        "('%1','Text %1',%2,%3,'%4','Stk')")
                    .arg(teile[0], teile[1], teile[2], teile[3]));
            if (!teile[4].isEmpty())
                run(QString("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN,EK) values (%1,1,'%2',%3)")
                        .arg(QString::number(id(teile[0])), teile[4], teile[2]));
        }
    }
    static void teil(const QString& in, const QString& teil, double menge, int hochrechnen = 1) {
        static int nn = 0;
        run(QString("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge,hochrechnen) values "
                    "(%1,%2,%3,%4,%5)")
                .arg(id(in))
                .arg(id(teil))
                .arg(++nn)
                .arg(menge)
                .arg(hochrechnen));
    }
    static void position(const QString& nummer, double menge, int liste, int preis, int EK = 0,
                         int postyp = 1) {
        static int nn = 0;
        run(QString("Insert into Vorgang_pos (Vorgang_id,nn,Postyp,Matchcode,Kurztext,Einheit,Menge_gesamt,"
                    "VK_Liste,VK_preis,EK_preis,Artikel_id) values "
                    "(7,%1,%2,'%3','Text %3','Stk',%4,'%5','%6','%7',%8)")
                .arg(++nn)
                .arg(postyp)
                .arg(nummer)
                .arg(menge)
                .arg(liste)
                .arg(preis)
                .arg(EK)
                .arg(number("Select count(*) from Artikel where Matchcode='" + nummer + "'") ? id(nummer)
                                                                                             : 0));
    }

    /// Rows of the planning as "level|nn|number|quantity|whole|delivered".
    static QString stueckliste() {
        return rows("Select V_Ebene,nn,Matchcode,Menge,Menge_gesamt,Menge_geliefert from STL_V_A order by "
                    "V_A_ID");
    }
    /// A delivery as "level|number above|number|quantity|delivered|date".
    static QString lieferung(int nummer) {
        return rows("Select LA.L_Ebene,OV.Matchcode as Oben,VA.Matchcode,LA.Menge,LA.Menge_geliefert_temp,"
                    "LA.Datum_Lieferung from ((STL_L_A as LA inner join STL_V_A as VA on VA.V_A_ID=LA.V_id) "
                    "left join STL_L_A as O on O.L_A_ID=LA.L_id) left join STL_V_A as OV on "
                    "OV.V_A_ID=O.V_id where LA.Liefer_id="
                    + QString::number(nummer) + " order by VA.V_A_ID");
    }
};
