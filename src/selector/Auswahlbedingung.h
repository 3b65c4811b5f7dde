#pragma once

#include <QList>

// What answers and chosen articles leave of the price list, as conditions for any query. The selector and
// whoever tries out its knowledge ask by the same ones.
//
//     const Auswahl auswahl{.Antworten = {{.Frage_id = 12, .Value_id = 40}}};
//     "Select Matchcode from Artikel as A where not " + Artikel_ausgeschlossen(auswahl)
//     "Select Nametext from adp_Struktur as S where " + Seite_waehlbar(auswahl)

struct Antwort {
    qint64 Frage_id = 0;
    qint64 Value_id = 0; ///< 0: to a question without such a value

    bool operator==(const Antwort&) const = default;
};

struct Auswahl {
    QList<Antwort> Antworten = {}; ///< one to a question
    QList<qint64> Artikel = {};    ///< in the quotation: they drop out with their alternatives
    QList<qint64> Leistungen = {}; ///< chosen services; like Artikel, they exclude what they make needless
    /// An article whose pages are all excluded drops out. Not so among accessories: they are found by what
    /// they belong to, wherever they stand in the price list.
    bool nach_Seiten = true;
};

/// On "Artikel as A": what an answer excludes by itself, by another value of a feature that was asked for, or
/// with all of the article's pages; and what the chosen articles and services exclude.
QString Artikel_ausgeschlossen(const Auswahl& auswahl);

/// On "Artikel as A": a quotation has either the article or one of these.
QString Alternative_zu(const QList<qint64>& Artikel);

/// The article has a feature that was asked for, but with other values than the answers. Question and answers
/// are what follows the columns:
///
///     Merkmal_widerspricht("A.Artikel_id", " in (11,12)", " in (40,42)")
QString Merkmal_widerspricht(const QString& Artikel, const QString& Frage, const QString& Antwort);

/// On "adp_Struktur as S": an answer excludes the page, though its articles may still be on others.
QString Seite_ausgeschlossen(const Auswahl& auswahl);
/// On "adp_Struktur as S": an article on the page fulfils this condition on "Artikel as A".
QString Seite_mit_Artikel(const QString& Bedingung);
/// On "adp_Struktur as S": no answer excludes the page, and an article on it is left.
QString Seite_waehlbar(const Auswahl& auswahl);
