#include "gridframe/Druckspalten.h"

#include "Test.h"
#include "platform/grid/Grid.h"

class DruckspaltenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void sharesTheWidth();
    void letsTheUserChoose();
};

static const cFeldliste Felder = {{.Feldname = "Nr", .width = 1000},
                                  {.Feldname = "Name", .width = 1000, .VarCol = true},
                                  {.Feldname = "Text", .width = 3000, .VarCol = true},
                                  {.Feldname = "Lang", .PrintByFlag2 = true},
                                  cFeld::Versteckt("ID")};

static QString breiten(const cFeldliste& felder) {
    QStringList texte;
    for (const cFeld& feld : felder)
        texte << feld.Feldname + (feld.VarCol ? "*" : " ") + QString::number(feld.width);
    return texte.join(u'|');
}

void DruckspaltenTest::sharesTheWidth() {
    QCOMPARE(breiten(Druckspalten(Felder, 9000)), "Nr 1000|Name*2000|Text*6000");
    QCOMPARE(breiten(Druckspalten(Felder, 6200, true, true)), "Nr 1000|Name*1000|Text*3000|Lang 1200");
}

void DruckspaltenTest::letsTheUserChoose() {
    cFeldliste felder = Felder;
    Grid liste;
    Spaltenliste_zeigen(&liste, felder);
    Spaltenliste_uebernehmen(&liste, felder);
    QCOMPARE(breiten(Druckspalten(felder, 9000)), "Nr 1000|Name*2000|Text*6000");

    const char* const eingaben[] = {"*500", "2.000", "", "0", "1200"};
    for (int row = 1; row <= 5; ++row) {
        liste.setText(row, "Breite", eingaben[row - 1]);
        liste.setTick(row, 0, row != 4);
    }
    Spaltenliste_uebernehmen(&liste, felder);
    QCOMPARE(breiten(felder), "Nr*500|Name 2000|Text*3000|Lang*1200|ID 1200");
    QVERIFY(!felder[3].Visible && felder[4].Visible);
}

REGISTER_TEST(DruckspaltenTest)
#include "DruckspaltenTest.moc"
