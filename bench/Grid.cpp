/*
 * Measures how the grid copes with 100,000 rows: showing a query's result against reading it,
 * paging through many rows against few, and the memory that a cell takes. All three use the ten
 * columns of gridColumns; the rows come from a bound Recordset or from fill. The timed work ends
 * in paint, which draws into an image, so drawing counts even without a screen.
 */
#include "platform/grid/Grid.h"

#include "Measure.h"
#include "platform/data/Recordset.h"

#include <QScrollBar>
#include <QTemporaryDir>

#include <malloc.h>

namespace {
constexpr int columns = 10;

QList<GridColumn> gridColumns() {
    QList<GridColumn> list;
    for (int column = 0; column < columns; ++column)
        list << GridColumn{
            .key = QString("F%1").arg(column), .format = column % 2 ? "#,##0.00" : "", .width = 1200};
    return list;
}

void paint(Grid& grid) {
    // Kept between calls, so that allocating it isn't timed with each page.
    static QImage screen(1400, 800, QImage::Format_RGB32);
    grid.viewport()->render(&screen);
}

// Reading 100,000 rows, and reading and showing them.
double showRecordset() {
    const QTemporaryDir folder;
    const QString path = folder.filePath("Liste.MDB");
    Connection::createFile(path);
    Connection connection({.file = path});
    connection.open();
    QStringList fields, values;
    // The %1 in the values stays until the rows are inserted and is then replaced in all ten at
    // once: row 7 becomes 'PU-7',7.25 and so on.
    for (int column = 0; column < columns; ++column) {
        fields << QString(column % 2 ? "F%1 float" : "F%1 text (50)").arg(column);
        values << (column % 2 ? "%1.25" : "'PU-%1'");
    }
    connection.execute("Create table Liste (" + fields.join(',') + ")");
    Transaction transaction(connection);
    for (int row = 0; row < 100000; ++row)
        connection.execute("Insert into Liste values (" + values.join(',').replace("%1", QString::number(row))
                           + ")");
    transaction.commit();

    // Declared after the connection and so destroyed before it.
    Grid grid;
    grid.resize(1400, 800);
    grid.setColumns(gridColumns());
    grid.show();
    return bench::ratio(
        [&] {
            grid.bind(std::make_shared<Recordset>(connection, "Select * from Liste"));
            paint(grid);
        },
        [&] { Recordset(connection, "Select * from Liste"); }, 5);
}

void fill(Grid& grid, int rows) {
    grid.setColumns(gridColumns());
    const Grid::Filling filling(&grid);
    for (int row = 0; row < rows; ++row) {
        QStringList cells;
        for (int column = 0; column < columns; ++column)
            cells << QString::number(100000 + row);
        grid.addRow(cells);
    }
}

// A page further, painted.
double scroll() {
    Grid large, small;
    const auto pages = [](Grid& grid) {
        for (int page = 1; page <= 50; ++page) {
            // Whole-number division: the large grid moves by 1,960 and the small one by 19, so the
            // 50th page asks for 98,000 and 950, short of the last row.
            grid.verticalScrollBar()->setValue(grid.rowCount() / 51 * page);
            paint(grid);
        }
    };
    for (Grid* grid : {&large, &small}) {
        grid->resize(1400, 800);
        fill(*grid, grid == &large ? 100'000 : 1000);
        grid->show();
        paint(*grid);
    }
    return bench::ratio([&] { pages(large); }, [&] { pages(small); }, 10);
}

double memory() {
    const auto used = [] {
        const auto info = mallinfo2();
        // Large blocks that malloc maps separately are counted in hblkhd, not in uordblks.
        return double(info.uordblks + info.hblkhd);
    };
    constexpr int rows = 100000;
    const double before = used();
    Grid grid;
    fill(grid, rows);
    // Growth per cell in hundreds of bytes: 80 million bytes for the million cells are 80 each and
    // give 0.8.
    return (used() - before) / rows / columns / 100;
}

// bench::add returns true, so && goes on to the next registration.
const bool added = bench::add("grid/show 100,000 rows : read them", 1.6, showRecordset)
                   && bench::add("grid/scroll 100,000 rows : 1,000 rows", 1.5, scroll)
                   && bench::add("grid/bytes of a short cell : 100", 1, memory);
} // namespace
