#pragma once

#include "platform/grid/GridHeading.h"
#include "platform/grid/GridModel.h"

/// Draws the cells that are in view.
class GridPainter {
public:
    GridPainter(const Grid& grid, const GridModel& model, const GridHeading& heading)
        : grid_(grid), model_(model), heading_(heading) {}

    void paint(QPainter& painter, const QRect& region) const;
    void paintHint(QPainter& painter, const QString& hint) const; ///< below the last row, if there is room
    static void paintTitle(QPainter& painter, const Grid& grid, const QRect& rect, int column);
    /// A column's title, in two lines where the heading is high enough and the width too small for one.
    static QString title(const Grid& grid, int column, int width);

    /// A selected cell's background, which still tells its own colour.
    static QColor selected(const QColor& background, const Grid& grid);

    /// Where the user opens and closes a row; empty for rows that nothing belongs to.
    QRect outlineMark(int row) const;
    /// Whether the frame that shows where the user is surrounds a cell; else the row.
    bool marksCell() const;
    int firstColumn() const; ///< behind the fixed ones; shows the outline. -1: none is in view
    QRect tickBox(int row, int column) const; ///< empty for a cell without one
    /// Room that the cell's text needs, marks included.
    int neededWidth(int row, int column) const;

    static constexpr int margin = 5; ///< beside a cell's text

private:
    struct Lane {
        int column, left, width;
    };
    void paintRow(QPainter& painter, int row, const QList<Lane>& lanes, const QRect& clip) const;
    void paintCurrent(QPainter& painter, const QList<Lane>& lanes, int top, int height) const;
    void paintText(QPainter& painter, int row, const Lane& lane, QRect rect, const QString& text) const;
    bool isSelected(int row, int column) const;
    QFont font(int row, int column) const;
    int indent(int row, int column) const;
    QRect cell(int row, int column) const;

    const Grid& grid_;
    const GridModel& model_;
    const GridHeading& heading_;
};
