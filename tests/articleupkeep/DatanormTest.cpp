#include "articles/Datanorm.h"

#include "Artikelbuero.h"
#include "Test.h"
#include "articleupkeep/Datanormabgleich.h"
#include "articleupkeep/Datanormexport.h"
#include "articleupkeep/Datanormsatz.h"
#include "database/Schema.h"
#include "platform/files/Files.h"
#include "platform/text/Dates.h"

class DatanormTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void refreshesArticles();
    void fillsDiscountGroups();
    void editsRecords();
    void writesPriceFiles_data();
    void writesPriceFiles();
    void cleansAndCutsTexts();
};

/// With a supplier 7, whose price data lie beside the working database.
struct Sortimentsbuero : Artikelbuero {
    Sortimentsbuero() {
        Datenbank_anlegen("C:\\V.MDB", Schema_Datanorm());
        run("Insert into ast_Lieferant (Lieferant,DB_Name,DN_Datenbank,VK_Faktor) values "
            "(7,'Velbring','V.MDB',1.5)");
        DN_Datenbank_oeffnen(7);
    }
    ~Sortimentsbuero() { oDNDatenbank.reset(); }
    static void satz(const QString& spalten, const QString& werte) {
        oDNDatenbank->cn.execute("Insert into DNA_Datanorm (" + spalten + ") values (" + werte + ")");
    }
    static QString saetze(const QString& spalten) {
        return Recordset(oDNDatenbank->cn, "Select " + spalten + " from DNA_Datanorm order by dn_id")
            .allText(u"|", u"/");
    }
};

void DatanormTest::refreshesArticles() {
    Sortimentsbuero office;
    const qint64 a = office.Liefervon(7, "A'1"), b = office.Liefervon(7, "B");
    const qint64 fehlt = office.Liefervon(7, "fehlt");
    office.Liefervon(2, "B");
    office.run("Update ast_Datanorm set EK=99");
    office.satz("KBN,Mengeneinheit,Kurztext1,Kurztext2,Rabattgruppe,Listenpreis",
                "'A''1','m','Rohr','22','R1',1250");
    office.satz("KBN,Mengeneinheit,Kurztext1,Rabattgruppe", "'B','St','Hahn','R1'"); // without a price
    oDNDatenbank->cn.execute("Insert into rb_Datanorm (Rabattgruppe,Prozent) values ('R1',35)");

    QCOMPARE(Aktualisieren_Datanorm(7, {.Artikel_ids = QList{a, fehlt}}).Meldung(),
             "Aktualisierte Artikel des Lieferanten: 1 von 3.\rIn seiner Datenbank nicht gefunden: 1.");
    const QString artikel = "Select Matchcode,Einheit,Kurztext from Artikel order by Artikel_id";
    QCOMPARE(office.rows(artikel),
             "A'1_007|m|Text A'1_007/B_007||Text B_007/fehlt_007||Text fehlt_007/B_002||Text B_002/");
    QCOMPARE(office.rows("Select EK,RGR from ast_Datanorm order by Datanorm_id"), "1250|R1/99|/99|/99|/");
    QCOMPARE(office.number("Select count(*) from AST_Rabattgruppe"), 0);

    // The office has renamed the group.
    office.run("Insert into AST_Rabattgruppe (RGR,Liefer,Prozent) values ('Rohr',7,0.4)");
    office.run("Update ast_Datanorm set RGR='Rohr' where Artikel_id=" + office.zahl(a));
    Aktualisieren_Datanorm(7, {.Artikel_ids = QList{a}});
    QCOMPARE(office.rows("Select RGR from ast_Datanorm where Artikel_id=" + office.zahl(a)), "Rohr/");
    office.run("Delete from AST_Rabattgruppe");

    // Of the services that sell A'1 the first has got a text of its own.
    for (const char* verkauft : {"A'1", "A'1+"})
        office.Teil(office.Artikel(verkauft, 102), a);
    office.run("Update Artikel set Kurztext='Text A''1_007' where Matchcode='A''1+'");
    text::fixNow(text::dateTime(2026, 3, 1, 8, 30, 1));
    Aktualisieren_Datanorm(7, {.Rabattgruppen = true, .Kurztext = true});
    text::fixNow({});
    QCOMPARE(office.rows(artikel), "A'1_007|m|Rohr 22/B_007|St|Hahn/fehlt_007||Text fehlt_007/B_002||Text "
                                   "B_002/A'1||Text A'1/A'1+||Rohr 22/");
    QCOMPARE(office.rows("Select Datum_Update from ast_Datanorm order by Datanorm_id"),
             "01.03.2026 08:30:01/01.03.2026 08:30:01///");
    QCOMPARE(office.rows("Select EK,RGR from ast_Datanorm where Artikel_id=" + office.zahl(b)), "99|/");
    QCOMPARE(office.rows("Select RGR,Prozent from AST_Rabattgruppe"), "R1|0,35/");
    QVERIFY(!Meldung([] { Aktualisieren_Datanorm(2, {}); }).isEmpty());
}

void DatanormTest::fillsDiscountGroups() {
    Sortimentsbuero office;
    office.run("Insert into AST_Rabattgruppe (RGR,Liefer,Prozent) values ('R1',7,0.1)");
    office.run("Insert into AST_Rabattgruppe (RGR,Liefer,Prozent) values ('R1',2,0.2)");
    oDNDatenbank->cn.execute(
        "Insert into rb_Datanorm (Rabattgruppe,Rabattgruppe_Text,Prozent) values ('R1','Rohr',35)");
    oDNDatenbank->cn.execute(
        "Insert into rb_Datanorm (Rabattgruppe,Rabattgruppe_Text,Prozent) values ('R2','Hahn',20)");
    Rabattgruppen_auffuellen(7);
    const QString gruppen =
        "Select Liefer,RGR,Bezeichnung,Prozent from AST_Rabattgruppe order by Rabattgruppe_id";
    QCOMPARE(office.rows(gruppen), "7|R1|Rohr|0,1/2|R1||0,2/7|R2|Hahn|0,2/");
    Rabattgruppen_zuruecksetzen(7);
    QCOMPARE(office.rows(gruppen), "7|R1|Rohr|0/2|R1||0,2/7|R2|Hahn|0/");
}

void DatanormTest::editsRecords() {
    Sortimentsbuero office;
    office.satz("KBN,Kurztext1,preis,Listenpreis", "'a1','Rohr',1250,1250");
    office.satz("KBN", "'b1'");
    Datanormsatz satz(1);
    satz.Werte["KBN"] = "A1"; // only written differently
    satz.Werte["Kurztext1"] = "";
    QVERIFY(!satz.Nummer_geaendert());
    oDNDatenbank->cn.execute("Update DNA_Datanorm set Rabattgruppe='R2' where dn_id=1"); // by a colleague
    satz.speichern();
    QCOMPARE(office.saetze("KBN,Kurztext1,preis,Rabattgruppe,Zustand,alternativ"), "A1||1250|R2|M|/b1|||||/");

    satz.Werte["KBN"] = "B1";
    QCOMPARE(Meldung([&] { satz.speichern(); }), "Artikelnummer bereits vorhanden!");
    satz.Werte["KBN"] = "C1";
    satz.speichern(true);
    QCOMPARE(satz.id(), 3);
    QCOMPARE(office.saetze("KBN,preis,Listenpreis,Zustand,alternativ"),
             "A1|1250|1250|X|C1/b1||||/C1|1250|1250|D|/");
    satz.loeschen();
    QCOMPARE(Meldung([&] { satz.speichern(); }), "Der Datensatz wurde inzwischen gelöscht.");
}

void DatanormTest::writesPriceFiles_data() {
    QTest::addColumn<bool>("Version5");
    QTest::addColumn<QString>("inhalt");
    QTest::newRow("5") << true
                       << "V;050;A;20261224;EUR;Preise;Wir;Ich;;;;;;;;\r\n"
                          "A;N;WC;WC für Gäste;;St;1;1;12345;R;10;1020;WC;;;GS;Art;Typ;;;3;;0;;;;;;;\r\n"
                          "A;N;X;;;;1;1;0;;;;X;;;GS;;;;;1;;0;;;;;;;\r\n"
                          "E;4;\r\n";
    QTest::newRow("4") << false
                       << "V 241226" + QString("Preise").leftJustified(40) + QString("Wir").leftJustified(40)
                              + QString("Ich").leftJustified(35)
                              + "04EUR\r\n"
                                "A;N;WC;01;WC für Gäste;;1;0;St;12345;R;10;;\r\n"
                                "A;N;X;01;;;1;0;;0;;;;\r\n";
}

void DatanormTest::writesPriceFiles() {
    QFETCH(bool, Version5);
    Artikelbuero office;
    office.run(
        "Insert into Artikel (Matchcode,Kurztext,Stufe,Einheit,VK_Liste,Rabatt,Hauptwarengruppe,Warengruppe,"
        "Produktart,Produkttyp,Menge) values ('WC',' WC für Gäste "
        "',102,'St',12345,'R','10','1020','Art','Typ',"
        "2.6)");
    office.run("Insert into Artikel (Matchcode,Stufe,Auslauf_Artikel) values ('X',102,0)");
    office.run("Insert into Artikel (Matchcode,Stufe,Auslauf_Artikel) values ('alt',102,1)");
    office.Artikel("S", 9);
    Datanormexport auftrag{.Version5 = Version5,
                           .Stand = text::dateTime(2026, 12, 24),
                           .Waehrung = "EUR",
                           .Bezeichnung = "Preise",
                           .Copyright = "Wir",
                           .Ersteller = "Ich"};
    auftrag.schreiben("C:\\dn.001");
    QTEST(files::read("C:\\dn.001", text::CodePage::Dos850), "inhalt");
    auftrag.Leistungen = false;
    auftrag.Sonderleistungen = true;
    auftrag.schreiben("C:\\dn.001");
    QVERIFY(files::read("C:\\dn.001").contains("A;N;S;"));
}

void DatanormTest::cleansAndCutsTexts() {
    Artikelbuero office;
    office.run("Insert into Artikel (Matchcode,Kurztext,Stufe) values ('A;B','" + QString(40, 'a')
               + QString(40, 'b') + "c',102)");
    office.run("Insert into Artikel (Matchcode,Kurztext,Stufe) values ('C','x;y\r\nz',102)");
    Datanormexport{.Version5 = false, .Stand = text::today(), .Waehrung = "EU"}.schreiben("C:\\dn.001");
    const QString inhalt = files::read("C:\\dn.001");
    QVERIFY(inhalt.contains("A;N;A,B;01;" + QString(40, 'a') + ';' + QString(40, 'b') + ";1;"));
    QVERIFY(inhalt.contains("A;N;C;01;x,y z;;1;"));
    QVERIFY(inhalt.contains("04EU \r\n"));
}

REGISTER_TEST(DatanormTest)
#include "DatanormTest.moc"
