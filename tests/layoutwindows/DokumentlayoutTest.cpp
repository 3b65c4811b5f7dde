#include "layoutwindows/Dokumentlayout.h"

#include "Test.h"
#include "WorkingOffice.h"

#include <QTabBar>

class DokumentlayoutTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void storesOnlyWhatWasChanged();
    void storesTheDefaultsWhole();
    void knowsTheLinesOfTables_data();
    void knowsTheLinesOfTables();
    void asksBeforeEntriesAreDropped();
    void bringsBackClearedNumbers();
    void changesFontsByKeyboard();
};

namespace {

const QString alle = "Select * from Dokumentlayout where Variante=1 order by Dokument_ID";

QString Wert(const QString& spalte, const QString& art = "Angebot", int variante = 1) {
    return WorkingOffice::rows(
        QString("Select %1 from Dokumentlayout where Dokumentname='%2' and Variante=%3")
            .arg(spalte, art)
            .arg(variante));
}

struct Fenster {
    Fenster() { oeffnen(); }
    ~Fenster() { window->unload(); }
    void oeffnen() {
        if (window)
            window->unload();
        window = new Dokumentlayout;
        window->open();
    }
    template<class Control = NumberBox>
    Control* feld(const char* name, int index = -1) const {
        return findControl<Control>(window, name, index);
    }
    void klicken(const char* knopf) const { feld<QPushButton>(knopf)->click(); }

    WorkingOffice office;
    QPointer<Dokumentlayout> window;
};

} // namespace

void DokumentlayoutTest::storesOnlyWhatWasChanged() {
    Fenster fenster;
    // As older programs have left them; no check box stands for border 3, and -1 is yes, too.
    fenster.office.run(
        "Update Dokumentlayout set TabTableborder=3,LAdresse=-1,Breite0=4000,Breite1=2797,Abstand2=Null,"
        "ADRFont1=Null");
    fenster.oeffnen();
    QCOMPARE(fenster.feld("TX_Breite", 0)->text(), "6,39");
    const QString vorher = fenster.office.rows(alle);
    fenster.klicken("Command1");
    QCOMPARE(fenster.office.rows(alle), vorher);

    fenster.office.run("Update Dokumentlayout set Einzug1=300 where Dokumentname='Angebot'"); // a colleague
    fenster.feld("Tx_Einzug", 0)->setText("1,5");
    fenster.feld<ComboBox>("cb_nummernfeld")->choose(1);
    QVERIFY(!fenster.feld<Label>("LB_NFWert")->isHidden());
    fenster.klicken("Command1");
    QCOMPARE(Wert("Einzug0,Einzug1,NFLayout,LAdresse,Breite1,Abstand2,ADRFont1,ADRFont2"),
             "939|300|1|-1|2797|||Arial,8,1/");
    QCOMPARE(fenster.feld("Tx_Einzug", 1)->stored(), 300);
    QCOMPARE(Wert("Einzug0", "Auftrag") + Wert("Einzug0", "Angebot", 0), "0/0/");
}

void DokumentlayoutTest::storesTheDefaultsWhole() {
    const Fenster fenster;
    const QString geaendert =
        "Update Dokumentlayout set Variante=Variante,Einzug0=%1,TabFont1='%2' where Variante=1";
    fenster.office.run(geaendert.arg(50).arg("Courier,8"));
    fenster.feld<QTabBar>("TabStrip1")->setCurrentIndex(3);
    const QString vorher = fenster.office.rows(alle);
    fenster.klicken("Command2");
    QCOMPARE(fenster.feld("Tx_Einzug", 0)->text(), "0,00");
    QCOMPARE(fenster.office.rows(alle), vorher);

    fenster.office.run("Update Dokumentlayout set Einzug4=700 where Variante=1"); // a colleague
    fenster.klicken("Command1");
    QCOMPARE(Wert("Einzug0,Einzug4,Breite1,NFLayout,TabFont1", "Rechnung"), "0|0|4000|1|Arial,9,-1,0,0/");
    QCOMPARE(Wert("Einzug0,TabFont1"), "50|Courier,8/");
}

void DokumentlayoutTest::knowsTheLinesOfTables_data() {
    QTest::addColumn<QString>("angekreuzt"); // horizontal, vertical, frame
    QTest::addColumn<int>("code");
    QTest::addColumn<QString>("danach");
    const std::tuple<const char*, int, const char*> faelle[] = {
        {"---", 0, "---"}, {"--x", 1, "--x"}, {"x-x", 4, "x-x"}, {"-x-", 5, "-x-"},
        {"xx-", 6, "xx-"}, {"xxx", 7, "xxx"}, {"-xx", 7, "xxx"}, {"x--", 11, "x--"},
    };
    for (const auto& [angekreuzt, code, danach] : faelle)
        QTest::newRow(angekreuzt) << angekreuzt << code << danach;
}

void DokumentlayoutTest::knowsTheLinesOfTables() {
    QFETCH(const QString, angekreuzt);
    const Fenster fenster;
    for (int i = 0; i < 3; ++i)
        fenster.feld<CheckBox>("Chk_tabborder", i)->setChecked(angekreuzt[i] == u'x');
    fenster.klicken("Command1");
    QTEST(Wert("TabTableborder").chopped(1).toInt(), "code");
    QString danach;
    for (int i = 0; i < 3; ++i)
        danach += fenster.feld<CheckBox>("Chk_tabborder", i)->isChecked() ? u'x' : u'-';
    QTEST(danach, "danach");
}

void DokumentlayoutTest::asksBeforeEntriesAreDropped() {
    Fenster fenster;
    auto* karten = fenster.feld<QTabBar>("TabStrip1");
    const auto gefragt = [&] { return int(fenster.office.dialogs.asked().size()); };
    karten->setCurrentIndex(1);
    QCOMPARE(gefragt(), 0);

    fenster.feld("tx_Abstand", 1)->setText("2");
    fenster.office.dialogs.answer(Answer::Cancel);
    karten->setCurrentIndex(4);
    QCOMPARE(gefragt(), 1);
    QCOMPARE(karten->currentIndex(), 1);
    QCOMPARE(fenster.feld("tx_Abstand", 1)->text(), "2");

    fenster.office.dialogs.answer(Answer::Yes);
    karten->setCurrentIndex(4);
    QCOMPARE(gefragt(), 1);
    QCOMPARE(fenster.feld<Label>("LB_NFHeader")->text(), "Mahnung");
    QCOMPARE(Wert("Abstand1", "Auftrag") + Wert("Abstand1", "Mahnung"), "1252/250/");

    fenster.feld<CheckBox>("Chk_NFBackground")->toggle();
    fenster.office.dialogs.answer(Answer::No);
    karten->setCurrentIndex(0);
    karten->setCurrentIndex(4);
    QCOMPARE(gefragt(), 1);
    QVERIFY(!fenster.feld<CheckBox>("Chk_NFBackground")->isChecked());

    QTest::keyClicks(fenster.feld("tx_Abstand", 2), "1"); // not left yet
    fenster.office.dialogs.answer(Answer::Cancel);
    QVERIFY(!fenster.window->close());
    fenster.office.dialogs.answer(Answer::Yes);
    QVERIFY(fenster.window->close());
    QCOMPARE(gefragt(), 2);
    QVERIFY(Wert("Abstand2", "Mahnung") != Wert("Abstand3", "Mahnung"));
}

void DokumentlayoutTest::bringsBackClearedNumbers() {
    const Fenster fenster;
    QVERIFY(QTest::qWaitForWindowActive(fenster.window));
    const QString vorher = fenster.office.rows(alle);
    for (const char* name : {"tx_Abstand", "Tx_Einzug", "TX_Breite"}) {
        auto* box = fenster.feld(name, 1);
        const QString text = box->text();
        box->setFocus();
        QTest::keyClick(box, Qt::Key_End);
        QTest::keyClicks(box, "x");
        for (int i = 0; i < 4; ++i)
            QTest::keyClick(box, Qt::Key_Backspace);
        QCOMPARE(box->text(), "");
        QTest::keyClick(box, Qt::Key_Tab);
        QCOMPARE(box->text(), text);
        QVERIFY(box->hasFocus());
        QTest::keyClick(box, Qt::Key_Tab);
        QVERIFY(!box->hasFocus());
    }
    fenster.klicken("Command1");
    QCOMPARE(fenster.office.rows(alle), vorher);
}

void DokumentlayoutTest::changesFontsByKeyboard() {
    Fenster fenster;
    fenster.office.dialogs.answerFont(QFont("Arial", 12, QFont::Normal, true));
    QTest::keyClick(fenster.feld<Label>("LB_NFHeader"), Qt::Key_Space);
    fenster.klicken("Command1");
    QCOMPARE(Wert("NFFont1,NFFont2"), "Arial,12,0,-1,0|Arial,9,0/");
}

REGISTER_TEST(DokumentlayoutTest)
#include "DokumentlayoutTest.moc"
