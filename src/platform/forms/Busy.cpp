#include "platform/forms/Busy.h"

#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QLabel>
#include <QPointer>

static int busy = 0;
static int painting = 0;
static QElapsedTimer since; ///< the program is busy
static QPointer<QLabel> shownStep;

BusyPointer::BusyPointer() {
    if (busy++ > 0)
        return;
    QGuiApplication::setOverrideCursor(Qt::WaitCursor);
    since.start();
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
    since.start();
}

void showStep(const QString& step) {
    QWidget* window = Window::current();
    while (window && window->windowType() == Qt::Tool && window->parentWidget())
        window = window->parentWidget()->window(); // a side pane is too narrow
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

void showLateStep(const QString& step) {
    constexpr int patience = 1000; // ms
    if (busy > 0 && since.elapsed() > patience)
        showStep(step);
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
