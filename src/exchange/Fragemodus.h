#pragma once

#include <QString>

/// Writes what the product selector knows: questions, answers and what they lead to.
void Schreiben_XML_Fragemodus(const QString& datei);

/// Replaces what the selector knows by such a file. Articles and pages are found by their numbers; what leads
/// to others is left out, and accessories whose quantity it does not tell keep theirs. A failure leaves
/// everything as it was. False when the file is none of these.
bool Import_XML_Fragemodus(const QString& pfad);
/// The same without messages.
void Lesen_XML_Fragemodus(const QString& pfad);
