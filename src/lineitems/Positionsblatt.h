#pragma once

#include "documents/Vorgangsstand.h"
#include "lineitems/Artikelaufnahme.h"
#include "platform/forms/Controls.h"
#include "platform/grid/Grid.h"

/// The positions of the document: typing and looking up article numbers, title rows, keys, the context menu,
/// price columns. The rows themselves belong to the document's cl_EPositionen.
///
///     auto vorgang = std::make_unique<Cl_Vorgang>("Angebot");
///     vorgang->Laden(positionen->eingabe_grid(), id);
///     stand.oVorgang = std::move(vorgang);
///     positionen->neuer_Vorgang();
///     summen->neuer_Vorgang();
class Positionsblatt : public QWidget, private GridListener {
    Q_OBJECT
public:
    explicit Positionsblatt(Vorgangsstand& stand, QWidget* parent = nullptr);
    ~Positionsblatt() override;

    Grid* eingabe_grid() const { return grid_; }

    /// After the document was replaced: columns, rights and held rows are those of the new one.
    void neuer_Vorgang();

    /// Puts an article into the document below the current row. Every article source calls this.
    void Aufnahme_Artikel(const QString& Matchcode);

    /// Typed text is stored before anything else happens; false when it was refused.
    bool Eingabe_beenden() { return grid_->finishEdit(); }

Q_SIGNALS:
    /// An article of the price list "Sonstige" was taken over: its prices are only proposals.
    void EK_Warnung();

private:
    Vorgangsstand& stand_;
    Grid* grid_;
};
