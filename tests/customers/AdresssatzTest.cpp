#include "customers/Adresssatz.h"

#include "FailingDisk.h"
#include "Test.h"
#include "WorkingOffice.h"
#include "database/Schreiben.h"

class AdresssatzTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void storesCustomers();
    void sparesWhatOthersDo();
    void takesDocumentsAlong_data();
    void takesDocumentsAlong();
    void correctsHisNameAtSites();
    void refuses_data();
    void refuses();
};

static const QString all = "Select Suchname,Nummer,Ort from Adressen order by Nummer";

void AdresssatzTest::storesCustomers() {
    WorkingOffice office;
    Adresssatz first{.Werte = {{"Suchname", " L'Atelier "}, {"Ort", ""}}};
    QCOMPARE(first.speichern(), Adressmangel::Keiner);
    QCOMPARE(first.Werte["Suchname"], "L'Atelier");
    QCOMPARE(office.rows("Select Suchname,Nummer from Adressen where Ort is Null"), "L'Atelier|1/");
    QCOMPARE(first.id, office.number("Select Adressen_id from Adressen"));

    first.Werte = {{"Suchname", "l'atelier"}, {"Ort", "Köln"}, {"Nummer", "007"}};
    QCOMPARE(first.speichern(), Adressmangel::Keiner);
    QCOMPARE(first.Werte["Nummer"], "7");
    Adresssatz second{.Werte = {{"Suchname", "Lindt"}}};
    QCOMPARE(second.speichern(), Adressmangel::Keiner);
    QCOMPARE(office.rows(all), "l'atelier|7|Köln/Lindt|8|/");

    Adresssatz third{.Werte = {{"Suchname", "Kranz"}}};
    {
        const LostCommit share(true);
        QVERIFY_THROWS_EXCEPTION(CommitInDoubt, third.speichern());
    }
    QCOMPARE(third.speichern(), Adressmangel::Keiner); // his name is taken, but by himself
    QCOMPARE(office.rows(all), "l'atelier|7|Köln/Lindt|8|/Kranz|9|/");

    Adresssatz employee{.Tabelle = "Mitarbeiter", .Werte = {{"Suchname", "Lindt"}, {"Signatur", "LI "}}};
    QCOMPARE(employee.speichern(), Adressmangel::Keiner);
    QCOMPARE(office.rows("Select Suchname,Signatur from Mitarbeiter"), "Lindt|LI/");
}

void AdresssatzTest::sparesWhatOthersDo() {
    WorkingOffice office;
    office.run("Insert into Adressen (Suchname,Nummer,Ort,Fax) values ('Lindt',7,'Bonn','1')");
    const QMap<QString, QString> read{{"Suchname", "Lindt"}, {"Nummer", "7"}, {"Ort", "Bonn"}, {"Fax", "1"}};
    Adresssatz record{.id = 1, .Werte = read, .Gelesen = read};
    office.run("Update Adressen set Ort='Trier',Suchname='Lindt AG'");
    record.Werte["Fax"] = "2";
    QCOMPARE(record.speichern(), Adressmangel::Keiner);
    QCOMPARE(office.rows("Select Suchname,Nummer,Ort,Fax from Adressen"), "Lindt AG|7|Trier|2/");

    // Both have changed the same
    record.Werte["Ort"] = "Köln";
    QVERIFY_THROWS_EXCEPTION(Fremde_Aenderung, record.speichern());
    QCOMPARE(record.Fremde, (QMap<QString, QString>{{"Ort", "Trier"}}));
    record.Gelesen.insert(record.Fremde);
    record.Gelesen["Fax"] = "2";
    QCOMPARE(record.speichern(), Adressmangel::Keiner);
    QCOMPARE(office.rows("Select Suchname,Nummer,Ort,Fax from Adressen"), "Lindt AG|7|Köln|2/");

    office.run("Delete from Adressen");
    QCOMPARE(record.speichern(), Adressmangel::Keiner);
    QCOMPARE(office.rows("Select Suchname,Nummer,Ort,Fax from Adressen"), "Lindt|7|Köln|2/");
    QCOMPARE(record.id, office.number("Select Adressen_id from Adressen"));
}

void AdresssatzTest::takesDocumentsAlong_data() {
    QTest::addColumn<QString>("document");
    QTest::addColumn<QString>("street");
    const auto with = [](const QString& table, const QString& columns, const QString& values) {
        return "Insert into " + table + " (Adressen_id,lOrt,lStrasse," + columns + ") values (1,'Köln',"
               + values + ")";
    };
    const QString order = "Vorgang_id,Vorgangstyp_id,Nummer,Brutto_offen";
    QTest::newRow("quotation") << with("Vorgang", "stufe", "'Weg 1',80") << "Weg 2";
    QTest::newRow("blanks at the end") << with("Vorgang", "lPLZ", "'Weg 1 ',' '") << "Weg 2";
    QTest::newRow("typed apart") << with("Vorgang", "stufe", "'WEG 1',100") << "WEG 1";
    QTest::newRow("another customer's") << "Insert into Vorgang (Adressen_id,lOrt,lStrasse) values "
                                           "(2,'Köln','Weg 1')"
                                        << "Weg 1";
    QTest::newRow("invoice without an order")
        << with("Rechnung", "Nummer,Brutto_offen", "'Weg 1',8,'100'") << "Weg 2";
    QTest::newRow("paid invoice") << with("Rechnung", order, "'Weg 1',Null,0,8,'0'") << "Weg 1";
    QTest::newRow("invoice that costs nothing")
        << with("Rechnung", order + ",VK_brutto", "'Weg 1',Null,0,8,'0','0'") << "Weg 2";
    QTest::newRow("paid with a fee") << with("Rechnung", order, "'Weg 1',0,0,8,'-500'") << "Weg 1";
    QTest::newRow("unpaid part of an open final invoice")
        << with("Rechnung", order, "'Weg 1',6,1,8,'0'") << "Weg 2";
    QTest::newRow("credit note for an open invoice")
        << with("Rechnung", order, "'Weg 1',0,2,7,'0'") << "Weg 2";
    QTest::newRow("order with a paid final invoice")
        << with("Vorgang", "Vorgang_id,stufe", "'Weg 1',5,100") << "Weg 1";
    QTest::newRow("order with an open final invoice")
        << with("Vorgang", "Vorgang_id,stufe", "'Weg 1',6,100") << "Weg 2";
    QTest::newRow("reminder") << with("Mahnung", "Nummer", "'Weg 1',9") << "Weg 2";
}

void AdresssatzTest::takesDocumentsAlong() {
    QFETCH(QString, document);
    WorkingOffice office;
    office.run("Insert into Adressen (Suchname,Nummer,Strasse,Ort) values ('Lindt',1,'Weg 1','Köln')");
    for (const char* invoice : {"5,9,'0'", "6,7,'100'"}) // final ones
        office.run(QString("Insert into Rechnung (Adressen_id,Vorgangstyp_id,Vorgang_id,Nummer,Brutto_offen) "
                           "values (1,0,%1)")
                       .arg(invoice));
    office.run(document);
    Adresssatz customer{.id = 1, .Werte = {{"Strasse", "Weg 2"}}};
    QCOMPARE(customer.speichern(), Adressmangel::Keiner);
    QTEST(
        office.rows("Select lStrasse from " + document.section(u' ', 2, 2) + " where lOrt='Köln'").chopped(1),
        "street");
}

void AdresssatzTest::correctsHisNameAtSites() {
    WorkingOffice office;
    office.run("Insert into Adressen (Suchname,Nummer,Anschrift1,Strasse) values ('Lindt',1,'Lint','Weg 1')");
    for (const char* name : {"'Lint'", "'Meier'", "Null"})
        office.run(
            QString("Insert into Vorgang (Adressen_id,lAnschrift1,lStrasse) values (1,%1,'Hof')").arg(name));
    Adresssatz customer{.id = 1, .Werte = {{"Anschrift1", "Lindt"}, {"Strasse", "Weg 2"}}};
    QCOMPARE(customer.speichern(), Adressmangel::Keiner);
    QCOMPARE(office.rows("Select lAnschrift1,lStrasse from Vorgang"), "Lindt|Hof/Meier|Hof/|Hof/");
}

void AdresssatzTest::refuses_data() {
    QTest::addColumn<Adresssatz>("record");
    QTest::addColumn<Adressmangel>("why");
    const QString employees = "Mitarbeiter";
    using enum Adressmangel;
    QTest::newRow("no name") << Adresssatz{.Werte = {{"Suchname", "  "}}} << Suchname_fehlt;
    QTest::newRow("short name") << Adresssatz{.Werte = {{"Suchname", " A "}}} << Suchname_kurz;
    QTest::newRow("taken name") << Adresssatz{.Werte = {{"Suchname", "LINDT"}}} << Suchname_vergeben;
    QTest::newRow("number 0") << Adresssatz{.id = 1, .Werte = {{"Nummer", "0"}}} << Nummer_ungueltig;
    QTest::newRow("no number") << Adresssatz{.id = 1, .Werte = {{"Nummer", ""}}} << Nummer_ungueltig;
    QTest::newRow("huge number") << Adresssatz{.id = 1, .Werte = {{"Nummer", "2147483648"}}}
                                 << Nummer_ungueltig;
    QTest::newRow("taken number") << Adresssatz{.id = 1, .Werte = {{"Nummer", "2"}}} << Nummer_vergeben;
    QTest::newRow("row gone") << Adresssatz{.id = 9, .Werte = {{"Ort", "Bonn"}}} << Geloescht;
    QTest::newRow("no signature") << Adresssatz{employees, 0, {{"Suchname", "Weber"}, {"Signatur", " "}}}
                                  << Signatur_fehlt;
    QTest::newRow("taken signature") << Adresssatz{employees, 0, {{"Suchname", "Wolf"}, {"Signatur", "wb"}}}
                                     << Signatur_vergeben;
}

void AdresssatzTest::refuses() {
    QFETCH(Adresssatz, record);
    QFETCH(Adressmangel, why);
    WorkingOffice office;
    office.run("Insert into Adressen (Suchname,Nummer) values ('Lindt',1)");
    office.run("Insert into Adressen (Suchname,Nummer) values ('Meier',2)");
    office.run("Insert into Mitarbeiter (Suchname,Signatur) values ('Weber','WB')");
    const qint64 id = record.id;
    QCOMPARE(record.speichern(), why);
    QCOMPARE(record.id, id);
    QCOMPARE(office.rows(all), "Lindt|1|/Meier|2|/");
    QCOMPARE(office.number("Select count(*) from Mitarbeiter"), 1);
}

REGISTER_TEST(AdresssatzTest)
#include "AdresssatzTest.moc"
