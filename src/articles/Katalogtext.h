#pragma once

#include "platform/richtext/RichText.h"

/// What the catalogue says of an article, in quotations and on paper.
struct Katalogtext {
    RichText Text; ///< without a letter when there is none
    QString Bild;  ///< path as the office writes it, "" for none
};

struct Katalogtextwahl {
    bool Text = true; ///< false: only the picture is wanted
    /// On paper the description of the product is never bold and always in 10 points.
    bool Papier = false;
    /// A picture from the current price list goes before those of older ones. Otherwise the first counts.
    bool aktuelles_Bild = false;
};

/// The article's own quotation text stands for all others. Without one, type description, note and product
/// description of its pages are joined, the last of each kind. Its own picture goes before those of its
/// pages.
///
///     const Katalogtext katalog = Katalogtext_lesen(id, {.aktuelles_Bild = true});
Katalogtext Katalogtext_lesen(qint64 Artikel_id, const Katalogtextwahl& wahl = {});
/// Those of many at once, by the articles' keys: on its own, each would take a moment.
QHash<qint64, Katalogtext> Katalogtexte_lesen(const QList<qint64>& Artikel_ids, const Katalogtextwahl& wahl);

/// What is the article's own, to be edited; its pages do not count.
Katalogtext Eigener_Text_lesen(qint64 Artikel_id);
/// Without a letter, the pages' texts stand for the article again. An Error when the article is gone.
void Eigener_Text_speichern(qint64 Artikel_id, const RichText& text);
