/*
 * Times the XML export of 50,000 services and their 50,000 parts against the least it could cost:
 * four queries on the same tables and one write of as many bytes. The constructor fills the
 * database, collects the keys in ids and exports once to A.xml. That file has to exist before the
 * measure reads it, because its bytes are what the bare side writes. The timed exports go to B.xml
 * and the bare writes to C.xml.
 */
#include "EmptyDatabase.h"
#include "Measure.h"
#include "database/Arbeitsdatenbank.h"
#include "exchange/Artikelstammexport.h"
#include "platform/files/Files.h"

namespace {

/// 50,000 services, each with a text and made of one supplier's article.
struct Artikelstamm : EmptyDatabase {
    static constexpr int leistungen = 50'000;
    // Service and part take turns, so the list ends with 100,000 keys.
    QList<qint64> ids;

    Artikelstamm() {
        Connection& cn = oDatenbank->cn;
        arbeitsdatenbank.Stufe_Artikel = 100;
        arbeitsdatenbank.Stufe_Paket = 101;
        arbeitsdatenbank.Stufe_Leistung = 102;
        Transaction alles(cn);
        cn.execute("Insert into ast_Lieferant (Lieferant,Firma) values (1,'Nordlicht')");
        for (int i = 1; i <= leistungen; ++i) {
            const QString nr = QString::number(i);
            // Ends inside the quoted Matchcode, which the two inserts below finish in their own
            // way: 7 gives 'PU-7' with Stufe 102 and 'PU-7_001' with Stufe 100.
            const QString artikel = "Insert into Artikel (Matchcode,Kurztext,Produkttyp,Menge,Einheit,Rabatt,"
                                    "VK_Liste,Hersteller_id,Stufe) values ('PU-"
                                    + nr;
            cn.execute(artikel + "','Kreiselpumpe mit Motor " + nr + "','Pumpe',1,'St','R'," + nr
                       + ",2,102)");
            // Has to be asked for before the part is inserted, as that changes the last key.
            const QString leistung = QString::number(cn.lastKey());
            cn.execute(artikel + "_001','Kreiselpumpe mit Motor " + nr + "','Pumpe',1,'St','R'," + nr
                       + ",2,100)");
            const QString teil = QString::number(cn.lastKey());
            cn.execute("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge,hochrechnen) values ("
                       + leistung + "," + teil + ",1,1,1)");
            cn.execute("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN,EK) values (" + teil + ",1,'K" + nr
                       + "'," + nr + ")");
            cn.execute("Insert into adp_S_Itemtext (Struktur_ID,Item_ID,Nametext,[Memo]) values (0,"
                       + leistung
                       + ",'Angebotstext','Kreiselpumpe mit stufenloser Regelung, Gehäuse aus Grauguss')");
            ids << leistung.toLongLong() << teil.toLongLong();
        }
        alles.commit();
        exportieren("C:\\A.xml"); // registers them
    }
    void exportieren(const QString& datei) const {
        XMLExport xml(datei, "Artikelstamm");
        Artikelstamm_schreiben(xml, ids, true);
        xml.speichern();
    }
    ~Artikelstamm() {
        // The base class resets it once more, which does nothing on an empty pointer.
        oDatenbank.reset();
        // The Stufe values are global and would otherwise stay set for the next measure.
        arbeitsdatenbank = {};
    }
};

const bool schreiben = bench::add("exchange/write 100,000 articles : read, store", 4.5, [] {
    const Artikelstamm stamm;
    const QByteArray bytes = files::readBytes("C:\\A.xml");
    const auto lesen_und_schreiben = [&] {
        for (const char* sql : {
                 "Select * from Artikel order by Matchcode",
                 "Select AA.*,A.Matchcode,A.Kurztext from Ast_A_A as AA inner join Artikel as A on "
                 "A.Artikel_id=AA.Artikel_n_id",
                 "Select * from adp_S_Itemtext where Struktur_ID=0",
                 "Select D.*,L.Firma from ast_Datanorm as D inner join ast_Lieferant as L on "
                 "L.Lieferant=D.Lieferant",
             })
            Recordset(oDatenbank->cn, sql);
        files::writeBytes("C:\\C.xml", bytes);
    };
    return bench::ratio([&] { stamm.exportieren("C:\\B.xml"); }, lesen_und_schreiben, 5);
});

} // namespace
