#include "articles/Artikelableitung.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "articles/Artikelpreise.h"

class ArtikelableitungTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void derivesOnce();
    void findsFreeNumbers();
    void sellsByTheMetre();
    void pricesByItsSource();
};

static qint64 Artikel(const QString& matchcode, int stufe = 100) {
    WorkingOffice::run("Insert into Artikel (Matchcode,Kurztext,Stufe,Einheit,Hersteller_id,EK,EK_Manuell,"
                       "VK_Faktor,Aktualisierung_EK,Aktualisierung_VK) values ('"
                       + matchcode + "','Rohr 22'''," + QString::number(stufe) + ",'m',2,500,500,1.3,1,1)");
    return oDatenbank->cn.lastKey();
}

static QString Zeile(qint64 id, const QString& spalten) {
    return WorkingOffice::rows("Select " + spalten + " from Artikel where Artikel_id=" + QString::number(id));
}

void ArtikelableitungTest::derivesOnce() {
    WorkingOffice office;
    const qint64 gekauft = Artikel("A_B_123");
    const QString id = QString::number(gekauft);
    office.run("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN,EK,RGR) values (" + id
               + ",123,'A_B',10000,'R1')");
    office.run("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN,EK) values (" + id + ",7,'X',1)");
    office.run("Insert into AST_Rabattgruppe (Liefer,RGR,Prozent) values (123,'R1',0.35)");
    for (const char* seite : {"0", "17"})
        office.run("Insert into ADP_S_Itemtext (struktur_id,item_id,Nametext,nn) values (" + QString(seite)
                   + "," + id + ",'Text " + seite + "',1)");
    // A service with two parts is no wrapper.
    office.run("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge) values ("
               + QString::number(Artikel("P", 102)) + "," + id + ",1,1)");
    office.run("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge) Select Artikel_id,1,2,1 from Ast_A_A");
    office.run("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge) values (" // neither is a set of five
               + QString::number(Artikel("A_B 5 m", 102)) + "," + id + ",1,5)");

    const qint64 verkauft = Artikel_ableiten(gekauft);
    QCOMPARE(Zeile(gekauft, "EK,EK_Manuell,VK,VK_Liste"), "6500|6500|8450|8450/");
    QCOMPARE(Zeile(verkauft, "Matchcode,Kurztext,Produkttyp,Stufe,Einheit,Rabatt,Hersteller_id"),
             "A_B|Rohr 22'|Rohr 22'|102|m|R|2/");
    QCOMPARE(Zeile(verkauft, "EK,EK_Manuell,VK,VK_Liste,VK_Faktor"), "6500|6500|8450|8450|1,3/");
    const QString neu = QString::number(verkauft);
    QCOMPARE(office.rows("Select Artikel_n_id,nn,Menge,hochrechnen from Ast_A_A where Artikel_id=" + neu),
             id + "|1|1|1/");
    QCOMPARE(office.rows("Select Nametext from ADP_S_Itemtext where item_id=" + neu), "Text 0/");

    office.run("Update AST_Rabattgruppe set Prozent=0.5");
    QCOMPARE(Artikel_ableiten(gekauft), verkauft);
    QCOMPARE(Zeile(verkauft, "VK_Liste"), "6500/");
}

void ArtikelableitungTest::findsFreeNumbers() {
    WorkingOffice office;
    const auto nummer = [](qint64 id) { return Zeile(Artikel_ableiten(id), "Matchcode,Rabatt"); };
    QCOMPARE(nummer(Artikel("4711_001")), "4711|R/");
    QCOMPARE(nummer(Artikel("4711_002")), "4711+|R/");
    QCOMPARE(nummer(Artikel("4711_003")), "4711++|R/");
    QCOMPARE(nummer(Artikel("PAKET", 101)), "PAKET+|/");
    QVERIFY_THROWS_EXCEPTION(Error, Artikel_ableiten(4711));
}

void ArtikelableitungTest::sellsByTheMetre() {
    WorkingOffice office;
    const qint64 stange = Artikel("ROHR_001"), zweite = Artikel("ROHR_002");
    const auto verkauft_als = [](qint64 id, bool einzeln) {
        return Zeile(Artikel_ableiten(id, einzeln), "Matchcode,VK_Liste");
    };
    for (const qint64 id : {stange, zweite})
        Artikel_ableiten(id);
    office.run("Update Ast_A_A set Menge=0.2");
    QCOMPARE(verkauft_als(stange, false), "ROHR|130/");
    QCOMPARE(verkauft_als(zweite, false), "ROHR+|130/");
    QCOMPARE(verkauft_als(stange, true), "ROHR++|650/"); // as packages count it
    QCOMPARE(verkauft_als(stange, true), "ROHR++|650/");
    QCOMPARE(verkauft_als(stange, false), "ROHR|130/");
}

void ArtikelableitungTest::pricesByItsSource() {
    WorkingOffice office;
    const qint64 paket = Artikel("P", 101), teil = Artikel("T");
    const auto teile = [&](const char* menge) {
        office.run(QString("Insert into Ast_A_A (Artikel_id,Artikel_n_id,Menge) values (%1,%2,%3)")
                       .arg(paket)
                       .arg(teil)
                       .arg(menge));
    };
    Berechnen_Preise({.Artikel_ids = QList{paket}});
    QCOMPARE(Zeile(paket, "EK,EK_Manuell,VK,Aktualisierung_EK"), "500|500|650|0/");
    teile("2");
    teile("0.5");
    Berechnen_Preise({.Artikel_ids = QList{paket}});
    QCOMPARE(Zeile(paket, "EK,EK_Manuell"), "1250|500/"); // typed by hand
    office.run("Update Artikel set Aktualisierung_EK=1,Aktualisierung_VK=0");
    Berechnen_Preise({.Artikel_ids = QList{paket}});
    QCOMPARE(Zeile(paket, "EK,EK_Manuell,VK,VK_Liste"), "1250|1250|1625|650/");

    office.run("Update Artikel set VK_Liste=900"); // typed: what is made of it follows that
    QCOMPARE(Zeile(Artikel_ableiten(teil), "VK_Liste,VK_Faktor"), "900|1/");
}

REGISTER_TEST(ArtikelableitungTest)
#include "ArtikelableitungTest.moc"
