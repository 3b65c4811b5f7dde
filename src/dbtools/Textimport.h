#pragma once

#include <QStringList>

// Text files of the system house. One that cannot be read or has another separator is an Error, and nothing
// has changed. The state before an import is kept.

struct CVS_Datei {
    QString Pfad = {};
    QString Trennzeichen = ";"; ///< as chosen: "Tab", "CR" or ";"
    bool Apostroph = false;     ///< texts stand in quotes
    bool Kopfzeile = true;
};

/// Puts articles into groups; a line tells the article's number and, as its third field, the group. Groups
/// that are missing are made.
void Importieren_Alternativgruppen(const CVS_Datei& datei);

/// What has become of the parts lists of a file.
struct Hinterlegungsimport {
    int Ersetzte = 0;
    QStringList Fehler; ///< a line for each article that keeps its old parts
};
/// Lines that follow each other with the same article number are its new parts: number at supplier 1 and
/// quantity.
Hinterlegungsimport Importieren_Hinterlegungen(const CVS_Datei& datei);
