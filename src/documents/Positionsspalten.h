#pragma once

#include "gridframe/cFeldliste.h"

/// A column of the positions: what the grid shows of the position table and how it is stored again.
struct Positionsspalte {
    enum Form {
        Text,
        Zahl,        ///< a whole number; a cell without one is 0
        Menge,       ///< a number; an empty cell is 0
        Betrag,      ///< hundredths, in the cell as currency units
        Hundertstel, ///< hundredths in the cell, too
        Datum,
    };
    /// Rows in which the user may type here, by their Postyp.
    enum Eingabe {
        Nie = 0,
        Neu = 1, ///< no Postyp yet
        Titel = 2,
        Position = 4, ///< also optional ones
        Freie = 8,    ///< positions without an article
        Immer = Neu | Titel | Position,
    };

    const char *Key, *Header;
    const char* Feld; ///< of the position table; "" for none
    double Breite;
    Form form = Text;
    int eingabe = Nie;
    bool sichtbar = true;
    bool gespeichert = true;
    const char* Editfeld = ""; ///< column that takes a typed amount in hundredths

    /// A cell as it stands in SQL; an Error for a text that is no number.
    QString SQL_Wert(const QString& zelle) const;
};

/// A kind of position table: Tabelle "Vorgang" has the positions "Vorgang_pos" with the keys "Vorgang_id" and
/// "Vorgang_pos_id". Layout, loading, saving and the user's rights all come from these columns.
struct Positionsart {
    QString Tabelle;
    QList<Positionsspalte> Spalten;

    /// By the kind of document or its head table; an Error when there is no such kind.
    static const Positionsart& von(const QString& vorgangstyp);

    QString Postabelle() const { return Tabelle + "_pos"; }
    QString Key() const { return Tabelle + "_id"; }
    QString Poskey() const { return Tabelle + "_pos_id"; }
    /// The columns for a query that calls the position table VP.
    cFeldliste Felder() const;
};
