#pragma once

#include "platform/richtext/RichText.h"

#include <QPageSize>
#include <QPainter>

#include <functional>
#include <memory>

/// How the next things are printed. All lengths in twips. Copy it to save it, assign it to restore it: the
/// place on the page is no part of it.
struct PrintSettings {
    QString fontName = QStringLiteral("Arial");
    double fontSize = 10; ///< points
    bool bold = false;
    bool italic = false;
    bool underline = false;
    QRgb textColor = 0xFF000000;
    Qt::Alignment alignment = Qt::AlignLeft;

    double marginLeft = 1440;
    double marginRight = 1440;
    double marginTop = 1440;
    double marginBottom = 1440;

    double lineSpacing = 100; ///< percent; 0 is single, too
    double spaceBefore = 0;   ///< above each block of text, and above the texts of each table, in its frame
    double spaceAfter = 0;

    QRgb penColor = 0xFF000000;
    Qt::PenStyle penStyle = Qt::SolidLine;
    double penWidth = 5;
    QRgb brushColor = 0xFFFFFFFF;
    bool filled = false;

    /// Codes as documents store them. Columns are lines between the columns; other codes draw all.
    enum Border {
        NoBorder = 0,
        Frame = 1,
        Free = 2, ///< none, too
        FrameAndRows = 4,
        Columns = 5,
        RowsAndColumns = 6,
        All = 7,
        Rows = 11,
        Sides = -1, ///< of a frame that rows printed one by one share; never stored
    };
    int tableBorder = NoBorder;

    void setFont(const QFont& font);
};

/// A table to print: columns, then rows of cells.
///
///     document.table({{{1}, {3200, Qt::AlignRight}, {1400, Qt::AlignRight}},
///                     {{"", "Netto [EUR] :", "10,00"}}});
struct PrintTable {
    struct Column {
        double width; ///< twips
        Qt::Alignment alignment = Qt::AlignLeft;
    };
    QList<Column> columns;
    QList<QStringList> rows; ///< a row may have fewer cells; more are not printed
};

/// Pages, recorded once as drawing steps and replayed by preview, printer and PDF, so that what was measured
/// is what is printed. A text that is RTF is printed with its formats, in a table's cell, too.
///
///     PrintDocument document;
///     document.onNewPage([&] {                                // page 1 too
///         letterhead(document);
///         document.setFooter("||Seite: " + QString::number(document.pageCount()));
///     });
///     document.start("Angebot 17");
///     document.settings.bold = true;
///     document.text("Angebot");
///     document.rectangle(document.measure(positions));        // a background
///     document.table(positions);
///     document.end();
///     writePdf(document, path);
class PrintDocument {
public:
    explicit PrintDocument(const QPageSize& page = QPageSize(QPageSize::A4));
    ~PrintDocument();
    PrintDocument(const PrintDocument&) = delete;
    PrintDocument& operator=(const PrintDocument&) = delete;

    PrintSettings settings;

    void start(const QString& name); ///< drops what was recorded before, and the footer
    void end();
    void newPage();
    void newSheet();                  ///< a new page that never stands on the back of the one before
    const QList<int>& sheets() const; ///< the pages that begin one so
    /// Runs on each new page before anything else is printed there. Inside it no page breaks, and the
    /// settings return afterwards, except for the margins: what follows begins below the top margin.
    void onNewPage(std::function<void()> handler);
    /// "left|centre|right" in 6 points below the bottom margin. Printed on a page when it is left.
    void setFooter(const QString& text);

    QString name() const;
    QPageSize pageSize() const;
    double pageWidth() const; ///< A4: 11906 x 16838
    double pageHeight() const;
    double textWidth() const; ///< between the left and the right margin
    int pageCount() const;    ///< while it is recorded, the number of the page being printed

    /// Where the next block begins. Blocks stand between the left and the right margin and leave y below
    /// them; what does not fit above the bottom margin goes on on the next page.
    double y = 0;

    void text(const QString& text);
    void text(const RichText& text);
    /// From the left margin on. A row that does not fit moves to the next page; if it is too tall for that
    /// one as well, it flows over the pages.
    void table(const PrintTable& table);
    /// Text at a place of its own, where no page breaks; y stays. Returns the height it took.
    double textBox(const QString& text, double left, double top, double width);
    double textBox(const RichText& text, double left, double top, double width);

    // Exactly the rectangle that printing here and now would cover, space before and after included.
    QRectF measure(const QString& text) const;
    QRectF measure(const RichText& text) const;
    QRectF measure(const PrintTable& table) const;
    /// How wide a table's column must be for each of these texts to stand on one line.
    QList<double> columnWidths(const QStringList& texts) const;
    /// How many characters of a text fit into a height, cut behind a blank or a line's end. The text stands
    /// between the margins or, with a width, in a table's column.
    int fit(const QString& text, double height, double columnWidth = 0) const;

    void line(double x1, double y1, double x2, double y2);
    void rectangle(const QRectF& rectangle);
    /// Stretched into the rectangle. The same picture on many pages is kept once.
    void picture(const QImage& picture, const QRectF& rectangle);

    /// Draws one page (from 1) on a painter whose unit is the twip.
    void paintPage(QPainter& painter, int page) const;
    /// The steps of a page as readable lines, for tests: text 1440,2000 "Angebot" 12 bold.
    QStringList steps(int page) const;

private:
    struct Recording;
    std::unique_ptr<Recording> recording_;
};
