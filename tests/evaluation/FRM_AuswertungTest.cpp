#include "evaluation/FRM_Auswertung.h"

#include "../printwindow/Druckbelege.h"
#include "GridText.h"
#include "platform/grid/Grid.h"

#include <QGroupBox>

class FRM_AuswertungTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void evaluatesWhatTheUserLooksAt();
};

void FRM_AuswertungTest::evaluatesWhatTheUserLooksAt() {
    Druckbelege buero;
    const QPointer<FRM_Auswertung> fenster = new FRM_Auswertung;
    fenster->open();
    const auto* ergebnis = findControl<QGroupBox>(fenster, "Frm_tabelle");
    const auto* fgrid = findControl<Grid>(fenster, "fgrid");
    auto* baum = findControl<Tree>(fenster, "tree_left");
    const auto druecken = [&](const char* name, int index) {
        findControl<PictureButton>(fenster, name, index)->click();
    };
    const auto waehlen = [&](const char* key) {
        baum->select(key);
        Q_EMIT baum->chosen(baum->node(key));
    };
    druecken("cmd2", 3);
    QVERIFY(ergebnis->isHidden());
    waehlen("E");
    QCOMPARE(gridText(*fgrid, {"Nummer", "S3"}), "R000001|1711,75/G000001|-1711,75/");
    druecken("cmd2", 1);
    QCOMPARE(gridText(*fgrid, {"Nummer", "S3"}), "17|1711,75/");
    findControl<CheckBox>(fenster, "Chk_alle_Vorgangsart")
        ->setChecked(false); // the first kind: there is none
    QCOMPARE(fgrid->rowCount(), 0);

    druecken("CMD_Tree", 1);
    QVERIFY(ergebnis->isHidden());
    QVERIFY(findControl<PictureButton>(fenster, "cmd1", 4)->isVisible()); // for the last list
    waehlen("V");
    QVERIFY(ergebnis->title().startsWith("Nach Preisliste von 01.01."));
    waehlen("Sonstige_root");
    QCOMPARE(fgrid->rowCount(), 4);
    druecken("CMD_Tree", 3);
    waehlen("root_lieferanten");
    QCOMPARE(fgrid->rowCount(), 0);
    delete fenster; // before the office is gone
}

REGISTER_TEST(FRM_AuswertungTest)
#include "FRM_AuswertungTest.moc"
