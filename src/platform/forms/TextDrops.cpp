#include "platform/forms/TextDrops.h"

#include "platform/forms/Guard.h"

#include <QDrag>
#include <QDropEvent>
#include <QMimeData>
#include <QScrollBar>
#include <QTimer>

namespace {
DraggedText read(const QMimeData& data) {
    if (data.hasText() || data.formats().isEmpty())
        return data.text();
    const QString format = data.formats().constFirst();
    return {QString::fromUtf8(data.data(format)), format};
}
} // namespace

void dragText(QWidget* source, const DraggedText& text) {
    auto* drag = new QDrag(source);
    drag->setMimeData(new QMimeData);
    if (text.format.isEmpty())
        drag->mimeData()->setText(text.text);
    else
        drag->mimeData()->setData(text.format, text.text.toUtf8());
    drag->exec(Qt::CopyAction);
}

TextDrops::TextDrops(QAbstractScrollArea* list, Hover hover, Drop drop)
    : QObject(list), list_(list), hover_(std::move(hover)), drop_(std::move(drop)) {
    list->viewport()->setAcceptDrops(true);
    list->viewport()->installEventFilter(this);
}

bool TextDrops::eventFilter(QObject*, QEvent* event) {
    switch (event->type()) {
    case QEvent::DragEnter:
    case QEvent::DragMove:
    case QEvent::Drop: {
        auto* drag = static_cast<QDropEvent*>(event);
        const QPoint place = drag->position().toPoint();
        const DraggedText text = read(*drag->mimeData());
        bool takes = false;
        guarded([&] { takes = hover_(place, text); });
        drag->setDropAction(takes ? Qt::CopyAction : Qt::IgnoreAction);
        // A list that is entered at a place where it takes nothing must still hear of the next.
        drag->setAccepted(takes || event->type() == QEvent::DragEnter);
        if (event->type() != QEvent::Drop) {
            scroll(place.y());
            return true;
        }
        scrolling_.stop();
        guarded([&] { hover_({}, text); });
        if (takes) // the program that the text comes from waits until this handler returns: ask nothing in it
            QTimer::singleShot(0, this, [this, place, text] { guarded([&] { drop_(place, text); }); });
        return true;
    }
    case QEvent::DragLeave:
        scrolling_.stop();
        guarded([&] { hover_({}, {}); });
        return true;
    default:
        return false;
    }
}

void TextDrops::scroll(int y) {
    constexpr int edge = 20;
    up_ = y < edge;
    if (!up_ && y < list_->viewport()->height() - edge)
        scrolling_.stop();
    else if (!scrolling_.isActive())
        scrolling_.start(60, this);
}

void TextDrops::timerEvent(QTimerEvent*) {
    list_->verticalScrollBar()->triggerAction(up_ ? QScrollBar::SliderSingleStepSub
                                                  : QScrollBar::SliderSingleStepAdd);
}
