#include "catalogue/frm_PrlView.h"

#include "Katalogbuero.h"
#include "OpenWindow.h"
#include "platform/forms/Busy.h"
#include "platform/print/PrintPreview.h"

#include <QMenu>

class frm_PrlViewTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void showsPagesAtTheChosenPrices();
    void staysOnItsSheetWhenPricesChange();
    void showsReplacedPictures();
    void beginsWithTheCurrentPriceList();
    void drawsSectionsWhileTheirFirstPageShows();
    void opensWithoutTemplate();
};

/// The window with what its user does.
struct Ansicht : OpenWindow<frm_PrlView> {
    Artikelauswahl* baum = control<Artikelauswahl>("TreeL");
    PrintPreview* blatt = control<PrintPreview>("VSPrinter1");
    ComboBox* rabatt = control<ComboBox>("Combo1");

    void klick(const QString& key) { Q_EMIT baum->taken(baum->node(key)); }
    void menue(const QString& key, const QString& name) {
        baum->select(key);
        Q_EMIT baum->customContextMenuRequested(baum->visualRect(baum->currentIndex()).center());
        const QPointer<QMenu> menue = window->findChild<QMenu*>("mnu_popup");
        menue->close();
        repaintNow(); // as its command does while it waits for a printer
        QVERIFY(menue);
        for (QAction* aktion : menue->actions())
            if (aktion->objectName() == name && aktion->isEnabled())
                aktion->trigger();
    }
    QImage bild() const { return blatt->isVisible() ? blatt->grab().toImage() : QImage(); }
};

void frm_PrlViewTest::showsPagesAtTheChosenPrices() {
    Katalogbuero buero;
    buero.run("Insert into Rabatte (Kurz,Rabatt) values ('0 %',100)");
    buero.run("Insert into Rabatte (Kurz,Rabatt) values ('5 %',95)");
    buero.run("Insert into Rabatte (Kurz,Rabatt) values ('+ 5 %',105)");
    const qint64 seite = buero.Seite("01.1.1", "Preise");
    buero.Artikel(seite, "N1", "Artikel");
    Ansicht ansicht;
    QCOMPARE(ansicht.rabatt->currentText(), "0 %");
    QVERIFY(ansicht.bild().isNull());
    ansicht.klick("V01");
    QVERIFY(ansicht.bild().isNull());
    ansicht.klick("v" + QString::number(seite));
    const QImage voll = ansicht.bild();
    QVERIFY(!voll.isNull());
    ansicht.rabatt->chooseText("5 %"); // shows at once, not only after the next click
    QVERIFY(ansicht.bild() != voll);
    ansicht.rabatt->chooseText("0 %");
    QCOMPARE(ansicht.bild(), voll);

    // It is changed in another window.
    auto* artikel = new Window("Artikel");
    artikel->open();
    QVERIFY(QTest::qWaitForWindowActive(artikel));
    buero.run("Update Artikel set VK_Liste=12000");
    ansicht.window->open();
    QVERIFY(QTest::qWaitForWindowActive(ansicht.window));
    artikel->unload();
    QVERIFY(ansicht.bild() != voll);
}

void frm_PrlViewTest::staysOnItsSheetWhenPricesChange() {
    Katalogbuero buero;
    buero.run("Insert into Rabatte (Kurz,Rabatt) values ('0 %',100)");
    buero.run("Insert into Rabatte (Kurz,Rabatt) values ('5 %',95)");
    for (int i = 1; i <= 9; ++i)
        buero.Artikel(buero.Seite(QString("01.1.%1").arg(i), "Preise"), QString("N%1").arg(i), "Artikel");
    Ansicht ansicht;
    ansicht.menue("V01", "mnu_men(6)");
    QTRY_COMPARE(ansicht.blatt->pageCount(), 9);
    ansicht.blatt->setPage(7);
    const QImage voll = ansicht.bild();
    ansicht.rabatt->chooseText("5 %");
    QCOMPARE(ansicht.blatt->page(), 7);
    QVERIFY(ansicht.bild() != voll);
    QTRY_COMPARE(ansicht.blatt->pageCount(), 9);
    ansicht.rabatt->chooseText("0 %");
    QCOMPARE(ansicht.bild(), voll);
}

void frm_PrlViewTest::showsReplacedPictures() {
    Katalogbuero buero;
    const qint64 seite = buero.Seite("01.1.1", "Bilder");
    buero.Text(seite, "Abbildung", {}, "Bild.png");
    const auto ablegen = [&](Qt::GlobalColor farbe) {
        QImage bild(100, 100, QImage::Format_RGB32);
        bild.fill(farbe);
        QVERIFY(bild.save(buero.folder() + "/Preisliste/Bausteine/Bild.png"));
    };
    ablegen(Qt::red);
    Ansicht ansicht;
    ansicht.klick("v" + QString::number(seite));
    const QImage rot = ansicht.bild();
    ablegen(Qt::green);
    ansicht.klick("v" + QString::number(seite));
    QVERIFY(ansicht.bild() != rot);
}

void frm_PrlViewTest::beginsWithTheCurrentPriceList() {
    Katalogbuero buero;
    const qint64 alt = buero.Seite("01.1.1", "Alt", "2025");
    QVERIFY(Ansicht().baum->has("v" + QString::number(alt))); // there is no other yet
    const qint64 neu = buero.Seite("01.1.1", "Neu");
    Ansicht ansicht;
    QVERIFY(ansicht.baum->has("v" + QString::number(neu)));
    ansicht.klick("v" + QString::number(neu));
    auto* listen = ansicht.control<ComboBox>("cb_GruppenArtikel");
    listen->chooseText("Preisliste (2025)");
    QVERIFY(ansicht.bild().isNull());
    QVERIFY(!ansicht.baum->has("v" + QString::number(neu)));
    QCOMPARE(ansicht.baum->childCount("V01.1"), 1);
}

void frm_PrlViewTest::drawsSectionsWhileTheirFirstPageShows() {
    Katalogbuero buero;
    qint64 letzte = 0;
    for (int i = 1; i <= 60; ++i)
        letzte = buero.Seite(QString("01.1.%1").arg(i), QString("Seite %1").arg(i));
    Ansicht ansicht;
    ansicht.menue("V01", "mnu_men(6)");
    QVERIFY(ansicht.blatt->isVisible());
    QVERIFY(ansicht.blatt->pageCount() < 60);
    auto* nummer = ansicht.control<TextBox>("tx_snum");
    nummer->setText("5"); // typing it takes longer than the next pages
    QTRY_COMPARE(ansicht.blatt->pageCount(), 60);
    QCOMPARE(nummer->text(), "5");

    ansicht.menue("V", "mnu_men(6)");
    ansicht.klick("v" + QString::number(letzte)); // ends the drawing
    QTest::qWait(50);
    QCOMPARE(ansicht.blatt->pageCount(), 1);
    ansicht.menue("V", "mnu_men(6)");
    QVERIFY(ansicht.window->unload()); // so does this
}

void frm_PrlViewTest::opensWithoutTemplate() {
    Katalogbuero buero;
    const qint64 seite = buero.Seite("01.1.1", "Leer");
    buero.run("Delete from Frames");
    Ansicht ansicht;
    QCOMPARE(buero.dialogs.asked().size(), 1);
    ansicht.klick("v" + QString::number(seite));
    QVERIFY(ansicht.bild().isNull());
}

REGISTER_TEST(frm_PrlViewTest)
#include "frm_PrlViewTest.moc"
