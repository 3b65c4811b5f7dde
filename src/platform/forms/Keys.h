#pragma once

#include <QKeyEvent>

/// Enter on either side of the keyboard: takes what is chosen.
inline bool isEnter(const QKeyEvent* event) {
    return event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
}
