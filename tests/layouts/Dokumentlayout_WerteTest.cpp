#include "layouts/Dokumentlayout_Werte.h"

#include "Test.h"
#include "WorkingOffice.h"

class Dokumentlayout_WerteTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void readsFonts_data();
    void readsFonts();
    void keepsTheDefaultsBesideTheUsersLayout();
    void readsTheDefaultsOfAKindWithoutALayoutOfTheUser();
    void keepsDocumentsOnThePaper();
};

static QString beschreiben(const QFont& font) {
    return QString("%1 %2%3%4%5")
        .arg(font.family())
        .arg(font.pointSizeF())
        .arg(font.bold() ? " bold" : "", font.italic() ? " italic" : "",
             font.underline() ? " underlined" : "");
}

void Dokumentlayout_WerteTest::readsFonts_data() {
    QTest::addColumn<QString>("gespeichert");
    QTest::addColumn<QString>("font");
    QTest::newRow("Null") << "Null"
                          << "Arial 10 bold";
    QTest::newRow("parts missing") << "'Arial,8'"
                                   << "Arial 8 bold";
    QTest::newRow("parts empty") << "'Courier,,1'"
                                 << "Courier 10 bold";
    QTest::newRow("quarter points") << "'Arial,10.5,0,-1,0'"
                                    << "Arial 10.5 italic";
    QTest::newRow("only 1 and -1 count") << "'Arial,9,2,0,-1'"
                                         << "Arial 9 underlined";
}

void Dokumentlayout_WerteTest::readsFonts() {
    QFETCH(const QString, gespeichert);
    WorkingOffice office;
    office.run("Update Dokumentlayout set DefFont1='Arial,10,1,0,0',TabFont2=" + gespeichert);
    QTEST(beschreiben(Laden_Dokumentlayout("Rechnung").TabFont[1]), "font");
    speichern_Dokumentlayout("Rechnung", Laden_Dokumentlayout("Rechnung"));
    QTEST(beschreiben(Laden_Dokumentlayout("Rechnung").TabFont[1]), "font");
}

void Dokumentlayout_WerteTest::keepsTheDefaultsBesideTheUsersLayout() {
    WorkingOffice office;
    const auto Auftrag = Laden_Dokumentlayout("Auftrag");
    Dokumentlayout_Werte layout = Laden_Dokumentlayout("Angebot", true);
    QCOMPARE(layout.Breite, (std::array<double, 2>{4700, 3600}));
    layout.Breite[1] = 6.39 * Layouteinheit;
    layout.Einzug[5] = 100;
    layout.TabTableborder = 11;
    speichern_Dokumentlayout("Angebot", layout);

    layout = Laden_Dokumentlayout("Angebot");
    QCOMPARE(layout.Breite[1], 4000);
    QCOMPARE(layout.Einzug[5], 100);
    QCOMPARE(layout.TabTableborder, 11);
    QCOMPARE(Laden_Dokumentlayout("Angebot", true).Breite[1], 3600);
    QCOMPARE(Laden_Dokumentlayout("Auftrag").Breite, Auftrag.Breite);
}

void Dokumentlayout_WerteTest::readsTheDefaultsOfAKindWithoutALayoutOfTheUser() {
    WorkingOffice office;
    office.run("Delete from Dokumentlayout where Dokumentname='Mahnung' and Variante=1");
    office.run("Update Dokumentlayout set Abstand3=Null"); // as in a column that an old database is given
    Dokumentlayout_Werte layout = Laden_Dokumentlayout("Mahnung");
    QCOMPARE(layout.NFLayout, 1);
    QCOMPARE(layout.Abstand[3], 100);
    layout.NFLayout = 0;
    speichern_Dokumentlayout("Mahnung", layout);
    QCOMPARE(Laden_Dokumentlayout("Mahnung").NFLayout, 0);
    QCOMPARE(Laden_Dokumentlayout("Mahnung", true).NFLayout, 1);

    office.run("Delete from Dokumentlayout");
    QCOMPARE(beschreiben(Laden_Dokumentlayout("Mahnung").AdrFont[0]), "Arial 10");
}

void Dokumentlayout_WerteTest::keepsDocumentsOnThePaper() {
    WorkingOffice office;
    office.run("Update Dokumentlayout set Einzug1=5000,Einzug4=99999,Breite0=0,Breite1=-99999,"
               "Abstand1=-99999,TabZeilen=99999,TabFont2='Arial,0.1'");
    const Dokumentlayout_Werte layout = Laden_Dokumentlayout("Rechnung");
    QCOMPARE(layout.Einzug, (std::array<double, 6>{0, 5000, 0, 0, 2000, 0}));
    QCOMPARE(layout.Breite, (std::array<double, 2>{0, 1500}));
    QCOMPARE(layout.Abstand[1], -2000);
    QCOMPARE(layout.TabZeilen, 500);
    QCOMPARE(layout.TabFont[1].pointSizeF(), 4);
}

REGISTER_TEST(Dokumentlayout_WerteTest)
#include "Dokumentlayout_WerteTest.moc"
