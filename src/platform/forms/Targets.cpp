#include "platform/forms/Targets.h"

#include "platform/forms/Keys.h"

#include <QAbstractItemView>
#include <QContextMenuEvent>
#include <QPointer>
#include <QTimer>

namespace {
struct Target {
    QPointer<QAbstractItemView> list;
    QRect row;
    QVariant key;
};
QList<Target> targets;
int moved = 0; // how far the row of the last press has gone down

/// False when the row that the user saw at that place is gone.
bool aim(QAbstractItemView* list, const QPoint& place) {
    moved = 0;
    for (const Target& target : std::exchange(targets, {})) {
        if (target.list != list || place.y() < target.row.top() || place.y() > target.row.bottom())
            continue;
        if (!target.key.isValid() || list->indexAt(place).data(Qt::UserRole) == target.key)
            return true;
        const QAbstractItemModel* rows = list->model();
        const QModelIndex now =
            rows->match(rows->index(0, 0), Qt::UserRole, target.key, 1, Qt::MatchExactly | Qt::MatchRecursive)
                .value(0);
        list->scrollTo(now);
        moved = list->visualRect(now).top() - target.row.top();
        return now.isValid();
    }
    return true;
}
} // namespace

void rememberTargets(const QWidget* window) {
    targets.clear();
    const auto lists = window->findChildren<QAbstractItemView*>();
    for (QAbstractItemView* list : lists)
        for (int y = 0; list->isVisible() && y < list->viewport()->height();) {
            const QModelIndex row = list->indexAt({0, y});
            if (!row.isValid())
                break;
            targets << Target{list, list->visualRect(row), row.data(Qt::UserRole)};
            y = qMax(y, targets.last().row.bottom()) + 1;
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
    if (event->type() == QEvent::MouseButtonPress && !aim(list, click->position().toPoint())) {
        list->selectionModel()->clear(); // what was marked before is not meant either
        ignoreSecondClick();
        return true;
    }
    const QPoint down(0, moved);
    if (moved != 0 && click && (click->buttons() || click->type() != QEvent::MouseMove)) {
        QMouseEvent there(click->type(), click->position() + down, click->scenePosition() + down,
                          click->globalPosition() + down, click->button(), click->buttons(),
                          click->modifiers());
        return handle(&there);
    }
    if (const auto* menu = dynamic_cast<QContextMenuEvent*>(event);
        moved != 0 && menu && menu->reason() == QContextMenuEvent::Mouse) {
        QContextMenuEvent there(menu->reason(), menu->pos() + down, menu->globalPos() + down);
        return handle(&there);
    }
    return handle(event);
}
