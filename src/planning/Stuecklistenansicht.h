#pragma once

#include "planning/Planungsansicht.h"

class Artikelzug;
class NumberBox;

/// The bill of materials of an order: the user changes quantities, prices and the names of packing lists,
/// removes rows, and drops articles on them.
class Stuecklistenansicht : public Planungsansicht {
    Q_OBJECT
public:
    /// `tx_Menge`: how many of each article are added.
    Stuecklistenansicht(Grid* grid, Planung& planung, const NumberBox* tx_Menge);

    void aufnehmen(const QList<qint64>& Artikel_ids); ///< as positions at the end
    void entfernen();                                 ///< the current row, after a question

private:
    double neue_Menge() const;
    void ablegen(int row, const DraggedText& text);
    /// Tells which articles were left out because they contain themselves.
    void einfuegen(const std::function<QStringList()>& aenderung);

    QList<int> Zeilen() const override;
    Value value(int row, int column) const override;
    void take(int row, int column, const QString& text) override;
    bool isEditable(int row, int column) const override;

    const NumberBox* tx_Menge_;
};

/// Names the articles that were left out because they contain themselves.
void Ringe_melden(const QStringList& nummern);
