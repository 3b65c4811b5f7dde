#pragma once

#include <QKeyEvent>

#include <optional>

class Window;

/// Enter on either side of the keyboard: takes what is chosen.
inline bool isEnter(const QKeyEvent* event) {
    return event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
}

/// Forward or, with Shift, back. A control's keyPressEvent() gets it only with Ctrl: plain, it is Qt's.
inline bool isTab(const QKeyEvent* event) {
    return event->key() == Qt::Key_Tab || event->key() == Qt::Key_Backtab;
}

/// With Ctrl or Alt a key writes nothing.
inline bool isShortcut(const QKeyEvent* event) {
    return event->modifiers() & (Qt::ControlModifier | Qt::AltModifier);
}

/// The key writes a letter, a digit or another sign.
inline bool writes(const QKeyEvent* event) {
    const QString text = event->text();
    return !isShortcut(event) && !text.isEmpty() && text[0].isPrint();
}

/// The key is still held since an earlier press. QKeyEvent::isAutoRepeat() misses that on a busy machine.
bool isRepeated(const QKeyEvent* event);

/// The user goes to another control, and not just for a moment to a menu or another window.
inline bool movesFocus(Qt::FocusReason reason) {
    return reason != Qt::ActiveWindowFocusReason && reason != Qt::PopupFocusReason;
}

/// Also in a window of its own, such as the opened list of a box.
bool isPartOf(const QObject* control, const QObject* whole);

/// A control in which the user may be amid an entry.
class Entry {
public:
    virtual ~Entry() = default;
    /// Ends it as if he left the control. False when what he typed was refused.
    virtual bool settle() = 0;
};
/// Settles the control that has or had the focus, and those around it.
bool settleEntry(QWidget* focus);
/// Settles what the user is typing in the command's window and its panes. What belongs to the entry itself,
/// such as its list, ends nothing.
bool settleBefore(const QObject* command);

/// Whether the user was asked something while this lives: a click that led to it has lost its release.
class Questions : public QObject {
public:
    Questions();
    bool came = false;

private:
    bool eventFilter(QObject* object, QEvent* event) override;
};

/// After a click that has taken away what it was meant for: should it be a double-click, its second half
/// reaches nothing else, and no menu comes of it.
void ignoreSecondClick();

/// After something has gone by itself where users are used to close it: for a moment, a click on that place of
/// the screen reaches nothing else.
void ignoreClickAt(const QRect& place);

/// Where the last click began, on the screen, if this still belongs to it: a hand moves a little while it
/// clicks.
std::optional<QPointF> clickedPlace(const QMouseEvent* event);

/// Comes back to the front when the click that has opened it was the first half of a double-click.
void windowOpened(Window* window);

/// The rules for keys and clicks that hold in the whole program. Application asks before any control gets an
/// event; true keeps it from them.
/// - A key that is held acts once; only moving and writing go on.
/// - A key reaches no window that has closed since it was pressed.
/// - While Num is off, the keypad at most moves: its digits are no commands.
/// - A double-click on a button is one click, unless the button says that it goes by steps.
/// - While the hand moves a little, a click stays a click: what it marks as a whole in a box stays so.
/// - A command first ends what is being typed. If that is refused, it is not carried out. Looking round ends
///   nothing: not another window, a caption or a scroll bar.
/// One more is kept by the lists themselves: a click hits the one row that the user saw (Targets.h).
bool isKeptBack(QObject* receiver, QEvent* event);
