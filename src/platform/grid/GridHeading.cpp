#include "platform/grid/GridHeading.h"

#include "platform/grid/GridPainter.h"

#include <QPainter>

GridHeading::GridHeading(Grid* grid) : QHeaderView(Qt::Horizontal, grid), grid_(grid) {
    setSectionsClickable(false);
    setHighlightSections(false);
    setMinimumSectionSize(4);
    connect(this, &QHeaderView::sectionResized, this, [this](int column) {
        if (pressed_)
            resized_ = column;
    });
}

int GridHeading::fixedWidth() const {
    int width = 0;
    for (int column = 0; column < qMin(grid_->fixedColumns(), count()); ++column)
        width += sectionSize(column);
    return width;
}

int GridHeading::left(int column) const {
    return column < grid_->fixedColumns() ? sectionPosition(column) : sectionViewportPosition(column);
}

int GridHeading::columnAt(int x) const {
    return logicalIndexAt(x < fixedWidth() ? x - offset() : x);
}

void GridHeading::paintEvent(QPaintEvent* event) {
    QHeaderView::paintEvent(event);
    QPainter painter(viewport());
    for (int column = 0; column < qMin(grid_->fixedColumns(), count()); ++column)
        if (!isSectionHidden(column))
            paintSection(&painter, {left(column), 0, sectionSize(column), height()}, column);
}

void GridHeading::paintSection(QPainter* painter, const QRect& rect, int column) const {
    GridPainter::paintTitle(*painter, *grid_, rect, column);
}

QSize GridHeading::sectionSizeFromContents(int column) const {
    QFont font = grid_->font();
    font.setBold(true);
    const QSize title = QFontMetrics(font).size(0, GridPainter::title(*grid_, column, 0));
    return {title.width() + 2 * GridPainter::margin + 2, title.height() + 8};
}

QMouseEvent GridHeading::moved(QMouseEvent* event) {
    if (!pressed_)
        shift_ = event->position().x() < fixedWidth() ? offset() : 0;
    return {event->type(),           event->position() - QPointF(shift_, 0),
            event->globalPosition(), event->button(),
            event->buttons(),        event->modifiers()};
}

void GridHeading::mousePressEvent(QMouseEvent* event) {
    QMouseEvent there = moved(event);
    pressed_ = true;
    choosesColumn_ = cursor().shape() != Qt::SplitHCursor; // which stands above a border
    resized_ = -1;
    QHeaderView::mousePressEvent(&there);
    Q_EMIT pressedByUser();
}

void GridHeading::mouseMoveEvent(QMouseEvent* event) {
    QMouseEvent there = moved(event);
    QHeaderView::mouseMoveEvent(&there);
}

void GridHeading::mouseReleaseEvent(QMouseEvent* event) {
    QMouseEvent there = moved(event);
    QHeaderView::mouseReleaseEvent(&there);
    const bool pressed = std::exchange(pressed_, false);
    if (resized_ >= 0)
        Q_EMIT resizedByUser(std::exchange(resized_, -1));
    else if (event->button() == Qt::LeftButton && pressed && choosesColumn_ && rect().contains(event->pos()))
        Q_EMIT clickedAt(columnAt(int(event->position().x())));
}

void GridHeading::mouseDoubleClickEvent(QMouseEvent* event) {
    choosesColumn_ = false;
    QMouseEvent there = moved(event);
    pressed_ = true;
    resized_ = -1;
    QHeaderView::mouseDoubleClickEvent(&there); // on a border: fits the column
}
