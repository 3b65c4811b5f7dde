#pragma once

#include "documents/Vorgangsstand.h"
#include "platform/grid/Grid.h"

/// The positions of the document: typing and looking up article numbers, title rows, keys, the context menu,
/// price columns. The rows themselves belong to the document's cl_EPositionen.
class Positionsblatt : public QWidget {
    Q_OBJECT
public:
    explicit Positionsblatt(Vorgangsstand& stand, QWidget* parent = nullptr);

    Grid* eingabe_grid() const { return grid_; }

    /// After the document was replaced: columns, rights and held rows are those of the new one.
    void neuer_Vorgang();

    /// Puts an article into the document, priced; one that has a service among its parts as a title with its
    /// parts. False when it is not in the article master. Every article source calls this.
    bool Aufnahme_Artikel(const QString& Matchcode, double Menge = 1);

    /// Typed text is stored before anything else happens; false when it was refused.
    bool Eingabe_beenden();

Q_SIGNALS:
    /// An article of the price list "Sonstige" was taken over: its prices are only proposals.
    void EK_Warnung();

private:
    Vorgangsstand& stand_;
    Grid* grid_;
};
