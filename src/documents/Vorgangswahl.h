#pragma once

#include "documents/Vorgangsstand.h"

/// Where the user points, for which customer that is, and at which stored documents.
struct Gewaehltes {
    enum Wo { Dokument, Baum, Buch } wo = Dokument; ///< the open one, a node of the tree, rows of a book
    qint64 id_Kunde = 0;                            ///< 0: nobody, or several
    std::optional<Beleg> vorgangstyp = {};          ///< none: these are payments, or nothing
    QList<qint64> ids = {};
    qint64 Bezugsvorgang_id = 0; ///< order of an invoice that isn't stored yet

    bool ist(Beleg typ, qint64 id) const { return vorgangstyp == typ && ids == QList<qint64>{id}; }
    qint64 Auftrag_id() const; ///< this order, or this invoice's; 0: none
    // Whether the next document can be made from it, as things are stored now
    bool ueberfuehrbar() const; ///< a quotation that has become no order yet
    bool abrechenbar() const;   ///< an order, or an invoice of one, that lacks its final invoice

    bool operator==(const Gewaehltes&) const = default;
};

/// A command means what the user has chosen or typed in last, as long as it can be seen. Only he changes
/// that: by opening or beginning a document, going back to it, typing in it or taking positions into it, by a
/// click or key in the tree, be it on the same node, and by marking rows of a book, be it the marked one.
/// Storing and refreshing change nothing.
///
/// Commands, offers and questions ask here and nowhere else. What may store or ask something takes the answer
/// before that:
///
///     const Gewaehltes gewaehlt = wahl.jetzt();
///     if (Pruefen_Ungespeichert())
///         return;
///     einsetzen(Neuer_Vorgang(Beleg::Angebot, gewaehlt.id_Kunde));
///     wahl.setzen({});                                the new one, whoever's it becomes
class Vorgangswahl : public QObject {
    Q_OBJECT
public:
    explicit Vorgangswahl(const Vorgangsstand& stand) : stand_(stand) {}

    Gewaehltes jetzt() const;
    /// What was chosen, be it out of sight now.
    Gewaehltes::Wo wo() const { return gewaehltes_.wo; }
    /// While the tree is out of sight the open document is meant; when it is back, so is what was chosen
    /// there.
    void setBaum_sichtbar(bool sichtbar) { Baum_sichtbar_ = sichtbar; }
    /// Of the open document only that it is meant; the rest follows it. A book in which no document is marked
    /// leaves the customer.
    void setzen(Gewaehltes gewaehltes);
    /// The open document was new and has been stored: who has chosen nobody else meanwhile means it.
    void neuer_gespeichert();

Q_SIGNALS:
    void gewechselt(); ///< whatever was asked about what he pointed at before is over

private:
    const Vorgangsstand& stand_;
    Gewaehltes gewaehltes_;
    bool Baum_sichtbar_ = true;
};
