#include "layoutwindows/V_Blattlayout.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "layoutwindows/frm_Formeditor.h"
#include "platform/files/Files.h"
#include "platform/print/PrintPreview.h"

#include <QTabWidget>

class V_BlattlayoutTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void setsMargins();
    void asksBeforeChangesAreDropped();
    void takesOverFromTheLetterheadEditor();
    void storesTheCompanysData();
};

struct Blattfenster {
    Blattfenster() : office(usualDialect(), true), window(new V_Blattlayout) { window->open(); }
    ~Blattfenster() { window->unload(); }

    template<class Control>
    Control* feld(const char* name, int index = -1) const {
        return findControl<Control>(window, name, index);
    }
    void ziehen(const char* name, const QPoint& weg) const {
        QWidget* marke = feld<QWidget>(name);
        const QPoint griff(5, 5);
        QTest::mousePress(marke, Qt::LeftButton, {}, griff);
        // Half the way first: the marker follows the pointer.
        for (int i = 0; i < 2; ++i) {
            const QPoint ziel = griff + weg / 2;
            QMouseEvent bewegt(QEvent::MouseMove, ziel, marke->mapToGlobal(ziel), Qt::NoButton,
                               Qt::LeftButton, {});
            QCoreApplication::sendEvent(marke, &bewegt);
        }
        QTest::mouseRelease(marke, Qt::LeftButton, {}, griff);
    }

    WorkingOffice office;
    QPointer<V_Blattlayout> window;
};

/// Lines of the settings file, without the blank ones.
static QStringList Einstellungszeilen() {
    return files::read(INI_Datei).split("\r\n", Qt::SkipEmptyParts);
}

void V_BlattlayoutTest::setsMargins() {
    Blattfenster fenster;
    const QStringList vorher = Einstellungszeilen();
    const auto ort = [&](const char* name) { return fenster.feld<QWidget>(name)->pos(); };
    const auto* blatt = fenster.feld<PrintPreview>("Pic_Blatt");
    const QPoint links = ort("tx_pageleft"), weg(20, 0);
    fenster.ziehen("tx_pageleft", {20, 30});
    QCOMPARE(ort("tx_pageleft"), links + weg);
    fenster.ziehen("tx_pageleft", {400, 0}); // there is no room for that
    QCOMPARE(ort("tx_pageleft"), links + weg);
    QTest::keyClick(fenster.feld<QWidget>("tx_adressetop"), Qt::Key_Down);
    fenster.feld<NumberBox>("tx_Kopien")->setText("2");
    QCOMPARE(Einstellungszeilen(), vorher);
    fenster.feld<QPushButton>("Command1")->click();

    const int linker_Rand = 1418 + qRound((blatt->toPage(weg) - blatt->toPage({})).x());
    QCOMPARE(fenster.feld<Label>("tx_adressetop")->text(), "5,1");
    QStringList neue;
    for (const QString& zeile : Einstellungszeilen())
        if (!vorher.contains(zeile))
            neue << zeile;
    QCOMPARE(neue, QStringList({"Kopien=2", QString("PageMarginleft=%1").arg(linker_Rand),
                                "AdrMarginTop=2892", "FormTop=1134"}));
}

void V_BlattlayoutTest::asksBeforeChangesAreDropped() {
    Blattfenster fenster;
    auto* layouts = fenster.feld<ComboBox>("Cb_drucker");
    const auto kopien = [&] { return fenster.feld<NumberBox>("tx_Kopien"); };
    const QString frage = "Das Seitenlayout \"%1\" wurde noch nicht gespeichert!\r"
                          "Sollen die Änderungen übernommen werden ?";
    QCOMPARE(layouts->currentText(), "Standard");
    kopien()->setText("3");
    fenster.office.dialogs.answer(Answer::Cancel);
    layouts->choose(1);
    QCOMPARE(layouts->currentText(), "Standard");
    QCOMPARE(kopien()->text(), "3");
    fenster.office.dialogs.answer(Answer::Yes);
    layouts->choose(1);
    QCOMPARE(layouts->currentText(), "Vordruck");
    QVERIFY(!fenster.feld<TextBox>("tx_FormlayoutFile")->isVisible());
    QCOMPARE(Laden_Drucklayout().Kopien, 3);
    QCOMPARE(fenster.office.dialogs.asked(), QStringList({frage.arg("Standard"), frage.arg("Standard")}));

    kopien()->setText("5");
    fenster.office.dialogs.answer(Answer::No);
    layouts->choose(0);
    QCOMPARE(kopien()->text(), "3");
    QCOMPARE(Laden_Drucklayout("Vordruck").Kopien, 0);
    QCOMPARE(fenster.office.dialogs.asked(), QStringList(frage.arg("Vordruck")));

    // A letterhead that was mistyped
    fenster.feld<TextBox>("tx_FormlayoutFile")->setText("C:\\weg.flt");
    fenster.feld<QPushButton>("Command1")->click();
    QCOMPARE(fenster.office.dialogs.asked(), QStringList("File: 'C:\\weg.flt' nicht gefunden!"));
    QCOMPARE(Laden_Drucklayout().FormLayout, "C:\\Druckvorlagen\\Briefpapier.flt");
    fenster.feld<PictureButton>("cmd_Formlayout_leer")->click();
    fenster.feld<QPushButton>("Command1")->click();
    QCOMPARE(Laden_Drucklayout().FormLayout, "");
}

void V_BlattlayoutTest::takesOverFromTheLetterheadEditor() {
    Blattfenster fenster;
    const QString neu = "C:\\Druckvorlagen\\Neu.flt";
    files::copy("C:\\Druckvorlagen\\Briefpapier.flt", neu);
    const auto bearbeiten = [&](int AdrMarginTop, const QString& datei) {
        QTimer::singleShot(0, fenster.window, [&] {
            auto* editor = fenster.window->findChild<frm_Formeditor*>();
            editor->Drucklayout_Werte.AdrMarginTop = AdrMarginTop;
            editor->Edit_FormLayout = datei;
            editor->unload();
        });
        fenster.feld<PictureButton>("cmd_BriepapierEditor")->click();
    };
    bearbeiten(2268, "C:\\Druckvorlagen\\Briefpapier.flt");
    QCOMPARE(fenster.feld<Label>("tx_adressetop")->text(), "4,0");
    QCOMPARE(Laden_Drucklayout().AdrMarginTop, 2835);
    QCOMPARE(fenster.office.dialogs.asked(), QStringList());
    fenster.office.dialogs.answer(Answer::Yes);
    bearbeiten(3130, neu);
    QCOMPARE(fenster.office.dialogs.asked(), QStringList("Zuletzt bearbeitetes Layout übernehmen ?"));
    QCOMPARE(Laden_Drucklayout().AdrMarginTop, 3130);
    QCOMPARE(Laden_Drucklayout().FormLayout, neu);
}

void V_BlattlayoutTest::storesTheCompanysData() {
    Blattfenster fenster;
    auto* seiten = fenster.feld<QTabWidget>("TabStrip1");
    auto* uebernehmen = fenster.feld<QPushButton>("Command4");
    auto* ort = fenster.feld<TextBox>("TX_Adresse", 6);
    seiten->setCurrentIndex(1);
    QVERIFY(uebernehmen->isHidden());
    ort->setText("Bremen");
    QVERIFY(!uebernehmen->isHidden());
    fenster.office.dialogs.answer(Answer::Cancel);
    seiten->setCurrentIndex(0);
    QCOMPARE(seiten->currentIndex(), 1);
    uebernehmen->click();
    QCOMPARE(WorkingOffice::rows("Select ort from Firmendaten"), "Bremen/");
    fenster.office.dialogs.asked();

    // The logo: what its boxes say is stored, too.
    fenster.office.dialogs.answerPath("");
    fenster.feld<PictureButton>("cmd_Logo")->click();
    QCOMPARE(fenster.feld<Label>("tx_logo")->text(), "_Logo.jpg");
    fenster.feld<NumberBox>("logo_height")->setText("900");
    QCOMPARE(fenster.feld<Label>("tx_width")->text(), "2700");
    uebernehmen->click();
    QCOMPARE(WorkingOffice::rows("Select width,height from frames where [name]='_GS'"), "2700|900/");
    QCOMPARE(fenster.feld<NumberBox>("logo_height")->text(), "900");
    QVERIFY(uebernehmen->isHidden());
    QCOMPARE(fenster.office.dialogs.asked(), QStringList("Firmenlogo auswählen"));

    // Nothing is dropped that the user has not been asked about, once.
    ort->setText("Oldenburg");
    fenster.office.dialogs.answer(Answer::No);
    seiten->setCurrentIndex(0);
    seiten->setCurrentIndex(1);
    QCOMPARE(ort->text(), "Bremen");
    ort->setText("Oldenburg");
    fenster.office.dialogs.answer(Answer::No);
    QVERIFY(fenster.window->unload());
    QCOMPARE(WorkingOffice::rows("Select ort from Firmendaten"), "Bremen/");
}

REGISTER_TEST(V_BlattlayoutTest)
#include "V_BlattlayoutTest.moc"
