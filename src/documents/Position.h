#pragma once

#include "platform/text/Value.h"
#include "shell/Betrag.h"

// The rows of documents as plain values. Prices and amounts are whole hundredths, as they are stored.

/// Quantities are shown with the decimals that they have, two at least, or line totals would look wrong.
constexpr auto Mengenformat = "#,##0.00####";

/// The text of a position whose number the article master does not know.
inline const QString Nicht_gefunden = "!!! nicht gefunden !!!";

/// What kind of row it is; stored as these numbers.
enum class Postyp {
    Neu = -1,  ///< begun by the user and still empty: never saved
    Titel = 0, ///< heads the positions below it; has only Titel, Kurztext and a long text
    Position = 1,
    Option = 2, ///< offered instead of the position above it; counts in no sum
};

/// A row of a quotation, an order, an invoice or a credit note.
///
///     Position pumpe{.typ = Postyp::Position, .Nummer = "PU-100", .Kurztext = "Pumpe", .Menge = 2,
///                    .VK = 12'000, .Liste = 12'000};
///     pumpe.Gesamt()      24000
struct Position {
    qint64 id = 0; ///< of the stored row; 0: not stored yet
    Postyp typ = Postyp::Neu;
    QString Pos = {};    ///< the number shown: "1", "Opt.", "" for a title; cl_EPositionen gives it
    QString Titel = {};  ///< number of a title: "TITEL 1"
    QString Nummer = {}; ///< of the article (Matchcode)
    QString Kurztext = {};
    double Menge = 0;
    bool war_Rueckgabe = false; ///< its quantity was negative before it became 0
    QString Einheit = {}; ///< as in the article master: "Stk"
    QString Rabtyp = {};  ///< "R": open to discounts; others keep their price
    qint64 VK = 0;        ///< selling price of one
    qint64 Liste = 0, EK = 0;
    qint64 Artikel_id = 0; ///< 0: a free position
    QString Produkttyp = {};
    bool Langposition = false; ///< has a long text of its own, not the article's
    QString Langtext = {};     ///< RTF
    QString Abbildung = {};    ///< path of its picture

    /// Counts in the sums.
    bool zaehlt() const { return typ == Postyp::Position; }
    bool rabattfaehig() const { return Rabtyp == QLatin1StringView("R"); }
    qint64 Gesamt() const { return Zeilenbetrag(VK, Menge); }
    qint64 Listensumme() const { return Zeilenbetrag(Liste, Menge); }
    /// What an optional position costs more by list than the one that it replaces.
    qint64 Aufpreis(const Position& ersetzte) const { return Listensumme() - ersetzte.Listensumme(); }

    /// Discount groups and fixed prices start from the list price. What has none keeps the price that it was
    /// given.
    bool folgt_Liste() const { return zaehlt() && rabattfaehig() && Liste != 0; }
    /// The list price of a free position is its selling price until it gets one of its own.
    void VK_geben(qint64 preis) {
        if (Artikel_id == 0 && Liste == VK)
            Liste = preis;
        VK = preis;
    }
    /// Detailed quotations print the product type. Where it is the short text, it goes along with that.
    bool Typ_folgt_Text() const { return !Produkttyp.isEmpty() && Produkttyp == Kurztext; }
    /// An Error when a price makes a larger amount than any document may have.
    void pruefen() const {
        for (const qint64 preis : {VK, Liste, EK})
            Zeilenbetrag(preis, Menge);
    }

    bool operator==(const Position&) const = default;
};

/// An invoice in a dunning letter.
struct Mahnposition {
    qint64 id = 0;
    Postyp typ = Postyp::Neu; ///< Position as soon as there is anything in it
    int Mahnstufe = 0;
    QString Nummer = {};   ///< of the invoice, as it is shown
    QString Kurztext = {}; ///< kind of the invoice
    qint64 Rechnungsbetrag = 0;
    Value Datum_Rechnung = {}, Datum_Faellig = {};
    qint64 Offen = 0, Faellig = 0; ///< of its amount; what is due makes the letter's sum
    qint64 Rechnung_id = 0;

    bool operator==(const Mahnposition&) const = default;
};

/// A document in a commission statement. No window writes any today.
struct Provisionsposition {
    qint64 id = 0;
    Postyp typ = Postyp::Neu;
    QString Pos = {}, Titel = {};
    QString Nummer = {};  ///< of the document
    QString Vorgang = {}; ///< its name
    Value Datum_Vorgang = {};
    qint64 Liste = 0, VK = 0;                             ///< its sums
    qint64 Liste_provisioniert = 0, VK_provisioniert = 0; ///< and what of them earns commission
    qint64 Provision = 0;
    qint64 Vorgang_id = 0;

    bool operator==(const Provisionsposition&) const = default;
};
