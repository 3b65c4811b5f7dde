#pragma once

#include "platform/richtext/Formats.h"
#include "platform/richtext/RtfTokens.h"

#include <QTextOption>

/// The formats in force at one place of an RTF text. A group inherits them and gives them back at its end.
struct RtfFormat {
    QTextCharFormat character;
    QTextBlockFormat paragraph;
    int charset = 0;     ///< of the font, for 8-bit characters
    int unicodeSkip = 1; ///< stand-ins behind each \u
    bool hidden = false;
    bool inTable = false;
    QTextOption::TabType nextTab = QTextOption::LeftTab;

    /// Applies a formatting word; false when it is none that is known.
    bool apply(const RtfToken& word, const RtfTables& tables, int defaultFont);
    /// \plain
    void resetCharacter(const RtfTables& tables, int defaultFont);

private:
    void setFont(const RtfTables& tables, int number);
};

/// \plquarter1 behind a font size adds the quarter of a point that \fs cannot say. Other readers pass over
/// it.
inline constexpr QStringView quarterWord = u"plquarter";
