#pragma once

#include "documents/Position.h"

#include <QList>
#include <QObject>

/// Tells whoever shows rows what becomes of them.
class Positionsmelder : public QObject {
    Q_OBJECT
Q_SIGNALS:
    void eingefuegt(int stelle);
    void entfernt(int stelle);
    /// The row now stands at `nach`, too, and is about to leave `von`.
    void verschoben(int von, int nach);
    void geaendert(); ///< values, of any number of rows
};

/// The rows of a document, from 0. Whoever changes rows through operator[] calls Fertig() afterwards: it
/// numbers them, completes what follows from other values, and tells those who show them.
///
///     positionen.einfuegen(positionen.size(), {.typ = Postyp::Position, .Nummer = "PU-100", .Menge = 2});
///     positionen[0].VK = 12'000;
///     positionen.Fertig();
template<class Zeile>
class Positionsliste : public Positionsmelder {
public:
    int size() const { return int(zeilen_.size()); }
    bool isEmpty() const { return zeilen_.isEmpty(); }
    const Zeile& operator[](int stelle) const { return zeilen_[stelle]; }
    Zeile& operator[](int stelle) { return zeilen_[stelle]; }
    auto begin() { return zeilen_.begin(); }
    auto end() { return zeilen_.end(); }
    auto begin() const { return zeilen_.cbegin(); }
    auto end() const { return zeilen_.cend(); }

    /// No row, or only ones that were begun and left empty.
    bool Leer() const {
        return std::all_of(begin(), end(), [](const Zeile& zeile) { return zeile.typ == Postyp::Neu; });
    }

    void einfuegen(int stelle, const Zeile& zeile = {}) {
        zeilen_.insert(stelle, zeile);
        Q_EMIT eingefuegt(stelle);
    }
    void entfernen(int stelle) {
        zeilen_.removeAt(stelle);
        Q_EMIT entfernt(stelle);
    }
    /// Puts a row in front of the one at `nach`; where it stands then.
    int verschieben(int von, int nach) {
        einfuegen(nach, Zeile(zeilen_[von]));
        von += nach <= von;
        Q_EMIT verschoben(von, nach);
        entfernen(von);
        return nach - (von < nach);
    }
    virtual void Fertig() { Q_EMIT geaendert(); }

    /// Those of a stored document; `Tabelle` is that of its head. Nobody shows them yet.
    void Laden(const QString& Tabelle, qint64 id);

    // For Cl_Vorgang, which puts one transaction around everything that belongs to a document:
    /// Makes the stored rows what these are; writes only what differs.
    void speichern(const QString& Tabelle, qint64 id);
    /// After the commit: the rows know their ids. Those that are only begun stay without one, since the user
    /// may go on typing there.
    void gespeichert();

protected:
    QList<Zeile> zeilen_;

private:
    QList<qint64> gespeicherte_ids_; ///< for each row
};

/// The invoices in a dunning letter.
class Mahnpositionen : public Positionsliste<Mahnposition> {
public:
    void Fertig() override;
};

/// The documents in a commission statement.
class Provisionspositionen : public Positionsliste<Provisionsposition> {
public:
    void Fertig() override;
};

/// Positions are counted over the whole document; titles and optional positions are not.
template<class Zeile>
void Positionen_nummerieren(QList<Zeile>& zeilen) {
    int nummer = 0;
    for (Zeile& zeile : zeilen) {
        if (zeile.typ == Postyp::Titel) {
            zeile.Pos.clear();
        } else if (zeile.typ == Postyp::Option) {
            zeile.Pos = "Opt.";
        } else if (zeile.typ == Postyp::Position) {
            zeile.Pos = QString::number(++nummer);
            zeile.Titel.clear();
        }
    }
}
