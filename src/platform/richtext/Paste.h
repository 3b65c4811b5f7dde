#pragma once

#include <QTextDocumentFragment>
#include <QTextFormat>

class QMimeData;

/// What the clipboard or a drag brings, reduced to what suits a letter: RTF keeps its fonts, colours and
/// pictures, but no links and backgrounds; web pages keep bold, italic, underline and alignment and otherwise
/// look like the text around.
QTextDocumentFragment pastedText(const QMimeData& source, const QTextCharFormat& around);

/// Offers RTF to other programs besides what `data` holds already.
void offerRtf(QMimeData& data, const QString& rtf);
bool holdsRtf(const QMimeData& data);
