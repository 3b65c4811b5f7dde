#pragma once

#include "documents/Vorgangsstand.h"

/// The totals below the positions, with discount, fixed price, VAT rate, reverse charge and discount group;
/// for a dunning letter its amounts and fee. The figures themselves are the document's: after every change
/// Cl_Vorgang::Summen_berechnen() computes all of them anew, so there is nothing to collect before it is
/// saved.
class Summenblatt : public QWidget {
    Q_OBJECT
public:
    explicit Summenblatt(Vorgangsstand& stand, QWidget* parent = nullptr);

    /// After the document was replaced. Raises no change.
    void neuer_Vorgang();
    /// After a change of positions, discount or tax; marks the document as changed. Follows
    /// Vorgangsstand::Positionen_geaendert by itself.
    void Berechnen_Summen();

private:
    Vorgangsstand& stand_;
};
