#include "database/cl_Datenbank.h"

#include "Test.h"
#include "TestOffice.h"
#include "platform/files/Files.h"
#include "platform/text/Dates.h"
#include "shell/Einstellungen.h"

class cl_DatenbankTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void logsIn();
    void keepsSecretsWhole();
    void staysOpenWhileSomebodyNeedsIt();
    void writesTheDialects();
};

void cl_DatenbankTest::logsIn() {
    TestOffice office;
    INI_Datei = "C:\\Plenvo.ini";
    files::write(INI_Datei, "[Allgemein]\r\nDatenbankpfad = C:\\Daten ; hier\r\nJetPrefix=ab_\r\n"
                            "[Ohne]\r\nDatenbank=alt.mdb\r\n");
    files::makeFolder("C:\\Daten");
    Connection::createFile("C:\\Daten\\KMZ.MDB");

    cl_Datenbank datenbank;
    datenbank.Login_ini("allgemein", false);
    QCOMPARE(datenbank.Name, "C:\\Daten\\KMZ.MDB");
    QCOMPARE(datenbank.ok, 2);
    QVERIFY(datenbank.cn.dialect() == Dialect::Embedded);
    QVERIFY(!datenbank.cn.isOpen());

    datenbank.Login_ini("Ohne", true);
    QCOMPARE(datenbank.Name, "");
    QCOMPARE(datenbank.ok, 0);
    QVERIFY(office.dialogs.asked().isEmpty());
    datenbank.Login_ini("Ohne", false);
    const QStringList asked = office.dialogs.asked();
    QVERIFY(asked.size() == 1 && asked[0].startsWith("-2147467259: ") && asked[0].contains("C:\\alt.mdb"));
}

void cl_DatenbankTest::keepsSecretsWhole() {
    const TestOffice office;
    INI_Datei = "C:\\Plenvo.ini";
    files::write(INI_Datei, "[Zugang]\r\nSQL_Benutzer=buero\r\nSQL_Kennwort=a\"b'c}\r\n");
    cl_Datenbank datenbank;
    datenbank.Datenbank = "KMZ;User ID=sa";
    datenbank.server = "127.0.0.1,9";
    datenbank.Ado_Login(true);
    QVERIFY(datenbank.cn.dialect() == Dialect::SqlServer);
    const DatabaseAddress& address = datenbank.cn.address();
    QCOMPARE(address.catalogue, "KMZ;User ID=sa");
    QCOMPARE(address.user + u'|' + address.password, "buero|a\"b'c}");
    datenbank.Benutzer = "chef";
    datenbank.Kennwort = "x;y";
    datenbank.Ado_Login(true);
    QCOMPARE(address.user + u'|' + address.password, "chef|x;y");
}

void cl_DatenbankTest::staysOpenWhileSomebodyNeedsIt() {
    TestOffice office;
    cl_Datenbank datenbank;
    datenbank.Datenbank = "test.mdb";
    datenbank.Ado_Login(true);
    datenbank.checkopen();
    QCOMPARE(office.dialogs.asked().size(), 1);
    QCOMPARE(datenbank.checkclose(), 0);

    Connection::createFile("C:\\test.mdb");
    datenbank.Ado_Login(true);
    datenbank.checkopen();
    datenbank.checkopen();
    QCOMPARE(datenbank.checkclose(), 1);
    QVERIFY(datenbank.cn.isOpen());
    datenbank.closeall(); // as compacting does, whoever still counts on it
    datenbank.checkopen();
    QVERIFY(datenbank.cn.isOpen());
    QCOMPARE(datenbank.checkclose(), 0);
    QVERIFY(!datenbank.cn.isOpen());
    QCOMPARE(datenbank.checkclose(), 0);
    datenbank.checkopen();
    QVERIFY(datenbank.cn.isOpen());
}

void cl_DatenbankTest::writesTheDialects() {
    cl_Datenbank datenbank;
    const QDateTime datum = text::dateTime(2024, 3, 7, 14, 5, 0);

    QCOMPARE(datenbank.subst_Null("VK", "0"), " IIF(isnull(VK),0,VK) ");
    QCOMPARE(datenbank.inSQL_Datetime(datum), "#03/07/2024 14:05:00#");
    QCOMPARE(datenbank.inSQL_Datetime("", datum, true), "#03/07/2024#");
    QCOMPARE(datenbank.inSQL_Datetime("bald"), "Null");

    datenbank.cn.speak(Dialect::SqlServer);
    QCOMPARE(datenbank.subst_Null("VK", "0"), " isnull(VK,0) ");
    QCOMPARE(datenbank.inSQL_Datetime(datum), "'20240307 14:05:01'");
    QCOMPARE(datenbank.inSQL_Datetime("07.03.2024 14:05:09"), "'20240307 14:05:09'");
    QCOMPARE(datenbank.inSQL_Datetime(datum, {}, true), "'20240307'");
}

REGISTER_TEST(cl_DatenbankTest)
#include "cl_DatenbankTest.moc"
