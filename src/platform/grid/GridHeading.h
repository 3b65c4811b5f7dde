#pragma once

#include "platform/grid/Grid.h"

#include <QHeaderView>

/// The grid's row 0. The fixed columns' titles stay at the left edge while the others scroll.
class GridHeading : public QHeaderView {
    Q_OBJECT
public:
    explicit GridHeading(Grid* grid);

    int fixedWidth() const;
    /// Left edge of the column in the viewport, and the column at a place there.
    int left(int column) const;
    int columnAt(int x) const;

Q_SIGNALS:
    void resizedByUser(int column);
    void pressedByUser();
    void clickedAt(int column);

protected:
    void paintEvent(QPaintEvent* event) override;
    void paintSection(QPainter* painter, const QRect& rect, int column) const override;
    QSize sectionSizeFromContents(int column) const override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;

private:
    /// The base class knows nothing of columns that stay: it is told where they would have scrolled to.
    QMouseEvent moved(QMouseEvent* event);

    Grid* grid_;
    int shift_ = 0;
    int resized_ = -1;
    bool pressed_ = false;
    bool choosesColumn_ = true; ///< this press; not on a border, and no second one
};
