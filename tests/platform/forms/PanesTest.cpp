#include "platform/forms/Panes.h"

#include "Test.h"
#include "platform/forms/Controls.h"
#include "platform/text/Error.h"

#include <QGroupBox>

class PanesTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void paneShowsOneFrameAndFitsIt();
    void paneReportsWhatWasUsed();
    void splitterKeepsItsFractions();
    void panelIsDraggedAndPutAway();
    void panelReturnsTheFocus();
};

static QWidget* frame(const QString& name, const QSize& size) {
    auto* widget = named(new QGroupBox, name);
    widget->setFixedSize(size);
    return widget;
}

void PanesTest::paneShowsOneFrameAndFitsIt() {
    auto* owner = new Window("Owner");
    auto* pane = new SidePane("Pane", owner);
    pane->addFrame(frame("frm_Druck", {300, 200}));
    pane->addFrame(frame("frm_Suche", {150, 400}));
    pane->showFrame("FRM_DRUCK");
    pane->open();
    QTRY_COMPARE(pane->size(), QSize(300, 200));
    pane->showFrame("frm_Suche");
    QTRY_COMPARE(pane->size(), QSize(150, 400));
    QVERIFY(pane->frame("frm_druck")->isHidden());

    owner->move(33, 67);
    pane->openFrame("frm_Druck");
    QCOMPARE(pane->pos(), QPoint(100, 200));
    pane->move(300, 300);
    pane->openFrame("frm_Druck");
    QCOMPARE(pane->pos(), QPoint(300, 300));
    pane->openFrame("frm_Suche", true, false);
    QVERIFY(pane->isHidden());
    pane->openFrame("frm_Suche");
    pane->resize(600, 500);
    QCOMPARE(pane->size(), QSize(600, 500));

    pane->close();
    QVERIFY(pane->isHidden());
    QCOMPARE(pane->shownFrame()->objectName(), "frm_Suche");
    QVERIFY_THROWS_EXCEPTION(Error, pane->showFrame("frm_fehlt"));
    owner->unload();
}

void PanesTest::paneReportsWhatWasUsed() {
    auto* owner = new Window("Owner");
    auto* pane = new SidePane("Pane", owner);
    auto* group = frame("f", {300, 200});
    auto* second = named(new PictureButton("edit-find", {}, group), "cmd3", 2);
    auto* option = named(new OptionButton("alle", group), "opt");
    pane->addFrame(group);
    QStringList used;
    on(pane, &SidePane::execute, owner, [&](QWidget* control, int index) {
        used << control->objectName() + " " + QString::number(index);
        if (control == option)
            owner->unload(); // a command may close its own pane
    });
    second->click();
    option->choose();
    QCOMPARE(used, QStringList({"cmd3(2) 2", "opt -1"}));
}

void PanesTest::splitterKeepsItsFractions() {
    Splitter splitter(Qt::Horizontal);
    for (int i = 0; i < 3; ++i)
        splitter.addWidget(new QWidget);
    splitter.setFractions({0.2, 0.5, 0.3});
    splitter.resize(1000, 100);
    splitter.show();
    const auto share = [&](int part) {
        return qRound(splitter.widget(part)->width() * 20.0 / splitter.width());
    };
    QTRY_COMPARE(share(0), 4);
    splitter.resize(500, 100);
    QTRY_COMPARE(share(1), 10);
    splitter.widget(1)->hide();
    QTRY_COMPARE(share(0), 8);
    splitter.resize(800, 100);
    splitter.widget(1)->show();
    QTRY_COMPARE(share(0), 4);
    QCOMPARE(share(1), 10);
}

void PanesTest::panelIsDraggedAndPutAway() {
    QWidget window;
    window.resize(800, 600);
    FloatingPanel panel(&window);
    auto* first = frame("a", {200, 100});
    panel.show(frame("b", {50, 50}), {0, 0});
    panel.show(first, {100, 100});
    window.show();
    const QPoint grip(2, 2);
    QTest::mousePress(&panel, Qt::LeftButton, {}, grip);
    QTest::mouseMove(&panel, grip + QPoint(30, 40));
    QTest::mouseRelease(&panel, Qt::LeftButton, {}, grip);
    QCOMPARE(panel.pos(), QPoint(130, 140));
    const QPoint corner = panel.rect().bottomRight() - grip;
    QWidget* pulled = panel.childAt(corner);
    QTest::mousePress(pulled, Qt::LeftButton, {}, pulled->mapFrom(&panel, corner));
    QTest::mouseMove(pulled, pulled->mapFrom(&panel, corner + QPoint(50, 60)));
    QTest::mouseRelease(pulled, Qt::LeftButton);
    QCOMPARE(panel.size(), QSize(corner.x() + 3 + 50, corner.y() + 3 + 60));
    panel.setAttribute(Qt::WA_UnderMouse);
    QTest::mouseDClick(&panel, Qt::LeftButton, {}, grip);
    QVERIFY(panel.isHidden());
    QCOMPARE(panel.shownFrame(), first);
    QCheckBox below(&window);
    QMouseEvent second(QEvent::MouseButtonDblClick, {1, 1}, {1, 1}, Qt::LeftButton, Qt::LeftButton, {});
    QApplication::sendEvent(&below, &second);
    QVERIFY(!below.isDown());
    below.show();
    const QPoint cross = panel.geometry().topRight() + QPoint(-20, 15);
    below.move(cross - QPoint(8, below.height() / 2));
    for (const bool byItself : {false, true}) { // then he clicks on the cross by habit
        panel.setVisible(true);
        if (byItself)
            panel.hide();
        else
            QTest::keyClick(&panel, Qt::Key_Escape);
        QTest::mouseClick(&below, Qt::LeftButton, {}, below.mapFrom(&window, cross));
        QVERIFY(below.isChecked()); // by the first click alone
    }
    QTest::mouseClick(&below, Qt::LeftButton, {}, below.mapFrom(&window, cross));
    QVERIFY(!below.isChecked()); // he means it

    panel.show(first, {700, 550}); // as much as fits
    QVERIFY(window.rect().contains(panel.geometry()));
    panel.show(frame("c", {2000, 2000}), {0, 0}); // scrolls
    QVERIFY(window.rect().contains(panel.geometry()));
    QTest::keyClick(&panel, Qt::Key_Escape);
    QVERIFY(panel.isHidden());
}

void PanesTest::panelReturnsTheFocus() {
    auto* window = new Window("W");
    window->resize(800, 600);
    new TextBox(window);
    auto* box = new TextBox(window);
    FloatingPanel panel(window);
    auto* inside = new TextBox;
    window->open();
    QVERIFY(QTest::qWaitForWindowActive(window));
    box->setFocus();
    panel.show(inside, {0, 0});
    inside->setFocus();

    bool mayPutAway = false;
    panel.setMayPutAway([&] { return mayPutAway; });
    QTest::keyClick(inside, Qt::Key_Escape);
    QVERIFY(panel.isVisible() && inside->hasFocus());
    mayPutAway = true;
    QTest::keyClick(inside, Qt::Key_Escape);
    QVERIFY(panel.isHidden() && box->hasFocus());
    window->unload();
}

REGISTER_TEST(PanesTest)
#include "PanesTest.moc"
