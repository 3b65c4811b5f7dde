#include "Vorgangsfenster.h"
#include "browser/Artikelquellen.h"
#include "lineitems/Positionsblatt.h"
#include "platform/richtext/RichTextBox.h"
#include "positionpanel/FRM_AngebotsForm.h"
#include "positionpanel/Frm_ArtikelEdit.h"

class PositionspanelTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void storesWhatWasTypedInThePanel();
    void opensAtTheClickedCell();
    void goesOnWhereHeWas();
    void beginsADocument();
    void takesOneNewPositionAfterTheOther();
    void asksBeforeItIsPutAway();
    void takesTheShownArticle();
};

namespace {

/// A stored quotation with two positions, the first of them open in the panel.
struct Panelfenster : Vorgangsfenster {
    Panelfenster() {
        fenster->Übernahme_kundenadresse(1);
        positionen({"", "1", "WT150", "1", "WT155"});
        druecken("cmd1", 5);
        grid->setCurrent(1, grid->column("Kurztext"));
        QTest::keyClick(grid, Qt::Key_F4);
    }
    QWidget* panel = fenster->findChild<Frm_ArtikelEdit*>();
};

} // namespace

void PositionspanelTest::storesWhatWasTypedInThePanel() {
    Panelfenster buero;
    QCOMPARE(QApplication::focusWidget()->objectName(), "tx_Kurztextneu");
    QTest::keyClicks(QApplication::focusWidget(), "Waschtisch");
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
    QTest::keyClicks(QApplication::focusWidget(), "99");
    QTest::keyClick(buero.fenster, Qt::Key_S, Qt::ControlModifier);
    const QString zeilen = "Select Kurztext,VK_preis,Langposition from Vorgang_pos order by Pos";
    QCOMPARE(buero.rows(zeilen), "Waschtisch|9900|0/Waschtisch Liva 55 x 45 cm, weiß|12397|0/");

    // Another row, chosen beside the panel, and another panel in its place.
    Q_EMIT buero.grid->cellDoubleClicked(1, 1);
    Q_EMIT buero.grid->cellClicked(2, 1);
    auto* text = findControl<RichTextBox>(buero.panel, "RichTextBoxP");
    text->setFocus();
    QTest::keyClicks(text, "Neu: ");
    buero.druecken("cmd_gs");
    QVERIFY(!buero.panel->isVisible());
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.rows(zeilen), "Waschtisch|9900|0/Waschtisch Liva 55 x 45 cm, weiß|12397|1/");
}

void PositionspanelTest::opensAtTheClickedCell() {
    Panelfenster buero;
    for (const auto& [spalte, feld] :
         {std::pair("VK_Preis", "tx_Sonderpreis"), {"Nummer", "tx_Kurztextneu"}}) {
        Q_EMIT buero.grid->cellDoubleClicked(1, buero.grid->column(spalte));
        QCOMPARE(QApplication::focusWidget()->objectName(), feld);
    }
}

void PositionspanelTest::goesOnWhereHeWas() {
    Panelfenster buero;
    const auto oeffnen = [&](int zeile, const char* spalte, const char* text) {
        buero.grid->setCurrent(zeile, buero.grid->column(spalte));
        Q_EMIT buero.grid->cellDoubleClicked(zeile, buero.grid->column(spalte));
        QTest::keyClicks(QApplication::focusWidget(), text);
    };
    const auto schliessen = [&] {
        buero.dialogs.answer(Answer::No);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Escape);
        QVERIFY(!buero.panel->isVisible());
    };
    schliessen();
    buero.positionen({"2", "XY"});

    // What was not found is corrected where the frame is.
    oeffnen(3, "Nummer", "Z");
    schliessen();
    buero.tippen({"WC110"});

    // Once it was saved there, the next position follows.
    buero.tippen({"3", "XY"});
    oeffnen(4, "Kurztext", "Anfahrt");
    buero.grid->setCurrent(4, buero.grid->column("Menge"));
    findControl<QPushButton>(buero.panel, "cmd_Speichernpos")->click();
    schliessen();
    buero.tippen({"4", "XY"}); // who left its price empty there means it
    oeffnen(5, "Nummer", "WT160");
    findControl<QPushButton>(buero.panel, "cmd_Speichernpos")->click();
    schliessen();
    buero.tippen({"5", "WT165"});
    QCOMPARE(buero.zeilen({"Menge", "Nummer", "VK_Preis"}),
             "1|WT150|114,36/1|WT155|123,97/2|WC110|229,68/3|XY|0/4|WT160|136,46/5|WT165|152,8/||/");

    // Who looks at an article's price means the next one, too.
    buero.grid->setCurrent(1);
    buero.fenster->findChild<Positionsblatt*>()->Aufnahme_Artikel("WC110");
    oeffnen(2, "VK_Preis", "");
    schliessen();
    buero.tippen({"7", "WT180"});
    QVERIFY(buero.zeilen({"Menge", "Nummer", "VK_Preis"})
                .startsWith("1|WT150|114,36/1|WC110|229,68/7|WT180|238,33/"));

    // So does who has just named a title there.
    const auto im_Rahmen = [&](const char* text) {
        QTest::keyClick(buero.grid, Qt::Key_F4);
        QTest::keyClicks(QApplication::focusWidget(), text);
        findControl<QPushButton>(buero.panel, "cmd_Speichernpos")->click();
        schliessen();
    };
    buero.grid->setCurrent(buero.grid->rowCount(), buero.grid->column("Titel"));
    buero.tippen({"1."});
    im_Rahmen("Bad");
    buero.tippen({"2", "WT165"});
    QVERIFY(buero.zeilen({"Titel", "Menge", "Nummer"}).contains("/1.||Bad/|2|WT165/"));

    // Who had come to an open price, or to the quantity of an article, types that.
    buero.tippen({"1", "XZ", "Fracht"});
    im_Rahmen(""); // he only looks
    buero.tippen({"45"});
    buero.fenster->findChild<Positionsblatt*>()->Aufnahme_Artikel("WC110");
    im_Rahmen("");
    buero.tippen({"5", "6", "WT150"});
    QVERIFY(
        buero.zeilen({"Menge", "Nummer", "VK_Preis"}).contains("/1|XZ|45/5|WC110|229,68/6|WT150|114,36/"));

    // Enter leads to a price that is open, and past it.
    buero.tippen({"1", "XR"});
    im_Rahmen("Bauseits");
    buero.tippen({"", "", "2", "WT165"});
    QVERIFY(buero.zeilen({"Menge", "Nummer", "VK_Preis"}).contains("/1|XR|0/2|WT165|"));

    // So does who begins with the number, be it one that is not found.
    buero.grid->setCurrent(buero.grid->currentRow(), buero.grid->column("Nummer"));
    buero.tippen({"XV"});
    im_Rahmen("Montage");
    buero.tippen({"3", "WT165"});
    QVERIFY(buero.zeilen({"Menge", "Nummer", "Kurztext"}).contains("/3|XV|Montage/1|WT165|"));
}

void PositionspanelTest::beginsADocument() {
    Vorgangsfenster buero;
    buero.fenster->Übernahme_kundenadresse(1);
    auto* blatt = buero.fenster->findChild<Positionsblatt*>();
    for (const char* text : {"Irrtum", "Anfahrt"}) {
        Q_EMIT blatt->Position_eingeben();
        QTest::keyClicks(QApplication::focusWidget(), text);
        QVERIFY(buero.feld<PictureButton>("cmd1", 5)->isVisible());
        if (text != QLatin1String("Irrtum"))
            break;
        buero.dialogs.answer(Answer::No);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Escape);
        QVERIFY(!buero.feld<PictureButton>("cmd1", 5)->isVisible());
    }
    QTest::keyClick(buero.fenster, Qt::Key_S, Qt::ControlModifier);
    QCOMPARE(buero.rows("Select Kurztext from Vorgang_pos"), "Anfahrt/");

    // Also from the tree, where Enter begins the next one, and a number is its quantity.
    buero.druecken("CMD_Tree", 3);
    buero.baum = buero.fenster->findChild<Artikelquellen*>()->findChild<Tree*>();
    buero.doppelklick("Eingabe");
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Escape);
    buero.tippen({"7"}); // given up, it has none; Enter opens it again
    for (const char* text : {"Fracht", "Montage"}) {
        QTest::keyClicks(QApplication::focusWidget(), text);
        findControl<QPushButton>(buero.fenster->findChild<Frm_ArtikelEdit*>(), "cmd_Speichernpos")->click();
        if (text == QLatin1String("Fracht"))
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
    }
    buero.tippen({"5"});
    QCOMPARE(buero.zeilen({"Menge", "Kurztext"}), "1|Anfahrt/1|Fracht/5|Montage/|/");
}

void PositionspanelTest::takesOneNewPositionAfterTheOther() {
    Panelfenster buero;
    auto* speichern = findControl<QPushButton>(buero.panel, "cmd_Speichernpos");
    for (const char* text : {"", "Anfahrt", "Arbeitszeit"}) {
        Q_EMIT buero.fenster->findChild<Positionsblatt*>()->Position_eingeben();
        QTest::keyClicks(QApplication::focusWidget(), text);
        speichern->click();
        QCOMPARE(buero.panel->isVisible(), !*text); // there is something left to mend
    }
    QCOMPARE(buero.zeilen({"Kurztext"}),
             "Waschtisch Liva 50 x 42 cm, weiß/Anfahrt/Arbeitszeit/Waschtisch Liva 55 x 45 cm, weiß//");

    // How many is typed next, and after that the next row.
    buero.tippen({"5", "2", "WC110"});
    QVERIFY(buero.zeilen({"Menge", "Nummer"}).contains("/1|SL/5|SL/2|WC110/"));

    // Who corrects something else first goes on where he was typing before; Tab leads to an open price.
    const auto eingeben = [&](const char* text) {
        Q_EMIT buero.fenster->findChild<Positionsblatt*>()->Position_eingeben();
        QTest::keyClicks(QApplication::focusWidget(), text);
        speichern->click();
    };
    buero.grid->setCurrent(3);
    eingeben("Fracht");
    QTest::keyClick(buero.grid, Qt::Key_Up);
    buero.tippen({"4", "2", "WT165"});
    QVERIFY(buero.zeilen({"Menge", "Nummer"}).contains("/4|SL/1|SL/2|WC110/2|WT165/"));
    eingeben("Entsorgung");
    QTest::keyClick(buero.grid, Qt::Key_Tab);
    buero.tippen({"45"});
    QVERIFY(buero.zeilen({"Kurztext", "VK_Preis"}).contains("/Entsorgung|45/"));

    buero.grid->setCurrent(2);
    QTest::keyClick(buero.grid, Qt::Key_F4);
    QTest::keyClicks(QApplication::focusWidget(), "Fahrt");
    speichern->click();
    QVERIFY(buero.panel->isVisible());
}

void PositionspanelTest::asksBeforeItIsPutAway() {
    Panelfenster buero;
    QTest::keyClicks(QApplication::focusWidget(), "Eins");
    for (const Answer antwort : {Answer::Cancel, Answer::No}) {
        buero.dialogs.answer(antwort);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Escape);
        QCOMPARE(buero.dialogs.asked().size(), 1);
        QCOMPARE(buero.panel->isVisible(), antwort == Answer::Cancel);
    }
    QVERIFY(buero.grid->hasFocus());
    QCOMPARE(buero.grid->text(1, "Kurztext"), "Waschtisch Liva 50 x 42 cm, weiß");
}

void PositionspanelTest::takesTheShownArticle() {
    Panelfenster buero;
    buero.fenster->Anzeigen_Angebotstext(
        buero.number("Select Artikel_id from Artikel where Matchcode='WC110'"));
    auto* artikel = buero.fenster->findChild<FRM_AngebotsForm*>();
    QVERIFY(artikel->isVisible());
    findControl<QPushButton>(artikel, "cmd_Speichernpos")->click();
    QVERIFY(!artikel->isVisible());
    QCOMPARE(buero.zeilen({"Nummer"}), "WT150/WC110/WT155//");
}

REGISTER_TEST(PositionspanelTest)
#include "PositionspanelTest.moc"
