#pragma once

#include <QIcon>

class QApplication;
class QLayout;
class QWidget;

/// One look for the whole program: calm, dense enough for office work.
namespace look {

void apply(QApplication& application);

/// From the installed theme by its standard name, e.g. "document-save"; the same on every desktop.
QIcon icon(const QString& name);

constexpr int gap = 6;     ///< between controls
constexpr int margin = 10; ///< round the contents of a window or frame
constexpr int controlHeight = 26;
constexpr int iconSize = 22;      ///< on tool bars
constexpr int smallIconSize = 16; ///< beside fields, in trees and menus

/// Stored texts and messages end their lines with CR, LF or both; controls show only LF.
QString lines(QString text);
/// In one line, as a box of one line holds it. A line end behind the text, as table programs copy it, goes.
QString oneLine(QString text);

/// Sets a layout's gaps and margins; `framed` false for layouts inside others.
void space(QLayout* layout, bool framed = true);

/// The control's place stays free while it is hidden: nothing moves when it comes.
void keepPlace(QWidget* control, bool keeps = true);

} // namespace look
