#pragma once

#include <functional>

class QAbstractItemView;
class QEvent;
class QWidget;

// Between a press and its arrival the rows of a list may move: the click that brings a window to the front
// comes after the window has asked the database again. It hits the row that the user saw all the same, and
// nothing when that is gone. Nor does it reach the next row when the hand slips a little.
//
// Lists take part whose model tells rows apart by Qt::UserRole. They handle their viewport's events by hit().

/// To be called before a window's lists are read anew. Counts for a click that arrives right afterwards.
void rememberTargets(const QWidget* window);
/// Handles the event, with the place where the row of its click stands now.
bool hit(QAbstractItemView* list, QEvent* event, const std::function<bool(QEvent*)>& handle);
