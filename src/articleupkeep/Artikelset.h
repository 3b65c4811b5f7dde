#pragma once

#include "articleupkeep/Nummernwechsel.h"

// An article-set file lists old and new numbers of articles. Three steps, so that the user sees in the list
// of a supplier's articles what is about to change, and can change it.
//
//     Einlesen_Hinterlegungsfile(datei);
//     Abgleich_Update(zeilen);                     marks the articles that the file names
//     Ausfuehren_Update(zeilen, 1);

/// A supplier's article in the list.
struct Setzeile {
    qint64 Artikel_id;
    QString KBN;
    QString Upd =
        {}; ///< "geänd.", "entf.", "alt"; with "!!! " in front when the file has several lines for it
    QString NArtN = {}; ///< its new number
    QString Koli = {};  ///< number that the article master gives it instead
};

void Einlesen_Hinterlegungsfile(const QString& datei);
void Abgleich_Update(QList<Setzeile>& zeilen);
Wechselergebnis Ausfuehren_Update(const QList<Setzeile>& zeilen, int Lieferant);
