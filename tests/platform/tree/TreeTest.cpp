#include "platform/tree/Tree.h"

#include "Drag.h"
#include "ProcessorTime.h"
#include "Test.h"
#include "platform/forms/Guard.h"
#include "platform/text/Error.h"

#include <QBoxLayout>
#include <QDialog>
#include <QListWidget>
#include <QPushButton>
#include <QScrollBar>
#include <QShortcut>

class TreeTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init();
    void knowsItsNodes();
    void refusesWhatDoesNotFit();
    void removingTheSelectedNodeSelectsNone();
    void selectingInCodeShowsTheNodeAndRaisesNothing();
    void reportsAClick();
    void waitsNoLongerThanTheUserDoes();
    void reportsADoubleClickOnceTheNodeHasOpened();
    void theRightButtonSelectsNothing();
    void theExpanderAsksForMissingChildren();
    void loadsWhatIsBelowANode();
    void handlersMayRebuildOrDeleteTheTree();
    void takesDroppedTexts();
    void letsNodesBeDragged();
    void keysChooseLikeClicks();
    void keysCanBeKeptFromTheTree();
    void holdsManyNodes();
    void fitsEverySize();

private:
    QPoint at(const QString& key) const;
    void press(const QString& key, Qt::MouseButton button = Qt::LeftButton) const {
        QTest::mouseClick(tree_->viewport(), button, {}, at(key));
    }
    QStringList takeEvents() { return std::exchange(events_, {}); }

    std::unique_ptr<Tree> tree_;
    QStringList events_;
};

void TreeTest::init() {
    events_.clear();
    tree_ = std::make_unique<Tree>();
    tree_->resize(300, 400);
    tree_->show();
    tree_->add({.key = "K", .text = "Kunden", .bold = true, .color = qRgb(0, 0, 255)});
    tree_->add({.key = "K1", .text = "Müller", .parent = "K", .tag = "1,2"});
    tree_->add({.key = "K1.7", .text = "AN7", .parent = "K1"});
    tree_->add({.key = "k", .text = "Kleinteile"});

    on(tree_.get(), &Tree::pressed, this,
       [this](const TreeNode& node) { events_ << "pressed " + node.key + " at " + tree_->selected().key; });
    on(tree_.get(), &Tree::clicked, this,
       [this](const TreeNode& node) { events_ << "clicked " + node.key + " at " + tree_->selected().key; });
    on(tree_.get(), &Tree::taken, this, [this](const TreeNode& node) {
        events_ << "taken " + node.key + (tree_->isOpen(node.key) ? " open" : " closed");
    });
    on(tree_.get(), &Tree::chosen, this, [this](const TreeNode& node) { events_ << "chosen " + node.key; });
}

QPoint TreeTest::at(const QString& key) const {
    for (QPoint point(150, 2); point.y() < tree_->height(); point.ry() += 4)
        if (tree_->nodeAt(point).key == key)
            return point + QPoint(0, 4);
    return {150, tree_->height() - 10};
}

void TreeTest::knowsItsNodes() {
    const TreeNode deep = tree_->node("K1.7");
    QCOMPARE(deep.level, 3);
    QCOMPARE(deep.parent, "K1");
    QCOMPARE(deep.root, "K");
    QCOMPARE(tree_->node("k").root, "k"); // another node than "K"
    QCOMPARE(tree_->children(""), (QStringList{"K", "k"}));
    QCOMPARE(tree_->childCount("K"), 1);

    TreeNode changed = tree_->node("K1");
    changed.picture = "folder";
    changed.italic = true;
    changed.parent = "k"; // nodes do not move
    tree_->change(changed);
    QCOMPARE(tree_->node("K1").picture, "folder");
    QVERIFY(tree_->node("K1").italic);
    QCOMPARE(tree_->node("K1").tag, "1,2");
    QCOMPARE(tree_->node("K1").parent, "K");
}

void TreeTest::refusesWhatDoesNotFit() {
    QVERIFY_THROWS_EXCEPTION(Error, tree_->add({.key = "K1", .parent = "k"}));
    QVERIFY_THROWS_EXCEPTION(Error, tree_->add({.key = "new", .parent = "missing"}));
    QVERIFY_THROWS_EXCEPTION(Error, tree_->add({.text = "no key"}));
    QVERIFY_THROWS_EXCEPTION(Error, tree_->change({.key = "missing"}));
    QVERIFY(!tree_->node("missing"));
    QCOMPARE(tree_->count(), 4);
}

void TreeTest::removingTheSelectedNodeSelectsNone() {
    tree_->select("K1.7");
    tree_->remove("K1");
    QVERIFY(!tree_->selected());
    QVERIFY(!tree_->has("K1.7"));
    QCOMPARE(tree_->count(), 2);

    tree_->select("k");
    tree_->removeChildren("K");
    tree_->remove("K");
    QCOMPARE(tree_->selected().key, "k");
    QCOMPARE(tree_->children(""), QStringList{"k"});
    tree_->clear();
    QVERIFY(!tree_->selected());
}

void TreeTest::selectingInCodeShowsTheNodeAndRaisesNothing() {
    QVERIFY(tree_->select("K1.7"));
    QVERIFY(tree_->isOpen("K") && tree_->isOpen("K1"));
    QVERIFY(!tree_->select("missing"));
    QCOMPARE(tree_->selected().key, "K1.7");
    QVERIFY(tree_->select(""));
    QVERIFY(!tree_->selected());
    QTest::qWait(600);
    QCOMPARE(takeEvents(), QStringList());
}

void TreeTest::reportsAClick() {
    tree_->select("K");
    press("k");
    QCOMPARE(takeEvents(), (QStringList{"pressed k at K", "clicked k at k"}));
    tree_->select("K");
    QTRY_COMPARE(events_, QStringList{"chosen K"}); // the one selected by then

    press("k");
    press("beside the nodes");
    takeEvents();
    QTest::qWait(600);
    QCOMPARE(takeEvents(), QStringList());
    QCOMPARE(tree_->selected().key, "k");
}

/// What he does next counts in what the node shows.
void TreeTest::waitsNoLongerThanTheUserDoes() {
    QWidget window;
    auto* list = new QListWidget(&window);
    auto* button = new QPushButton("Entfern.", &window);
    const QShortcut command(QKeySequence("Ctrl+N"), &window);
    (new QHBoxLayout(&window))->addWidget(tree_.get());
    window.layout()->addWidget(list);
    window.layout()->addWidget(button);
    window.show();
    QVERIFY(QTest::qWaitForWindowActive(&window));
    on(button, &QPushButton::clicked, this, [this] { events_ << "button"; });
    on(&command, &QShortcut::activated, this, [this] { events_ << "command"; });
    on(list, &QListWidget::itemPressed, this,
       [this](QListWidgetItem* item) { events_ << "row " + item->text(); });
    on(list, &QListWidget::itemDoubleClicked, this, [this] { events_ << "double-click"; });

    const auto nothing = [] {};
    const auto fill = [&] {
        list->clear();
        list->addItem("new");
    };
    const auto ask = [&] {
        QDialog question(&window);
        QTimer::singleShot(0, &question, &QDialog::accept);
        question.exec();
    };
    const auto clickRow = [&] {
        QTest::mouseClick(list->viewport(), Qt::LeftButton, {}, {5, 5});
        QTest::mouseDClick(list->viewport(), Qt::LeftButton, {}, {5, 5});
    };
    const auto clickButton = [&] { QTest::mouseClick(button, Qt::LeftButton); };
    const auto giveCommand = [&] { QTest::keyClick(&window, Qt::Key_N, Qt::ControlModifier); };
    const struct {
        std::function<void()> shows, act;
        QStringList events;
    } cases[] = {
        {nothing, clickRow, {"row old", "double-click"}},
        {fill, clickRow, {}}, // it was meant for another row
        {nothing, clickButton, {"button"}},
        {[&] { button->hide(); }, clickButton, {}},
        {ask, clickButton, {}},
        {nothing, giveCommand, {"command"}},
        {ask, giveCommand, {}},
        {nothing, [&] { press("beside the nodes"); }, {"pressed  at k"}},
    };
    for (const auto& [shows, act, events] : cases) {
        list->clear();
        list->addItem("old");
        button->show();
        window.activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(&window));
        const auto handler = on(tree_.get(), &Tree::chosen, this, shows);
        tree_->setFocus();
        press("k");
        takeEvents();
        act();
        QCOMPARE(takeEvents().join(u'|'), (QStringList{"chosen k"} + events).join(u'|'));
        disconnect(handler);
    }
    QTest::qWait(600);
    QCOMPARE(takeEvents(), QStringList());
    tree_->setFocus();
    press("k");
    takeEvents();
    QTest::keyClick(&window, Qt::Key_Tab); // to what the node shows
    QCoreApplication::processEvents();
    QCOMPARE(takeEvents(), QStringList{"chosen k"});
    tree_->setParent(nullptr);
}

void TreeTest::reportsADoubleClickOnceTheNodeHasOpened() {
    for (const QString state : {"open", "closed"}) {
        press("K");
        QTest::mouseDClick(tree_->viewport(), Qt::LeftButton, {}, at("K"));
        QCOMPARE(takeEvents().last(), "taken K " + state);
        QTest::qWait(600);
        QCOMPARE(takeEvents(), QStringList());
    }
    // On a node without children it toggles nothing.
    press("k");
    QTest::mouseDClick(tree_->viewport(), Qt::LeftButton, {}, at("k"));
    QCOMPARE(takeEvents().last(), "taken k closed");
}

void TreeTest::theRightButtonSelectsNothing() {
    tree_->select("K");
    press("k", Qt::RightButton);
    QCOMPARE(takeEvents(), (QStringList{"pressed k at K", "clicked k at K"}));
    QTest::qWait(600);
    QCOMPARE(takeEvents(), QStringList());
}

void TreeTest::theExpanderAsksForMissingChildren() {
    tree_->add({.key = "P", .text = "Pakete", .openable = true});
    QList<TreeNode> children;
    tree_->setLoader({}, [&](const TreeNode& node) {
        events_ << "opened " + node.key;
        return children;
    });
    const QPoint expander(tree_->indentation() / 2, at("P").y());

    QTest::mouseClick(tree_->viewport(), Qt::LeftButton, {}, expander);
    QCOMPARE(takeEvents(), (QStringList{"pressed P at ", "opened P"}));
    QVERIFY(!tree_->isOpen("P")); // nothing came

    children << TreeNode{.key = "P1", .text = "Bad"};
    QTest::mouseClick(tree_->viewport(), Qt::LeftButton, {}, expander);
    QVERIFY(tree_->isOpen("P"));
    QTest::mouseClick(tree_->viewport(), Qt::LeftButton, {}, expander);
    QVERIFY(!tree_->isOpen("P"));

    tree_->removeChildren("P");
    tree_->select("P");
    takeEvents();
    QTest::keyClick(tree_.get(), Qt::Key_Right);
    QCOMPARE(takeEvents(), QStringList{"opened P"});
    QVERIFY(tree_->isOpen("P"));
}

void TreeTest::loadsWhatIsBelowANode() {
    QStringList letters{"a", "b"};
    tree_->add({.key = "L", .text = "Letters", .openable = true});
    tree_->setLoader("L", [&](const TreeNode& node) {
        QList<TreeNode> nodes;
        for (const QString& letter : letters)
            nodes << TreeNode{.key = node.key + letter, .text = letter, .openable = node.level < 3}
                  << TreeNode{.key = node.key + letter, .text = "twice"};
        return nodes << TreeNode{.key = "deep" + node.key, .parent = nodes.first().key};
    });
    const QPoint expander(tree_->indentation() / 2, at("L").y());
    QTest::mouseClick(tree_->viewport(), Qt::LeftButton, {}, expander);
    QCOMPARE(takeEvents(), QStringList{"pressed L at "});
    QCOMPARE(tree_->children("L"), (QStringList{"La", "Lb"}));
    QCOMPARE(tree_->children("La"), QStringList{"deepL"});
    tree_->setOpen("Lb", true);
    QCOMPARE(tree_->children("Lb"), (QStringList{"Lba", "Lbb"}));

    tree_->select("Lbb");
    letters = {"b", "c"};
    tree_->reload();
    QCOMPARE(tree_->children("L"), (QStringList{"Lb", "Lc"}));
    QVERIFY(tree_->isOpen("Lb"));
    QCOMPARE(tree_->selected().key, "Lbb");

    letters = {"c"};
    tree_->setOpen("L", false);
    QTest::mouseClick(tree_->viewport(), Qt::LeftButton, {}, expander);
    QCOMPARE(tree_->children("L"), QStringList{"Lc"});
    QCOMPARE(tree_->selected().key, "L");

    // The first child of a node that was opened in vain
    QList<TreeNode> numbers;
    tree_->add({.key = "N", .text = "Numbers", .openable = true});
    tree_->setLoader("N", [&](const TreeNode&) { return numbers; });
    tree_->setOpen("N", true);
    numbers << TreeNode{.key = "N1"};
    tree_->reload();
    QVERIFY(tree_->isOpen("N"));
}

void TreeTest::handlersMayRebuildOrDeleteTheTree() {
    const auto rebuild = on(tree_.get(), &Tree::pressed, this, [this] { tree_->clear(); });
    press("K");
    QCOMPARE(takeEvents(), QStringList{"pressed K at "});
    disconnect(rebuild);

    tree_->add({.key = "K", .text = "Kunden"});
    on(tree_.get(), &Tree::pressed, this, [this] { tree_.reset(); });
    QMouseEvent event(QEvent::MouseButtonPress, at("K"), tree_->mapToGlobal(at("K")), Qt::LeftButton,
                      Qt::LeftButton, {});
    QCoreApplication::sendEvent(tree_->viewport(), &event);
    QVERIFY(!tree_);
}

void TreeTest::takesDroppedTexts() {
    tree_->setDrops([](const TreeNode& node, const DraggedText&) { return node.key != "k"; });
    on(tree_.get(), &Tree::dropped, this,
       [this](const TreeNode& node, const DraggedText& text) { events_ << node.key + " " + text.text; });
    QVERIFY(drop(tree_->viewport(), at("K"), "7,8"));
    QVERIFY(drop(tree_->viewport(), at({}), "9"));
    QVERIFY(!drop(tree_->viewport(), at("k"), "7,8"));
    QCOMPARE(takeEvents(), (QStringList{"K 7,8", " 9"}));
}

void TreeTest::letsNodesBeDragged() {
    tree_->setDragText([this](const TreeNode& node) {
        events_ << "dragged " + node.key;
        return QString(); // stays
    });
    QTest::mousePress(tree_->viewport(), Qt::LeftButton, {}, at("K"));
    const auto move = [&](const QPoint& by) {
        QMouseEvent event(QEvent::MouseMove, at("K") + by, tree_->mapToGlobal(at("K") + by), Qt::NoButton,
                          Qt::LeftButton, {});
        QCoreApplication::sendEvent(tree_->viewport(), &event);
    };
    takeEvents();
    move({1, 0}); // a trembling hand
    QCOMPARE(takeEvents(), QStringList());
    move({0, 40});
    move({0, 60});
    QCOMPARE(takeEvents(), QStringList{"dragged K"});
    QCOMPARE(tree_->selected().key, "K");
}

void TreeTest::keysChooseLikeClicks() {
    tree_->select("K");
    QTest::keyClick(tree_.get(), Qt::Key_Down);
    QCOMPARE(takeEvents(), QStringList());
    QTRY_VERIFY(!events_.isEmpty());
    QCOMPARE(takeEvents(), QStringList{"chosen k"});
    QTest::keyClick(tree_.get(), Qt::Key_Return);
    QCOMPARE(takeEvents(), QStringList{"taken k closed"});
}

void TreeTest::keysCanBeKeptFromTheTree() {
    tree_->select("K");
    QTest::keyClick(tree_.get(), Qt::Key_Down);
    QCOMPARE(tree_->selected().key, "k");
    on(tree_.get(), &Tree::keyPressed, this, [](QKeyEvent* event) { event->accept(); });
    QTest::keyClick(tree_.get(), Qt::Key_Up);
    QCOMPARE(tree_->selected().key, "k");
}

void TreeTest::holdsManyNodes() {
    const auto seconds = [&](int groups) {
        return processorTime([&] {
            tree_->clear();
            for (int group = 0; group < groups; ++group) {
                const QString parent = QStringLiteral("G%1").arg(group);
                tree_->add({.key = parent, .text = parent});
                for (int leaf = 0; leaf < 100; ++leaf)
                    tree_->add({.key = QStringLiteral("%1.%2").arg(parent).arg(leaf),
                                .text = "Artikel",
                                .parent = parent});
            }
            const QString last = QStringLiteral("G%1.99").arg(groups - 1);
            tree_->select(last);
            tree_->grab();
            QCOMPARE(tree_->nodeAt(tree_->visualRect(tree_->currentIndex()).center()).key, last);
        });
    };
    const double small = seconds(100), large = seconds(1000);
    QVERIFY2(large < small * 30, qPrintable(QString("%1 s, %2 s").arg(small).arg(large)));
}

// The scroll bar that the widest line needs may hide just that line.
void TreeTest::fitsEverySize() {
    for (const int lines : {8, 1000})
        for (int widest = 2; widest < 8; ++widest) {
            tree_->clear();
            for (int line = 0; line < lines; ++line)
                tree_->add({.key = QString::number(line), .text = QString(line == widest ? 20 : 5, u'W')});
            for (int height = 60; height < 260; ++height) {
                tree_->resize(200, height);
                QCoreApplication::processEvents();
            }
            QVERIFY(tree_->horizontalScrollBar()->isVisible());
        }
}

REGISTER_TEST(TreeTest)
#include "TreeTest.moc"
