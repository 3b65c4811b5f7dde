#pragma once

#include "gridframe/cGridTabelle.h"

/// What the window lists.
struct Listenwahl {
    enum { Artikel, Lieferanten } Was = Artikel;
    QString Bedingung = {}; ///< on "Artikel as A"; "" for all
    int Lieferant = 0;      ///< whose articles they are; 0: anybody's
    qint64 Struktur_id = 0; ///< the page of the price list on which they stand
};

/// The articles of the master as a table in which the user edits them.
///
///     liste = std::make_unique<Artikelliste>(wahl, Artikelliste::Preise);
///     liste->zeigen(VSFlexGrid1);
///     Loeschen_Artikel(liste->Artikel_ids(false));         the marked ones
class Artikelliste : public cGridTabelle {
    Q_OBJECT
public:
    enum Ansicht { Allgemein, Preise };
    /// With `mit_Schluesseln`, ids are shown, too.
    Artikelliste(Listenwahl wahl, Ansicht ansicht, bool mit_Schluesseln = false);

    const Listenwahl Wahl;
    /// False after a message when the database refused; the grid keeps what it shows.
    bool zeigen(Grid* grid);

    QList<qint64> Artikel_ids(bool alle) const;
    qint64 aktueller_Artikel() const; ///< 0: none
    int aktuelle_Stufe() const;
    /// Makes it the current row; a column that this view lacks is that of the numbers.
    bool waehlen(qint64 Artikel_id, const QString& Spalte = {});
    void markieren(const QList<qint64>& Artikel_ids);

Q_SIGNALS:
    void veraltet(); ///< a colleague has deleted an article that is still listed

private:
    void validate(GridEdit& edit) override;
    Satzwerte Folgewerte(const cFeld& feld) const override;
    void nachrechnen(int Row, int Col) override;
};

/// The suppliers, with how much each has in the master and in the price database.
class Lieferantenliste : public cGridTabelle {
    Q_OBJECT
public:
    explicit Lieferantenliste(bool mit_Schluesseln = false);
    bool zeigen(Grid* grid);
    int aktueller_Lieferant() const; ///< 0: none
};
