#pragma once

#include "documents/Vorgangsstand.h"
#include "platform/richtext/RichTextBox.h"

/// The three texts of a document: the covering letter, and those before and after the positions, each with
/// its font bar and with files to read from and save to.
class Dokumenttexte : public QObject, public Vorgangsteil {
    Q_OBJECT
public:
    explicit Dokumenttexte(Vorgangsstand& stand);

    QWidget* Zusatztexte() const; ///< page with the texts before and after the positions
    QWidget* Anschreiben() const; ///< editor of the covering letter

    void zeigen(const Cl_Vorgang& vorgang) override;
    void uebertragen(Cl_Vorgang& vorgang) const override;

    /// The office's texts for a new document of that kind.
    void Standardtexte_laden(const QString& vorgangstyp, const QString& Vorgangsart);
};
