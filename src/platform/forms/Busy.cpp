#include "platform/forms/Busy.h"

#include <QApplication>
#include <QWidget>

static int busy = 0;
static int painting = 0;

BusyPointer::BusyPointer() {
    if (busy++ == 0)
        QGuiApplication::setOverrideCursor(Qt::WaitCursor);
}

BusyPointer::~BusyPointer() {
    if (--busy == 0)
        QGuiApplication::restoreOverrideCursor();
}

UsersTurn::UsersTurn() : busy_(std::exchange(busy, 0)) {
    if (busy_ > 0)
        QGuiApplication::restoreOverrideCursor();
}

UsersTurn::~UsersTurn() {
    if (busy_ > 0)
        QGuiApplication::setOverrideCursor(Qt::WaitCursor);
    busy = busy_;
}

void repaintNow() {
    ++painting;
    QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents | QEventLoop::X11ExcludeTimers);
    const auto windows = QApplication::topLevelWidgets();
    for (QWidget* window : windows)
        if (window->isVisible())
            QCoreApplication::sendPostedEvents(window, QEvent::UpdateRequest);
    --painting;
}

bool repainting() {
    return painting > 0;
}
