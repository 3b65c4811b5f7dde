/*
 * Turns the recorded steps of a print document into plain things to draw, and draws them with
 * nothing but QPainter into a PDF. The constructor parses the text of the steps once and keeps no
 * reference to the document, so writePdf can be timed alone and repeated. Pictures are the
 * exception: only their places are kept, and the files are read anew in every writePdf.
 */
#include "BareQt.h"

#include <QPainter>
#include <QPdfWriter>
#include <QRegularExpression>
#include <QTextLayout>

BareQt::BareQt(const PrintDocument& document, QStringList pictures) : pictures_(std::move(pictures)) {
    // The text between the quotes is matched greedily and the pattern is bound to the end, so
    // quotes inside it do not cut it short. A step such as text 100,200 "Rohr" 10 bold #ff0000
    // gives 100, 200, Rohr, 10, bold and the colour; a missing part is captured as empty.
    static const QRegularExpression text(
        "^text (-?\\d+),(-?\\d+) \"(.*)\" ([\\d.]+)( bold)?( italic)?(?: (#\\w+))?$");
    // Not bound to the end: whatever follows the two points is skipped, except that the last #word
    // becomes the colour.
    static const QRegularExpression shape(
        "^(line|rectangle|picture) (-?\\d+),(-?\\d+) (-?\\d+),(-?\\d+)(?:.*(#\\w+))?");
    for (int page = 1; page <= document.pageCount(); ++page) {
        QList<Thing> things;
        for (const QString& step : document.steps(page)) {
            const auto isText = text.match(step), isShape = shape.match(step);
            const auto& found = isText.hasMatch() ? isText : isShape;
            const auto number = [&](int part) { return found.captured(part).toDouble(); };
            const auto color = [&](int part) {
                return QColor(found.captured(part).isEmpty() ? "#000000" : found.captured(part));
            };
            if (isText.hasMatch()) {
                QFont font("Arial");
                // At 1440 dots per inch a point is 20 units, so size 10 becomes 200 pixels. This
                // depends on the resolution set in writePdf.
                font.setPixelSize(qRound(number(4) * 20));
                font.setBold(!found.captured(5).isEmpty());
                font.setItalic(!found.captured(6).isEmpty());
                things.append({Thing::Text, {number(1), number(2), 0, 0}, color(7), found.captured(3), font});
            } else if (isShape.hasMatch()) {
                const QString kind = found.captured(1);
                things.append({kind == "line"      ? Thing::Line
                               : kind == "picture" ? Thing::Picture
                                                   : Thing::Box,
                               QRectF(QPointF(number(2), number(3)), QPointF(number(4), number(5))),
                               color(6)});
            }
        }
        pages_ << things;
    }
}

void BareQt::writePdf(const QString& file) const {
    QList<QImage> read;
    for (const QString& picture : pictures_)
        read << QImage(picture);
    // Counts on across the pages. With two files, the third picture shows the first file again.
    qsizetype next = 0;
    QPdfWriter pdf(file);
    pdf.setResolution(1440);
    pdf.setPageMargins({});
    QPainter painter(&pdf);
    for (const QList<Thing>& page : pages_) {
        for (const Thing& thing : page) {
            painter.setPen(thing.color);
            if (thing.kind == Thing::Text) {
                // The layout gets the PDF as its device, so that the font is measured at its
                // resolution. One line is created; text beyond its width is not drawn.
                QTextLayout layout(thing.text, thing.font, &pdf);
                layout.beginLayout();
                layout.createLine().setLineWidth(10'000);
                layout.endLayout();
                layout.draw(&painter, thing.place.topLeft());
            } else if (thing.kind == Thing::Line) {
                painter.drawLine(thing.place.topLeft(), thing.place.bottomRight());
            } else if (thing.kind == Thing::Box) {
                painter.fillRect(thing.place, thing.color);
            } else if (!read.isEmpty()) {
                painter.drawImage(thing.place, read[next++ % read.size()]);
            }
        }
        pdf.newPage();
    }
}
