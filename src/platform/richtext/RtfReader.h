#pragma once

#include <QStringView>

class QTextDocument;

/// Reads RTF of any writer into an empty document. Never fails: what is broken or unknown is passed over.
void readRtf(QStringView rtf, QTextDocument& document);
