#pragma once

#include "documents/Vorgangsstand.h"

/// Number, dates, kind, clerk, agent and search name of the document.
class Vorgangskopf : public QWidget, public Vorgangsteil {
    Q_OBJECT
public:
    explicit Vorgangskopf(Vorgangsstand& stand, QWidget* parent = nullptr);

    void zeigen(const Cl_Vorgang& vorgang) override;
    void uebertragen(Cl_Vorgang& vorgang) const override;

Q_SIGNALS:
    void Vorgangsart_gewaehlt(const QString& Vorgangsart); ///< a new document then gets its standard texts
    void Nummer_aendern();
};
