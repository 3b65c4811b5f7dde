/*
 * Checks that printing doesn't slow down as a document grows, both when its pages are recorded and
 * when they are written as PDF. Both measures fill their documents through record, which can
 * report each full page to its caller.
 */
#include "Measure.h"
#include "platform/print/PrintDocument.h"
#include "platform/print/PrintOutput.h"

#include <QTemporaryDir>

// A long list with tables as the program prints them: each row is measured, then printed.
static void record(PrintDocument& document, int pages, const std::function<void(int)>& atPage = {}) {
    const QList<PrintTable::Column> columns{{700}, {5000}, {1400, Qt::AlignRight}, {1500, Qt::AlignRight}};
    document.start("Liste");
    document.settings.tableBorder = PrintSettings::Columns;
    document.settings.fontSize = 8;
    for (int row = 0; document.pageCount() <= pages; ++row) {
        const QString number = QString::number(row);
        const PrintTable table{columns, {{number, "Heizkörper Typ " + number, "1.234,56", "2.469,12"}}};
        if (document.y + document.measure(table).height() > document.pageHeight() - 1440) {
            // Called while the full page is still the current one. An empty function must not be
            // called, it would throw.
            if (atPage)
                atPage(document.pageCount());
            // Leaves before a further page is begun, so the document has exactly the wanted number
            // of pages.
            if (document.pageCount() == pages)
                break;
            document.newPage();
        }
        document.table(table);
    }
    document.end();
}

static const bool recording = bench::add("print/last 50 of 500 pages : first 50", 1.5, [] {
    // The fastest of eight runs, kept separately for both parts. The first part ends when page 50
    // is full, the last one runs from the end of page 450 to the end of the document.
    double first = std::numeric_limits<double>::max(), last = first;
    for (int run = 0; run < 8; ++run) {
        PrintDocument document;
        QElapsedTimer timer;
        timer.start();
        qint64 before = 0;
        record(document, 500, [&](int page) {
            if (page == 50)
                first = qMin(first, double(timer.nsecsElapsed()));
            if (page == 450)
                before = timer.nsecsElapsed();
        });
        last = qMin(last, double(timer.nsecsElapsed() - before));
    }
    return last / first;
});

// The large document has ten times the pages, so the division by 10 gives the ratio for one page:
// equal speed is 1, and the goal allows 15 times the time of the small one.
static const bool pdf = bench::add("print/PDF page of 500 : of 50", 1.5, [] {
    const QTemporaryDir folder;
    PrintDocument large, small;
    record(large, 500);
    record(small, 50);
    return bench::ratio([&] { writePdf(large, folder.filePath("500.pdf")); },
                        [&] { writePdf(small, folder.filePath("50.pdf")); }, 5)
           / 10;
});
