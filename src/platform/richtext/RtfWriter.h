#pragma once

#include <QString>

class QTextDocument;

/// Characters [from, to) of a document as RTF: pure ASCII, and the same text when all line ends are taken
/// out.
QString writeRtf(const QTextDocument& document, int from, int to);
