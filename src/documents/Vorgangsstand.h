#pragma once

#include "documents/Cl_Vorgang.h"

#include <QObject>

/// A position that is worked on beside the document: what was typed for it is not in there yet.
class Positionsarbeit {
public:
    virtual ~Positionsarbeit() = default;
    virtual int stelle() const = 0; ///< of its row; -1: it has none yet
    /// Puts it into the document; false when something is left to mend.
    virtual bool Eingabe_beenden() = 0;
};

/// What the parts of the transaction window share: the open document, and how it is shown. A part reads and
/// changes the document here and hears of changes by these signals; none reaches into another's controls. At
/// what the user points: Vorgangswahl.h.
class Vorgangsstand : public QObject {
    Q_OBJECT
public:
    /// The open document, a new one or a stored one; never empty. Replaced only by the window.
    std::unique_ptr<Cl_Vorgang> oVorgang = std::make_unique<Cl_Vorgang>(Beleg::Angebot);
    Beleg vorgangstyp() const { return oVorgang->vorgangstyp; }
    bool gespeichert() const { return oVorgang->id_Vorgang != 0; }

    /// Unsaved changes: the toolbar shows "Speichern" exactly then. A document without positions has none,
    /// unless its first one is being entered.
    bool geaendert() const { return geaendert_; }
    void setGeaendert(bool geaendert = true);
    Positionsarbeit* Position_in_Arbeit = nullptr; ///< while something was typed for it
    /// Whatever builds on prices, or changes the position itself, begins with this: nothing that was typed
    /// before may come after it. False when something is left to mend.
    bool Position_uebernehmen() { return !Position_in_Arbeit || Position_in_Arbeit->Eingabe_beenden(); }

    bool Rechnung = true; ///< invoices, payments and dunning letters are in the tree, too

    /// What the document's discount group pays of list prices, in percent.
    double Rabattfaktor = 100;

    // What the user wants to see of prices. Announce changes by Ansicht_geaendert.
    bool Summen_offen = true;        ///< the totals
    bool Preisvorgabe_offen = false; ///< beside them, discount and fixed price
    bool Preisspalten_offen = true;  ///< selling prices of the positions
    bool EK_Spalten_offen = false;   ///< and their list and purchase prices

Q_SIGNALS:
    void geaendertGesetzt(bool geaendert);
    /// Something was entered, be it into a document that has no positions yet.
    void eingegeben();
    /// Rows, quantities or prices are others; the totals follow.
    void Positionen_geaendert();
    void Summen_geaendert(); ///< they have been computed anew, after a change of any kind
    /// To be told above the positions until something else changes.
    void Preishinweis(const QString& hinweis);
    void Ansicht_geaendert();
    /// The customer of the document is another one, or was stored.
    void Kunde_geaendert(qint64 id_Kunde);
    /// From the customer's name, for a document that has no search name yet.
    void Suchname_vorgeschlagen(const QString& suchname);

private:
    bool geaendert_ = false;
};

/// A part of the window that shows something of the document.
class Vorgangsteil {
public:
    virtual ~Vorgangsteil() = default;
    /// Shows the document anew; raises no change.
    virtual void zeigen(const Cl_Vorgang& vorgang) = 0;
    /// Puts what the user has entered into the document, before it is saved or printed.
    virtual void uebertragen(Cl_Vorgang& vorgang) const = 0;
};
