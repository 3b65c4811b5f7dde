#include "Test.h"
#include "WorkingOffice.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Schema.h"
#include "platform/files/Files.h"

class UmzugTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void takesAllRowsAlong();
    void movesWholeOrNotAtAll();
    void leavesTheOfficeWhenAnotherDatabaseIsOnlyLookedAt();
};

/// An empty database that understands a server's words.
static void chooseServer(TestOffice& office) {
    if (!files::fileExists("C:\\Server.MDB"))
        Connection::createFile("C:\\Server.MDB");
    oDatenbank->closeall();
    oDatenbank->Datenbank = "Server.MDB";
    oDatenbank->Ado_Login(false);
    oDatenbank->cn.speak(Dialect::SqlServer);
    office.dialogs.answer(Answer::Yes);
    Arbeitsdatenbank_oeffnen();
}

void UmzugTest::takesAllRowsAlong() {
    WorkingOffice office(Dialect::Embedded, true);
    office.run("Insert into Artikel (Matchcode,Menge) values ('Łódź \"1''\r\n%1',.0000001)");
    office.run("Insert into Artikel (Matchcode,Datum_Stand) values ('',#12/24/1026 10:20:30#)");
    office.run("Insert into Artikel (Matchcode) values ('deleted')");
    const qint64 deleted = oDatenbank->cn.lastKey();
    office.run("Delete from Artikel where Matchcode='deleted'");

    chooseServer(office);
    QCOMPARE(DB_Zugang, 2);
    QVERIFY(!files::fileExists("C:\\KMZ.MDB"));

    const Datenbankzugang zugang;
    Connection& neu = oDatenbank->cn;
    Connection alt({.file = "C:\\KMZ bis zum Umzug.MDB"});
    alt.open();
    alt.execute(
        "Update Artikel set Datum_Stand=#01/01/1753# where Datum_Stand<#01/01/1753#"); // a server's first
    for (const Tabelle& tabelle : Schema()) {
        const QString alle = "Select * from [" + tabelle.Name + "] order by [" + tabelle.Key + "]";
        QCOMPARE(Recordset(neu, alle).allText(), Recordset(alt, alle).allText());
    }
    QCOMPARE(SQL_Anzahl(neu, "Artikel", "Matchcode=''"), 1);
    neu.execute("Insert into Artikel (Matchcode) values ('new')");
    QVERIFY(neu.lastKey() > deleted);
}

void UmzugTest::movesWholeOrNotAtAll() {
    WorkingOffice office(Dialect::Embedded);
    office.run("Alter table Artikel alter column Einheit text (50)");
    office.run("Insert into Artikel (Einheit) values ('longer than today')");
    const QString key = QString::number(oDatenbank->cn.lastKey());
    chooseServer(office);
    QCOMPARE(DB_Zugang, -1);
    const QString told = office.dialogs.asked().last();
    QVERIFY2(told.startsWith("Artikel " + key + ": "), qPrintable(told));
    {
        Connection alt({.file = "C:\\KMZ.MDB"});
        alt.open();
        QCOMPARE(alt.execute("Update Artikel set Einheit='St'"), 1);
    }
    chooseServer(office);
    QCOMPARE(DB_Zugang, 2);
    const Datenbankzugang zugang;
    QCOMPARE(office.rows("Select Einheit from Artikel"), "St/");
}

void UmzugTest::leavesTheOfficeWhenAnotherDatabaseIsOnlyLookedAt() {
    WorkingOffice office(Dialect::Embedded);
    oDatenbank->gewaehlt = true;
    chooseServer(office);
    QCOMPARE(DB_Zugang, 2);
    QVERIFY(files::fileExists("C:\\KMZ.MDB"));
}

REGISTER_TEST(UmzugTest)
#include "UmzugTest.moc"
