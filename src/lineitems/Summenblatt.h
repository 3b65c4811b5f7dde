#pragma once

#include "documents/Vorgangsstand.h"

/// The totals below the positions, with discount, fixed price, VAT rate and reverse charge; for a dunning
/// letter its amounts and fee. Everything is computed anew, as a whole, after every change
/// (documents/Belegsummen.h does the arithmetic).
class Summenblatt : public QWidget, public Vorgangsteil {
    Q_OBJECT
public:
    explicit Summenblatt(Vorgangsstand& stand, QWidget* parent = nullptr);

    void zeigen(const Cl_Vorgang& vorgang) override;
    void uebertragen(Cl_Vorgang& vorgang) const override;

    void Berechnen_Summen();

private:
    Vorgangsstand& stand_;
};
