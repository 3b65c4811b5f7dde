#include "shell/UI_Modul.h"

#include "Test.h"
#include "TestOffice.h"
#include "platform/forms/UserStore.h"

class UI_ModulTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void behaeltFensterplaetze();
    void sagtWennEinProgrammFehlt();
    void zeigtLegendeUndKeys();
    void nimmtSchluesselAuseinander();
};

void UI_ModulTest::behaeltFensterplaetze() {
    Window fenster("Probe");
    fenster.setPlace({1500, 3000, 6000, 4500});
    Fensterposition_speichern(fenster, "Probe");

    Window neu("Probe");
    userstore::write("Probe", "Width", "viel"); // what is no number changes nothing
    neu.setPlace({0, 0, 7500, 1500});
    Fensterposition_laden(neu, "PROBE");
    QCOMPARE(neu.place(), QRectF(1500, 3000, 7500, 4500));

    const QPoint vorher = neu.pos();
    Fensterposition_laden(neu, "nie gespeichert");
    QVERIFY(neu.pos() != vorher);
    QCOMPARE(neu.size(), QSize(500, 300));

    userstore::write("Probe", "Left", "90000"); // on a screen that is gone
    Fensterposition_laden(neu, "Probe");
    QVERIFY(QGuiApplication::screenAt(neu.pos()));
}

void UI_ModulTest::sagtWennEinProgrammFehlt() {
    TestOffice office;
    QVERIFY(!Programm_starten("C:\\Update"));
    QCOMPARE(office.dialogs.asked(),
             QStringList("Kann Programmdatei '" + office.folder()
                         + "/Update' nicht finden!\rBitte wenden Sie sich an den Service."));
}

void UI_ModulTest::zeigtLegendeUndKeys() {
    Tree baum;
    baum.add({.key = "K5", .text = "Küche"});
    Legende_anzeigen(&baum, {});
    QVERIFY(!baum.has("Y"));
    Legende_anzeigen(&baum, {{"folder", "Ordner"}, {"document-print", "gedruckt"}});
    QCOMPARE(baum.children("Y"), QStringList({"Y1", "Y2"}));
    Knoten_Key_anzeigen(&baum);
    Knoten_Key_anzeigen(&baum);
    QCOMPARE(baum.node("K5").text, "<K5>Küche");
    QCOMPARE(baum.node("Y2").text, "<Y2>gedruckt");
}

void UI_ModulTest::nimmtSchluesselAuseinander() {
    QCOMPARE(Key_ID("K5"), "5");
    QCOMPARE(Key_ID("K5.17.3"), "5");
    QCOMPARE(Key_Suffix("K5.17.3"), "3");
    QCOMPARE(Key_Suffix("K5"), "");
}

REGISTER_TEST(UI_ModulTest)
#include "UI_ModulTest.moc"
