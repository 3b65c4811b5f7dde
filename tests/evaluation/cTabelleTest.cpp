#include "evaluation/cTabelle.h"

#include "../planning/Planungsbuero.h"
#include "GridText.h"

class cTabelleTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void rollsUpBillsOfMaterials();
    void totalsPositions();
};

/// Order 7: two pump stations and a loose pipe. A station has one pump for all, 3 pipes, and a kit that holds
/// pipes again and a part without number.
struct Pumpenauftrag : Planungsbuero {
    Pumpenauftrag() {
        run("Delete from Vorgang_pos");
        artikel({"STATION|101|0||", "ROHR|100|50||", "PUMPE|100|10000||", "SATZ|101|0||", "|100|7||"});
        teil("STATION", "PUMPE", 1, 0);
        teil("STATION", "ROHR", 3);
        teil("STATION", "SATZ", 1);
        teil("SATZ", "ROHR", 0.25);
        teil("SATZ", "", 1);
        position("STATION", 2, 11000, 10000);
        position("ROHR", 1, 90, 80);
        Planung::uebernehmen(7);
        fenster.resize(900, 500);
        grid->resize(900, 500);
        fenster.show();
        if (!QTest::qWaitForWindowActive(&fenster))
            qFatal("The window stays in the background");
    }
    void tippen(int row, const char* spalte, const char* text) const {
        grid->edit(row, grid->column(spalte));
        QTest::keyClicks(QApplication::focusWidget(), text);
        QVERIFY(grid->finishEdit());
    }
    QString spalte(const char* name) const { return gridText(*grid, {name}); }

    QWidget fenster;
    Grid* const grid = new Grid(&fenster);
};

void cTabelleTest::rollsUpBillsOfMaterials() {
    const Pumpenauftrag office;
    Nachkalkulation auftrag(7);
    auto blatt = Stuecklistenblatt(office.grid, auftrag);
    QCOMPARE(office.spalte("matchcode"), "Vorgang/STATION/PUMPE/ROHR/SATZ/ROHR//ROHR/");
    QCOMPARE(office.spalte("Anzahl"), "/2/1/6/2/0,5/2/1/");
    QCOMPARE(office.spalte("EK_Manuell"), "/51,7/100/0,5/0,2/0,5/0,07/0,5/");
    QCOMPARE(office.spalte("EK_Summe"), "103,89/103,39/100/3/0,39/0,25/0,14/0,5/");
    office.tippen(4, "EK_Manuell", "1"); // holds for all pipes
    QCOMPARE(office.spalte("EK_Summe"), "107,64/106,64/100/6/0,64/0,5/0,14/1/");

    blatt.reset();
    blatt = Materialblatt(office.grid, auftrag);
    QCOMPARE(gridText(*office.grid, {"matchcode", "Anzahl", "EK_Summe"}),
             "Vorgang||107,64/PUMPE|1|100/ROHR|7,5|7,5/|2|0,14/");
    office.tippen(3, "EK_Manuell", "0,5");
    QCOMPARE(office.spalte("EK_Summe"), "103,89/100/3,75/0,14/");
}

void cTabelleTest::totalsPositions() {
    const Pumpenauftrag office;
    Nachkalkulation auftrag(7);
    const auto blatt = Auftragsblatt(office.grid, auftrag);
    QCOMPARE(office.spalte("VK_Gesamt"), "200,8/200/0,8/");
    office.tippen(2, "Anzahl", "3");
    office.tippen(3, "VK_Liste", "1");
    QCOMPARE(gridText(*office.grid, {"VK_Liste", "VK_Gesamt"}), "331|300,8/110|300/1|0,8/");
    office.tippen(3, "VK_preis", "-5"); // taken back
    QCOMPARE(office.spalte("VK_Gesamt"), "295/300/-5/");
}

REGISTER_TEST(cTabelleTest)
#include "cTabelleTest.moc"
