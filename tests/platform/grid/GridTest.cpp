#include "platform/grid/Grid.h"

#include "Drag.h"
#include "GridText.h"
#include "Test.h"
#include "platform/text/Numbers.h"

#include <QClipboard>
#include <QHeaderView>
#include <QScrollBar>
#include <QToolTip>

/// A shown grid of three columns, of which two can be edited, and four rows.
class Positions : public Grid {
public:
    Positions() {
        setColumns({{.key = "Nummer", .title = "Nummer", .editable = true},
                    {.key = "Kurztext", .title = "Text", .width = 3000},
                    {.key = "VK", .title = "Preis", .format = "#,##0.00", .editable = true}});
        for (const char* number : {"A", "B", "C", "D"})
            addRow({number, QString("Artikel ") + number, "1234,5"});
        resize(500, 300);
        show();
        activateWindow();
        setFocus();
        QVERIFY(QTest::qWaitForWindowActive(this));
    }
    QPoint place(int row, int column) const { return visualRect(model()->index(row - 1, column)).center(); }
    void click(int row, int column, Qt::KeyboardModifiers keys = {}) {
        QTest::mouseClick(viewport(), Qt::LeftButton, keys, place(row, column));
    }
};

class GridTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void showsCellsByFormatAndChoice_data();
    void showsCellsByFormatAndChoice();
    void showsRowsThatCannotBeReckoned();
    void ignoresWhatDoesNotExist();
    void paintsWhatWasSetLast();
    void keepsLooksWithTheirRows();
    void opensAndClosesOutline();
    void selectsLikeAListBox();
    void marksWhereCtrlLeads();
    void marksOneRowByAClickThatSlips();
    void findsWhatIsTyped();
    void findsTheVeryNameThatIsTyped();
    void takesDroppedTexts();
    void tellsWhereTheUserIs();
    void tellsWhatIsTaken();
    void scrollsToNewRows();
    void keepsFixedColumnsInPlace();
    void keepsWidthsTheUserGave();
    void fillsItsWidth();
    void ticksBoxes();
    void copiesSelectionAsText();
    void tellsCutTexts();
};

void GridTest::showsCellsByFormatAndChoice_data() {
    QTest::addColumn<QString>("format");
    QTest::addColumn<QString>("stored");
    QTest::addColumn<QString>("shown");
    QTest::newRow("amount") << "#,##0.00"
                            << "1234,5"
                            << "1.234,50";
    QTest::newRow("formatted amount") << "#,##0.00"
                                      << "3.703,50"
                                      << "3.703,50";
    QTest::newRow("no number") << "#,##0.00"
                               << "Opt."
                               << "Opt.";
    QTest::newRow("empty") << "#,##0.00"
                           << ""
                           << "";
    QTest::newRow("date") << "dd.mm.yyyy"
                          << "24.12.2026 13:05:09"
                          << "24.12.2026";
    QTest::newRow("number with letter") << "\\R000000"
                                        << "17"
                                        << "R000017";
    QTest::newRow("text") << "@"
                          << "007"
                          << "007";
    QTest::newRow("pattern without places") << "7"
                                            << "4711"
                                            << "4711";
}

void GridTest::showsCellsByFormatAndChoice() {
    QFETCH(QString, format);
    QFETCH(QString, stored);
    Grid grid;
    grid.setColumns({{.key = "Wert", .format = format},
                     {.key = "Ja", .format = format, .choices = {{stored, "nein; oder|doch"}}}});
    grid.addRow({stored, stored});
    QCOMPARE(grid.text(1, "WERT"), stored);
    QTEST(grid.shown(1, "wert"), "shown");
    QCOMPARE(grid.shown(1, "ja"), "nein; oder|doch");
}

void GridTest::showsRowsThatCannotBeReckoned() {
    struct : GridSource {
        int rowCount() const override { return 1; }
        Value value(int, int column) const override {
            return column == 0 ? Value("1") : Value(text::toWhole(1e30));
        }
        void take(int, int, const QString&) override {}
        bool isEditable(int, int) const override { return true; }
        Look look(int, int) const override { return {}; }
    } rows;
    Positions grid;
    grid.setSource(&rows);
    grid.grab();
    QCOMPARE(grid.shown(1, 0) + grid.shown(1, 2), "1?");
}

void GridTest::ignoresWhatDoesNotExist() {
    Positions grid;
    QCOMPARE(grid.column(u"gibt es nicht"), -1);
    grid.setText(1, "gibt es nicht", "x");
    grid.setText(9, 0, "x");
    grid.setBackColor(9, 0, 1);
    grid.removeRow(9);
    QCOMPARE(rowTexts(grid, 1), (QStringList{"A", "Artikel A", "1234,5"}));
    QCOMPARE(grid.text(9, 0), "");
    QCOMPARE(grid.rowCount(), 4);
}

void GridTest::paintsWhatWasSetLast() {
    Positions grid;
    const QRgb red = qRgb(255, 0, 0), blue = qRgb(0, 0, 255);
    QCOMPARE(grid.backColor(2, 0), Grid::inputColor);
    QCOMPARE(grid.backColor(2, 1), Grid::lockedColor);

    grid.setRight(2, -1, Grid::Right::Locked);
    grid.setRight(2, 1, Grid::Right::Editable);
    QCOMPARE(grid.backColor(2, 0), Grid::lockedColor);
    QCOMPARE(grid.backColor(2, 1), Grid::inputColor);
    QVERIFY(grid.isEditable(2, 1) && !grid.isEditable(2, 0));

    grid.setBackColor(2, 1, red); // paints, and gives or takes no right
    grid.setBackColor(-1, 1, blue);
    QCOMPARE(grid.backColor(2, 1), blue);
    grid.setBackColor(2, -1, red);
    QCOMPARE(grid.backColor(2, 1), red);
    QCOMPARE(grid.backColor(3, 1), blue);
    QVERIFY(grid.isEditable(2, 1));
    grid.setBackColor(-1, -1, 0);
    QCOMPARE(grid.backColor(2, 1), Grid::inputColor);
    QCOMPARE(grid.backColor(0, 1), QRgb(0)); // the heading is apart
}

void GridTest::keepsLooksWithTheirRows() {
    Positions grid;
    const QRgb red = qRgb(255, 0, 0);
    grid.setTextColor(2, 0, red);
    grid.setRowValue(2, -17);
    QCOMPARE(grid.addRow({}, 1), 1);
    QCOMPARE(grid.textColor(3, 0), red);
    QCOMPARE(grid.textColor(2, 0), QRgb(0));
    grid.removeRow(1);
    grid.removeRow(1);
    QCOMPARE(grid.text(1, 0), "B");
    QCOMPARE(grid.textColor(1, 0), red);
    QCOMPARE(grid.rowValue(1), -17);
}

void GridTest::opensAndClosesOutline() {
    Positions grid;
    for (int row = 1; row <= 4; ++row)
        grid.setLevel(row, row == 4 ? 1 : row - 1); // A { B { C } D }
    const auto visible = [&] {
        QString rows;
        for (int row = 1; row <= grid.rowCount(); ++row)
            rows += grid.isRowHidden(row - 1) ? "" : grid.text(row, 0);
        return rows;
    };
    grid.setCurrent(3);
    grid.setRowOpen(2, false);
    QCOMPARE(visible(), "ABD");
    QCOMPARE(grid.currentRow(), 2);
    grid.setRowOpen(1, false);
    QCOMPARE(visible(), "A");
    grid.setRowOpen(1, true); // what was closed inside stays closed
    QCOMPARE(visible(), "ABD");
    grid.setLevel(grid.addRow({"E"}, 3), 2);
    QCOMPARE(visible(), "ABD");

    for (const Grid::Selecting mode : {Grid::Selecting::Cells, Grid::Selecting::Rows}) {
        grid.setSelecting(mode);
        grid.setCurrent(1, 0);
        QTest::keyClick(&grid, Qt::Key_Left);
        QCOMPARE(visible(), "A");
        QTest::keyClick(&grid, Qt::Key_Right);
        QCOMPARE(visible(), "ABD");
        QCOMPARE(grid.currentColumn(), 0);
    }
}

void GridTest::selectsLikeAListBox() {
    Positions grid;
    grid.setSelecting(Grid::Selecting::Rows);
    grid.setDragText([] { return QString("1,3"); });
    grid.click(1, 0);
    grid.click(3, 1, Qt::ControlModifier);
    QCOMPARE(grid.selectedRows(), (QList<int>{1, 3}));

    // A press on a selected row may begin a drag of all of them.
    QTest::mousePress(grid.viewport(), Qt::LeftButton, {}, grid.place(1, 0));
    QCOMPARE(grid.selectedRows(), (QList<int>{1, 3}));
    QTest::mouseRelease(grid.viewport(), Qt::LeftButton, {}, grid.place(1, 0));
    QCOMPARE(grid.selectedRows(), QList<int>{1});

    grid.setSelectedRows({2, 4, 3});
    QTest::mousePress(grid.viewport(), Qt::LeftButton, Qt::ControlModifier, grid.place(3, 0));
    QCOMPARE(grid.selectedRows(), (QList<int>{2, 3, 4}));
    QTest::mouseRelease(grid.viewport(), Qt::LeftButton, Qt::ControlModifier, grid.place(3, 0));
    QCOMPARE(grid.selectedRows(), (QList<int>{2, 4}));
}

void GridTest::marksWhereCtrlLeads() {
    Positions grid;
    for (const auto how : {Grid::Selecting::Cells, Grid::Selecting::Row, Grid::Selecting::Rows}) {
        grid.setSelecting(how);
        grid.click(2, 0);
        QTest::keyClick(&grid, Qt::Key_End, Qt::ControlModifier);
        QCOMPARE(grid.selectedRows(), QList<int>{4});
        QTest::keyClick(&grid, Qt::Key_Up, Qt::ControlModifier);
        QCOMPARE(grid.selectedRows(), QList<int>{3});
    }
    QTest::keyClick(&grid, Qt::Key_Space, Qt::ControlModifier);
    QCOMPARE(grid.selectedRows(), QList<int>());
}

void GridTest::marksOneRowByAClickThatSlips() {
    Positions grid;
    grid.setSelecting(Grid::Selecting::Rows);
    QList<int> told;
    connect(&grid, &Grid::cellClicked, this, [&](int row) { told << row; });
    connect(&grid, &Grid::cellDoubleClicked, this, [&](int row) { told << -row; });
    const QPoint edge = grid.visualRect(grid.model()->index(1, 0)).bottomLeft() + QPoint(5, 0);
    QTest::mousePress(grid.viewport(), Qt::LeftButton, {}, edge);
    QTest::mouseMove(grid.viewport(), edge + QPoint(0, 2));
    QCOMPARE(grid.selectedRows(), QList<int>{2});
    QTest::mouseRelease(grid.viewport(), Qt::LeftButton, {}, edge + QPoint(0, 2));
    QTest::mouseDClick(grid.viewport(), Qt::LeftButton, {}, edge + QPoint(0, 2));
    QCOMPARE(told, (QList<int>{2, -2}));
    QTest::mousePress(grid.viewport(), Qt::LeftButton, {}, edge);
    QTest::mouseMove(grid.viewport(), grid.place(4, 0)); // is no slip any more
    QCOMPARE(grid.selectedRows(), (QList<int>{2, 3, 4}));
}

void GridTest::findsWhatIsTyped() {
    Positions grid;
    grid.setSelecting(Grid::Selecting::Rows);
    grid.clearRows();
    for (const char* name : {"Anker", "Metzgerei", "MEYER", "Müller"})
        grid.addRow({"", name});
    grid.setCurrent(1, 1);
    QTest::keyClicks(&grid, "me");
    QCOMPARE(grid.selectedRows(), QList<int>{2});
    QTest::keyClicks(&grid, "y");
    QCOMPARE(grid.selectedRows(), QList<int>{3});
    QTest::keyClicks(&grid, "x");
    QCOMPARE(grid.selectedRows(), QList<int>());
}

void GridTest::findsTheVeryNameThatIsTyped() {
    Positions grid;
    grid.setSelecting(Grid::Selecting::Rows);
    grid.clearRows();
    for (const char* name : {"Meier", "Meier, Karl", "Meier, Otto"})
        grid.addRow({"", name});
    grid.setCurrent(2, 1);
    QTest::keyClicks(&grid, "meier");
    QCOMPARE(grid.selectedRows(), QList<int>{1});
    QTest::keyClicks(&grid, ", o");
    QCOMPARE(grid.selectedRows(), QList<int>{3});

    grid.clearRows();
    for (const char* number : {"000112", "000012", "000001"})
        grid.addRow({"", number});
    grid.setCurrent(1, 1);
    QTest::qWait(QApplication::keyboardInputInterval() + 50);
    QTest::keyClicks(&grid, "12");
    QCOMPARE(grid.selectedRows(), QList<int>{2});
    QTest::qWait(QApplication::keyboardInputInterval() + 50);
    QTest::keyClicks(&grid, "11"); // 000112 is another one
    QCOMPARE(grid.selectedRows(), QList<int>());
}

void GridTest::takesDroppedTexts() {
    Positions grid;
    grid.setDrops(
        [](int row, const DraggedText& text) { return row != 2 && text.text.startsWith("Artikel"); });
    QStringList told;
    connect(&grid, &Grid::dropped, this,
            [&](int row, const DraggedText& text) { told << QString("%1 %2").arg(row).arg(text.text); });
    QVERIFY(drop(grid.viewport(), grid.place(3, 1), "Artikel:7"));
    QVERIFY(drop(grid.viewport(), {10, grid.viewport()->height() - 5}, "Artikel:8"));
    QVERIFY(!drop(grid.viewport(), grid.place(2, 1), "Artikel:7"));
    QVERIFY(!drop(grid.viewport(), grid.place(3, 1), "Rezept"));
    QCOMPARE(told, (QStringList{"3 Artikel:7", "-1 Artikel:8"}));
}

void GridTest::tellsWhereTheUserIs() {
    Positions grid;
    QStringList told;
    connect(&grid, &Grid::currentMoved, this, [&](int row, int, int former) {
        told << QString("%1>%2 %3").arg(former).arg(row).arg(grid.text(row, 0));
    });
    connect(&grid, &Grid::cellClicked, this, [&](int row) { told << QString("click %1").arg(row); });
    connect(&grid, &Grid::cellDoubleClicked, this, [&](int row) { told << QString("double %1").arg(row); });
    QCOMPARE(grid.currentRow(), 0); // nobody has chosen a row yet

    grid.click(2, 1);
    QTest::mouseDClick(grid.viewport(), Qt::LeftButton, {}, grid.place(2, 1));
    QCOMPARE(std::exchange(told, {}), (QStringList{"0>2 B", "click 2", "double 2"}));
    grid.removeRow(2);
    QCOMPARE(grid.text(grid.currentRow(), 0), "C"); // the next one is in its place
    grid.setCurrent(3);
    grid.removeRow(3); // listeners find the rows as they are now
    grid.setCurrent(0);
    QCOMPARE(std::exchange(told, {}), (QStringList{"2>2 C", "2>3 D", "3>2 C", "2>0 Nummer"}));
    grid.setCurrent(2);
    grid.clearRows();
    QCOMPARE(told, (QStringList{"0>2 C", "2>0 Nummer"}));
}

void GridTest::tellsWhatIsTaken() {
    Positions grid;
    grid.setSelecting(Grid::Selecting::Rows);
    grid.setRight(1, 1, Grid::Right::Editable);
    QList<int> taken;
    connect(&grid, &Grid::taken, this, [&](int row) { taken << row; });
    for (const int row : {1, 2}) {
        QTest::mouseClick(grid.viewport(), Qt::LeftButton, {}, grid.place(row, 1));
        QTest::mouseDClick(grid.viewport(), Qt::LeftButton, {}, grid.place(row, 1));
        QCOMPARE(grid.isEditing(), row == 1);
    }
    QTest::keyClick(&grid, Qt::Key_Return);
    QTest::keyClicks(&grid, "no such row");
    QTest::keyClick(&grid, Qt::Key_Return);
    QCOMPARE(taken, (QList<int>{2, 2, 0}));
}

void GridTest::scrollsToNewRows() {
    Positions grid;
    grid.setRowCount(1000);
    grid.setCurrent(900);
    QVERIFY(grid.viewport()->rect().contains(grid.place(900, 1)));
}

void GridTest::keepsFixedColumnsInPlace() {
    Positions grid;
    grid.setFixedColumns(1);
    QTest::keyClick(&grid, Qt::Key_Down);
    QCOMPARE(grid.currentColumn(), 1);
    grid.resize(200, 200);
    QTRY_VERIFY(grid.horizontalScrollBar()->maximum() > 100);
    grid.setCurrent(1, 2);
    const QRect fixed = grid.visualRect(grid.model()->index(0, 0));
    QCOMPARE(fixed.left(), 0);
    QCOMPARE(grid.columnAt(fixed.center()), 0);
    QCOMPARE(grid.columnAt(grid.place(1, 2)), 2);
    grid.setCurrent(1, 1); // comes out from behind the fixed column
    QVERIFY(grid.visualRect(grid.model()->index(0, 1)).left() >= fixed.right());
    const int scrolled = grid.horizontalScrollBar()->value();
    grid.setCurrent(2, 0);
    QCOMPARE(grid.horizontalScrollBar()->value(), scrolled);

    grid.resize(100, 200);
    grid.edit(1, 2);
    const QWidget* editor = qApp->focusWidget();
    grid.horizontalScrollBar()->setValue(1000);
    QVERIFY(grid.isEditing() && grid.visualRect(grid.model()->index(0, 2)).intersects(fixed));
    QVERIFY(!editor->geometry().intersects(fixed));
}

void GridTest::keepsWidthsTheUserGave() {
    Positions grid;
    grid.setFixedColumns(1);
    grid.resize(200, 200);
    QTRY_VERIFY(grid.horizontalScrollBar()->maximum() > 0);
    grid.horizontalScrollBar()->setValue(50); // the fixed column's border stays where it is seen
    QWidget* heading = grid.horizontalHeader()->viewport();
    const QPoint border(grid.columnWidth(0) - 1, 5);
    QTest::mouseMove(heading, border);
    QTest::mousePress(heading, Qt::LeftButton, {}, border);
    QTest::mouseMove(heading, border + QPoint(20, 0));
    QTest::mouseRelease(heading, Qt::LeftButton, {}, border + QPoint(20, 0));
    QCOMPARE(grid.columns()[0].width, 1305); // 67 pixels before
    QCOMPARE(grid.columns()[1].width, 3000);
    grid.removeRow(1);
    QCOMPARE(grid.columnWidth(0), 87);

    QSignalSpy clicked(&grid, &Grid::cellClicked);
    QTest::mouseRelease(heading, Qt::LeftButton, {}, {150, 5}); // its press went to something that is gone
    QTest::mouseMove(heading, border + QPoint(20, 0));
    QTest::mouseClick(heading, Qt::LeftButton, {}, border + QPoint(20, 0)); // of a double click that fits it
    QCOMPARE(clicked.count(), 0);
}

void GridTest::ticksBoxes() {
    Positions grid;
    grid.setTick(2, 1, true);
    const QPoint box = grid.visualRect(grid.model()->index(1, 1)).topLeft() + QPoint(10, 10);
    QTest::mouseClick(grid.viewport(), Qt::LeftButton, {}, box);
    QVERIFY(!grid.isTicked(2, 1));
    QTest::mouseDClick(grid.viewport(), Qt::LeftButton, {}, box); // the second of two quick clicks
    QVERIFY(grid.isTicked(2, 1));
    QTest::mouseClick(grid.viewport(), Qt::LeftButton, {}, box);
    QTest::keyClick(&grid, Qt::Key_Space);
    QVERIFY(grid.isTicked(2, 1));
    QVERIFY(!grid.isTicked(1, 1));
}

void GridTest::copiesSelectionAsText() {
    Positions grid;
    grid.setSelecting(Grid::Selecting::Rows);
    grid.setText(2, 1, "zwei\r\"Zeilen\"");
    grid.setSelectedRows({1, 2});
    QTest::keyClick(&grid, Qt::Key_C, Qt::ControlModifier);
    QCOMPARE(QGuiApplication::clipboard()->text(),
             "A\tArtikel A\t1.234,50\nB\t\"zwei\n\"\"Zeilen\"\"\"\t1.234,50");
}

void GridTest::tellsCutTexts() {
    Positions grid;
    const auto rest = [&](int row) {
        const QPoint place = grid.place(row, 1);
        QHelpEvent event(QEvent::ToolTip, place, grid.viewport()->mapToGlobal(place));
        QCoreApplication::sendEvent(grid.viewport(), &event);
        return QToolTip::text();
    };
    grid.setText(2, 1, "Rohr <b>15</b> mm, halbhart, in Stangen von fünf Metern");
    QCOMPARE(rest(1), "");
    QVERIFY(rest(2).contains("&lt;b&gt;15"));
}

void GridTest::fillsItsWidth() {
    Grid grid;
    grid.setColumns({{.title = "Nr", .width = 750}, // 50 pixels
                     {.title = "Name", .width = 1500, .fills = true},
                     {.title = "Ort", .width = 3000, .fills = true}});
    grid.setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    grid.show();
    const auto widths = [&](int room) {
        grid.resize(room + grid.width() - grid.viewport()->width(), 200);
        return QList<int>{grid.columnWidth(0), grid.columnWidth(1), grid.columnWidth(2)};
    };
    QCOMPARE(widths(650), (QList<int>{50, 200, 400}));
    QCOMPARE(widths(290), (QList<int>{50, 80, 160}));
    QCOMPARE(widths(100), (QList<int>{50, 75, 150}));
    QCOMPARE(grid.columns()[2].width, 3000);
}

REGISTER_TEST(GridTest)
#include "GridTest.moc"
