#include "GridText.h"
#include "Test.h"
#include "TestOffice.h"
#include "platform/data/Recordset.h"
#include "platform/forms/Guard.h"
#include "platform/grid/Grid.h"
#include "platform/text/Error.h"

#include <QClipboard>
#include <QPushButton>
#include <QScrollBar>
#include <QToolTip>

/// Writes down what it is asked, and does to the edit what `act` says.
class Listener : public GridListener {
public:
    Listener(const QString& name, QStringList& log) : name_(name), log_(log) {}
    std::function<void(GridEdit&)> act = [](GridEdit&) {};

    void beforeEdit(GridEdit& edit) override { note("before", edit.text); }
    void validate(GridEdit& edit) override {
        note("validate", edit.text);
        act(edit);
    }
    void afterEdit(int row, int column) override { note("after", QString("%1/%2").arg(row).arg(column)); }
    bool notStored(const GridEdit&, const DataError& error) override {
        note("not stored", QString::number(error.number() == DataError::Refused));
        return true;
    }

private:
    void note(const QString& what, const QString& detail) { log_ << name_ + ' ' + what + ' ' + detail; }
    QString name_;
    QStringList& log_;
};

class GridEditingTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init();
    void cleanup();
    void asksListenersInOrder();
    void refusesWithoutTrace();
    void takesAnErrorAsRefusal();
    void movesOnToEditableCells();
    void enterTypesAColumn();
    void enterPassesWhatIsRight();
    void arrowsEndTheTypingOfALine();
    void arrowLeadsOnFromWhatIsTyped();
    void storesWhatShowsOfAPastedText();
    void undoesWhatWasTypedOverACell();
    void opensOnlyWhatIsEditable();
    void offersChoices();
    void offersChoicesAfterADoubleClick();
    void endsWhenFocusOrCellGoes();
    void keepsKeysFromTheProgramWhileEditing();
    void staysInItsCellWhileNumIsOff();
    void readsRecordsetWithoutNoticingChanges();
    void writesRecordsetAtOnce();

private:
    void type(const QString& text) {
        for (const QChar letter : text) // the first one opens the editor, which gets the others
            QTest::keyClicks(qApp->focusWidget(), letter);
    }
    void press(Qt::Key key) { QTest::keyClick(qApp->focusWidget(), key); }

    std::unique_ptr<TestOffice> office_;
    std::unique_ptr<QWidget> window_;
    Grid* grid_ = nullptr;
    QStringList log_;
};

void GridEditingTest::init() {
    office_ = std::make_unique<TestOffice>();
    window_ = std::make_unique<QWidget>();
    grid_ = new Grid(window_.get());
    grid_->resize(500, 300);
    grid_->setColumns({{.key = "Menge", .editable = true},
                       {.key = "Text"},
                       {.key = "Art", .editable = true, .choices = {{"0", "mit"}, {"1", "ohne"}}}});
    grid_->addRow({"1", "eins", "0"});
    grid_->addRow({"2", "zwei", "1"});
    window_->show();
    window_->activateWindow();
    grid_->setFocus();
    QVERIFY(QTest::qWaitForWindowActive(window_.get()));
    grid_->setCurrent(1, 0);
    log_.clear();
}

void GridEditingTest::cleanup() {
    window_.reset();
    office_.reset();
}

void GridEditingTest::asksListenersInOrder() {
    Listener first("1", log_), second("2", log_);
    first.act = [](GridEdit& edit) { edit.text += ",5"; };
    grid_->addListener(&first);
    grid_->addListener(&second);
    type("12");
    press(Qt::Key_Return);
    QCOMPARE(log_, (QStringList{"1 before 1", "2 before 1", "1 validate 12", "2 validate 12,5", "1 after 1/0",
                                "2 after 1/0"}));
    QCOMPARE(grid_->text(1, 0), "12,5");

    log_.clear();
    grid_->setText(1, 0, "3"); // code is no user
    grid_->edit(1, 0);
    press(Qt::Key_Return); // and who only passes through changes nothing
    grid_->edit(1, 0);
    type("4");
    press(Qt::Key_Escape);
    QCOMPARE(log_.filter("validate"), QStringList());
    QCOMPARE(grid_->text(1, 0), "3");
}

void GridEditingTest::refusesWithoutTrace() {
    Listener window("window", log_), list("list", log_);
    window.act = [](GridEdit& edit) { edit.refuse(); };
    grid_->addListener(&window);
    grid_->addListener(&list);
    type("x");
    QVERIFY(!grid_->finishEdit());
    QCOMPARE(log_, (QStringList{"window before 1", "list before 1", "window validate x"}));
    QCOMPARE(grid_->text(1, 0), "1");
    QVERIFY(!grid_->isEditing() && grid_->finishEdit());
}

void GridEditingTest::takesAnErrorAsRefusal() {
    Listener window("window", log_);
    window.act = [](GridEdit&) { throw Error("Das geht nicht!"); };
    grid_->addListener(&window);
    type("5");
    press(Qt::Key_Return);
    QCOMPARE(office_->dialogs.asked(), QStringList{"Das geht nicht!"});
    QCOMPARE(grid_->text(1, 0), "1");
    QCOMPARE(grid_->currentColumn(), 0);
}

void GridEditingTest::movesOnToEditableCells() {
    type("5");
    press(Qt::Key_Tab);
    QCOMPARE(QPoint(grid_->currentRow(), grid_->currentColumn()), QPoint(1, 2));
    press(Qt::Key_Tab);
    QCOMPARE(QPoint(grid_->currentRow(), grid_->currentColumn()), QPoint(2, 0));
    type("7");
    press(Qt::Key_Backtab);
    QCOMPARE(QPoint(grid_->currentRow(), grid_->currentColumn()), QPoint(1, 2));
    QCOMPARE(grid_->text(2, 0), "7");

    on(grid_, &Grid::cellDone, this, [](int, int, bool* stays) { *stays = true; }); // there is the next entry
    grid_->setCurrent(1, 0);
    press(Qt::Key_F2);
    press(Qt::Key_Return);
    QCOMPARE(QPoint(grid_->currentRow(), grid_->currentColumn()), QPoint(1, 0));
}

void GridEditingTest::enterTypesAColumn() {
    for (const char* row : {"3", "4", "5"})
        grid_->addRow({row, "", "0"});
    grid_->setRight(2, 0, Grid::Right::Locked);
    grid_->setRowHidden(2, true);
    for (const char* amount : {"11", "44", "55", "66", "77"}) {
        type(amount);
        press(Qt::Key_Return);
    }
    const auto amounts = [&] { return gridText(*grid_, {"Menge"}); };
    QCOMPARE(amounts(), "11/2/3/44/55/"); // the last row keeps what was typed there

    press(Qt::Key_F2); // corrects it
    type("56");
    press(Qt::Key_Down);
    type("77");
    QCOMPARE(amounts(), "11/2/3/44/56/");
    press(Qt::Key_Up); // as does who comes back
    press(Qt::Key_Down);
    type("57");
    grid_->setRight(-1, 2, Grid::Right::Locked);
    press(Qt::Key_Tab);
    type("77");
    QCOMPARE(amounts(), "11/2/3/44/57/");
    QTest::mouseClick(grid_->viewport(), Qt::LeftButton, {},
                      grid_->visualRect(grid_->currentIndex()).center()); // or clicks
    type("58");
    QVERIFY(grid_->finishEdit());
    QCOMPARE(amounts(), "11/2/3/44/58/");
    grid_->removeRow(5);
    type("77"); // not meant for the one above
    QVERIFY(grid_->finishEdit());
    QCOMPARE(amounts(), "11/2/3/44/");
}

void GridEditingTest::enterPassesWhatIsRight() {
    for (const char* row : {"3", "4", "5", "6"})
        grid_->addRow({row, "", "0"});
    press(Qt::Key_Return); // the first one already
    type("22");
    for (const Qt::Key key : {Qt::Key_Return, Qt::Key_Down, Qt::Key_Return})
        press(key);
    type("55");
    press(Qt::Key_Return);
    QCOMPARE(gridText(*grid_, {"Menge"}), "1/22/3/4/55/6/");
    press(Qt::Key_Return); // nothing follows
    QCOMPARE(QToolTip::text(), "Mit F2 ändern Sie diese Zelle.");
}

void GridEditingTest::arrowsEndTheTypingOfALine() {
    type("5");
    press(Qt::Key_Down);
    type("6");
    press(Qt::Key_Up);
    QCOMPARE(grid_->text(1, 0) + grid_->text(2, 0), "56");
    QCOMPARE(grid_->currentRow(), 1);

    Listener window("window", log_);
    window.act = [](GridEdit& edit) { edit.refuse(); };
    grid_->addListener(&window);
    type("7");
    press(Qt::Key_Down);
    QCOMPARE(grid_->text(1, 0), "5");
    QCOMPARE(grid_->currentRow(), 1);
    grid_->removeListener(&window);

    on(grid_, &Grid::keyPressed, this, [this](QKeyEvent* event) { // as below the last row of a list
        if (event->key() == Qt::Key_Down && grid_->currentRow() == grid_->rowCount())
            grid_->addRow();
    });
    grid_->setCurrent(2, 0);
    type("8");
    press(Qt::Key_Down);
    type("9");
    press(Qt::Key_Return);
    QCOMPARE(grid_->text(2, 0) + grid_->text(3, 0), "89");

    GridColumn lines = grid_->columns()[0];
    lines.wraps = true;
    grid_->changeColumn(0, lines);
    for (const int column : {0, 2}) {
        grid_->setCurrent(1, column);
        type("o");
        press(Qt::Key_Down);
        QVERIFY(grid_->isEditing());
        press(Qt::Key_Escape);
    }
}

void GridEditingTest::arrowLeadsOnFromWhatIsTyped() {
    for (int column = 0; column < 3; ++column) {
        GridColumn text = grid_->columns()[column];
        text.editable = column < 2;
        grid_->changeColumn(column, text);
    }
    type("80");
    press(Qt::Key_Right);
    type("16");
    press(Qt::Key_Left); // from here on the text is corrected
    press(Qt::Key_Right);
    type("0");
    press(Qt::Key_Return);
    QCOMPARE(grid_->text(1, 0) + u'/' + grid_->text(1, 1), "80/160");

    grid_->setCurrent(1, 1);
    type("7");
    press(Qt::Key_Right); // nothing follows there
    type("9");
    press(Qt::Key_Return);
    QCOMPARE(grid_->text(1, 1) + grid_->text(2, 0), "72");
}

void GridEditingTest::storesWhatShowsOfAPastedText() {
    GridColumn settings = grid_->columns()[0];
    settings.typingLimit = 5;
    QGuiApplication::clipboard()->setText("123456789");
    for (const bool opened : {true, false}) {
        settings.wraps = !settings.wraps;
        grid_->changeColumn(0, settings);
        grid_->setText(1, 0, "1");
        grid_->setCurrent(1, 0);
        if (opened)
            press(Qt::Key_F2);
        QTest::keyClick(qApp->focusWidget(), Qt::Key_V, Qt::ControlModifier);
        press(Qt::Key_Return);
        QCOMPARE(grid_->text(1, 0), "12345");
        QCOMPARE(QToolTip::text(), "Hier haben 5 Zeichen Platz: Das Ende des eingefügten Textes fehlt.");
        QToolTip::hideText();
    }
    grid_->changeColumn(0, {.key = "Menge", .format = "#,##0.00", .editable = true});
    grid_->setCurrent(1, 0);
    QGuiApplication::clipboard()->setText("1.234,50 €\n"); // from a spreadsheet
    QTest::keyClick(grid_, Qt::Key_V, Qt::ControlModifier);
    press(Qt::Key_Return);
    QCOMPARE(grid_->text(1, 0), "1.234,50");
}

void GridEditingTest::undoesWhatWasTypedOverACell() {
    for (const bool wraps : {false, true}) {
        GridColumn settings = grid_->columns()[0];
        settings.wraps = wraps;
        grid_->changeColumn(0, settings);
        type("7");
        QTest::keyClick(qApp->focusWidget(), Qt::Key_Z, Qt::ControlModifier);
        press(Qt::Key_Return);
        QCOMPARE(grid_->text(1, 0), "1");
        grid_->setCurrent(1, 0);
    }
}

void GridEditingTest::opensOnlyWhatIsEditable() {
    grid_->setCurrent(1, 1);
    type("x");
    press(Qt::Key_F2);
    grid_->edit(1, 1);
    grid_->edit(0, 0);
    QVERIFY(!grid_->isEditing());
    grid_->setRight(1, 1, Grid::Right::Editable);
    press(Qt::Key_F2);
    type("neu");
    QVERIFY(grid_->finishEdit());
    QCOMPARE(grid_->text(1, 1), "neu");
}

void GridEditingTest::offersChoices() {
    grid_->setCurrent(1, 2);
    QCOMPARE(grid_->shown(1, 2), "mit");
    type("o");
    press(Qt::Key_Return);
    QCOMPARE(grid_->text(1, 2), "1");
    QCOMPARE(grid_->shown(1, 2), "ohne");

    grid_->setCurrent(1, 2);
    press(Qt::Key_F2); // opens the list; choosing there ends the edit
    QTRY_VERIFY(qApp->activePopupWidget());
    QTest::keyClick(qApp->activePopupWidget()->findChild<QAbstractItemView*>(), Qt::Key_Up);
    QTest::keyClick(qApp->activePopupWidget()->findChild<QAbstractItemView*>(), Qt::Key_Return);
    QTRY_VERIFY(!grid_->isEditing());
    QCOMPARE(grid_->text(1, 2), "0");
    QCOMPARE(grid_->currentRow(), 2); // as Enter does in any cell
}

void GridEditingTest::offersChoicesAfterADoubleClick() {
    const QPoint cell = grid_->visualRect(grid_->model()->index(0, 2)).center();
    QTest::mouseDClick(window_->windowHandle(), Qt::LeftButton, {},
                       grid_->viewport()->mapTo(window_.get(), cell));
    QVERIFY(qApp->activePopupWidget()); // its release closes nothing
    qApp->activePopupWidget()->close();
}

void GridEditingTest::endsWhenFocusOrCellGoes() {
    auto* button = new QPushButton(window_.get());
    button->show();
    type("9");
    QTest::mouseClick(grid_->verticalScrollBar(), Qt::LeftButton); // is no other place
    type("8");
    button->setFocus();
    QCOMPARE(grid_->text(1, 0), "98");
    QVERIFY(!grid_->isEditing() && button->hasFocus());

    grid_->edit(1, 0);
    QVERIFY(grid_->isEditing());
    grid_->removeRow(1);
    QVERIFY(!grid_->isEditing() && grid_->hasFocus());
}

void GridEditingTest::keepsKeysFromTheProgramWhileEditing() {
    QList<int> keys;
    connect(grid_, &Grid::keyPressed, this, [&](QKeyEvent* event) {
        keys << event->key();
        event->setAccepted(event->key() == Qt::Key_Down);
    });
    press(Qt::Key_Down);
    QCOMPARE(grid_->currentRow(), 1); // the program took it
    press(Qt::Key_F2);
    press(Qt::Key_Delete);
    press(Qt::Key_F8);
    press(Qt::Key_Escape);
    QTest::keyClick(grid_, Qt::Key_Delete, Qt::KeypadModifier); // a comma, while Num is off
    press(Qt::Key_Delete);
    QCOMPARE(keys, (QList<int>{Qt::Key_Down, Qt::Key_F2, Qt::Key_Delete}));
}

void GridEditingTest::staysInItsCellWhileNumIsOff() {
    for (const Qt::Key before : {Qt::Key_Escape, Qt::Key_F2}) { // in the list, then in the opened cell
        press(before);
        QTest::keyClick(qApp->focusWidget(), Qt::Key_Down, Qt::KeypadModifier); // a 2
        QCOMPARE(grid_->currentRow(), 1);
    }
}

void GridEditingTest::readsRecordsetWithoutNoticingChanges() {
    Connection& database = office_->database();
    database.execute("Create table T (id counter Constraint [PK_T] Primary Key, Menge float, Art text (10))");
    database.execute("Insert into T (Menge,Art) values (12.5,'0')");
    database.execute("Insert into T (Menge,Art) values (NULL,'1')");
    const auto records = std::make_shared<Recordset>(database, "Select Menge,Art from T order by id");
    grid_->bind(records);
    QCOMPARE(grid_->rowCount(), 2);
    QCOMPARE(rowTexts(*grid_, 1), (QStringList{"12,5", "", "0"}));
    QCOMPARE(grid_->shown(2, "Art"), "ohne");

    grid_->setText(1, 0, "13");
    grid_->setText(1, 1, "eigener Text");
    grid_->addRow({"neu"}, 1);
    grid_->removeRow(3);
    QCOMPARE(rowTexts(*grid_, 1), (QStringList{"neu", "", ""}));
    QCOMPARE(rowTexts(*grid_, 2), (QStringList{"13", "eigener Text", "0"}));
    Recordset stored(database, "Select Menge from T order by id");
    QCOMPARE(stored.value(0, 0).number(), 12.5);
    records->close(); // the grid may still be painted
    QCOMPARE(grid_->shown(2, 2), "");
}

void GridEditingTest::writesRecordsetAtOnce() {
    Connection& database = office_->database();
    database.execute("Create table T (id counter Constraint [PK_T] Primary Key, Menge float, Art text (3))");
    database.execute("Insert into T (Menge,Art) values (1,'0')");
    database.execute("Insert into T (Menge,Art) values (2,'0')");
    grid_->bind(
        std::make_shared<Recordset>(database, "Select Menge,Art from T order by id", Recordset::Updatable),
        true);
    const auto stored = [&] {
        return Recordset(database, "Select Menge from T order by id").allText(u"", u"|");
    };

    grid_->setCurrent(2, 0);
    type("1.012,5");
    press(Qt::Key_Return);
    QCOMPARE(stored(), "1|1012,5|");
    QCOMPARE(grid_->text(2, 0), "1012,5");

    grid_->setCurrent(1, 0);
    type("viel");
    QVERIFY(!grid_->finishEdit());
    QCOMPARE(office_->dialogs.asked().size(), 1);
    Listener window("window", log_); // has its own words for it
    grid_->addListener(&window);
    type("viel");
    QVERIFY(!grid_->finishEdit());
    QCOMPARE(log_.last(), "window not stored 1");
    QCOMPARE(office_->dialogs.asked(), QStringList());
    QCOMPARE(grid_->text(1, 0), "1");
    QCOMPARE(stored(), "1|1012,5|");

    press(Qt::Key_F2);
    press(Qt::Key_Delete);
    QVERIFY(grid_->finishEdit());
    QCOMPARE(stored(), "|1012,5|");

    GridColumn amount = grid_->columns()[0];
    amount.factor = 100;
    grid_->changeColumn(0, amount);
    QCOMPARE(grid_->text(2, 0), "10,125");
    grid_->setCurrent(2, 0);
    type("0,295");
    QVERIFY(grid_->finishEdit());
    QCOMPARE(stored(), "|30|");
    QCOMPARE(grid_->text(2, 0), "0,3");

    GridColumn percentage = amount;
    percentage.factor = 0.01;
    grid_->changeColumn(0, percentage);
    grid_->setCurrent(2, 0);
    type("37,5");
    QVERIFY(grid_->finishEdit());
    QCOMPARE(stored(), "|0,375|");
    QCOMPARE(grid_->text(2, 0), "37,5");
}

REGISTER_TEST(GridEditingTest)
#include "GridEditingTest.moc"
