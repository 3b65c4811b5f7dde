#include "platform/forms/Keys.h"

#include "Test.h"
#include "TestOffice.h"
#include "platform/forms/Boxes.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Window.h"

#include <QBoxLayout>
#include <QDialog>
#include <QTimer>

class KeysTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init();
    void cleanup() { window_->unload(); }
    void heldKeysActOnce_data();
    void heldKeysActOnce();
    void heldShortcutsActOnce();
    void keysEndWithTheirWindow();
    void digitsAreNoCommandsWhileNumIsOff();
    void doubleClickOnAButtonIsOneClick();
    void secondClickLeavesInFrontWhatTheFirstOpened();
    void commandsWaitForWhatIsTyped();
    void commandsOfAPaneEndWhatIsOpenInItsWindow();
    void commandsGoOnAfterAQuestion();
    void typingOnAnswersNothing();

private:
    QPointer<Window> window_;
    NumberBox* number_ = nullptr;
    MemoBox* memo_ = nullptr;
    PictureButton* button_ = nullptr;
    int clicks_ = 0;
};

void KeysTest::init() {
    window_ = new Window("F");
    auto* layout = new QVBoxLayout(window_);
    layout->addWidget(number_ = named(new NumberBox, "number"));
    layout->addWidget(memo_ = named(new MemoBox, "memo"));
    layout->addWidget(button_ = named(new PictureButton("document-new"), "button"));
    named(new QWidget(window_), "proposals")->setFocusProxy(number_);
    button_->setShortcut(QKeySequence("Ctrl+N"));
    button_->setFocusPolicy(Qt::NoFocus);
    clicks_ = 0;
    on(button_, &PictureButton::clicked, this, [this] { ++clicks_; });
    window_->open();
    QVERIFY(QTest::qWaitForWindowActive(window_));
}

void KeysTest::heldKeysActOnce_data() {
    QTest::addColumn<QString>("control");
    QTest::addColumn<Qt::Key>("key");
    QTest::addColumn<int>("arrived"); // of three while it is held, and another press
    QTest::newRow("command") << "button" << Qt::Key_Return << 2;
    QTest::newRow("removes a row") << "button" << Qt::Key_Delete << 2;
    QTest::newRow("moves") << "button" << Qt::Key_Down << 4;
    QTest::newRow("deletes letters") << "number" << Qt::Key_Delete << 4;
    QTest::newRow("deletes below its proposals") << "proposals" << Qt::Key_Backspace << 4;
    QTest::newRow("leaves a line") << "number" << Qt::Key_Return << 2;
    QTest::newRow("writes lines") << "memo" << Qt::Key_Return << 4;
    QTest::newRow("closes") << "memo" << Qt::Key_Escape << 2;
}

void KeysTest::heldKeysActOnce() {
    struct Counting : QObject {
        bool eventFilter(QObject*, QEvent* event) override {
            return event->type() == QEvent::KeyPress && ++count;
        }
        int count = 0;
    } counting;
    QFETCH(QString, control);
    QFETCH(Qt::Key, key);
    QWidget* receiver = findControl(window_, control);
    receiver->installEventFilter(&counting);
    const auto send = [&](QEvent::Type type, quint64 time, bool repeats = false) {
        QKeyEvent event(type, key, Qt::NoModifier, 36, 0, 0, {}, repeats);
        event.setTimestamp(time);
        QApplication::sendEvent(receiver, &event);
    };
    send(QEvent::KeyPress, 1000);
    send(QEvent::KeyRelease, 1500, true);
    send(QEvent::KeyPress, 1500, true);
    send(QEvent::KeyRelease, 1540); // as Qt takes it when the machine is busy
    send(QEvent::KeyPress, 1540);
    send(QEvent::KeyRelease, 1580);
    send(QEvent::KeyPress, 1900);
    QTEST(counting.count, "arrived");
}

void KeysTest::heldShortcutsActOnce() {
    for (const bool repeats : {false, true, true, false})
        QTest::simulateEvent(number_, true, Qt::Key_N, Qt::ControlModifier, {}, repeats);
    QCOMPARE(clicks_, 2);
}

void KeysTest::keysEndWithTheirWindow() {
    number_->setFocus();
    for (const bool open : {true, false}) {
        window_->setVisible(open);
        QTest::keyClick(window_->windowHandle(), Qt::Key_5); // perhaps pressed while it was open
    }
    QCOMPARE(number_->text(), "5");
}

void KeysTest::digitsAreNoCommandsWhileNumIsOff() {
    DateBox date;
    date.setValue(QDate(2026, 5, 17).startOfDay()); // on the first of a month Down leads nowhere
    const QDateTime day = date.value();
    QTest::keyClick(&date, Qt::Key_Down, Qt::KeypadModifier); // 2
    QCOMPARE(date.value(), day);
    QTest::keyClick(&date, Qt::Key_Down);
    QVERIFY(date.value() < day);

    number_->setNumber(500);
    QTest::keyClick(number_, Qt::Key_Home, Qt::KeypadModifier); // 7,
    QTest::keyClick(number_, Qt::Key_Delete, Qt::KeypadModifier);
    QCOMPARE(number_->number(), 500);
    number_->selectAll();
    QTest::keyClick(number_, Qt::Key_Left, Qt::KeypadModifier); // 4
    QTest::keyClicks(number_, "450");
    QTest::keyClick(number_, Qt::Key_Enter, Qt::KeypadModifier);
    QCOMPARE(number_->number(), 450);
}

void KeysTest::doubleClickOnAButtonIsOneClick() {
    const auto doubleClick = [this] {
        QTest::mouseClick(button_, Qt::LeftButton);
        QTest::mouseDClick(button_, Qt::LeftButton); // its second press
        QTest::mouseRelease(button_, Qt::LeftButton);
        return std::exchange(clicks_, 0);
    };
    QCOMPARE(doubleClick(), 1);
    button_->setGoesBySteps();
    QCOMPARE(doubleClick(), 2);
}

void KeysTest::secondClickLeavesInFrontWhatTheFirstOpened() {
    auto* opened = new Window("G");
    on(button_, &PictureButton::clicked, opened, &Window::open);
    QTest::mouseClick(button_, Qt::LeftButton);
    QVERIFY(QTest::qWaitForWindowActive(opened));
    window_->activateWindow(); // as the desktop does for the click
    QVERIFY(QTest::qWaitForWindowActive(window_));
    QTest::mouseDClick(button_, Qt::LeftButton);
    QVERIFY(QTest::qWaitForWindowActive(opened));
    opened->unload();
}

void KeysTest::commandsWaitForWhatIsTyped() {
    TestOffice office;
    number_->setRange({0, 100});
    QList<double> entered;
    on(number_, &TextBox::left, this, [&] { entered << number_->number(); });
    number_->setFocus();
    const std::function<void()> commands[] = {
        [this] { QTest::mouseClick(button_, Qt::LeftButton); },
        [this] { QTest::keyClick(number_, Qt::Key_N, Qt::ControlModifier); },
    };
    for (const auto& command : commands) {
        number_->selectAll();
        QTest::keyClicks(number_, "500");
        command();
        QCOMPARE(office.dialogs.asked().size(), 1); // it is too large
        QCOMPARE(std::exchange(clicks_, 0), 0);
        number_->selectAll();
        QTest::keyClicks(number_, "50");
        entered.clear();
        command();
        QCOMPARE(entered, QList<double>{50});
        QCOMPARE(std::exchange(clicks_, 0), 1);
        QCOMPARE(number_->selectedText(), "50,00"); // the next number replaces it
    }

    // Other clicks are no commands: beside all controls nothing ends, and a field clicked gets the next keys.
    QTest::keyClicks(number_, "5");
    QTest::mouseClick(window_, Qt::LeftButton);
    QTest::keyClicks(number_, "00");
    QCOMPARE(number_->text(), "500");
    QTest::mouseClick(memo_->viewport(), Qt::LeftButton);
    QCOMPARE(office.dialogs.asked().size(), 1);
    QVERIFY(memo_->hasFocus());

    // A menu would be that of what was chosen before.
    memo_->setContextMenuPolicy(Qt::CustomContextMenu);
    const QSignalSpy menus(memo_, &QWidget::customContextMenuRequested);
    for (const QString typed : {"500", "50"}) {
        number_->setFocus();
        number_->selectAll();
        QTest::keyClicks(number_, typed);
        QTest::mousePress(memo_->viewport(), Qt::RightButton);
        QContextMenuEvent menu(QContextMenuEvent::Mouse, {}, {}, Qt::NoModifier);
        QApplication::sendEvent(memo_->viewport(), &menu);
        QCOMPARE(menus.size(), typed == "50" ? 1 : 0);
    }
}

void KeysTest::commandsOfAPaneEndWhatIsOpenInItsWindow() {
    auto* date = new DateBox;
    window_->layout()->addWidget(date);
    date->show();
    date->setDate(QDate(2026, 12, 24));
    date->setFocus();
    QTest::keyClicks(date, "31.");
    auto* pane = new Window("P", window_);
    auto* command = new PictureButton("document-new", {}, pane);
    QDate taken;
    on(command, &PictureButton::clicked, this, [&] { taken = date->date(); });
    pane->open();
    QVERIFY(QTest::qWaitForWindowActive(pane));
    command->setFocus();
    QTest::keyClick(command, Qt::Key_Return);
    QCOMPARE(taken, QDate(2026, 12, 31));
}

void KeysTest::commandsGoOnAfterAQuestion() {
    on(number_, &TextBox::left, this, [] {
        QDialog question;
        QTimer::singleShot(0, &question, &QDialog::accept);
        question.exec();
    });
    number_->setFocus();
    QTest::keyClicks(number_, "5");
    QTest::mousePress(button_, Qt::LeftButton); // the question gets the release
    QCOMPARE(clicks_, 1);
    QVERIFY(!button_->isDown());
}

void KeysTest::typingOnAnswersNothing() {
    bool stayed = false;
    QTimer::singleShot(0, this, [&] {
        const QPointer<QWidget> box = QApplication::activeModalWidget();
        QTRY_VERIFY(box->isActiveWindow());
        for (const Qt::Key key : {Qt::Key_3, Qt::Key_Return, Qt::Key_J}) // the next quantity and article
            QTest::keyClick(box->focusWidget(), key, Qt::NoModifier);
        stayed = box && box->isVisible();
        QTest::qWait(1100);
        QTest::keyClick(box->focusWidget(), Qt::Key_Return);
    });
    QVERIFY(ask("Wird gespeichert ?", {}, true));
    QVERIFY(stayed);
}

REGISTER_TEST(KeysTest)
#include "KeysTest.moc"
