#include "platform/forms/Keys.h"

#include "platform/forms/Controls.h"

#include <QApplication>
#include <QContextMenuEvent>
#include <QPlainTextEdit>
#include <QPointer>
#include <QScrollBar>
#include <QSplitter>
#include <QTextEdit>

// X repeats a held key by a release and a press of the same moment. Qt knows them for a pair only when both
// have arrived by the time it looks.
static struct {
    quint32 key;
    quint64 time;
} lastRelease;

bool isRepeated(const QKeyEvent* event) {
    return event->isAutoRepeat()
           || (event->timestamp() != 0 && event->timestamp() == lastRelease.time
               && event->nativeScanCode() == lastRelease.key);
}

/// Whether the key goes on acting there while it is held.
static bool goesOn(const QObject* control, const QKeyEvent* event) {
    const bool lines =
        qobject_cast<const QTextEdit*>(control) || qobject_cast<const QPlainTextEdit*>(control);
    const auto* list = qobject_cast<const QComboBox*>(control);
    switch (event->key()) {
    case Qt::Key_Up:
    case Qt::Key_Down:
    case Qt::Key_Left:
    case Qt::Key_Right:
    case Qt::Key_PageUp:
    case Qt::Key_PageDown:
    case Qt::Key_Home:
    case Qt::Key_End:
    case Qt::Key_Tab:
    case Qt::Key_Backtab:
        return true;
    case Qt::Key_Escape:
        return false;
    case Qt::Key_Return:
    case Qt::Key_Enter:
        return lines;
    default:
        return lines || qobject_cast<const QLineEdit*>(control)
               || qobject_cast<const QAbstractSpinBox*>(control) || (list && list->isEditable());
    }
}

bool settleEntry(QWidget* focus) {
    for (QPointer<QWidget> control = focus; control; control = control->parentWidget()) {
        if (auto* entry = dynamic_cast<Entry*>(control.data()); entry && !entry->settle())
            return false;
        if (!control || control->isWindow())
            break;
    }
    return true;
}

bool settleBefore(const QObject* target) {
    QWidget* focus = QApplication::focusWidget();
    if (!focus || QApplication::activePopupWidget() || qobject_cast<const QScrollBar*>(target)
        || qobject_cast<const QSplitterHandle*>(target))
        return true;
    while (target && target != focus)
        target = target->parent();
    return target || settleEntry(focus);
}

Questions::Questions() {
    qApp->installEventFilter(this);
}

bool Questions::eventFilter(QObject*, QEvent* event) {
    came |= event->type() == QEvent::WindowBlocked;
    return false;
}

static bool secondClickIgnored = false;

void ignoreSecondClick() {
    secondClickIgnored = true;
}

static bool isKeptBack(QWidget* receiver, const QMouseEvent* click) {
    if (std::exchange(secondClickIgnored, false) && click->type() == QEvent::MouseButtonDblClick)
        return true;
    const auto* picture = qobject_cast<PictureButton*>(receiver);
    secondClickIgnored = qobject_cast<QPushButton*>(receiver) && !(picture && picture->goesBySteps());
    const QPointer<QWidget> target(receiver);
    const Questions questions;
    const bool settled = settleBefore(receiver);
    if (settled && target && !questions.came)
        return false;
    if (auto* command = qobject_cast<QAbstractButton*>(target);
        settled && command && command->isVisible() && click->button() == Qt::LeftButton)
        command->click();
    ignoreSecondClick();
    return true;
}

bool isKeptBack(QObject* receiver, QEvent* event) {
    static bool shortcutRepeated = false;
    switch (event->type()) {
    case QEvent::KeyRelease: {
        const auto* key = static_cast<QKeyEvent*>(event);
        lastRelease = {key->nativeScanCode(), key->timestamp()};
        return false;
    }
    case QEvent::ShortcutOverride: // comes before any shortcut
        shortcutRepeated = isRepeated(static_cast<QKeyEvent*>(event));
        return false;
    case QEvent::KeyPress: {
        const auto* key = static_cast<QKeyEvent*>(event);
        if (!receiver->isWidgetType() || !isRepeated(key))
            return false;
        const QWidget* box =
            static_cast<QWidget*>(receiver)->focusProxy(); // proposals for a box pass them on
        return !goesOn(box ? box : receiver, key);
    }
    case QEvent::Shortcut:
        return shortcutRepeated || !settleBefore(receiver);
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
        return receiver->isWidgetType()
               && isKeptBack(static_cast<QWidget*>(receiver), static_cast<QMouseEvent*>(event));
    case QEvent::ContextMenu: // comes with a click, which chooses what it is for
        return secondClickIgnored
               && static_cast<QContextMenuEvent*>(event)->reason() == QContextMenuEvent::Mouse;
    default:
        return false;
    }
}
