#include "platform/forms/Keys.h"

#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QContextMenuEvent>
#include <QDialog>
#include <QElapsedTimer>
#include <QMenuBar>
#include <QPlainTextEdit>
#include <QPointer>
#include <QScrollBar>
#include <QSplitter>
#include <QTabBar>
#include <QTextEdit>
#include <QToolTip>
#include <QWindow>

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

/// While Num is off, the keypad writes no digits, it moves. Who types 7,50 means nothing else by it: to
/// delete a row, to take another date or tax, or to leave the cell or the marked number that his next try is
/// to replace.
static bool isMute(const QObject* control, const QKeyEvent* key) {
    if (!(key->modifiers() & Qt::KeypadModifier) || isShortcut(key) || isEnter(key) || writes(key))
        return false;
    if (key->key() == Qt::Key_Delete || key->key() == Qt::Key_Insert)
        return true;
    if (const auto* list = qobject_cast<const QAbstractItemView*>(control))
        return list->selectionBehavior() == QAbstractItemView::SelectItems;
    if (const auto* line = qobject_cast<const QLineEdit*>(control)) // up and down lead out of a cell
        return key->key() == Qt::Key_Up || key->key() == Qt::Key_Down
               || (line->hasSelectedText() && line->alignment() & Qt::AlignRight);
    return qobject_cast<const QComboBox*>(control) || qobject_cast<const QAbstractSpinBox*>(control);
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

/// A window and the panes that belong to it, from any control of theirs. A question stands alone.
static QList<QPointer<QWidget>> windowsAround(const QObject* control) {
    while (control && !control->isWidgetType())
        control = control->parent();
    if (!control)
        return {};
    QWidget* window = static_cast<const QWidget*>(control)->window();
    while (window->parentWidget() && !qobject_cast<QDialog*>(window))
        window = window->parentWidget()->window();
    QList<QPointer<QWidget>> windows{window};
    const auto panes = window->findChildren<Window*>();
    for (Window* pane : panes)
        windows << pane;
    return windows;
}

bool isPartOf(const QObject* control, const QObject* whole) {
    while (control && control != whole)
        control = control->parent();
    return control;
}

bool settleBefore(const QObject* command) {
    if (QApplication::activePopupWidget())
        return true;
    const QPointer<const QObject> asked(command);
    const auto windows = windowsAround(command);
    return std::all_of(windows.begin(), windows.end(), [&](const QPointer<QWidget>& window) {
        return !window || !window->isVisible() || isPartOf(asked, window->focusWidget())
               || settleEntry(window->focusWidget());
    });
}

Questions::Questions() {
    qApp->installEventFilter(this);
}

bool Questions::eventFilter(QObject*, QEvent* event) {
    came |= event->type() == QEvent::WindowBlocked;
    return false;
}

/// Captions and free places do nothing, nor do scroll bars and the borders between panes.
static bool doesNothing(const QWidget* clicked) {
    if (qobject_cast<const QScrollBar*>(clicked) || qobject_cast<const QSplitterHandle*>(clicked))
        return true;
    for (const QWidget* control = clicked; !control->isWindow(); control = control->parentWidget())
        if (control->focusPolicy() & Qt::ClickFocus || qobject_cast<const QAbstractButton*>(control)
            || qobject_cast<const QComboBox*>(control) || qobject_cast<const QTabBar*>(control)
            || qobject_cast<const QMenuBar*>(control))
            return false;
    return true;
}

/// Where the next keys go after a click: another cell, text or date.
static bool takesKeys(const QWidget* clicked) {
    const QWidget* around = clicked->parentWidget();
    const auto* list = qobject_cast<const QAbstractItemView*>(around);
    if (list && clicked == list->viewport() && dynamic_cast<const Entry*>(list))
        return list->selectionBehavior() == QAbstractItemView::SelectItems
               || isPartOf(QApplication::focusWidget(), list);
    return qobject_cast<const QLineEdit*>(clicked) || qobject_cast<const QAbstractSpinBox*>(clicked)
           || qobject_cast<const QTextEdit*>(around) || qobject_cast<const QPlainTextEdit*>(around);
}

static QPointer<Window> openedByClick;

void windowOpened(Window* window) {
    openedByClick = window;
}

static bool secondClickIgnored = false;

void ignoreSecondClick() {
    secondClickIgnored = true;
}

static struct {
    QRect place;
    QElapsedTimer since;
} gone;

void ignoreClickAt(const QRect& place) {
    gone.place = place;
    gone.since.start();
}

/// Settles what is open before a command. True when its click or key must not arrive any more: what was typed
/// is refused, or the user was asked something. That has taken the release, so `presses` does it here.
static bool isHeldUp(QWidget* receiver, bool presses) {
    const QPointer<QWidget> target(receiver);
    const Questions questions;
    const bool settled = settleBefore(receiver);
    if (settled && target && !questions.came)
        return false;
    if (auto* command = qobject_cast<QAbstractButton*>(target);
        settled && presses && command && command->isVisible())
        command->click();
    return true;
}

static QPointF lastPress;

std::optional<QPointF> clickedPlace(const QMouseEvent* event) {
    const bool same =
        (event->globalPosition() - lastPress).manhattanLength() < QApplication::startDragDistance();
    return same ? std::optional(lastPress) : std::nullopt;
}

/// What the click has marked in a box stays marked as a whole: else 100 typed over "0,00" could become 1.000.
/// Who goes on to drag marks a part, from where he began.
static bool wouldUnmark(QLineEdit* box, const QMouseEvent* move) {
    if (!box || !move->buttons() || box->selectedText() != box->text())
        return false;
    if (clickedPlace(move))
        return true;
    box->setCursorPosition(box->cursorPositionAt(box->mapFromGlobal(lastPress).toPoint()));
    return false;
}

static bool isKeptBack(QWidget* receiver, const QMouseEvent* click) {
    if (click->type() == QEvent::MouseButtonPress)
        lastPress = click->globalPosition();
    const QPointer<Window> opened = std::exchange(openedByClick, nullptr);
    if (std::exchange(secondClickIgnored, false) && click->type() == QEvent::MouseButtonDblClick) {
        if (opened && opened->isVisible())
            opened->open(); // the desktop has brought the clicked one to the front
        return true;
    }
    constexpr int moment = 3000; // ms
    if (gone.since.isValid() && !gone.since.hasExpired(moment)
        && gone.place.contains(click->globalPosition().toPoint())) {
        ignoreClickAt({}); // who clicks there later means what he sees
        ignoreSecondClick();
        return true;
    }
    const auto* picture = qobject_cast<PictureButton*>(receiver);
    secondClickIgnored = qobject_cast<QPushButton*>(receiver) && !(picture && picture->goesBySteps());
    if (doesNothing(receiver))
        return false;
    const bool left = click->button() == Qt::LeftButton;
    if (left && takesKeys(receiver)) {
        const QPointer<QWidget> target(receiver);
        QWidget* focus = receiver->window()->focusWidget();
        if (!isPartOf(receiver, focus))
            settleEntry(focus); // before the focus moves: the message about it would confuse both boxes
        return !target;
    }
    if (!isHeldUp(receiver, left))
        return false;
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
        if (const auto* window = qobject_cast<QWindow*>(receiver); window && !window->isVisible())
            return true; // has closed since, while the program was busy
        if (!receiver->isWidgetType())
            return false;
        if (isMute(receiver, key)) {
            auto* control = static_cast<QWidget*>(receiver);
            const QRect cursor = control->inputMethodQuery(Qt::ImCursorRectangle).toRect();
            QApplication::beep();
            QToolTip::showText(control->mapToGlobal(cursor.bottomLeft()),
                               "Num ist aus: Der Ziffernblock schreibt keine Ziffern.", control);
            return true;
        }
        if (!isRepeated(key)) {
            const bool presses = isEnter(key) || key->key() == Qt::Key_Space;
            return presses && qobject_cast<QPushButton*>(receiver)
                   && isHeldUp(static_cast<QWidget*>(receiver), true);
        }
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
    case QEvent::MouseMove:
        return wouldUnmark(qobject_cast<QLineEdit*>(receiver), static_cast<QMouseEvent*>(event));
    case QEvent::DragEnter:
    case QEvent::DragMove:
    case QEvent::Drop: { // rows of a list, such as articles, are no text for a box or a letter
        const auto* drag = static_cast<QDropEvent*>(event);
        const bool text = qobject_cast<QLineEdit*>(receiver) || qobject_cast<QTextEdit*>(receiver->parent())
                          || qobject_cast<QPlainTextEdit*>(receiver->parent());
        if (!text || !qobject_cast<QAbstractItemView*>(drag->source()))
            return false;
        event->ignore();
        return true;
    }
    case QEvent::ContextMenu: // comes with a click, which chooses what it is for
        return secondClickIgnored
               && static_cast<QContextMenuEvent*>(event)->reason() == QContextMenuEvent::Mouse;
    default:
        return false;
    }
}
