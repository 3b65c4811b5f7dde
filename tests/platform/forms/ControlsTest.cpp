#include "platform/forms/Controls.h"

#include "Test.h"
#include "TestOffice.h"
#include "platform/forms/Boxes.h"
#include "platform/forms/FontDialog.h"
#include "platform/forms/Window.h"
#include "platform/text/Error.h"

#include <QBoxLayout>
#include <QClipboard>
#include <QDoubleSpinBox>
#include <QToolTip>

class ControlsTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void numberBoxTakesOnlyNumbers_data();
    void numberBoxTakesOnlyNumbers();
    void refusedKeysAreExplained();
    void numberBoxKeepsItsNumber();
    void numberBoxIsMarkedWithItsWindow();
    void numberBoxRefusesWhatIsOutOfRange();
    void numberBoxHoldsStoredAmounts();
    void typingLimitSparesLongerTexts();
    void pastedTextIsMadeToFit();
    void memoLimitCountsLineEnds();
    void enterMovesOn();
    void datesCanBeTyped_data();
    void datesCanBeTyped();
    void firstClickMarksTheWholeDate();
    void clickedPartOfADateIsTypedAnew();
    void datesAreMeantNearby_data();
    void datesAreMeantNearby();
    void dueDatesFollowTheirDocument();
    void periodsAreTypedWithoutYears();
    void todayGoesOnOvernight();
    void clicksChangeNoDate();
    void keysOfButtonsActAtOnce();
    void textBoxTellsCodeFromUser();
    void comboRaisesChosenEveryTime();
    void optionRaisesChosenInCode();
    void doubleClickIsOneClick();
    void fontDialogChangesOnlyWhatTheUserDoes();
};

void ControlsTest::numberBoxTakesOnlyNumbers_data() {
    QTest::addColumn<QString>("before");
    QTest::addColumn<int>("cursor");
    QTest::addColumn<QString>("typed");
    QTest::addColumn<QString>("after");
    QTest::newRow("digits and comma") << "" << 0 << "12,5"
                                      << "12,5";
    QTest::newRow("minus first") << "" << 0 << "-5"
                                 << "-5";
    QTest::newRow("minus before a number") << "5" << 0 << "-"
                                           << "-5";
    QTest::newRow("correction") << "1.234,50" << 5 << "\b"
                                << "123,50";
    QTest::newRow("letters") << "1" << 1 << "e2x"
                             << "12";
}

void ControlsTest::numberBoxTakesOnlyNumbers() {
    QFETCH(QString, before);
    QFETCH(int, cursor);
    QFETCH(QString, typed);
    NumberBox box;
    box.setText(before);
    box.setCursorPosition(cursor);
    QTest::keyClicks(&box, typed);
    QTEST(box.text(), "after");
}

void ControlsTest::refusedKeysAreExplained() {
    NumberBox number;
    TextBox text;
    text.setTypingLimit(2);
    const auto hint = [](TextBox& box, const char* typed) {
        QTest::keyClicks(&box, typed);
        return QToolTip::text();
    };
    QCOMPARE(hint(number, "12"), "");
    QCOMPARE(hint(number, "x"), "Hier steht eine Zahl, zum Beispiel 1.234,50.");
    QCOMPARE(hint(text, "abc"), "Hier haben 2 Zeichen Platz.");
    text.setTypingLimit(4);
    text.setYieldsBlanks(true);
    for (const auto& [typed, kept] : {std::pair("1 2 34", "1234"), {"1 2 ab", "1 2 "}}) {
        text.clear();
        QTest::keyClicks(&text, typed);
        QCOMPARE(text.text(), kept);
    }
    text.setText("1 23");
    text.setCursorPosition(1);
    QTest::keyClicks(&text, "45"); // in the middle there is no room
    QCOMPARE(text.text(), "1 23");
}

void ControlsTest::numberBoxKeepsItsNumber() {
    QWidget form;
    NumberBox box(&form), next(&form);
    form.show();
    form.activateWindow();
    QVERIFY(QTest::qWaitForWindowActive(&form));
    box.setFocus();
    box.setNumber(1234.5);
    QCOMPARE(box.text(), "1.234,50");
    box.selectAll();
    QTest::keyClick(&box, Qt::Key_Backspace);
    QCOMPARE(box.text(), "");
    QCOMPARE(box.number(), 1234.5);
    next.setFocus();
    QCOMPARE(box.text(), "1.234,50");

    box.setText("?");
    QTest::mouseClick(&box, Qt::LeftButton, {}, {box.width() / 2, 5}); // before the 0
    QCOMPARE(box.text(), "0,00");
    QTest::keyClicks(&box, "5");
    QCOMPARE(box.number(), 5);

    next.setFocus();
    const QPoint digit(box.width() - 12, 5);
    QTest::mousePress(&box, Qt::LeftButton, {}, digit);
    QTest::mouseMove(&box, digit - QPoint(1, 0)); // no hand is quite still
    QTest::mouseRelease(&box, Qt::LeftButton, {}, digit - QPoint(1, 0));
    QTest::keyClicks(&box, "100");
    QCOMPARE(box.number(), 100);

    box.setNumber(136.46);
    next.setFocus();
    const QPoint dragged(box.width() - 30, 5);
    QTest::mousePress(&box, Qt::LeftButton, {}, digit);
    QTest::mouseMove(&box, dragged);
    QTest::mouseRelease(&box, Qt::LeftButton, {}, dragged);
    const int first = box.cursorPositionAt(dragged);
    QCOMPARE(box.selectedText(), box.text().mid(first, box.cursorPositionAt(digit) - first));

    next.setFocus();
    for (const double expected : {12.0, 512.0}) { // the first click selects, the next one leads to a digit
        QTest::mouseClick(&box, Qt::LeftButton, {}, {1, 5});
        QTest::keyClicks(&box, expected == 12 ? "12" : "5");
        QCOMPARE(box.number(), expected);
    }
    QTest::mouseDClick(&box, Qt::LeftButton);
    QTest::keyClicks(&box, "7");
    QCOMPARE(box.number(), 7);
    box.setNumber(136.46);
    QTest::mouseDClick(&box, Qt::LeftButton);
    QTest::mouseClick(&box, Qt::LeftButton);
    QTest::keyClicks(&box, "8");
    QCOMPARE(box.number(), 8);
    box.selectAll();
    box.setNumber(900); // as its window does after a save
    QTest::keyClicks(&box, "800");
    QCOMPARE(box.number(), 800);
    box.settleMeanwhile(); // he has looked into another window, and comes back by a click
    QTest::mouseClick(&box, Qt::LeftButton, {}, {1, 5});
    QTest::keyClicks(&box, "70");
    QCOMPARE(box.number(), 70);

    next.setFocus();
    box.setFocus();
    box.selectAll();
    QTest::keyClicks(&box, "1.234.567,5");
    QCOMPARE(box.number(), 1234567.5);
    box.selectAll();
    QTest::keyClicks(&box, "12.5\b\b,5");
    QCOMPARE(box.number(), 12.5);
    box.selectAll();
    QTest::keyClicks(&box, "2,5-"); // as on bank statements
    QCOMPARE(box.number(), -2.5);

    box.setForm({"#,##0.00", 100});
    box.selectAll();
    QTest::keyClicks(&box, "12,345");
    next.setFocus();
    QCOMPARE(box.text(), "12,34");
    QCOMPARE(box.stored(), 1234);
}

void ControlsTest::numberBoxIsMarkedWithItsWindow() {
    QWidget owner, form;
    NumberBox box(&form);
    box.setFocus();
    for (const bool click : {true, false, true}) {
        box.setNumber(1.55);
        for (QWidget* window : {&owner, &form}) {
            window->show();
            window->activateWindow();
            QVERIFY(QTest::qWaitForWindowActive(window));
        }
        if (click)
            QTest::mouseClick(&box, Qt::LeftButton, {}, {1, 5});
        QTest::keyClicks(&box, "1,6");
        QCOMPARE(box.number(), 1.6);
        form.hide();
    }
}

/// A scanner types as quickly as it likes and ends with Enter.
void ControlsTest::numberBoxRefusesWhatIsOutOfRange() {
    TestOffice office;
    QWidget form;
    NumberBox box(&form), next(&form);
    box.setForm({"#,##0.00", 100});
    box.setRange({0, 10000});
    box.setStored(1000);
    form.show();
    form.activateWindow();
    QVERIFY(QTest::qWaitForWindowActive(&form));
    qint64 live = 0;
    on(&box, &NumberBox::edited, this, [&] { live = box.stored(); });
    const auto scan = [&](const QString& digits, bool enter) {
        box.setFocus();
        box.selectAll();
        QTest::keyClicks(&box, digits);
        enter ? QTest::keyClick(&box, Qt::Key_Return) : next.setFocus();
    };
    scan("4006381333931", true);
    QVERIFY(box.hasFocus());
    QCOMPARE(live, 1000);
    QTest::keyClicks(&box, "4006381333931");
    QTest::keyClick(&box, Qt::Key_Tab);
    QVERIFY(box.hasFocus());
    scan("99999999999999999999", false);
    QCOMPARE(box.text(), "10,00");
    scan("-5", false);
    QCOMPARE(box.stored(), 1000);
    const QString reason = "“ geht hier nicht. Bitte eine Zahl von 0 bis 100 eingeben.";
    QCOMPARE(office.dialogs.asked(), QStringList({"„4006381333931" + reason, "„4006381333931" + reason,
                                                  "„99999999999999999999" + reason, "„-5" + reason}));
    for (const char* wrong : {"12.50", "0.025", "1,2,5"}) { // none becomes another number
        scan(wrong, true);
        QCOMPARE(box.stored(), 1000);
        QCOMPARE(office.dialogs.asked(), QStringList{"Hier steht eine Zahl, zum Beispiel 1.234,50."});
    }
    box.setFocus();
    const auto paste = [](NumberBox& into, const char* text) {
        into.selectAll();
        QGuiApplication::clipboard()->setText(text);
        QTest::keyClick(&into, Qt::Key_V, Qt::ControlModifier);
        return into.text();
    };
    QCOMPARE(paste(box, "-45,00 €"), "-45,00");
    QCOMPARE(paste(box, "99,- EUR"), "99,-");
    for (const char* other : {"−45,00", "WT150", "Lindt"}) // no amount becomes another one
        QCOMPARE(paste(box, other), "99,-");
    QCOMPARE(live, 9900);
    next.setForm({"000000"});
    QCOMPARE(paste(next, "R000066"), "000066");
    next.setNumber(0);
    scan("100", true);
    QCOMPARE(box.stored(), 10000);
    QVERIFY(next.hasFocus());
    box.setForm({"0"}); // would show 3 and store 2
    scan("2,5", false);
    QCOMPARE(box.stored(), 100);
    QVERIFY(office.dialogs.asked()[0].contains("ganze Zahl"));
}

void ControlsTest::numberBoxHoldsStoredAmounts() {
    NumberBox box;
    box.setForm({"#,##0.00", 100});
    box.setStored(250);
    QCOMPARE(box.text(), "2,50");
    QCOMPARE(box.number(), 2.5);
    box.setNumber(0.125);
    QCOMPARE(box.number(), 0.125);
    QCOMPARE(box.stored(), 12);

    QList<double> seen;
    on(&box, &NumberBox::changed, this, [&] { seen << box.number(); });
    on(&box, &NumberBox::edited, this, [&] { seen << box.number(); });
    box.setNumber(0.375);
    box.selectAll();
    QTest::keyClicks(&box, "7");
    QCOMPARE(seen, QList<double>({0.375, 7, 7}));
}

void ControlsTest::typingLimitSparesLongerTexts() {
    TextBox box;
    box.setTypingLimit(5);
    QTest::keyClicks(&box, "Rohrbogen");
    QCOMPARE(box.text(), "Rohrb");
    QTest::keyClick(&box, Qt::Key_Z, Qt::ControlModifier);
    QCOMPARE(box.text(), "");

    QApplication::clipboard()->setText("123456789");
    box.setText("ab");
    box.setCursorPosition(1);
    QTest::keyClick(&box, Qt::Key_V, Qt::ControlModifier);
    QCOMPARE(box.text(), "a123b");
    QCOMPARE(box.cursorPosition(), 4);

    box.setText("ein längerer Titel");
    QTest::keyClick(&box, Qt::Key_End);
    QTest::keyClicks(&box, "x");
    QCOMPARE(box.text(), "ein längerer Titel");
    QTest::keyClick(&box, Qt::Key_Backspace);
    QCOMPARE(box.text(), "ein längerer Tite");

    box.setText("10115");
    box.home(false);
    QTest::keyClicks(&box, "1"); // which stands behind it, too
    QCOMPARE(box.text(), "10115");
}

void ControlsTest::pastedTextIsMadeToFit() {
    const struct {
        QString before, pasted, after;
        bool cut = false;
    } cases[] = {
        {"", "PU-100\t2\r\nPU-200\n3\r\n", "PU-100 2 PU-200 3"},
        {"alt\rer", "x\n", "alt\rerx"},            // what stands there stays
        {"", "Mu\u0308ller\u00A0KG", "Müller KG"}, // found again when it is typed
        {"", "ein viel zu langer Text", "ein viel zu langer T", true},
        {"", "ein viel zu langer \U0001F600", "ein viel zu langer ", true}, // no half sign
    };
    for (const auto& [before, pasted, after, cut] : cases) {
        QWidget form;
        TextBox box(&form), next(&form);
        box.setTypingLimit(20);
        box.setText(before);
        form.show();
        QVERIFY(QTest::qWaitForWindowActive(&form));
        box.setFocus();
        box.end(false);
        QToolTip::hideText();
        QGuiApplication::clipboard()->setText(pasted);
        QTest::keyClicks(&box, "!");
        QTest::keyClick(&box, Qt::Key_Backspace);
        QTest::keyClick(&box, Qt::Key_V, Qt::ControlModifier);
        QCOMPARE(box.text(), after);
        QVERIFY(box.isModified());
        next.setFocus(); // at once
        QCOMPARE(QToolTip::isVisible(), cut);
        for (const QString& earlier : {before, before + '!', before}) {
            box.undo();
            QCOMPARE(box.text(), earlier);
        }
        box.paste(); // as its menu does
        QTRY_COMPARE(box.text(), after);
    }

    // A picture takes nothing's place.
    QGuiApplication::clipboard()->setImage(QImage(9, 9, QImage::Format_RGB32));
    TextBox box;
    MemoBox memo;
    for (QWidget* marked : {static_cast<QWidget*>(&box), static_cast<QWidget*>(&memo)}) {
        QTest::keyClicks(marked, "Rohr");
        for (const Qt::Key key : {Qt::Key_A, Qt::Key_V})
            QTest::keyClick(marked, key, Qt::ControlModifier);
    }
    QCOMPARE(box.text() + memo.text(), "RohrRohr");
}

void ControlsTest::memoLimitCountsLineEnds() {
    MemoBox memo;
    memo.setTypingLimit(5);
    QTest::keyClicks(&memo, "ab");
    QTest::keyClick(&memo, Qt::Key_Return);
    QTest::keyClicks(&memo, "cd");
    QCOMPARE(memo.text(), "ab\r\nc");
    memo.setText("1\r2\n3\r\n4");
    QCOMPARE(memo.text(), "1\r\n2\r\n3\r\n4");

    memo.setText("abc");
    QApplication::clipboard()->setText("d\U0001F600");
    memo.moveCursor(QTextCursor::End);
    memo.paste();
    QCOMPARE(memo.text(), "abcd"); // no half sign
    memo.setText("abcd");
    memo.undo();
    QCOMPARE(memo.text(), "abcd"); // undoing ends with the text that was set

    TextBox box;
    box.setText("0221 1");
    box.clear();
    box.undo();
    QCOMPARE(box.text(), "");
}

void ControlsTest::enterMovesOn() {
    QPointer<Window> form = new Window("F");
    auto* layout = new QVBoxLayout(form);
    QList<QWidget*> order{new TextBox,  new NumberBox,     new DateBox,
                          new ComboBox, new CheckBox("x"), new PictureButton("document-save")};
    for (QWidget* control : order)
        layout->addWidget(control);
    QStringList events;
    on(static_cast<TextBox*>(order[0]), &TextBox::entered, this, [&] { events << "entered"; });
    on(static_cast<TextBox*>(order[0]), &TextBox::left, this, [&] { events << "left"; });
    on(static_cast<PictureButton*>(order.last()), &PictureButton::clicked, this,
       [&] { events << "pressed"; });
    form->open();
    QVERIFY(QTest::qWaitForWindowActive(form));
    order[0]->clearFocus();
    for (QWidget* control : order) { // the user sees where the keys go
        const QImage resting = control->grab().toImage();
        control->setFocus();
        QVERIFY2(control->grab().toImage() != resting, control->metaObject()->className());
    }
    order[0]->setFocus();
    events.clear();
    for (QWidget* control : order) {
        QVERIFY2(control->hasFocus(), control->metaObject()->className());
        QTest::keyClick(control, Qt::Key_Return);
    }
    QCOMPARE(events, QStringList({"entered", "left", "pressed"}));
    form->unload();
}

void ControlsTest::datesCanBeTyped_data() {
    QTest::addColumn<QString>("typed");
    QTest::addColumn<QDate>("date");
    QTest::newRow("with points") << "24.01.2027" << QDate(2027, 1, 24);
    QTest::newRow("digits alone") << "24012027" << QDate(2027, 1, 24);
    QTest::newRow("short") << "1.2.2027" << QDate(2027, 2, 1);
    QTest::newRow("short year") << "1.2.27" << QDate(2027, 2, 1);
    QTest::newRow("day and month") << "3.4." << QDate(2026, 4, 3);
    QTest::newRow("passing through a day that the old month lacks") << "31.01.2027" << QDate(2027, 1, 31);
}

void ControlsTest::datesCanBeTyped() {
    QFETCH(QString, typed);
    QFETCH(QDate, date);
    TestOffice office;
    const auto after = qScopeGuard([] { text::fixNow({}); });
    text::fixNow(text::dateTime(2026, 11, 25));
    QPointer<Window> form = new Window("F");
    auto* layout = new QVBoxLayout(form);
    auto* box = new DateBox;
    auto* next = new TextBox;
    auto* button = new PictureButton("document-new");
    button->setShortcut(QKeySequence("Ctrl+N"));
    on(button, &PictureButton::clicked, button, [] { QFAIL("pressed"); });
    layout->addWidget(box);
    layout->addWidget(next);
    layout->addWidget(button);
    form->open();
    QVERIFY(QTest::qWaitForWindowActive(form));
    for (const Qt::FocusReason reason :
         {Qt::TabFocusReason, Qt::BacktabFocusReason, Qt::MouseFocusReason, Qt::OtherFocusReason}) {
        next->setFocus();
        box->setDate(QDate(2026, 11, 25));
        box->setFocus(reason);
        QCoreApplication::processEvents();
        QTest::keyClicks(box, typed);
        QVERIFY(box->hasFocus());
        QTest::keyClick(box, Qt::Key_Return);
        QCOMPARE(box->date(), date);
    }
    // What is no date does not become another one, and no command goes on without it.
    for (const QString wrong : {"2026-12-24", "32.12.2026", "31.02.", "1.1.999", "-"}) {
        box->setFocus();
        for (const QString key : {"Ctrl+N", "Tab", "Ctrl+Tab", ""}) {
            QTest::keyClicks(box, wrong);
            if (!key.isEmpty())
                QTest::keySequence(box, QKeySequence(key));
            else
                next->setFocus();
            QCOMPARE(box->hasFocus(), !key.isEmpty());
            QCOMPARE(box->date(), date);
            QCOMPARE(office.dialogs.asked().size(), 1);
        }
    }
    form->unload();
}

void ControlsTest::firstClickMarksTheWholeDate() {
    QPointer<Window> form = new Window("F");
    auto* layout = new QVBoxLayout(form);
    auto* box = new DateBox;
    auto* next = new TextBox;
    layout->addWidget(box);
    layout->addWidget(next);
    form->open();
    QVERIFY(QTest::qWaitForWindowActive(form));
    auto* line = box->findChild<QLineEdit*>();
    for (const Qt::FocusReason reason : {Qt::TabFocusReason, Qt::MouseFocusReason}) {
        next->setFocus();
        box->setDate(QDate(2027, 1, 15));
        box->setFocus(reason);
        QTest::mouseClick(line, Qt::LeftButton, {}, line->rect().center());
        QTest::keyClicks(box, "29");
        QVERIFY(box->settle());
        QCOMPARE(box->date(), QDate(2027, 1, 29));
    }
    form->unload();
}

void ControlsTest::clickedPartOfADateIsTypedAnew() {
    const auto after = qScopeGuard([] { text::fixNow({}); });
    text::fixNow(text::dateTime(2026, 11, 25));
    DateBox box;
    auto* line = box.findChild<QLineEdit*>();
    for (const auto& [place, typed, date] : {std::tuple(1, "7", QDate(2026, 11, 7)),
                                             {1, "24.12.", QDate(2026, 12, 24)},
                                             {4, "3", QDate(2026, 3, 25)},
                                             {8, "27", QDate(2027, 11, 25)}}) {
        box.setDate(QDate(2026, 11, 25));
        line->setCursorPosition(place);
        QTest::keyClicks(&box, typed);
        QVERIFY(box.settle());
        QCOMPARE(box.date(), date);
    }
}

static QString typeDate(DateBox& box, const QString& typed) {
    box.selectAll();
    QTest::keyClicks(&box, typed);
    const QDate read = box.value().date();
    return box.settle() && box.date() == read ? box.text() : "refused";
}

void ControlsTest::datesAreMeantNearby_data() {
    QTest::addColumn<QDate>("today");
    QTest::addColumn<QDate>("shown");
    QTest::addColumn<QString>("typed");
    QTest::addColumn<QString>("date");
    const QDate november(2026, 11, 20), december(2026, 12, 29), january(2027, 1, 12), april(2027, 4, 12);
    const auto row = [](const char* what, QDate today, QDate shown, const char* typed, const char* date) {
        QTest::newRow(what) << today << shown << typed << date;
    };
    row("invoice for January", december, december, "2.1.", "02.01.2027");
    row("payment of December", january, january, "30.12.", "30.12.2026");
    row("prices from June on", april, april, "1.6.", "01.06.2027");
    row("written in November, dated anew", january, november, "12.1.", "12.01.2027");
    row("the same in April", april, november, "12.4.", "12.04.2027");
    row("written in January, dated anew", december, QDate(2026, 1, 12), "29.12.", "29.12.2026");
    row("corrected", april, november, "21.11.", "21.11.2026");
    row("corrected day", april, november, "21", "21.11.2026");
    row("old one corrected", april, QDate(2025, 3, 15), "16.4.", "16.04.2025");
    row("old one's turn of the year", april, QDate(2025, 12, 30), "2.1.", "02.01.2026");
    row("days are no date", january, january, "30 Tage", "refused");
}

void ControlsTest::datesAreMeantNearby() {
    QFETCH(QDate, today);
    QFETCH(QDate, shown);
    QFETCH(QString, typed);
    const TestOffice office;
    const auto after = qScopeGuard([] { text::fixNow({}); });
    text::fixNow(text::dateTime(today, QTime(9, 0)));
    DateBox box;
    box.setDate(shown);
    QTEST(typeDate(box, typed), "date");
}

void ControlsTest::dueDatesFollowTheirDocument() {
    DateBox document, due;
    due.setAfter([&] { return document.value().date(); });
    for (const auto& [day, shown, typed, date] :
         {std::tuple(QDate(2026, 12, 30), QDate(2026, 12, 30), "15.1.", "15.01.2027"),
          {QDate(2026, 12, 30), QDate(2026, 12, 30), "15", "15.01.2027"},
          {QDate(2027, 1, 4), QDate(2027, 1, 4), "3", "03.02.2027"},
          {QDate(2027, 1, 4), QDate(2026, 12, 31), "31", "31.01.2027"},
          {QDate(2027, 1, 4), QDate(2027, 3, 24), "25", "25.03.2027"},
          {QDate(2027, 1, 4), QDate(2027, 3, 24), "1.3.", "01.03.2027"},
          {QDate(2027, 1, 4), QDate(2027, 3, 24), "30.12.26", "30.12.2026"}}) {
        document.setDate(day);
        due.setDate(shown);
        QCOMPARE(typeDate(due, typed), date);
    }
}

void ControlsTest::periodsAreTypedWithoutYears() {
    const auto after = qScopeGuard([] { text::fixNow({}); });
    DateBox from, to;
    from.setBefore(&to);
    const QDate december(2026, 12, 29), april(2027, 4, 12);
    from.setDate(QDate(2026, 1, 1));
    to.setDate(december);
    for (const auto& [today, first, last, period] :
         {std::tuple(december, "1.10.", "31.10.", "01.10.2026 31.10.2026"),
          {december, "1.12.", "31", "01.12.2026 31.12.2026"},
          {december, "1", "30", "01.12.2026 30.12.2026"},
          {december, "1.1.", "31.12.", "01.01.2026 31.12.2026"},
          {april, "1.10.", "31.10.", "01.10.2026 31.10.2026"},
          {april, "1.1.", "31.3.", "01.01.2027 31.03.2027"},
          {april, "1.2.26", "28", "01.02.2026 28.02.2026"},
          {april, "1.2.", "28", "01.02.2027 28.02.2027"}, // the same a year later
          {april, "1.2.", "27", "01.02.2027 27.02.2027"},
          {april, "1.1.25", "31.3.", "01.01.2025 31.03.2025"},
          {april, "1.4.", "30.6.", "01.04.2025 30.06.2025"},
          {april, "1.1.", "31.3.", "01.01.2027 31.03.2027"},
          {april, "1.4.25", "30.6.", "01.04.2025 30.06.2025"},
          {april, "1.11.", "28.2.", "01.11.2025 28.02.2026"}}) {
        text::fixNow(text::dateTime(today, QTime(9, 0)));
        const QString begins = typeDate(from, first);
        QCOMPARE(begins + u' ' + typeDate(to, last), period);
    }
}

void ControlsTest::todayGoesOnOvernight() {
    TestOffice office;
    const QDateTime evening = text::dateTime(2026, 12, 31, 18), morning = text::dateTime(2027, 1, 1, 8);
    const auto after = qScopeGuard([] { text::fixNow({}); });
    text::fixNow(evening);
    DateBox shown, set, typed, refused;
    for (DateBox* box : {&shown, &set, &typed, &refused})
        box->setToday();
    set.setValue(text::today());
    for (DateBox* box : {&typed, &refused}) {
        box->selectAll();
        QTest::keyClicks(box, box == &typed ? "31.12." : "31.11.");
        QCOMPARE(box->settle(), box == &typed);
    }
    bool told = false;
    on(&shown, &DateBox::changed, this, [&] { told = shown.isToday(); });
    text::fixNow(morning);
    QTRY_COMPARE(shown.date(), morning.date());
    QVERIFY(told);
    for (const DateBox* box : {&set, &typed, &refused})
        QCOMPARE(box->date(), evening.date());
}

void ControlsTest::clicksChangeNoDate() {
    DateBox box;
    box.resize(120, 26);
    const QDate date = box.date();
    for (const QPoint& edge : {QPoint(1, 1), QPoint(60, 1), QPoint(60, 24), QPoint(1, 24)})
        QTest::mouseClick(&box, Qt::LeftButton, {}, edge);
    QCOMPARE(box.date(), date);
}

void ControlsTest::keysOfButtonsActAtOnce() {
    QPointer<Window> form = new Window("F");
    auto* layout = new QVBoxLayout(form);
    auto* box = new TextBox;
    auto* button = new PictureButton("document-new");
    button->setFocusPolicy(Qt::NoFocus);
    button->setShortcut(QKeySequence("Ctrl+N"));
    layout->addWidget(box);
    layout->addWidget(button);
    on(button, &PictureButton::clicked, box, [=] { box->clear(); });
    form->open();
    QVERIFY(QTest::qWaitForWindowActive(form));
    box->setFocus();
    QTest::keyClicks(box, "alt");
    QTest::keyClick(box, Qt::Key_N, Qt::ControlModifier);
    QTest::keyClicks(box, "neu");
    QCOMPARE(box->text(), "neu");
    form->unload();
}

void ControlsTest::textBoxTellsCodeFromUser() {
    TextBox box;
    QSignalSpy changed(&box, &TextBox::changed), edited(&box, &TextBox::edited);
    box.setText("a");
    QCOMPARE(changed.size(), 1);
    QCOMPARE(edited.size(), 0);
    QTest::keyClicks(&box, "b");
    QCOMPARE(changed.size(), 2);
    QCOMPARE(edited.size(), 1);
}

void ControlsTest::comboRaisesChosenEveryTime() {
    ComboBox combo;
    QSignalSpy chosen(&combo, &ComboBox::chosen);
    combo.add("Angebot", 1);
    combo.add("Auftrag", 2);
    QCOMPARE(combo.currentIndex(), -1);
    combo.choose(1);
    combo.choose(1);
    QCOMPARE(chosen.size(), 2);
    combo.chooseText("ANGEBOT");
    QVERIFY(!combo.chooseKey(7));
    QVERIFY_THROWS_EXCEPTION(Error, combo.chooseText("Lieferschein"));
    QCOMPARE(combo.key(), 1);
    QCOMPARE(chosen.size(), 3);
    QTest::keyClick(&combo, Qt::Key_Down);
    QCOMPARE(chosen.size(), 4);
    QCOMPARE(combo.key(), 2);
}

void ControlsTest::optionRaisesChosenInCode() {
    QWidget form;
    OptionButton total("Gesamt", &form), fixed("Festpreis", &form);
    QSignalSpy chosen(&total, &OptionButton::chosen);
    total.choose();
    total.choose();
    fixed.choose();
    QVERIFY(!total.isChecked());
    QTest::mouseClick(&total, Qt::LeftButton, {}, {8, total.height() / 2});
    QCOMPARE(chosen.size(), 3);
}

void ControlsTest::doubleClickIsOneClick() {
    Label label("x");
    QStringList events;
    on(&label, &Label::clicked, this, [&] { events << "click"; });
    QTest::mouseClick(&label, Qt::LeftButton);
    QTest::mouseDClick(&label, Qt::LeftButton); // presses, and releases at the end
    QCOMPARE(events, QStringList{"click"});
}

void ControlsTest::fontDialogChangesOnlyWhatTheUserDoes() {
    QFont font("A font of another machine");
    font.setPointSizeF(10.125);
    FontDialog dialog(font);
    QCOMPARE(dialog.font(), font);

    auto* size = dialog.findChild<QDoubleSpinBox*>("size");
    size->selectAll();
    QTest::keyClicks(size, "10,5");
    dialog.findChild<QCheckBox*>("bold")->click();
    font.setPointSizeF(10.5);
    font.setBold(true);
    QCOMPARE(dialog.font(), font);
}

REGISTER_TEST(ControlsTest)
#include "ControlsTest.moc"
