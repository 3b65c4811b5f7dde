#include "platform/grid/GridPainter.h"

#include "platform/forms/Colors.h"
#include "platform/forms/Look.h"

#include <QPainter>
#include <QPainterPath>
#include <QTextLayout>

namespace {
constexpr int levelWidth = 14;
constexpr int tickWidth = 20;

QColor mix(const QColor& a, const QColor& b, double partOfB) {
    const auto channel = [&](int x, int y) { return qRound(x + (y - x) * partOfB); };
    return {channel(a.red(), b.red()), channel(a.green(), b.green()), channel(a.blue(), b.blue())};
}

// Whole lists are filled with these, so they are drawn calmer than the colours they are told by.
QColor shade(QRgb color) {
    if (color == Grid::inputColor)
        return {255, 254, 233};
    if (color == look::heading) // headings
        return {43, 92, 148};
    return color == Grid::lockedColor ? QColor(243, 244, 246) : QColor(color);
}

QString firstLine(const QString& text) {
    const auto end = std::find_if(text.begin(), text.end(), [](QChar c) { return c == u'\r' || c == u'\n'; });
    return text.left(qMin<qsizetype>(end - text.begin(), 500));
}

// The first lines of a text; "..." stands for what has no room.
QString wrapped(const QString& text, const QFont& font, int width, int lines) {
    const QFontMetrics metrics(font);
    QStringList shown;
    const QStringList paragraphs = text.split(u'\n');
    for (const QString& paragraph : paragraphs) {
        if (shown.size() == lines) {
            shown.last() = metrics.elidedText(shown.last() + u'…', Qt::ElideRight, width);
            break;
        }
        QTextLayout layout(paragraph, font);
        layout.beginLayout();
        for (QTextLine line = layout.createLine(); line.isValid() && shown.size() < lines;
             line = layout.createLine()) {
            line.setLineWidth(width);
            const bool last = shown.size() == lines - 1; // holds all that is left, as far as it fits
            shown << metrics.elidedText(
                paragraph.mid(line.textStart(), last ? -1 : line.textLength()).trimmed(), Qt::ElideRight,
                width);
        }
        layout.endLayout();
    }
    return shown.join(u'\n');
}

/// In two lines, as narrow as it can be.
QString broken(const QString& title, const QFontMetrics& metrics) {
    QString narrowest = title;
    int width = metrics.horizontalAdvance(title);
    for (qsizetype end = 1; end < title.size(); ++end)
        if (title[end - 1] == u' ' || title[end - 1] == u'-') {
            const QString first = title.left(end).trimmed(), second = title.mid(end);
            const int needed = qMax(metrics.horizontalAdvance(first), metrics.horizontalAdvance(second));
            if (std::exchange(width, qMin(width, needed)) > needed)
                narrowest = first + u'\n' + second;
        }
    return narrowest;
}
} // namespace

QColor GridPainter::selected(const QColor& background, const Grid& grid) {
    return mix(background, grid.palette().color(QPalette::Active, QPalette::Highlight), 0.28);
}

void GridPainter::paint(QPainter& painter, const QRect& region) const {
    const QRect viewport = grid_.viewport()->rect();
    painter.fillRect(region, grid_.palette().base());
    const int fixedWidth = heading_.fixedWidth();
    QList<Lane> fixed, scrolled;
    for (int column = 0; column < grid_.columnCount(); ++column)
        if (!grid_.isColumnHidden(column))
            (column < grid_.fixedColumns() ? fixed : scrolled)
                << Lane{column, heading_.left(column), heading_.sectionSize(column)};

    const QHeaderView* rows = grid_.verticalHeader();
    for (int y = region.top(); y <= region.bottom();) {
        const int index = rows->logicalIndexAt(y);
        if (index < 0)
            break;
        const int row = index + 1;
        paintRow(painter, row, scrolled, viewport.adjusted(fixedWidth, 0, 0, 0));
        if (!fixed.isEmpty())
            paintRow(painter, row, fixed, {0, 0, fixedWidth, viewport.height()});
        y = rows->sectionViewportPosition(index) + rows->sectionSize(index);
    }
}

void GridPainter::paintRow(QPainter& painter, int row, const QList<Lane>& lanes, const QRect& clip) const {
    const int top = grid_.rowViewportPosition(row - 1);
    const int height = grid_.verticalHeader()->sectionSize(row - 1);
    const QColor base = grid_.palette().color(QPalette::Base);
    const bool spills = model_.spills(row), marked = row == grid_.currentRow() && grid_.marksRow();
    painter.setClipRect(clip);

    const auto covers = [&](const Lane& lane) {
        return lane.left + lane.width > clip.left() && lane.left <= clip.right();
    };
    for (qsizetype i = 0; i < lanes.size(); ++i) {
        const Lane& lane = lanes[i];
        if (!covers(lane))
            continue;
        const QRect rect(lane.left, top, lane.width, height);
        const QRgb color = model_.backColor(row, lane.column);
        QColor back = color == 0 ? base : shade(color);
        if (marked || isSelected(row, lane.column))
            back = selected(back, grid_);
        painter.fillRect(rect, back);
        const QColor line = mix(back, Qt::black, 0.10);
        painter.fillRect(rect.left(), rect.bottom(), rect.width(), 1, line);
        if (!spills || i + 1 == lanes.size() || !model_.shown(row, lanes[i + 1].column).isEmpty())
            painter.fillRect(rect.right(), rect.top(), 1, rect.height(), line);
    }

    for (qsizetype i = 0; i < lanes.size(); ++i) {
        Lane lane = lanes[i];
        if (!spills && !covers(lane))
            continue;
        const QString text = model_.shown(row, lane.column);
        while (spills && !text.isEmpty() && i + 1 < lanes.size()
               && model_.shown(row, lanes[i + 1].column).isEmpty())
            lane.width += lanes[++i].width;
        if (covers(lane))
            paintText(painter, row, lane, {lane.left, top, lane.width - 1, height - 1}, text);
    }

    if (grid_.currentRow() == row && (grid_.hasFocus() || grid_.isEditing()))
        paintCurrent(painter, lanes, top, height);
    painter.setClipping(false);
}

// The cell that typing changes has a frame; in a list that only selects, the row has one.
bool GridPainter::marksCell() const {
    return !grid_.marksRow()
           && (grid_.selecting() == Grid::Selecting::Cells
               || model_.isEditable(grid_.currentRow(), grid_.currentColumn()));
}

void GridPainter::paintCurrent(QPainter& painter, const QList<Lane>& lanes, int top, int height) const {
    const QColor accent = grid_.palette().color(QPalette::Active, QPalette::Highlight);
    const bool isCell = marksCell();
    for (const Lane& lane : lanes)
        if (!isCell) {
            painter.fillRect(lane.left, top, lane.width, 1, accent);
            painter.fillRect(lane.left, top + height - 1, lane.width, 1, accent);
        } else if (lane.column == grid_.currentColumn()) {
            painter.setPen(QPen(accent, 2));
            painter.setBrush(Qt::NoBrush);
            painter.drawRect(QRect(lane.left + 1, top + 1, lane.width - 3, height - 3));
        }
}

void GridPainter::paintText(QPainter& painter, int row, const Lane& lane, QRect rect,
                            const QString& text) const {
    const QRgb color = model_.textColor(row, lane.column);
    const QColor ink = color == 0 ? grid_.palette().color(QPalette::Text) : QColor(color);
    rect.adjust(indent(row, lane.column), 0, 0, 0);
    if (const QRect mark = outlineMark(row); !mark.isEmpty() && lane.column == firstColumn()) {
        const QPointF centre = QRectF(mark).center();
        QPolygonF arrow = {{-3, -1.5}, {0, 2}, {3, -1.5}};
        if (!model_.row(row)->open)
            arrow = QPolygonF{{-1.5, -3}, {2, 0}, {-1.5, 3}};
        painter.save();
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(QPen(ink, 1.4));
        painter.drawPolyline(arrow.translated(centre));
        painter.restore();
    }
    if (const auto tick = model_.tick(row, lane.column)) {
        QStyleOptionViewItem box;
        box.initFrom(&grid_);
        box.rect = tickBox(row, lane.column);
        box.state = QStyle::State_Enabled | (*tick ? QStyle::State_On : QStyle::State_Off);
        grid_.style()->drawPrimitive(QStyle::PE_IndicatorItemViewItemCheck, &box, &painter, &grid_);
        rect.adjust(tickWidth, 0, 0, 0);
    }
    if (text.isEmpty())
        return;

    const GridColumn& settings = model_.columns()[lane.column];
    const QFont font = this->font(row, lane.column);
    painter.setFont(font);
    painter.setPen(ink);
    rect.adjust(margin, 0, -margin, 0);
    const int across = int(settings.alignment & Qt::AlignHorizontal_Mask);
    const QFontMetrics metrics(font);
    if (const int lines = (rect.height() - 1) / metrics.lineSpacing(); settings.wraps && lines > 1) {
        rect.setRect(rect.left(), rect.top() + 2, rect.width(),
                     lines * metrics.lineSpacing()); // none cut in half
        QString whole = look::lines(text.left(5000));
        while (whole.endsWith(u'\n'))
            whole.chop(1);
        painter.drawText(rect, across | Qt::AlignTop, wrapped(whole, font, rect.width(), lines));
    } else {
        painter.drawText(rect, across | Qt::AlignVCenter | Qt::TextSingleLine,
                         metrics.elidedText(firstLine(text), Qt::ElideRight, rect.width()));
    }
}

void GridPainter::paintHint(QPainter& painter, const QString& hint) const {
    constexpr int around = 20, above = 12, flags = Qt::AlignHCenter | Qt::TextWordWrap;
    const QHeaderView* rows = grid_.verticalHeader();
    const QRect room =
        grid_.viewport()->rect().adjusted(around, rows->length() - rows->offset() + above, -around, 0);
    if (grid_.rowCount() > 0 && painter.boundingRect(room, flags, hint).bottom() > room.bottom())
        return;
    painter.setPen(grid_.palette().color(QPalette::PlaceholderText));
    painter.drawText(room, flags, hint);
}

void GridPainter::paintTitle(QPainter& painter, const Grid& grid, const QRect& rect, int column) {
    QStyleOptionHeader section;
    section.initFrom(&grid);
    section.rect = rect;
    grid.style()->drawControl(QStyle::CE_HeaderSection, &section, &painter, &grid);
    if (const QRgb color = grid.backColor(0, column))
        painter.fillRect(rect.adjusted(0, 0, -1, -1), shade(color));
    const QRgb textColor = grid.textColor(0, column);
    QFont font = grid.font();
    font.setBold(true);
    painter.setFont(font);
    painter.setPen(textColor != 0 ? QColor(textColor) : grid.palette().color(QPalette::Text));
    const QRect room = rect.adjusted(margin, 0, -margin - 1, -1);
    QStringList lines = title(grid, column, room.width()).split(u'\n');
    for (QString& line : lines)
        line = QFontMetrics(font).elidedText(line, Qt::ElideRight, room.width());
    painter.drawText(room,
                     int(grid.columns()[column].alignment & Qt::AlignHorizontal_Mask) | Qt::AlignVCenter,
                     lines.join(u'\n'));
}

QString GridPainter::title(const Grid& grid, int column, int width) {
    QFont font = grid.font();
    font.setBold(true);
    const QFontMetrics metrics(font);
    const QString text = grid.text(0, column);
    const bool twoLines = grid.horizontalHeader()->height() >= 2 * metrics.lineSpacing();
    return twoLines && metrics.horizontalAdvance(text) > width ? broken(text, metrics) : text;
}

bool GridPainter::isSelected(int row, int column) const {
    const QItemSelectionModel* selection = grid_.selectionModel();
    return selection && selection->isSelected(model_.index(row - 1, column));
}

QFont GridPainter::font(int row, int column) const {
    QFont font = grid_.font();
    font.setBold(model_.get(&GridLook::bold, row, column));
    font.setItalic(model_.isItalic(row, column));
    return font;
}

int GridPainter::firstColumn() const {
    for (int column = grid_.fixedColumns(); column < grid_.columnCount(); ++column)
        if (!grid_.isColumnHidden(column))
            return column;
    return -1;
}

int GridPainter::indent(int row, int column) const {
    return model_.hasLevels() && column == firstColumn() ? (model_.row(row)->level + 1) * levelWidth : 0;
}

QRect GridPainter::cell(int row, int column) const {
    return {heading_.left(column), grid_.rowViewportPosition(row - 1), heading_.sectionSize(column),
            grid_.verticalHeader()->sectionSize(row - 1)};
}

QRect GridPainter::outlineMark(int row) const {
    if (!model_.isNode(row))
        return {};
    const int column = firstColumn();
    const QRect cell = this->cell(row, column);
    return {cell.left() + indent(row, column) - levelWidth + 2, cell.top(), levelWidth, cell.height()};
}

QRect GridPainter::tickBox(int row, int column) const {
    if (!model_.tick(row, column))
        return {};
    const QRect cell = this->cell(row, column);
    return {cell.left() + indent(row, column) + margin, cell.center().y() - 7, 15, 15};
}

int GridPainter::neededWidth(int row, int column) const {
    const QFontMetrics metrics(font(row, column));
    const QString text = model_.shown(row, column);
    int width = 0;
    if (model_.columns()[column].wraps)
        for (const QString& line : look::lines(text).split(u'\n'))
            width = qMax(width, metrics.horizontalAdvance(line));
    else
        width = metrics.horizontalAdvance(firstLine(text));
    return width + 2 * margin + 2 + indent(row, column) + (model_.tick(row, column) ? tickWidth : 0);
}
