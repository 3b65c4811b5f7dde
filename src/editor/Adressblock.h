#pragma once

#include "documents/Vorgangsstand.h"
#include "platform/forms/Controls.h"

class Anschriftfenster;
class Kundenblatt;

/// Customer and delivery address of the document, with the customer's master record in an edit frame. What is
/// typed in one place appears in the others.
class Adressblock : public QWidget, public Vorgangsteil {
    Q_OBJECT
public:
    explicit Adressblock(Vorgangsstand& stand, QWidget* parent = nullptr);

    void zeigen(const Cl_Vorgang& vorgang) override;
    void uebertragen(Cl_Vorgang& vorgang) const override;

    /// 0 starts an empty address. A stored document is still delivered where it was, a copy only when that
    /// was typed since. False, and nothing changes, when there is no such customer.
    bool Laden_kundenadresse(qint64 id_Kunde);
    /// False when somebody else's address was typed over the customer's: nothing may be stored then.
    bool Kunde_gemeint() const;
    /// A site's street typed over the customer's own becomes the delivery address, if he hasn't moved. False
    /// when the user doesn't say which it is: nothing may be stored then.
    bool Baustelle_trennen();
    /// Stores the customer's master record when one of its boxes was changed, or else reads it again; false
    /// when the user has to mend something first. A new customer becomes the document's.
    bool Kunde_speichern();

    /// Before another customer takes his place: asks when something was typed of him that is not stored.
    /// False when the user keeps it.
    bool Kunde_aufgeben() const;
    bool Anschrift_geaendert() const; ///< something was typed of him that stands on the document

    /// The frame for the rest of the customer's record, which the window shows in its floating panel.
    QWidget* FRM_EditAdresse() const;
    /// The same address as lines of the covering letter.
    QWidget* Briefanschrift() const { return brief_; }

Q_SIGNALS:
    void Auswahl_gewuenscht();    ///< the customer list is to open as a picker
    void Bearbeiten_gewuenscht(); ///< FRM_EditAdresse is to be shown
    void Bearbeiten_beendet();    ///< and to be put away: the record is stored

private:
    void aufbauen();
    void Lieferanschrift_zeigen(bool lieferanschrift);

    void Kundenzeile_geaendert(const QWidget* wo, int i, const QString& text);
    void Lieferzeile_geaendert(int i);
    void Lieferanschrift_vergleichen(bool auch_Name = true);
    void Lieferanschrift_nachlesen();
    void Suchname_vorschlagen();
    /// Nothing but a search name was typed: rather than a new customer it means one who is there.
    bool Kunde_gesucht() const;
    bool Kunde_finden();
    void Kunde_zeigen();
    void Auswahl_anbieten();

    Vorgangsstand& stand_;
    Kundenblatt* kunde_;
    Anschriftfenster *TX_adr, *Tx_lief, *tx_adr1;
    Label *titel_, *k_Nummer_alt, *adr_suchname;
    std::array<PictureButton*, 4> cmd_adresse;
    QWidget* brief_;
    bool Lieferanschrift_separat_ = false; ///< the delivery address is no copy of the customer's
    bool Liefername_separat_ = false;      ///< nor is the name in it his
    bool Lieferung_getippt_ = false;       ///< a line of it, and not stored
    QString Vorschlag_;                    ///< the search name that a new customer got from his name
};

/// The search name of a person: "Meier,H" for Hans Meier. A firm keeps its whole name.
QString bilde_suchname(const QString& anschrift, const QString& anrede);
