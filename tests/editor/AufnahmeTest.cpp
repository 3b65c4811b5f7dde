#include "Vorgangsfenster.h"
#include "browser/Artikelquellen.h"
#include "browser/Vorgangsbaum.h"
#include "platform/files/Files.h"
#include "platform/text/Dates.h"
#include "selector/FrageF.h"
#include "shell/UI_Modul.h"

class AufnahmeTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void initTestCase() { text::fixNow(text::dateTime(2026, 3, 2, 9, 30)); }
    void cleanupTestCase() { text::fixNow({}); }
    void takesPositionsFromElsewhere();
    void takesWhatTheSelectorFinds();
    void offersNothingOutOfSight();
    void dunsWhatIsOverdue();
    void handsListsToExcel();
};

void AufnahmeTest::takesPositionsFromElsewhere() {
    Vorgangsfenster buero;
    auto* quellen = buero.fenster->findChild<Artikelquellen*>();
    QVERIFY(quellen->isVisible()); // a new document begins with articles
    buero.fenster->Übernahme_kundenadresse(1);
    buero.feld<ComboBox>("Combo1")->chooseText("10 %");
    for (const char* nummer : {"WT150", "WC110"})
        Q_EMIT quellen->Aufnehmen(
            {buero.number(QString("Select Artikel_id from Artikel where Matchcode='%1'").arg(nummer))});
    QTest::keyClicks(QApplication::focusWidget(), "1"); // its quantity
    buero.druecken("cmd1", 5);

    // Another customer's order gets one position twice, then all.
    buero.druecken("cmd6", 1);
    buero.fenster->Übernahme_kundenadresse(2);
    buero.druecken("CMD_Tree", 2);
    QVERIFY(buero.baum->isVisible());
    buero.baum->removeChildren("Kroot");
    buero.fenster->findChild<Vorgangsbaum*>()->Anzeigen_Kundenknoten(1);
    buero.waehlen("n0.1");
    QCOMPARE(buero.befehle(), "1 7 10 14 15 20");
    buero.druecken("cmd1", 14);
    auto* liste = buero.feld<Grid>("Pos_grid");
    QCOMPARE(gridText(*liste, {"Pos", "Anz", "LeistNr"}), "1|1|WT150/2|1|WC110/");
    liste->setCurrent(2);
    for (int mal = 0; mal < 2; ++mal) // he goes on in the list
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
    const QPoint stelle = liste->visualRect(liste->model()->index(1, liste->column("LeistNr"))).center();
    QTest::mouseDClick(buero.fenster->windowHandle(), Qt::LeftButton, {},
                       liste->viewport()->mapTo(buero.fenster, stelle));
    buero.tippen({"9", "WT155"}); // nine of it
    buero.druecken("cmd4", 1);
    QVERIFY(!liste->isVisible());
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "1|WC110/1|WC110/9|WC110/1|WT155/1|WT150/1|WC110/");
    QCOMPARE(buero.feld<ComboBox>("Combo1")->currentText(), "10 %"); // holds for further ones
    QVERIFY(!buero.feld<QWidget>("cmd1", 7)->isVisible());           // would delete the other order

    // Saved first, then written to a file, and read back from there.
    buero.dialogs.answerPath("C:\\a.ugl");
    buero.druecken("cmd1", 5);
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    buero.grid->setFocus();
    QTest::keyClick(buero.grid, Qt::Key_5);
    buero.druecken("cmd1", 18);
    buero.dialogs.answerPath("C:\\a.ugl");
    buero.druecken("cmd1", 20);
    QCOMPARE(
        buero.zeilen({"Menge", "Nummer"}),
        "5|WC110/5|WC110/1|WC110/9|WC110/1|WT155/1|WT150/1|WC110/1|WC110/9|WC110/1|WT155/1|WT150/1|WC110/");
}

void AufnahmeTest::takesWhatTheSelectorFinds() {
    Vorgangsfenster buero;
    const auto auswahl = [] { return qobject_cast<FrageF*>(Fenster_Frage); };
    const auto positionen = [&] { return findControl<Tree>(auswahl(), "TreeL")->childCount("Z"); };
    const auto Zubehoer = [&] {
        buero.baum = buero.fenster->findChild<Artikelquellen*>()->findChild<Tree*>();
        buero.doppelklick("Zubehör");
    };
    buero.fenster->Übernahme_kundenadresse(1);
    Zubehoer();
    QVERIFY(auswahl()->Zubehörmodus);
    buero.druecken("cmd3", 4);
    QVERIFY(!auswahl()->Zubehörmodus);
    Q_EMIT auswahl()->Aufnehmen(buero.number("Select Artikel_id from Artikel where Matchcode='KE119'"));
    QCOMPARE(buero.zeilen({"Nummer"}), "KE119/");
    buero.fenster->Aufnahme_Artikel("WT150");
    QCOMPARE(positionen(), 2);

    // It keeps its questions while it shows accessories, and closes with the document.
    Zubehoer();
    QVERIFY(!auswahl()->Zubehörmodus);
    QVERIFY(findControl(auswahl(), "Tree_zubehör")->isVisible());
    buero.druecken("cmd1", 5);
    QVERIFY(!Fenster_Frage);
    buero.druecken("cmd6", 2);
    QVERIFY(!buero.feld<QWidget>("cmd3", 4)->isVisible());
}

/// While articles are in view, the toolbar acts on the open document alone.
void AufnahmeTest::offersNothingOutOfSight() {
    Vorgangsfenster buero;
    buero.erfassen(1);
    QCOMPARE(buero.befehle(), "1 3 7 10 15 18 20");
    buero.druecken("cmd6", 2);
    QCOMPARE(buero.befehle(), "1 10 20");
    buero.druecken("CMD_Tree", 2);
    buero.waehlen("n0.1");
    QCOMPARE(buero.befehle(), "1 7 10 15 20");
    buero.druecken("CMD_Tree", 4);
    QCOMPARE(buero.befehle(), "1 10 20");
}

void AufnahmeTest::dunsWhatIsOverdue() {
    Vorgangsfenster buero;
    buero.druecken("cmd6", 2);
    buero.erfassen(1);
    buero.run("Update Rechnung set Datum_bis=#02/01/2026#,Mahnstufe=2");

    const auto suchname = [&](int kunde) {
        return buero.rows("Select Suchname from Adressen where Adressen_id=" + QString::number(kunde))
            .chopped(1);
    };
    const QString frage = "Soll ein neuer Mahnvorschlag erzeugt werden ?\r\rKunde: %1\r"
                          "Einen anderen wählen Sie danach mit der Lupe.";
    buero.dialogs.answer(Answer::Yes);
    buero.druecken("cmd6", 3);
    QCOMPARE(buero.dialogs.asked(), QStringList{frage.arg(suchname(1))});
    QCOMPARE(buero.zeilen({"Nummer", "VK2"}), "000001|136,09/");
    QCOMPARE(buero.feld<ComboBox>("Combo2")->currentText(), "2. Mahnung");
    QVERIFY(!buero.feld<QWidget>("CMD_Tree", 3)->isVisible());
    QVERIFY(!buero.feld<QWidget>("cmd1", 20)->isVisible()); // files hold no invoices

    // Another customer does not get the reminders of the first.
    buero.feld<NumberBox>("tx_mahngebühr")->setFocus();
    buero.tippen({"5"});
    buero.dialogs.answer(Answer::No);
    buero.fenster->Übernahme_kundenadresse(2);
    QCOMPARE(buero.dialogs.asked(), QStringList{frage.arg(suchname(2))});
    QCOMPARE(buero.zeilen({"Nummer"}), "");
    QCOMPARE(buero.feld<ComboBox>("Combo2")->currentText(), "Erinnerung");
    QCOMPARE(buero.text("lbl_MA_Zahlung"), "0,00");
    buero.dialogs.answer(Answer::Yes);
    buero.fenster->Übernahme_kundenadresse(3);
    QVERIFY(buero.dialogs.asked().value(1).startsWith(suchname(3)
                                                      + " schuldet zur Zeit nichts, was fällig ist."));
    buero.dialogs.answer(Answer::Yes);
    buero.fenster->Übernahme_kundenadresse(1);
    buero.fenster->findChild<Vorgangsbaum*>()->Anzeigen_Kundenknoten(1);
    buero.waehlen("r0.1");
    buero.druecken("cmd1", 14); // is there already
    QCOMPARE(buero.text("lbl_MA_Zahlung"), "136,09");
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.rows("Select Mahnungsart,Adressen_id from Mahnung"), "2. Mahnung|1/");
    QVERIFY(!buero.feld<QWidget>("cmd_adresse", 3)->isVisible()); // her invoices stay hers

    // The customer is chosen last.
    buero.run("Insert into Rechnung (Nummer,Adressen_id) values (2,2)");
    buero.dialogs.answer(Answer::No);
    buero.druecken("cmd1", 1);
    buero.druecken("CMD_NeuerVorgangAndererKunde");
    buero.positionen({"2", "1"});
    QCOMPARE(buero.zeilen({"Nummer"}), "000002/000001//");
    buero.dialogs.asked();
    buero.fenster->Übernahme_kundenadresse(1);
    QCOMPARE(buero.zeilen({"Nummer"}), "000001//");
    QCOMPARE(buero.dialogs.asked(), QStringList());
}

void AufnahmeTest::handsListsToExcel() {
    Vorgangsfenster buero;
    buero.erfassen(1);
    buero.druecken("CMD_Tree", 2);
    buero.waehlen("Angebot");
    QTest::keyClick(buero.baum, Qt::Key_Return);
    buero.druecken("cmd1", 8);
    buero.tippen({"C:\\Liste.xls"});
    QVERIFY(files::fileExists("C:\\Liste.xlsx"));
    QVERIFY(!buero.feld<QWidget>("FRM_Excel")->isVisible());

    // With no name, the user chooses the file; one that exists stays unless he says so.
    buero.druecken("cmd1", 8);
    buero.dialogs.answerPath("C:\\Liste.xlsx");
    buero.dialogs.answer(Answer::No);
    buero.druecken("CMD_EXEL");
    QVERIFY(buero.feld<QWidget>("FRM_Excel")->isVisible());
}

REGISTER_TEST(AufnahmeTest)
#include "AufnahmeTest.moc"
