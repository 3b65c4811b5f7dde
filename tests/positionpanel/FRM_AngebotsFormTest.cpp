#include "positionpanel/FRM_AngebotsForm.h"

#include "GridText.h"
#include "Test.h"
#include "WorkingOffice.h"
#include "platform/forms/Window.h"
#include "platform/richtext/RichTextBox.h"

#include <QTabWidget>

class FRM_AngebotsFormTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void showsAnArticle();
};

void FRM_AngebotsFormTest::showsAnArticle() {
    WorkingOffice buero(usualDialect(), true);
    FRM_AngebotsForm rahmen;
    const auto text = [&](const char* name) { return findControl<Label>(&rahmen, name)->text(); };
    const auto laden = [&](const QString& nummer) {
        rahmen.Laden_Angebotstext(
            buero.number("Select Artikel_id from Artikel where Matchcode='" + nummer + "'"));
    };
    laden("WT150");
    QVERIFY(findControl<RichTextBox>(&rahmen, "RichTextBoxP")->plain().startsWith("Waschtisch Liva"));
    QCOMPARE(text("tx_Sonderpreis") + "|" + text("tx_Sonderpreis_LP") + "|" + text("lbAufschlag"),
             "73,78|114,36|55,0");

    auto* seiten = findControl<QTabWidget>(&rahmen, "AstEditTab");
    seiten->setCurrentIndex(1);
    laden("MS-WT");
    QCOMPARE(seiten->currentIndex(), 0);
    seiten->setCurrentIndex(1);
    QCOMPARE(gridText(*findControl<Grid>(&rahmen, "AStGrid"), {"Menge", "Matchcode", "EK_Summe"}),
             "1||65,5/1,5|LOHN-MO_0|57/1|KLEIN-S_0|8,5/");

    QSignalSpy aufnehmen(&rahmen, &FRM_AngebotsForm::Aufnehmen);
    findControl<QPushButton>(&rahmen, "cmd_Speichernpos")->click();
    QCOMPARE(aufnehmen.value(0).value(0).toString(), "MS-WT");
}

REGISTER_TEST(FRM_AngebotsFormTest)
#include "FRM_AngebotsFormTest.moc"
