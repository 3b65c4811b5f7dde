#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

/// The two 8-bit code pages of our files. Characters that a page lacks become "?".
namespace text {

enum class CodePage {
    Windows1252, ///< every text file, unless its format says otherwise
    Dos850,      ///< order files and old exchange files
};

QByteArray encode(QStringView text, CodePage page = CodePage::Windows1252);
QString decode(QByteArrayView bytes, CodePage page = CodePage::Windows1252);
/// Nothing when the bytes are no UTF-8: umlauts of the code pages never make it. A mark at its start is left
/// out.
std::optional<QString> decodeUtf8(QByteArrayView bytes);
/// Whether every character of the text survives encode().
bool fits(QStringView text, CodePage page = CodePage::Windows1252);

} // namespace text
