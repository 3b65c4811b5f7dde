#include "Vorgangsfenster.h"
#include "platform/forms/Controls.h"

#include <QGroupBox>

class DruckausgabeTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void storesWhatItPrints();
};

static QWidgetList Vorschaufenster() {
    QWidgetList alle = QApplication::topLevelWidgets();
    alle.removeIf([](const QWidget* fenster) {
        return !fenster->isVisible() || fenster->objectName() != "Vorgang_VSPreview";
    });
    return alle;
}

void DruckausgabeTest::storesWhatItPrints() {
    Vorgangsfenster buero;
    buero.druecken("cmd1", 10);
    QVERIFY(buero.dialogs.asked().value(0).startsWith("Der Vorgang existiert noch nicht!"));

    buero.fenster->Übernahme_kundenadresse(2);
    buero.positionen({"", "2", "WT150"});
    buero.druecken("cmd1", 10);
    QCOMPARE(buero.rows("Select Menge_gesamt from Vorgang_pos"), "2/");
    QCOMPARE(buero.feld<QGroupBox>("FRM_Umfang")->title(), "Angebot AN000001");
    buero.druecken("cmd_Dokumentdruck", 1);
    QCOMPARE(buero.dialogs.asked(),
             QStringList{"Bitte Druckausgabe angeben !\rKreuzen Sie oben an, was gedruckt werden soll."});

    // The user goes on typing before the panel is used.
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    buero.positionen({"3"});
    buero.druecken("Chk_druck", 2);
    buero.druecken("cmd_Dokumentdruck", 1);
    QCOMPARE(buero.rows("Select Menge_gesamt from Vorgang_pos"), "3/");
    QCOMPARE(Vorschaufenster().size(), 1);
    QVERIFY(!buero.feld<QWidget>("FRM_Dokumentdruck")->isVisible());

    // And beside the preview.
    buero.fenster->activateWindow();
    QVERIFY(QTest::qWaitForWindowActive(buero.fenster));
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    QTest::keyClick(buero.grid, Qt::Key_4); // the cell is still open
    findControl<QAbstractButton>(Vorschaufenster()[0], "cmd1", 0)->click();
    QVERIFY(buero.dialogs.asked().value(0).startsWith("Was hier gedruckt wird, wurde inzwischen geändert."));
    QCOMPARE(buero.rows("Select Menge_gesamt from Vorgang_pos"), "4/");

    QVERIFY(buero.fenster->unload());
    QTRY_COMPARE(Vorschaufenster().size(), 0);
}

REGISTER_TEST(DruckausgabeTest)
#include "DruckausgabeTest.moc"
