#pragma once

#include "platform/richtext/Formats.h"

/// The code page for 8-bit characters in a font of this charset. `otherwise` is the one of the whole text,
/// for fonts that have none of their own.
int rtfCodePage(int charset, int otherwise);
QString decodeRtfBytes(QByteArrayView bytes, int codePage);
/// Whether a character may take two bytes.
bool hasDoubleBytes(int codePage);

constexpr int symbolCharset = 2;
/// A character of the fonts "Symbol" and "Wingdings" as any other font has it; 0 when none does.
char16_t plainSymbol(QStringView font, int code);

// From the groups {\fonttbl ...} and {\colortbl ...}.
void readFontTable(QStringView group, int codePage, RtfTables& tables);
void readColorTable(QStringView group, RtfTables& tables);
