#include "evaluation/F_Kalkulation.h"

#include "../planning/Planungsbuero.h"
#include "OpenWindow.h"

class F_KalkulationTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void triesPricesAndStoresThem();
};

void F_KalkulationTest::triesPricesAndStoresThem() {
    Planungsbuero office;
    office.run("Insert into Vorgang (Vorgang_ID,Nummer,Suchname,stufe) values (8,8,'Zeisig',100)");
    Planung::uebernehmen(7);
    const OpenWindow<F_Kalkulation> fenster;
    const auto betrag = [&](int index) { return fenster.control<Label>("Label2", index)->text(); };
    auto* liste = fenster.control<Grid>("fgrid");
    QCOMPARE(liste->text(1, "Suchname") + liste->text(2, "Suchname"), "LindtZeisig");
    liste->setCurrent(2);
    QVERIFY(fenster.control("cmd1", 2)->isHidden());
    QTest::keyClick(liste, Qt::Key_Return);
    QTest::keyClicks(liste, "x"); // none begins so
    QTest::keyClick(liste, Qt::Key_Return);
    QCOMPARE(office.dialogs.asked(),
             QStringList("Auftrag ist nicht geplant!\rBitte planen Sie ihn unter „Auftragsplanung“."));
    liste->setCurrent(1);
    auto* nummer = fenster.control<NumberBox>("tx_VNummer");
    nummer->setFocus(Qt::TabFocusReason);
    QTest::keyClicks(nummer, "8");
    liste->setFocus(); // the order of the list counts again
    fenster.press("cmd1", 2);
    QVERIFY(fenster.control("cmd1", 2)->isHidden()); // a second load would drop what is typed
    QCOMPARE(betrag(1) + ' ' + betrag(2) + ' ' + betrag(5), "1.060,00 66,00 994,00");

    // Purchase prices that are up to date already leave nothing to discard.
    fenster.press("cmd4", 1);
    fenster.press("cmd5", 7);
    fenster.press("cmd1", 1);
    QCOMPARE(office.dialogs.asked(), QStringList());
    fenster.press("cmd1", 2);

    // A price typed in the bill of materials counts at once, on every sheet, and is what is stored.
    fenster.press("cmd4", 2);
    auto* teile = fenster.control<Grid>("VSFlexGrid3");
    teile->edit(3, teile->column("EK_Manuell"));
    QTest::keyClicks(QApplication::focusWidget(), "3,5");
    fenster.press("cmd4", 1);
    QCOMPARE(betrag(2), "72,00");
    auto* material = fenster.control<Grid>("VSFlexGrid2");
    QCOMPARE(material->shown(2, "EK_Summe"), "21,00");
    material->edit(2, material->column("EK_Manuell"));
    QTest::keyClicks(QApplication::focusWidget(), "3,6");
    fenster.press("cmd5", 8);
    QCOMPARE(office.rows("Select EK from STL_V_A where Matchcode='4711_001'"), "360/");
    fenster.press("cmd5", 7);
    QCOMPARE(betrag(2), "66,00");

    // Values that are not stored go only when the user says so.
    const QString frage = "Die geänderten Werte der Kalkulation wurden nicht gespeichert!\rVerwerfen ?";
    office.dialogs.answer(Answer::Back);
    fenster.press("cmd1", 1);
    QVERIFY(material->isVisible());
    office.dialogs.answer(Answer::Back);
    QVERIFY(!fenster.window->unload());
    QCOMPARE(office.dialogs.asked(), QStringList({frage, frage}));

    fenster.press("cmd4", 0);
    auto* auftrag = fenster.control<Grid>("VSFlexGrid1");
    auftrag->edit(2, auftrag->column("VK_preis"));
    QTest::keyClicks(QApplication::focusWidget(), "9");
    fenster.press("cmd5", 8); // stores the material's prices alone
    fenster.press("cmd5", 8);
    const QString nur_gerechnet =
        "Arbeitszeiten und Positionen dienen hier nur zum Rechnen. Gespeichert werden "
        "nur die Einkaufspreise des Materials.";
    office.dialogs.answer(Answer::Discard);
    nummer->setFocus(Qt::TabFocusReason);
    QTest::keyClicks(nummer, "8\r");
    QCOMPARE(office.dialogs.asked(),
             QStringList({nur_gerechnet, nur_gerechnet + "\rVerwerfen ?",
                          "Lade Auftrag Nr.: 8 - Zeisig\r\rNoch nicht geplant: Das Material fehlt hier."}));
    QCOMPARE(betrag(2) + ' ' + fenster.control<Label>("Label3", 0)->text(), "0,00 ");
    QCOMPARE(liste->currentRow(), 2);
    nummer->setFocus(Qt::TabFocusReason);
    QTest::keyClicks(nummer, "9");
    Q_EMIT nummer->entered(); // a real message keeps the focus from moving on
    QCOMPARE(office.dialogs.asked(), QStringList("Vorgang nicht gefunden!"));
    QCOMPARE(nummer->selectedText(), "9"); // the next try replaces it

    // The order was changed since; what the planner has added is no difference.
    office.run("Update Vorgang_pos set Menge_gesamt=5 where Matchcode='P100'");
    Planung(7).einfuegen(0, {office.id("S5_001")}, 7);
    QTest::keyClicks(nummer, "7\r");
    QCOMPARE(office.dialogs.asked(), QStringList("Geplant sind andere Mengen als im Auftrag. Das Material "
                                                 "ist das der Planung:\nP100: 2,00 statt 5,00"));
}

REGISTER_TEST(F_KalkulationTest)
#include "F_KalkulationTest.moc"
