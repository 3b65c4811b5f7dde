#include "platform/forms/FlowLayout.h"

#include <QSpacerItem>

FlowLayout::FlowLayout(int spacing) {
    setContentsMargins({});
    setSpacing(spacing);
}

FlowLayout::~FlowLayout() {
    qDeleteAll(items_);
}

void FlowLayout::addSpacing(int width) {
    addItem(new QSpacerItem(width, 0, QSizePolicy::Fixed, QSizePolicy::Fixed));
}

QLayoutItem* FlowLayout::takeAt(int index) {
    return index >= 0 && index < count() ? items_.takeAt(index) : nullptr;
}

QSize FlowLayout::sizeHint() const {
    QSize size;
    for (QLayoutItem* item : items_)
        if (item->spacerItem())
            size.rwidth() += item->sizeHint().width();
        else if (!item->isEmpty())
            size = {size.width() + item->sizeHint().width() + spacing(),
                    qMax(size.height(), item->sizeHint().height())};
    return size;
}

QSize FlowLayout::minimumSize() const {
    QSize size;
    for (QLayoutItem* item : items_)
        if (!item->isEmpty())
            size = size.expandedTo(item->minimumSize());
    return size;
}

void FlowLayout::setGeometry(const QRect& place) {
    QLayout::setGeometry(place);
    arrange(place, true);
}

int FlowLayout::arrange(const QRect& place, bool move) const {
    QPoint next = place.topLeft();
    int height = 0;
    for (QLayoutItem* item : items_) {
        const QSize size = item->sizeHint();
        if (item->spacerItem())
            next.rx() += size.width();
        if (item->isEmpty())
            continue;
        if (height > 0 && next.x() + size.width() > place.x() + place.width()) {
            next = {place.x(), next.y() + height + spacing()};
            height = 0;
        }
        if (move)
            item->setGeometry({next, size});
        next.rx() += size.width() + spacing();
        height = qMax(height, size.height());
    }
    return next.y() + height - place.y();
}
