#include "start/DB_login.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "platform/files/Files.h"

class DB_loginTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void uebernimmtNurDasGetestete();
};

void DB_loginTest::uebernimmtNurDasGetestete() {
    WorkingOffice office;
    files::makeFolder("C:\\Zweite");
    files::copy("C:\\KMZ.MDB", "C:\\Zweite\\Andere.mdb");
    auto* fenster = new DB_login;
    const auto feld = [&](const char* name) { return findControl<TextBox>(fenster, name); };
    auto* testen = findControl<QPushButton>(fenster, "Command1");
    auto* uebernehmen = findControl<QPushButton>(fenster, "Command2");
    auto* meldung = findControl<Label>(fenster, "Label2");

    feld("tx_Datenbank")->setText(" ");
    testen->click();
    QCOMPARE(office.dialogs.asked(), QStringList("Keine Datenbank angegeben!"));
    feld("tx_Datenbank")->setText("C:\\Fehlt.mdb");
    testen->click();
    QCOMPARE(office.dialogs.asked().size(), 1);
    QCOMPARE(meldung->text(), "Login_Fehler");
    QVERIFY(!uebernehmen->isEnabled());

    feld("tx_Datenbank")->setText("C:\\Zweite\\Andere.mdb");
    testen->click();
    QCOMPARE(meldung->text(), "Login ok");
    QVERIFY(uebernehmen->isEnabled());
    feld("Text1")->setText("anderer");
    QVERIFY(!uebernehmen->isEnabled() && meldung->text().isEmpty());
    testen->click();
    uebernehmen->click();
    QCOMPARE(oDatenbank->Name, "C:\\Zweite\\Andere.mdb");
}

REGISTER_TEST(DB_loginTest)
#include "DB_loginTest.moc"
