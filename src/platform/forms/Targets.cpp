#include "platform/forms/Targets.h"

#include "platform/forms/Keys.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QContextMenuEvent>
#include <QPointer>
#include <QScrollBar>
#include <QTimer>

namespace {
struct Target {
    QPointer<QAbstractItemView> list;
    int top, bottom;
    QVariant key; ///< invalid below the last row
};
QList<Target> targets;
int moved = 0; // how far the row of the last press has gone down

QVariant keyAt(const QAbstractItemView* list, int y) {
    return list->indexAt({0, y}).data(Qt::UserRole);
}

/// False when what the user saw at that height is gone.
bool aim(QAbstractItemView* list, int y) {
    moved = 0;
    for (const Target& target : std::exchange(targets, {})) {
        if (target.list != list || y < target.top || y > target.bottom || keyAt(list, y) == target.key)
            continue;
        const QAbstractItemModel* rows = list->model();
        const QModelIndex now =
            rows->match(rows->index(0, 0), Qt::UserRole, target.key, 1, Qt::MatchExactly | Qt::MatchRecursive)
                .value(0);
        if (!now.isValid())
            return false;
        const int across = list->horizontalScrollBar()->value();
        list->scrollTo(now);
        list->horizontalScrollBar()->setValue(across);
        moved = list->visualRect(now).top() - target.top;
        break;
    }
    return true;
}
} // namespace

void rememberTargets(const QWidget* window) {
    targets.clear();
    const auto lists = window->findChildren<QAbstractItemView*>();
    for (QAbstractItemView* list : lists)
        for (int y = 0; list->isVisible() && y < list->viewport()->height(); y = targets.last().bottom + 1) {
            const QModelIndex row = list->indexAt({0, y});
            const QRect place =
                row.isValid() ? list->visualRect(row) : QRect(0, y, 1, list->viewport()->height());
            targets << Target{list, place.top(), qMax(y, place.bottom()), row.data(Qt::UserRole)};
        }
    // A click that has arrived by the end of that time is handled before they are forgotten.
    static int times = 0;
    QTimer::singleShot(100, qApp, [time = ++times] {
        QTimer::singleShot(0, qApp, [time] {
            if (time == times)
                targets.clear();
        });
    });
}

bool hit(QAbstractItemView* list, QEvent* event, const std::function<bool(QEvent*)>& handle) {
    const auto* click = dynamic_cast<QMouseEvent*>(event);
    if (event->type() == QEvent::MouseButtonPress && !aim(list, click->position().toPoint().y())) {
        list->selectionModel()->clear(); // what was marked before is not meant either
        ignoreSecondClick();
        return true;
    }
    const QPoint down(0, moved);
    if (click && (click->buttons() || click->type() != QEvent::MouseMove)) {
        const QPointF place = click->globalPosition(),
                      by = clickedPlace(click).value_or(place) - place + down;
        QMouseEvent there(click->type(), click->position() + by, click->scenePosition() + by, place + by,
                          click->button(), click->buttons(), click->modifiers());
        const bool handled = handle(&there);
        event->setAccepted(there.isAccepted());
        return handled;
    }
    if (const auto* menu = dynamic_cast<QContextMenuEvent*>(event);
        moved != 0 && menu && menu->reason() == QContextMenuEvent::Mouse) {
        QContextMenuEvent there(menu->reason(), menu->pos() + down, menu->globalPos() + down);
        return handle(&there);
    }
    return handle(event);
}
