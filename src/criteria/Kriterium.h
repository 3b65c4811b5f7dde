#pragma once

#include "gridframe/cFeldliste.h"

/// One of the office's own lists from which other windows choose: what it shows, how the user adds to it, and
/// what keeps a row from being deleted.
///
///     const Kriterium* konten = Kriterium::von("konto");
///     konten->anlegen({"1210"});        an Eingabefehler names the column that was entered wrongly
///     konten->loeschen(7);              an Error when payments were booked there
struct Kriterium {
    /// A text that a new row begins with.
    struct Eingabe {
        const char *Box, *Beschriftung, *Spalte;
        const char* fehlt = ""; ///< said when the user enters none; "": it may be empty
        enum { Text, Lieferantennummer, Kontonummer, Prozentsatz } Art = Text;
        const char* Vorgabe = "";
        const char* Hinweis = ""; ///< stands below its box

        /// What the column gets. An Eingabefehler when the text is missing or cannot stand there.
        QString SQL_Wert(const QString& text) const;
    };
    /// Where other tables name a row by its Verweiswert.
    struct Verweis {
        const char *Tabelle, *Spalte;
    };

    const char* Key; ///< of its node, exact in its letters
    const char *Tabelle, *ID, *Sortierung;
    cFeldliste Felder; ///< all can be edited but those that are Readonly

    /// The frame for a new row with its heading and the name of its button; without any, there are no new
    /// ones.
    const char *Rahmen = "", *Titel = "", *Knopf = "";
    QList<Eingabe> Eingaben = {};
    const char* schon_da = ""; ///< said when a row has the first text already
    const char* Hinweis = "";  ///< stands below the rows

    const char* bleibt = "";      ///< a condition on rows that cannot be deleted
    const char* Verweiswert = ""; ///< of the table as E, as others store it
    QList<Verweis> Verweise = {};
    const char* benutzt = "";       ///< said when they hold a row
    QList<Verweis> gehen_mit = {};  ///< what is deleted with it
    const char* Folgenummer = "";   ///< the column in which a new row gets the next number
    const char* Klassenwerte = "";  ///< selects what many articles can get at once: the value and its name
    const char* Klassenspalte = ""; ///< of the articles, which holds it; "": they get a supplier's record

    static const QList<Kriterium>& alle();
    static const Kriterium* von(const QString& key); ///< null for any other node

    qint64 anlegen(const QStringList& texte) const; ///< one for each of the Eingaben; returns the new id
    void loeschen(qint64 id) const;
};

/// What an employee signs with, unique among them.
void Signatur_aendern(qint64 Mitarbeiter_id, const QString& Signatur);

/// The lists that a window of this program offers, below their headings.
struct Kriteriengruppe {
    const char *Key, *Text;
    QList<std::pair<const char*, const char*>> Kriterien; ///< key and caption
};
/// `Programm`: the name of the file that was started, without its ending. Each edition has its own lists.
QList<Kriteriengruppe> Kriterienbaum(const QString& Programm);
