#pragma once

#include "planning/Planungsansicht.h"

/// One delivery of an order, or what is outstanding, where the user says how much goes out now.
class Lieferansicht : public Planungsansicht {
    Q_OBJECT
public:
    Lieferansicht(Grid* grid, Planung& planung, int Liefer_id);

    int Liefer_id() const { return Liefer_id_; } ///< 0: what is outstanding
    bool ungebucht() const;                      ///< quantities are entered that are not booked yet

    double Menge() const; ///< entered for the current row
    /// So many of the current row; of one with parts, what they consist of.
    void Menge_eintragen(double menge);
    void Alles_eintragen();
    int liefern(const QDateTime& datum); ///< books them; returns the delivery's number

Q_SIGNALS:
    void eingetragen();

private:
    QList<int> Zeilen() const override;
    Value value(int row, int column) const override;
    void take(int row, int column, const QString& text) override;
    bool isEditable(int row, int column) const override;

    Liefermengen Mengen() const; ///< what is entered, never more than is open
    void eintragen(const Liefermengen& mengen);

    const int Liefer_id_;
    Liefermengen jetzt_;
};
