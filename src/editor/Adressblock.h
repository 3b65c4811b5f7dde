#pragma once

#include "documents/Vorgangsstand.h"

/// Customer and delivery address of the document, with the customer's master record in an edit frame. What is
/// typed in one place appears in the others.
class Adressblock : public QWidget, public Vorgangsteil {
    Q_OBJECT
public:
    explicit Adressblock(Vorgangsstand& stand, QWidget* parent = nullptr);

    void zeigen(const Cl_Vorgang& vorgang) override;
    void uebertragen(Cl_Vorgang& vorgang) const override;

    /// 0 starts an empty address.
    void Laden_kundenadresse(qint64 id_Kunde);
    /// Stores the customer's master record when one of its boxes was changed; false when the user has to mend
    /// something first.
    bool Kunde_speichern();

    /// The frame for the rest of the customer's record, which the window shows in its floating panel.
    QWidget* FRM_EditAdresse() const;
    /// The same address as lines of the covering letter.
    QWidget* Briefanschrift() const;

Q_SIGNALS:
    void Auswahl_gewuenscht();    ///< the customer list is to open as a picker
    void Bearbeiten_gewuenscht(); ///< FRM_EditAdresse is to be shown
};
