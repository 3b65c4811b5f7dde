#pragma once

#include <QKeyEvent>

/// Enter on either side of the keyboard: takes what is chosen.
inline bool isEnter(const QKeyEvent* event) {
    return event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
}

/// The user goes to another control, and not just for a moment to a menu or another window.
inline bool movesFocus(Qt::FocusReason reason) {
    return reason != Qt::ActiveWindowFocusReason && reason != Qt::PopupFocusReason;
}

/// After a click that has taken away what it was meant for: should it be a double-click, its second half
/// reaches nothing else.
void ignoreSecondClick();
