#include "platform/forms/Busy.h"

#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QApplication>
#include <QLabel>
#include <QPointer>

static int busy = 0;
static int painting = 0;
static QPointer<QLabel> shownStep;

BusyPointer::BusyPointer() {
    if (busy++ == 0)
        QGuiApplication::setOverrideCursor(Qt::WaitCursor);
}

BusyPointer::~BusyPointer() {
    if (--busy > 0)
        return;
    QGuiApplication::restoreOverrideCursor();
    delete shownStep;
}

UsersTurn::UsersTurn() : busy_(std::exchange(busy, 0)) {
    if (busy_ > 0)
        QGuiApplication::restoreOverrideCursor();
    delete shownStep;
}

UsersTurn::~UsersTurn() {
    if (busy_ > 0)
        QGuiApplication::setOverrideCursor(Qt::WaitCursor);
    busy = busy_;
}

void showStep(const QString& step) {
    QWidget* window = Window::current();
    if (busy == 0 || !window || step.isEmpty()) {
        delete shownStep;
        return;
    }
    if (!shownStep) {
        shownStep = new QLabel(window);
        shownStep->setObjectName("Schritt");
        shownStep->setFrameShape(QFrame::StyledPanel);
        shownStep->setAutoFillBackground(true);
        shownStep->setBackgroundRole(QPalette::Base); // stands out from the window
        shownStep->setMargin(2 * look::margin);
    }
    shownStep->setText(step);
    shownStep->adjustSize();
    shownStep->move(window->rect().center() - shownStep->rect().center());
    shownStep->show();
    shownStep->raise();
    repaintNow();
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
