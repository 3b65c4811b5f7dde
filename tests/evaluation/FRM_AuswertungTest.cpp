#include "evaluation/FRM_Auswertung.h"

#include "../printwindow/Druckbelege.h"
#include "GridText.h"
#include "OpenWindow.h"
#include "platform/grid/Grid.h"

#include <QGroupBox>

class FRM_AuswertungTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void evaluatesWhatTheUserLooksAt();
};

void FRM_AuswertungTest::evaluatesWhatTheUserLooksAt() {
    Druckbelege buero;
    const OpenWindow<FRM_Auswertung> fenster;
    const auto* ergebnis = fenster.control<QGroupBox>("Frm_tabelle");
    const auto* fgrid = fenster.control<Grid>("fgrid");
    auto* baum = fenster.control<Tree>("tree_left");
    const auto waehlen = [&](const char* key) {
        baum->select(key);
        Q_EMIT baum->chosen(baum->node(key));
    };
    fenster.press("cmd2", 3);
    QVERIFY(ergebnis->isHidden());
    waehlen("E");
    QCOMPARE(gridText(*fgrid, {"Nummer", "S3"}), "R000001|1711,75/G000001|-1711,75/");
    fenster.press("cmd2", 1);
    QCOMPARE(gridText(*fgrid, {"Nummer", "S3"}), "17|1711,75/");
    fenster.control<CheckBox>("Chk_alle_Vorgangsart")->setChecked(false); // the first kind: there is none
    QCOMPARE(fgrid->rowCount(), 0);

    fenster.press("CMD_Tree", 1);
    QVERIFY(ergebnis->isHidden());
    QVERIFY(fenster.control<PictureButton>("cmd1", 4)->isVisible()); // for the last list
    waehlen("V");
    QVERIFY(ergebnis->title().startsWith("Nach Preisliste von 01.01."));
    waehlen("Sonstige_root");
    QCOMPARE(fgrid->rowCount(), 4);
    fenster.press("cmd1", 4);
    buero.run("Insert into Vorgang_pos (Vorgang_id,Postyp) Select Vorgang_id,1 from Vorgang");
    fenster.press("cmd_druck", 1);
    QCOMPARE(fgrid->rowCount(), 5);
    QVERIFY(!fenster.control("Frm_druck")->isVisible()); // else an impatient click prints again
    fenster.press("CMD_Tree", 3);
    waehlen("root_lieferanten");
    QCOMPARE(fgrid->rowCount(), 0);
}

REGISTER_TEST(FRM_AuswertungTest)
#include "FRM_AuswertungTest.moc"
