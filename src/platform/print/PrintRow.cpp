#include "platform/print/PrintRow.h"

namespace {
constexpr double paddingBeside = 60;
} // namespace

QPen penOf(const PrintSettings& settings) {
    return {QColor(settings.penColor), settings.penWidth, settings.penStyle, Qt::SquareCap, Qt::MiterJoin};
}

double PrintRow::height() const {
    double height = 0;
    for (const Cell& cell : cells) {
        if (cell.next < cell.text.lines.size())
            height = qMax(height, cell.text.height() - cell.text.lines[cell.next].top);
    }
    return before + padding + height + padding + after;
}

double PrintRow::take(double room, bool force, const QPointF& place, QList<PrintStep>& steps) {
    const double above = before + padding;
    double height = 0;
    for (Cell& cell : cells) {
        const QList<TextLines::Line>& lines = cell.text.lines;
        const double top = cell.next < lines.size() ? lines[cell.next].top : 0;
        const QPointF by = place + QPointF(cell.left, above - top);
        const qsizetype first = cell.next;
        for (; cell.next < lines.size(); ++cell.next) {
            const TextLines::Line& line = lines[cell.next];
            qsizetype last = cell.next;
            while (lines[last].withNext)
                ++last;
            const bool fits =
                above + lines[last].bottom - top + padding <= room || (force && cell.next == first);
            if (!fits || (line.onNewPage && cell.next != first && room < endless))
                break;
            for (const PrintStep& step : line.steps)
                steps.append(moved(step, by));
            height = qMax(height, line.bottom - top);
        }
    }
    if (height == 0)
        return 0;
    before = 0;
    return above + height + padding + (isDone() ? after : 0);
}

bool PrintRow::isDone() const {
    return std::all_of(cells.begin(), cells.end(),
                       [](const Cell& cell) { return cell.next == cell.text.lines.size(); });
}

PrintColumns::PrintColumns(const PrintTable& table) : columns_(table.columns) {
    for (const PrintTable::Column& column : columns_)
        edges_ << edges_.last() + column.width;
}

double PrintColumns::inner(double columnWidth) {
    return columnWidth - 2 * paddingBeside;
}
double PrintColumns::outer(double textWidth) {
    return textWidth + 2 * paddingBeside;
}

PrintRow PrintColumns::row(const QStringList& cells, const Typesetter& typesetter) const {
    PrintRow row;
    row.padding = padding;
    PrintSettings aligned = typesetter.settings;
    const Typesetter cell{aligned, typesetter.pictures, typesetter.recent};
    for (qsizetype i = 0; i < columns_.size(); ++i) {
        aligned.alignment = columns_[i].alignment;
        row.cells.append({edges_[i] + paddingBeside, cell.lines(cells.value(i), inner(columns_[i].width))});
    }
    return row;
}

QList<PrintRow> PrintColumns::rows(const PrintTable& table, const Typesetter& typesetter) const {
    QList<PrintRow> rows;
    for (const QStringList& cells : table.rows)
        rows << row(cells, typesetter);
    if (!rows.isEmpty()) {
        rows.first().before = typesetter.settings.spaceBefore;
        rows.last().after = typesetter.settings.spaceAfter;
    }
    return rows;
}

QList<PrintStep> PrintColumns::borders(double left, const QList<double>& heights,
                                       const PrintSettings& settings) const {
    struct Lines {
        bool frame, rows, columns, sides = frame;
    };
    const Lines lines = [&]() -> Lines {
        switch (settings.tableBorder) {
        case PrintSettings::NoBorder:
        case PrintSettings::Free:
            return {false, false, false};
        case PrintSettings::Frame:
            return {true, false, false};
        case PrintSettings::Sides:
            return {false, false, false, true};
        case PrintSettings::FrameAndRows:
            return {true, true, false};
        case PrintSettings::Columns:
            return {false, false, true};
        case PrintSettings::RowsAndColumns:
            return {false, true, true};
        case PrintSettings::Rows:
            return {false, true, false};
        default:
            return {true, true, true};
        }
    }();
    QList<PrintStep> steps;
    if (heights.size() < 2)
        return steps;
    const QPen pen = penOf(settings);
    for (qsizetype i = 0; i < heights.size(); ++i) {
        const bool outer = i == 0 || i == heights.size() - 1;
        if (lines.rows || (lines.frame && outer))
            steps << LineStep{{left, heights[i], left + width(), heights[i]}, pen};
    }
    for (qsizetype i = 0; i < edges_.size(); ++i) {
        const bool outer = i == 0 || i == edges_.size() - 1;
        if (outer ? lines.sides : lines.columns)
            steps << LineStep{{left + edges_[i], heights.first(), left + edges_[i], heights.last()}, pen};
    }
    return steps;
}
