#include "articles/Datanorm.h"

#include "Lieferantenbuero.h"
#include "Test.h"
#include "articles/Artikelableitung.h"
#include "articles/Artikelzug.h"

class DatanormTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void findsTheSuppliersDatabase();
    void takesRecordsOver();
    void takesDiscountGroupsOver();
    void readsDraggedTexts();
};

void DatanormTest::findsTheSuppliersDatabase() {
    Lieferantenbuero office;
    office.run("Insert into ast_Lieferant (Lieferant,DB_Name,DN_Datenbank) values (8,'Ost','fehlt.MDB')");
    office.run("Insert into ast_Lieferant (Lieferant,DN_Datenbank) values (9,'West.MDB')");
    QCOMPARE(DN_Datenbank_oeffnen(7), Sortiment::Offen);
    QVERIFY(oDNDatenbank->cn.hasTable("DNA_Datanorm"));
    // Without a section in the settings; the working database is no supplier's.
    QCOMPARE(DN_Datenbank_oeffnen(8), Sortiment::Nicht_erreichbar);
    QVERIFY(!oDNDatenbank);
    QVERIFY_THROWS_EXCEPTION(Error, Sortiment_von(8));
    INI_Schreiben("Ost", "Datenbank", "West.MDB");
    QCOMPARE(DN_Datenbank_oeffnen(8), Sortiment::Offen);
    for (const int keiner : {9, 10, 0})
        QCOMPARE(DN_Datenbank_oeffnen(keiner), Sortiment::Keines);
    INI_Schreiben("Sonstige", "Datenbank", "West.MDB");
    QCOMPARE(DN_Datenbank_oeffnen(0), Sortiment::Offen);
    QCOMPARE(office.dialogs.asked(), QStringList());
}

void DatanormTest::takesRecordsOver() {
    Lieferantenbuero office;
    office.run("Insert into ast_Hersteller (Hersteller,ID) values ('West',5)");
    Connection& sortiment = Sortiment_von(7);
    for (const char* satz : {"'A1','Rohr ',' 22 mm ','m','R1',1235", "'B''2','Bogen',Null,'St',Null,Null"})
        sortiment.execute(QString("Insert into DNA_Datanorm (KBN,Kurztext1,Kurztext2,Mengeneinheit,"
                                  "Rabattgruppe,Listenpreis) values (%1)")
                              .arg(satz));
    const QString artikel = "Select Matchcode,Kurztext,Einheit,Stufe,VK_Liste,Rabattgruppe,EK,"
                            "Hersteller_id,VK_Faktor from Artikel order by Artikel_id",
                  links = "Select Artikel_id,KBN,Lieferant,EK,RGR from ast_Datanorm order by Artikel_id";
    QCOMPARE(Datanorm_Uebernahme({2, 99, 1}, 7), QList<qint64>({2, 1}));
    QCOMPARE(office.rows(artikel),
             "A1_007|Rohr  22 mm|m|100|1852|R1|1235|5|1,5/B'2_007|Bogen|St|100|0||0|5|1,5/");
    QCOMPARE(office.rows(links), "1|A1|7|1235|R1/2|B'2|7|0|/");

    // Again: the supplier's new price, the office's own.
    Sortiment_von(7).execute("Update DNA_Datanorm set Listenpreis=2000,Rabattgruppe='R2' where dn_id=1");
    QCOMPARE(Datanorm_Uebernahme({1}, 7), QList<qint64>{1});
    QCOMPARE(office.rows("Select VK_Liste,Rabattgruppe from Artikel where Artikel_id=1"), "1852|R2/");
    QCOMPARE(office.rows(links), "1|A1|7|2000|R2/2|B'2|7|0|/");

    const QList<qint64> gezogene = Artikelzug(DraggedText("Datanorm:DN_id,007#1")).Artikel_ids();
    QCOMPARE(gezogene, QList<qint64>{1});
    QCOMPARE(office.rows("Select EK_Manuell,VK_Liste from Artikel where Artikel_id=1"), "2000|3000/");

    // Without a price, and in a group that nobody knows, or in none.
    office.run("Insert into AST_Rabattgruppe (RGR,Liefer,Prozent) values ('R2',7,0.4)");
    for (const QString ohne : {"Null,Rabattgruppe='R9'", "0,Rabattgruppe='R9'", "0,Rabattgruppe=Null"}) {
        Sortiment_von(7).execute("Update DNA_Datanorm set Listenpreis=" + ohne + " where dn_id=1");
        Datanorm_Uebernahme({1}, 7);
        QCOMPARE(office.rows(links), "1|A1|7|2000|R2/2|B'2|7|0|/");
    }
    QCOMPARE(office.rows("Select Rabattgruppe from Artikel where Artikel_id=1"), "R9/");

    // From the database that belongs to no supplier; the other article came with a file.
    INI_Schreiben("Sonstige", "Datenbank", "West.MDB");
    office.run("Insert into Artikel (Matchcode) values ('B''2_000')");
    QCOMPARE(Datanorm_Uebernahme({1, 2}, 0), QList<qint64>({4, 3}));
    QCOMPARE(office.rows("Select Matchcode from Artikel where Artikel_id>2 order by Artikel_id"),
             "B'2_000/A1_0/");

    // Given up together, sold together again. A document takes them as they are.
    const qint64 leistung = Artikel_ableiten(1);
    office.run("Update Artikel set Auslauf_Artikel=1");
    QCOMPARE(Artikel_ableiten(1), leistung);
    Datanorm_Uebernahme({1}, 7);
    QCOMPARE(office.rows("Select Matchcode from Artikel where Auslauf_Artikel=0 order by Matchcode"),
             "A1/A1_007/");
}

void DatanormTest::takesDiscountGroupsOver() {
    Lieferantenbuero office;
    Connection& sortiment = Sortiment_von(7);
    for (const char* gruppe : {"'A','Rohr',35,Null", "'B','Bogen',Null,0.6", "'C',Null,Null,Null",
                               "'a','Rohr 2',40,Null", "Null,'',1,1", "'D','Fehler',-150,Null"})
        sortiment.execute(
            QString("Insert into rb_Datanorm (Rabattgruppe,Rabattgruppe_Text,Prozent,anzahl) values (%1)")
                .arg(gruppe));
    office.run("Insert into AST_Rabattgruppe (RGR,Liefer,Prozent) values ('B',7,0.1)");
    office.run("Insert into AST_Rabattgruppe (RGR,Liefer,Prozent) values ('A',8,0.2)");
    const QString gruppen = "Select Liefer,RGR,Prozent,Bezeichnung from AST_Rabattgruppe order by 1,2";
    Rabattgruppen_uebernehmen(7, false);
    QCOMPARE(office.rows(gruppen), "7|A|0,35|Rohr/7|B|0,1|/7|C|0|/7|D|0|Fehler/8|A|0,2|/");
    Rabattgruppen_uebernehmen(7, true);
    QCOMPARE(office.rows(gruppen), "7|A|0,4|Rohr 2/7|B|0,4|Bogen/7|C|0|/7|D|0|Fehler/8|A|0,2|/");

    // Less than the office reckons with. What he doesn't tell isn't less.
    office.run("Update AST_Rabattgruppe set Prozent=0.5");
    for (const QString gruppe : {"B", "C"})
        office.run("Insert into ast_Datanorm (Artikel_id,Lieferant,RGR) values (1,7,'" + gruppe + "')");
    QCOMPARE(Kleinere_Rabatte(7).join(u'/'), "B 40 statt 50 %");
    sortiment.execute("Update rb_Datanorm set Prozent=0");
    Rabattgruppen_uebernehmen(7, true);
    QCOMPARE(office.number("Select count(*) from AST_Rabattgruppe where Prozent=0"), 0);
}

void DatanormTest::readsDraggedTexts() {
    QCOMPARE(Artikelzug({4, 12}).Text().text, "Artikel:Artikel_id#4,12");
    QCOMPARE(Artikelzug({4}, 7).Text().text, "Datanorm:DN_id,007#4");
    const Artikelzug zug(DraggedText("Datanorm:DN_id,012#4,12"));
    QCOMPARE(zug.ids, QList<qint64>({4, 12}));
    QCOMPARE(zug.Lieferant, 12);
    QVERIFY(!Artikelzug(DraggedText("Datanorm:DN_id,#4")).Lieferant); // from a list of articles
    QCOMPARE(Artikelzug(DraggedText("7#4,12", "Datanorm.DNId")).Lieferant, 7);
    QCOMPARE(Artikelzug(DraggedText("4,12", "ArtikelDatanorm.ArtikelId")).ids, QList<qint64>({4, 12}));
    for (const char* text :
         {"", "4", "Artikel:Artikel_id#", "Artikel:Artikel_id#4,", "Artikel:Artikel_id#4 or 1=1",
          "Datanorm:DN_id,7) or (1=1#4", "Artikel:Artikel_id#4.5"})
        QVERIFY2(!Artikelzug(DraggedText(text)), text);
}

REGISTER_TEST(DatanormTest)
#include "DatanormTest.moc"
