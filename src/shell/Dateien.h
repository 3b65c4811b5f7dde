#pragma once

#include <QString>

#include <optional>

/// Whole text files for windows that go on without them: a failure is shown here, and there is no text then.
std::optional<QString> File_Lesen(const QString& pfad);
/// Ends the last line, too. False, and the old file stays, when it cannot be written.
bool File_Schreiben(const QString& pfad, const QString& text);
