#pragma once

#include "platform/richtext/RichText.h"

/// Formatted texts of the article master and the catalogue are stored as attribute text: plain text with
/// codes that begin with a backslash and end at the next blank. "\F3 " makes the text 3 x 0.75 points larger,
/// "\b " bold, "\b0 " not bold, likewise i and u, "\cFF " colours it (red in the lowest byte), "\013 \010 "
/// ends a line, "\092 " is a backslash. Font names and paragraph formats are not kept.

/// Always ends with one line end.
QString RTF_to_Attributtext(const RichText& text);
/// `ohne_Schluss` drops the line end or character code that closes the text.
RichText Attributtext_to_RTF(const QString& text, bool ohne_Schluss = true);
/// The plain text of one without formats, which most are; nothing for the others. Much quicker.
std::optional<QString> Attributtext_ohne_Format(const QString& text);

/// How often a text occurs in another; an empty one at every letter. No window counts today.
int Anzahl_Vorkommen(const QString& text, const QString& suche);
