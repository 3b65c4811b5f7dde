#pragma once

#include "../documents/Vorgangsbuero.h"
#include "database/cl_Datenbank.h"

/// The sample office with order 7 of "Lindt", planned and delivered in part: 2 packages P100, each with three
/// 4711_001 and the package KLT of the group "Kleinteile" with 20 screws, one tool for both, and 4 articles
/// 4720_001. The tool has no supplier.
struct Planungsbeispiel : WorkingOffice {
    Planungsbeispiel() : WorkingOffice(usualDialect(), true) {
        run("Insert into Vorgang (Vorgang_ID,Nummer,Suchname,stufe,Datum_AB,vor_Lieferung,Adressen_id,"
            "Bearbeiter_id,Vertreter_id,lAnschrift1,lStrasse,lPLZ,lOrt) values (7,7,'Lindt',120,#04/01/2024#,"
            "#05/01/2024#,1,1,1,'Baustelle Lindt','Gartenweg 3','50829','Köln')");
        for (const char* zeile :
             {"1|0|1|1|P100|101|2|", "2|1|2|1|4711_001|100|6|", "3|1|2|2|WZ_0|100|1|",
              "4|1|2|3|KLT|101|2|Kleinteile", "5|4|3|1|S5_001|100|40|", "6|0|1|2|4720_001|100|4|"})
            planen(zeile);
        for (const char* zeile : {"17|1|0|1|0", "18|1|17|2|3", "19|1|17|3|1", "20|1|17|4|0", "21|1|20|5|20",
                                  "22|1|0|6|4", "23|0|0|1|0", "24|0|23|2|3", "25|0|23|4|0", "26|0|25|5|20"})
            liefern(zeile);
        for (const QString nummer : {"4711", "4720", "S5"})
            beziehen(nummer + "_001", nummer, 1);
        run("Update ast_Lieferant set Firma='West' where Lieferant=1");
    }

    /// "V_A_ID|V_id|level|nn|number|article's level|quantity|group"
    static void planen(const QString& zeile, int Vorgang_id = 7) {
        const QStringList teile = zeile.split(u'|');
        run("Insert into STL_V_A (V_A_ID,V_id,V_Ebene,nn,Matchcode,stufe,Menge_gesamt,LSGruppe,Kurztext,"
            "Einheit,Vorgang_id,Artikel_id,Artikel_n_id) values ("
            + teile.mid(0, 4).join(u',') + ",'" + teile[4] + "'," + teile[5] + "," + teile[6] + ",'"
            + teile[7] + "','Text " + teile[4] + "','Stk'," + QString::number(Vorgang_id) + ","
            + artikel(teile[4]) + "," + artikel(teile[4]) + ")");
    }
    /// "L_A_ID|Liefer_id|L_id|V_id|quantity"
    static void liefern(const QString& zeile, int Vorgang_id = 7) {
        const QStringList teile = zeile.split(u'|');
        run("Insert into STL_L_A (L_A_ID,Liefer_id,L_id,V_id,Menge,Vorgang_id,Datum_Stand,Datum_Lieferung) "
            "values ("
            + teile.join(u',') + "," + QString::number(Vorgang_id) + ",#04/04/2024#,"
            + (teile[1] == "0" ? "Null" : "#04/05/2024#") + ")");
    }
    static void beziehen(const QString& nummer, const QString& KBN, int Lieferant) {
        run("Insert into ast_Datanorm (Artikel_id,KBN,Lieferant) values (" + artikel(nummer) + ",'" + KBN
            + "'," + QString::number(Lieferant) + ")");
    }

private:
    static QString artikel(const QString& nummer) { return QString::number(9000 + qHash(nummer, 0) % 90000); }
};
