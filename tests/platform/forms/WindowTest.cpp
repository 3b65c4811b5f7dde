#include "platform/forms/Window.h"

#include "Test.h"
#include "TestOffice.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Panes.h"
#include "platform/forms/Twips.h"
#include "platform/forms/UserStore.h"
#include "platform/text/Error.h"

#include <QBoxLayout>
#include <QGroupBox>
#include <QMessageBox>
#include <QTextEdit>

namespace {

QStringList events;

class Probe : public Window {
public:
    explicit Probe(const QString& name, QWidget* owner = nullptr) : Window(name, owner) {}
    using Window::Closing;
    Closing answer = Closing::Close;

protected:
    Closing mayClose() override {
        events << objectName() + " asked";
        return answer;
    }
    void unloading() override { events << objectName() + " unloading"; }
    void activated() override { events << objectName() + " activated"; }
    void deactivated() override { events << objectName() + " deactivated"; }
};

QStringList taken() {
    return std::exchange(events, {});
}

bool active(Window* window) {
    return QTest::qWaitForWindowActive(window);
}

} // namespace

class WindowTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init() { events.clear(); }
    void boxesAndOtherProgramsDoNotCountAsSwitches();
    void refusingWindowStays();
    void ownedWindowRefusesForItsOwner();
    void closeBoxHidesWhatUnloadCloses();
    void unloadedWindowRunsNoHandler();
    void lastTypedTextIsStoredBeforeClosing();
    void modalWindowEndsWhenHidden();
    void previewOfAModalWindowIsUsable();
    void errorIsShownOnceAndTheProgramGoesOn();
    void eventsThatFailAreToldAfterwards();
    void boxesBelongToAWindowThatShows();
    void comesForwardWithWhatItAsks();
    void busyPointerRestsWhileTheUserIsAsked();
    void saysTheStepOfLongCommands();
    void namesWhatBecomesOfTypedWork();
    void repaintingLetsNothingElseIn();
    void placeIsKeptInTwips();
    void fitsTheScreen();
    void scrollsWhatTheScreenHasNoRoomFor();
    void scrollsNothingThatFits();
    void keepsWhatIsTypedInSight();
    void ctrlTabLeavesAnyControl();
    void controlsAreFoundByName();
    void userStoreIgnoresLetterCase();
};

void WindowTest::boxesAndOtherProgramsDoNotCountAsSwitches() {
    auto* first = new Probe("A");
    auto* second = new Probe("B");
    first->open();
    QVERIFY(active(first));
    QCOMPARE(taken(), QStringList{"A activated"});

    QMessageBox box(first);
    box.open();
    QVERIFY(QTest::qWaitForWindowActive(&box));
    box.close();
    first->activateWindow();
    QVERIFY(active(first));
    QCOMPARE(taken(), QStringList());

    second->open();
    QVERIFY(active(second));
    QCOMPARE(taken(), QStringList({"A deactivated", "B activated"}));
    QVERIFY(second->unload());
    first->activateWindow();
    QVERIFY(active(first));
    QCOMPARE(taken(), QStringList({"B asked", "B unloading", "A activated"}));
    first->unload();
}

void WindowTest::refusingWindowStays() {
    const QPointer<Probe> window = new Probe("A");
    window->open();
    window->answer = Probe::Closing::Stay;
    QVERIFY(!window->unload());
    QVERIFY(!window->close());
    QVERIFY(window->isVisible());
    window->answer = Probe::Closing::Close;
    taken();
    QVERIFY(window->close());
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    QVERIFY(!window);
    QCOMPARE(events.count("A unloading"), 1);
}

void WindowTest::ownedWindowRefusesForItsOwner() {
    const QPointer<Probe> owner = new Probe("A");
    const QPointer<Probe> owned = new Probe("B", owner);
    owned->answer = Probe::Closing::Stay;
    QVERIFY(!owner->unload());
    owned->answer = Probe::Closing::Hide;
    taken();
    QVERIFY(owner->unload());
    QCOMPARE(events, QStringList({"A asked", "B asked", "B unloading", "A unloading"}));
}

void WindowTest::closeBoxHidesWhatUnloadCloses() {
    const QPointer<Probe> window = new Probe("A");
    window->answer = Probe::Closing::Hide;
    window->open();
    window->close();
    QVERIFY(window->isHidden());
    QCOMPARE(events.count("A unloading"), 0);
    QVERIFY(window->unload());
    QCOMPARE(events.count("A unloading"), 1);
}

void WindowTest::unloadedWindowRunsNoHandler() {
    auto* window = new Probe("A");
    auto* timer = new QTimer(window);
    auto* button = new QPushButton(window);
    int ran = 0;
    on(timer, &QTimer::timeout, window, [&] { ++ran; });
    on(button, &QPushButton::clicked, window, [&] {
        window->unload();
        button->setText("noch da"); // the handler itself may go on
        button->click();
        ++ran;
    });
    timer->start(0);
    button->click();
    QTest::qWait(20);
    QCOMPARE(ran, 1);
}

void WindowTest::lastTypedTextIsStoredBeforeClosing() {
    const QPointer<Probe> window = new Probe("A");
    auto* box = new TextBox(window);
    auto* date = new DateBox(window);
    date->setDate(QDate(2026, 12, 24));
    auto* number = new NumberBox(window);
    on(box, &TextBox::left, window.get(), [=] { events << "stored " + box->text(); });
    window->open();
    QVERIFY(active(window));
    box->setFocus();
    taken();
    QTest::keyClicks(box, "12");
    window->answer = Probe::Closing::Stay;
    window->close();
    QCOMPARE(taken(), QStringList({"stored 12", "A asked"}));
    QVERIFY(box->hasFocus());
    QTest::keyClicks(box, "3");

    auto* other = new Probe("B");
    other->open();
    QVERIFY(active(other));
    QCOMPARE(taken(), QStringList({"stored 123", "A deactivated", "B activated"}));

    // An open date goes on where it was, and so does a number.
    const auto look = [&] {
        other->activateWindow();
        QVERIFY(active(other));
        window->activateWindow();
        QVERIFY(active(window));
    };
    window->activateWindow();
    QVERIFY(active(window));
    date->setFocus();
    QTest::keyClicks(date, "31.");
    look();
    QTest::keyClicks(date, "1.\r");
    QCOMPARE(date->date(), QDate(2027, 1, 31));
    number->setFocus();
    QTest::keyClicks(number, "124");
    look();
    QTest::keyClicks(number, ",46");
    QCOMPARE(number->number(), 124.46);
    other->unload();
    window->answer = Probe::Closing::Close;
    window->unload();
}

void WindowTest::modalWindowEndsWhenHidden() {
    const QPointer<Probe> window = new Probe("A");
    bool modal = false;
    QTimer::singleShot(0, this, [&] {
        modal = window->isModal();
        window->hide();
    });
    window->openModal();
    QVERIFY(modal);
    QVERIFY(window && !window->isModal());
    QTimer::singleShot(0, this, [&] { QTest::keyClick(window, Qt::Key_Escape); });
    window->openModal();
    QVERIFY(events.contains("A unloading"));
}

void WindowTest::previewOfAModalWindowIsUsable() {
    auto* below = new Probe("Below");
    auto* modal = new Probe("Modal");
    const QPointer<Probe> preview = new Probe("Preview");
    auto* button = new QPushButton(preview);
    auto* blocked = new QPushButton(below);
    int pressed = 0;
    on(button, &QPushButton::clicked, preview.get(), [&] { ++pressed; });
    on(blocked, &QPushButton::clicked, below, [&] { pressed += 100; });
    below->open();
    QTimer::singleShot(0, this, [&] {
        preview->open();
        QVERIFY(active(preview));
        QTest::mouseClick(preview->windowHandle(), Qt::LeftButton, {}, {5, 5});
        QTest::mouseClick(below->windowHandle(), Qt::LeftButton, {}, {5, 5});
        modal->unload();
    });
    modal->openModal();
    QCOMPARE(pressed, 1);
    QVERIFY(preview && preview->isVisible());
    preview->unload();
    below->unload();
}

void WindowTest::errorIsShownOnceAndTheProgramGoesOn() {
    TestOffice office;
    QPushButton button;
    on(&button, &QPushButton::clicked, this, [] {
        const BusyPointer busy;
        throw Error("Der Vorgang fehlt!");
    });
    button.click();
    QCOMPARE(office.dialogs.asked(), QStringList{"Der Vorgang fehlt!"});
    QVERIFY(!QGuiApplication::overrideCursor());
}

void WindowTest::eventsThatFailAreToldAfterwards() {
    struct Failing : QLineEdit {
        using QLineEdit::QLineEdit;
        void paintEvent(QPaintEvent*) override { throw Error("Malen!"); }
        void focusOutEvent(QFocusEvent*) override { throw Error("Verlassen!"); }
    };
    TestOffice office;
    Probe window("A");
    Failing box(&window);
    QLineEdit next(&window);
    window.open();
    QVERIFY(active(&window));
    for (int i = 0; i < 3; ++i) { // a message box above it makes it paint anew each time
        box.repaint();
        QCoreApplication::processEvents();
    }
    QCOMPARE(office.dialogs.asked(), QStringList{"Malen!"});
    for (int i = 0; i < 2; ++i) {
        box.setFocus();
        next.setFocus();
        QVERIFY(next.hasFocus());
        QCOMPARE(office.dialogs.asked(), QStringList());
        QCoreApplication::processEvents();
        QCOMPARE(office.dialogs.asked(), QStringList{"Verlassen!"});
    }
}

void WindowTest::boxesBelongToAWindowThatShows() {
    Probe window("A");
    window.open();
    QVERIFY(active(&window));
    for (const bool shows : {true, false}) {
        if (!shows)
            window.showMinimized();
        QWidget* owner = nullptr;
        QTimer::singleShot(0, this, [&] {
            owner = QApplication::activeModalWidget()->parentWidget();
            QTest::keyClick(QApplication::activeModalWidget(), Qt::Key_Return);
        });
        say("Fertig.");
        QCOMPARE(owner != nullptr, shows);
    }
}

void WindowTest::comesForwardWithWhatItAsks() {
    struct Cell : QLineEdit, Entry {
        using QLineEdit::QLineEdit;
        bool settle() override { return text().isEmpty() || (say("Hier steht eine Zahl."), false); }
    };
    struct Changed : Window {
        Changed() : Window("A") {}
        Closing mayClose() override { return askToDiscard("Verwerfen ?") ? Closing::Close : Closing::Stay; }
    } changed;
    Cell cell(&changed);
    Probe last("B");
    for (const char* typed : {"12.5", ""}) {
        cell.setText(typed);
        changed.open();
        QVERIFY(active(&changed));
        cell.setFocus();
        changed.showMinimized();
        last.open();
        QVERIFY(active(&last));
        QWidget* owner = nullptr;
        QTimer::singleShot(0, this, [&] {
            owner = QApplication::activeModalWidget()->parentWidget();
            QTest::keyClick(QApplication::activeModalWidget(), Qt::Key_Escape);
        });
        QVERIFY(!changed.unload());
        QVERIFY(owner == &changed && !changed.isMinimized());
    }
}

void WindowTest::busyPointerRestsWhileTheUserIsAsked() {
    const BusyPointer outer, inner;
    QTimer::singleShot(0, this, [] {
        QVERIFY(!QGuiApplication::overrideCursor());
        QTest::keyClick(QApplication::activeModalWidget(), Qt::Key_Return);
    });
    QVERIFY(!ask("Eintrag löschen ?")); // Enter says No
    QCOMPARE(QGuiApplication::overrideCursor()->shape(), Qt::WaitCursor);
}

void WindowTest::saysTheStepOfLongCommands() {
    Window window("Liste");
    window.open();
    QVERIFY(QTest::qWaitForWindowActive(&window));
    const auto step = [&] { return window.findChild<QLabel*>("Schritt"); };
    {
        const BusyPointer busy;
        showLateStep("Seite 1 ..."); // nothing flickers
        QVERIFY(!step());
        showStep("Die Artikel werden gelöscht ...");
        QVERIFY(step() && step()->isVisible());
    }
    QVERIFY(!step());
}

void WindowTest::namesWhatBecomesOfTypedWork() {
    const auto answered = [this](const std::function<void(QWidget * box)>& answer) {
        QTimer::singleShot(0, this, [&] { answer(QApplication::activeModalWidget()); });
        return askToDiscard("Können die Angaben verworfen werden ?");
    };
    for (const Qt::Key key : {Qt::Key_Return, Qt::Key_Escape})
        QVERIFY(!answered([&](QWidget* box) { QTest::keyClick(box, key); }));
    QStringList buttons;
    QVERIFY(answered([&](QWidget* box) {
        for (auto* button : box->findChildren<QPushButton*>()) {
            buttons << button->text().remove(u'&');
            if (buttons.last() == "Verwerfen")
                QTimer::singleShot(0, button, &QPushButton::click);
        }
    }));
    QVERIFY(buttons.contains("Zurück"));
}

void WindowTest::repaintingLetsNothingElseIn() {
    class Painted : public QWidget {
    public:
        int painted = 0;
        void paintEvent(QPaintEvent*) override { ++painted; }
    } widget;
    widget.show();
    QVERIFY(QTest::qWaitForWindowExposed(&widget));
    widget.painted = 0;
    int ran = 0;
    QTimer timer;
    on(&timer, &QTimer::timeout, this, [&] { ++ran; });
    timer.start(0);
    widget.update();
    repaintNow();
    QCOMPARE(widget.painted, 1);
    QCOMPARE(ran, 0);
}

void WindowTest::placeIsKeptInTwips() {
    auto* window = new Probe("A");
    window->setPlace({1440, 722, 10667, 8000});
    QCOMPARE(window->place(), QRectF(1440, 722, 10667, 8000));
    QCOMPARE(window->size(), QSize(711, 533));
    window->open();
    window->resize(600, 400);
    QCOMPARE(window->place().size(), QSizeF(9000, 6000));
    window->unload();
}

void WindowTest::fitsTheScreen() {
    const QRect screen = QGuiApplication::primaryScreen()->availableGeometry();
    for (const QRect& kept : {QRect(screen.width() - 100, 50, 400, 300), QRect(10, 10, 4000, 3000)}) {
        auto* window = new Probe("A");
        window->setPlace(
            {toTwips(kept.x()), toTwips(kept.y()), toTwips(kept.width()), toTwips(kept.height())});
        window->open();
        QVERIFY(screen.contains(window->frameGeometry()));
        window->unload();
    }
}

void WindowTest::scrollsWhatTheScreenHasNoRoomFor() {
    const QRect screen = QGuiApplication::primaryScreen()->availableGeometry();
    for (const bool later : {false, true}) { // as when more commands come
        auto* window = new Probe("A");
        auto* layout = new QVBoxLayout(window);
        auto* large = new QWidget;
        large->setMinimumSize(screen.size() * 2);
        large->setHidden(later);
        auto* last = named(new TextBox, "last");
        layout->addWidget(large);
        layout->addWidget(last);
        window->open();
        large->show();
        QTRY_VERIFY(window->findChild<ScrollPage*>());
        QTRY_VERIFY(screen.contains(window->frameGeometry()));
        QCOMPARE(findControl(window, "last"), last);
        QVERIFY(active(window));
        last->setFocus();
        QTRY_VERIFY(!last->visibleRegion().isEmpty());
        window->unload();
    }
}

void WindowTest::scrollsNothingThatFits() {
    auto* window = new Probe("A");
    auto* page = new QWidget;
    page->setMinimumSize(300, QGuiApplication::primaryScreen()->availableSize().height() - 100);
    (new QVBoxLayout(window))->addWidget(new ScrollPage(page));
    window->open();
    QTRY_COMPARE(page->visibleRegion().boundingRect(), page->rect());
    window->unload();
}

void WindowTest::keepsWhatIsTypedInSight() {
    auto* window = new Probe("A");
    auto* text = new QTextEdit;
    text->setMinimumHeight(QGuiApplication::primaryScreen()->availableSize().height() * 2);
    (new QVBoxLayout(window))->addWidget(new ScrollPage(text));
    window->open();
    QVERIFY(active(window));
    text->setFocus();
    QCoreApplication::processEvents(); // which shows where he begins
    QTest::keyClicks(text, QString(60, u'\r'));
    QTRY_VERIFY(text->viewport()->visibleRegion().contains(text->cursorRect().center()));
    window->unload();
}

void WindowTest::ctrlTabLeavesAnyControl() {
    auto* window = new Probe("A");
    auto* layout = new QVBoxLayout(window);
    auto* text = new QTextEdit;
    auto* next = new TextBox;
    layout->addWidget(text);
    layout->addWidget(next);
    window->open();
    QVERIFY(active(window));
    text->setFocus();
    QTest::keyClick(text, Qt::Key_Tab, Qt::ControlModifier);
    QVERIFY(next->hasFocus());
    QTest::keyClick(next, Qt::Key_Backtab, Qt::ControlModifier | Qt::ShiftModifier);
    QVERIFY(text->hasFocus());
    QCOMPARE(text->toPlainText(), "");
    window->unload();
}

void WindowTest::controlsAreFoundByName() {
    auto* window = new Probe("A");
    auto* pane = new Probe("Pane", window);
    named(new PictureButton("document-save", {}, pane), "cmd1", 3);
    auto* frame = named(new QGroupBox(window), "Frm_Übernahme");
    auto* button = named(new PictureButton("document-save", {}, frame), "cmd1", 3);
    QCOMPARE(findControl(window, "frm_übernahme"), frame);
    QCOMPARE(findControl<PictureButton>(window, "CMD1", 3), button);
    QVERIFY(!findControl(window, "cmd1", 2));
    QVERIFY(!findControl<TextBox>(window, "cmd1", 3));
    window->unload();
}

void WindowTest::userStoreIgnoresLetterCase() {
    QVERIFY(!userstore::read("Ang_Edit", "Top"));
    userstore::write("Ang_Edit", "Top", "1440,5");
    userstore::write("ANG_EDIT", "TOP", "-15");
    QCOMPARE(userstore::read("ang_edit", "top"), "-15");
    QVERIFY(!userstore::read("Ang_Edit", "Left"));
}

REGISTER_TEST(WindowTest)
#include "WindowTest.moc"
