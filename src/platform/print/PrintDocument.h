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

    double lineSpacing = 100; ///< percent
    double spaceBefore = 0;   ///< round each block of text, and each table
    double spaceAfter = 0;

    QRgb penColor = 0xFF000000;
    Qt::PenStyle penStyle = Qt::SolidLine;
    double penWidth = 15;
    QRgb brushColor = 0xFFFFFFFF;
    bool filled = false;

    /// Codes as documents store them.
    enum Border {
        NoBorder = 0,
        Frame = 1,
        Free = 2,
        FrameAndRows = 4,
        Columns = 5,
        RowsAndColumns = 6,
        All = 7,
        Rows = 11,
    };
    int tableBorder = NoBorder;
};

/// A table to print: columns, then rows of cells. A cell that is RTF is printed with its formats.
struct PrintTable {
    struct Column {
        double width; ///< twips
        Qt::Alignment alignment = Qt::AlignLeft;
    };
    QList<Column> columns;
    QList<QStringList> rows; ///< a row may have fewer cells
};

/// Pages, recorded once as drawing steps against one fixed device and replayed by preview, printer and PDF,
/// so that what was measured is what is printed.
///
///     PrintDocument document;
///     document.onNewPage([&] { letterhead(document); });      // page 1 too
///     document.start("Angebot 17");
///     document.settings.bold = true;
///     document.text("Angebot");
///     document.table(positions);
///     document.end();
///     writePdf(document, path);
class PrintDocument {
public:
    explicit PrintDocument(QPageSize page = QPageSize(QPageSize::A4), bool landscape = false);
    ~PrintDocument();
    PrintDocument(const PrintDocument&) = delete;
    PrintDocument& operator=(const PrintDocument&) = delete;

    PrintSettings settings;

    void start(const QString& name); ///< drops what was recorded before
    void end();
    void newPage();
    /// Runs on each new page before anything else is printed there. Inside it no page breaks by itself, and
    /// the place and settings return afterwards; only a changed top margin stays, and text begins below it.
    void onNewPage(std::function<void()> handler);
    /// "left|centre|right", 6 points, printed on each page as it is left.
    void setFooter(const QString& text);

    QString name() const;
    double pageWidth() const; ///< A4: 11906 x 16838
    double pageHeight() const;
    int pageCount() const;

    // The place where the next block begins. Text and tables leave y below them.
    double x = 0;
    double y = 0;

    /// A block between the margins; what does not fit goes on on the next page.
    void text(const QString& text);
    void text(const RichText& text);
    void table(const PrintTable& table);
    /// Text in a box of its own, without moving the place; height 0 fits it. Returns the height it took.
    double textBox(const QString& text, const QRectF& box);
    double textBox(const RichText& text, const QRectF& box);

    // Exactly the rectangle that printing here and now would cover, space around it included.
    QRectF measure(const QString& text) const;
    QRectF measure(const RichText& text) const;
    QRectF measure(const PrintTable& table) const;

    void line(double x1, double y1, double x2, double y2);
    void rectangle(const QRectF& rectangle);
    void picture(const QImage& picture, const QRectF& rectangle); ///< stretched into it

    /// Draws one page (from 1) on a painter whose unit is the twip.
    void paintPage(QPainter& painter, int page) const;
    /// The steps of a page as readable lines, for tests.
    QStringList steps(int page) const;

private:
    struct Recording;
    std::unique_ptr<Recording> recording_;
};
