/*
 * Checks how a list of screen columns becomes a list of print columns that fits a given page
 * width. Druckspalten() gets the fields and the width, and breiten() turns its result into one
 * string to compare. The later tests work through Frm_spalten, whose grid has a row for each
 * field, hidden ones included; uebernehmen() carries the entries back into the field list.
 */
#include "gridframe/Druckspalten.h"

#include "Test.h"
#include "TestOffice.h"
#include "gridframe/Frm_spalten.h"
#include "platform/forms/Window.h"
#include "platform/grid/Grid.h"

class DruckspaltenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void sharesTheWidth();
    void narrowsWhatIsWiderThanThePage();
    void letsTheUserChoose();
    void refusesWidthsThatNoPaperHas();
};

static const cFeldliste Felder = {{.Feldname = "Nr", .width = 1000},
                                  {.Feldname = "Name", .width = 1000, .VarCol = true},
                                  {.Feldname = "Text", .width = 3000, .VarCol = true},
                                  {.Feldname = "Lang", .PrintByFlag2 = true},
                                  cFeld::Versteckt("ID")};

// Marks a variable column with a star and a fixed one with a blank, so a wrong VarCol fails the
// comparison just as a wrong width does.
static QString breiten(const cFeldliste& felder) {
    QStringList texte;
    for (const cFeld& feld : felder)
        texte << feld.Feldname + (feld.VarCol ? "*" : " ") + QString::number(qRound(feld.width));
    return texte.join(u'|');
}

void DruckspaltenTest::sharesTheWidth() {
    // Nr keeps its 1000, and Name and Text share the other 8000 in the ratio 1:3 of their widths.
    // Lang and ID are not printed.
    QCOMPARE(breiten(Druckspalten(Felder, 9000)), "Nr 1000|Name*2000|Text*6000");
    QCOMPARE(breiten(Druckspalten(Felder, 5000)), "Nr 1000|Name*1000|Text*3000");
}

void DruckspaltenTest::narrowsWhatIsWiderThanThePage() {
    // 12000 has to fit into 8000, so both fixed columns shrink to two thirds.
    QCOMPARE(
        breiten(Druckspalten({{.Feldname = "A", .width = 9000}, {.Feldname = "B", .width = 3000}}, 8000)),
        "A 6000|B 2000");
    // Variable columns give way first, but not below half of their width.
    QCOMPARE(breiten(Druckspalten(Felder, 3000)), "Nr 1000|Name*500|Text*1500");
    // With Name and Text at half width the columns still need 3000, so all three are then halved
    // to reach 1500.
    QCOMPARE(breiten(Druckspalten(Felder, 1500)), "Nr 500|Name*250|Text*750");
    // What the user chose gives way last.
    const cFeldliste gewaehlt = {{.Feldname = "A", .width = 6000}, {.Feldname = "B", .Druckbreite = 5000}};
    QCOMPARE(breiten(Druckspalten(gewaehlt, 9000)), "A 4000|B 5000");
    // B stops at half of its 5000, and A gets the 1800 that remain.
    QCOMPARE(breiten(Druckspalten(gewaehlt, 4300)), "A 1800|B 2500");
}

void DruckspaltenTest::letsTheUserChoose() {
    cFeldliste felder = Felder;
    Frm_spalten rahmen;
    rahmen.zeigen(felder);
    rahmen.uebernehmen(felder);
    // Taking over the entries untouched must not change the layout.
    QCOMPARE(breiten(Druckspalten(felder, 9000)), "Nr 1000|Name*2000|Text*6000");

    felder["Lang"].PrintByFlag2 = false;
    auto* liste = findControl<Grid>(&rahmen, "Spaltengrid");
    // A leading star asks for a variable column, and the point in 2.000 separates thousands. Row
    // 3, Text, is also unticked below and so drops out of the print.
    const char* const eingaben[] = {"*500", "2.000", "", "0", "1200"};
    for (int row = 1; row <= 5; ++row) {
        liste->setText(row, "Breite", eingaben[row - 1]);
        liste->setTick(row, 0, row != 3);
    }
    rahmen.uebernehmen(felder);
    // Name and ID take a fixed 2000 and 1200. The other 5800 go to Nr and Lang in the ratio
    // 500:1200, which gives 1706 and 4094.
    QCOMPARE(breiten(Druckspalten(felder, 9000)), "Nr*1706|Name 2000|Lang*4094|ID 1200");
    QVERIFY(felder[2].Visible && !felder[4].Visible); // the screen stays as it is
    // The 2000 entered for Name applies to the print only.
    QCOMPARE(felder[1].width, 1000.);
}

void DruckspaltenTest::refusesWidthsThatNoPaperHas() {
    TestOffice office;
    Frm_spalten rahmen;
    rahmen.zeigen(Felder);
    rahmen.show();
    // The keys below go to the focus widget, which exists only while the window is active.
    QVERIFY(QTest::qWaitForWindowActive(&rahmen));
    auto* liste = findControl<Grid>(&rahmen, "Spaltengrid");
    for (const char* breite : {"99999999999", "*99999999999"}) {
        liste->edit(1, 1);
        QTest::keyClicks(QApplication::focusWidget(), breite);
        QVERIFY(!liste->finishEdit());
        QCOMPARE(office.dialogs.asked().size(), 1);
        QCOMPARE(liste->text(1, "Breite"), "1000");
    }
}

REGISTER_TEST(DruckspaltenTest)
#include "DruckspaltenTest.moc"
