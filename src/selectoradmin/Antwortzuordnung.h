#pragma once

#include "selector/Auswahlbedingung.h"

#include <QStringList>

// What answers and services mean for articles and pages of the price list. Whatever has been assigned before
// is not assigned twice; each function writes all or nothing.
//
//     Zuordnen_Antwort({.Frage_id = 11, .Value_id = 42}, Ausschluss::andere_Antworten, {4711});
//
// Now each answer to the question 11 but 42 excludes the article.

enum class Ausschluss {
    diese_Antwort,
    andere_Antworten, ///< all others to the same question; what excluded the article before does so no more
};
void Zuordnen_Antwort(const Antwort& antwort, Ausschluss ausschluss, const QList<qint64>& Artikel_ids);
void Zuordnen_Seiten(const Antwort& antwort, Ausschluss ausschluss, const QList<qint64>& Struktur_ids);
/// The articles have the answer as a feature: they suit whoever gives it.
void Zuordnen_Merkmal(const Antwort& antwort, const QList<qint64>& Artikel_ids);
/// The chosen service makes the articles needless.
void Zuordnen_Leistung(qint64 Leistung_id, const QList<qint64>& Artikel_ids);

/// An answer without Value_id stands for all to its question.
void Entfernen_Merkmal(const Antwort& antwort, const QList<qint64>& Artikel_ids);
/// These two return how many there were.
qint64 Entfernen_Artikelausschluss(const QList<qint64>& Value_ids, const QList<qint64>& Artikel_ids);
qint64 Entfernen_Seitenzuordnung(const QList<qint64>& Value_ids, const QList<qint64>& Struktur_ids);

/// True for answers "FV" to whose question the article has only others as features.
QString Ausschluss_durch_Merkmal(qint64 Artikel_id);

/// Empties whole tables of assignments; questions, answers and groups stay.
struct Zuordnungsart {
    const char *Name, *Text, *Tabelle;
};
const QList<Zuordnungsart>& Zuordnungsarten();
void Loeschen_Zuordnung(const QList<Zuordnungsart>& arten);
