#pragma once

#include "database/Postanschrift.h"
#include "database/Schreiben.h"
#include "database/cl_Datenbank.h"
#include "documents/cl_EPositionen.h"
#include "shell/Dokumentart.h"

#include <optional>

/// How the price of a document is given.
enum class Preisvorgabe {
    Gesamt,    ///< the positions cost what they cost
    Festpreis, ///< they were priced to cost that together
    Prozent,   ///< with a discount: a percentage of the net sum,
    Netto,     ///< a net amount,
    Brutto     ///< or a gross one
};

/// A business document: its head, its texts and its positions.
///
///     auto angebot = Neuer_Vorgang(Beleg::Angebot, id_Kunde);
///     angebot->Positionen.einfuegen(0, position);
///     angebot->Positionen.Fertig();
///     angebot->speichern();                         draws the number and stores everything or nothing
///     auto auftrag = Auftrag_aus_Angebot(angebot->id_Vorgang);
///
///     Cl_Vorgang gespeicherter(Beleg::Angebot);
///     gespeicherter.Laden(17);
///
/// New ones, and those made from another, come from Vorgangsablauf.h. Amounts are whole hundredths, as they
/// are stored.
class Cl_Vorgang {
public:
    explicit Cl_Vorgang(Beleg typ) : art(Dokumentart::von(typ)), vorgangstyp(typ) {}

    const Dokumentart& art;
    const Beleg vorgangstyp;

    cl_EPositionen Positionen; ///< of quotations, orders and invoices
    Mahnpositionen Gemahnte;   ///< of a dunning letter
    Provisionspositionen Provisionen;

    qint64 id_Vorgang = 0; ///< 0: not stored yet
    qint64 id_Kunde = 0;
    qint64 Bezugsvorgang_id = 0; ///< an order's quotation, an invoice's order; 0: none
    int nummer = 0;              ///< 0: speichern() draws one
    qint64 Nummerngeber_id = 0;  ///< the quotation or invoice whose number a new one has; 0: none
    QString suchname;
    bool Ersatz = false;      ///< an invoice that takes a cancelled one's place, and is taxed like it
    bool hat_Auftrag = false; ///< a stored quotation that has become an order
    bool uebernommen = false; ///< made from another document (Vorgangsablauf.h), and no copy
    qint64 Vertreter_id = 0, Bearbeiter_id = 0; ///< 0: none
    int Vorgangstyp_id = 0;                     ///< of an invoice: Rechnungsart
    QString Vorgangsart;                        ///< the same as text: "Rechnung", "Gutschrift", ...
    bool Steuerschuld = false;                  ///< reverse charge: the customer owes the tax
    bool Lieferung = false;                     ///< an invoice for one delivery of its order
    bool istSchlussrechnung() const;            ///< bills its order as a whole
    bool istGutschrift() const { return vorgangstyp == Beleg::Rechnung && Vorgangstyp_id == Art_Gutschrift; }

    // Entered by the user:
    int MWST_SATZ_SQL_VALUE = 0; ///< hundredths of a percent: 1900; a new document has the office's rate
    /// Fee of a dunning letter: `tx_mahngebühr` on the screen, `Versandkosten` in the table.
    qint64 Zusatz_SQL_VALUE = 0;

    // Computed by Summen_berechnen():
    qint64 Netto_SQL_VALUE = 0; ///< of all positions, before the discount
    qint64 Nachlass_netto_SQL_Value = 0;
    qint64 MWST_SQL_VALUE = 0, Brutto_SQL_VALUE = 0;
    qint64 Netto() const { return Netto_SQL_VALUE - Nachlass_netto_SQL_Value; } ///< before tax
    qint64 Liste_SQL_VALUE = 0;                                                 ///< at list prices
    qint64 ProvListe_SQL_VALUE = 0, ProvPreis_SQL_Value = 0;                    ///< base of commissions

    /// 1 to 3 name, 4 street, 5 country, 6 postcode, 7 town
    QString Lieferanschrift(int i) const;
    void Set_Lieferanschrift(int i, const QString& s);
    /// 0 the document's date, 1 valid until, delivery or due date; Null while there is none
    Value Datum(int i) const;
    void Set_Datum(int i, const Value& d);
    /// RTF: 0 covering letter, 1 text before the positions, 2 text after them
    QString RTF(int i) const;
    void Set_RTF(int i, const QString& s);

    void Laden(qint64 Vorgang_id = 0);
    /// Makes a new invoice one of an order, or a new order that of a quotation. A final invoice or an order
    /// tells once, by an Error of speichern(), that the other has changed by the time it is stored; a credit
    /// note that its invoice has, or has got another one.
    void Bezug_setzen(qint64 Vorgang_id);
    /// Without any row: nothing worth saving.
    bool Leer() const { return Positionen.Leer() && Gemahnte.Leer() && Provisionen.Leer(); }
    /// Takes tax rate, discounts, agent, delivery address and positions from a stored document of the table
    /// "Vorgang" or "Rechnung", and its sums as long as there are no other positions. A credit note gets
    /// an invoice's quantities and sums negated.
    void ZuLaden(const QString& Tabname, qint64 Vorgang_id, bool mitLangtext);
    /// All amounts anew from positions, discount and tax rate; for whoever shows them. speichern() does it by
    /// itself. A dunning letter has the amounts due and its fee. A stored document keeps its sums until one
    /// of these changes: others may have been computed by another rule, and are paid.
    void Summen_berechnen();

    struct Steuer {
        bool Schuld = false; ///< reverse charge
        int Satz = 0;
        bool operator==(const Steuer&) const = default;
    };
    Steuer besteuert() const { return {Steuerschuld, MWST_SATZ_SQL_VALUE}; }
    /// As another document or the office has it. What the user chooses is assigned to the two members
    /// themselves: by that Steuer_gewaehlt() knows it.
    void besteuern(const Steuer& steuer);
    bool Steuer_gewaehlt() const { return besteuert() != begonnene_Steuer_; }
    /// For another customer: what came with the former one's order or cancelled invoice goes. What the user
    /// has chosen stays, and so does a rate that belongs to positions.
    void Steuer_zuruecksetzen();

    // What the price is to be; each replaces the one before. A gross amount holds to the cent: the tax is
    // what lies between, until positions, discount or tax rate change.
    Preisvorgabe Vorgabe() const { return Vorgabe_; }
    /// The positions cost what they cost.
    void Preisvorgabe_aufheben();
    /// What it returns gives the price again as it is given now, once the positions are the same again.
    std::function<void()> Preisvorgabe_merken();
    qint64 Gutgeschriebene_id() const; ///< a credit note's invoice; 0: none
    /// After positions have come or gone. A fixed price and an amount were meant for others; a percentage
    /// holds for any but a sum that is credited instead of what the invoice has.
    bool Nachlass_gilt_weiter() const;
    // A discount below 0 is a surcharge. But one that is typed for a credit note takes from the credit with
    // either sign, also when the document becomes one later. Who has only confirmed what was there keeps it.
    void Nachlass_geben(qint64 netto, bool getippt = true);
    void Nachlass_brutto_geben(qint64 brutto, bool getippt = true);
    /// Stays a percentage: the amount follows the positions.
    void Nachlass_prozent_geben(double prozent);
    /// By the prices of the positions. What is less than these can reach becomes a discount.
    void Festpreis_geben(qint64 brutto);
    void Festpreis_uebernehmen();    ///< the positions have been priced for it already
    double Nachlass_prozent() const; ///< of the net sum, however it was given
    /// By how much the discount lowers the gross sum.
    qint64 Nachlass_brutto() const;

    /// It still says what is stored: customer, addresses, kind, dates, positions and sums.
    bool unveraendert() const { return Aussage_lesen() == gespeicherte_; }
    /// Against what is stored: other articles or quantities, and by how much it costs more before tax.
    bool Material_geaendert() const;
    qint64 Mehrpreis() const;
    bool andere_Art() const { return gespeicherte_ && gespeicherte_->Vorgangstyp_id != Vorgangstyp_id; }
    /// Before it gets another customer: an Error when an order has invoices that hold. Its final one would no
    /// longer take off what the former customer was asked for. Likewise an invoice whose order has others.
    void Kundenwechsel_pruefen(qint64 neuer_Kunde) const;
    /// Before it is stored: an Error when a colleague has turned the quotation into an order already, when an
    /// order with a final invoice would get a second one or a down payment, or a cancelled invoice a credit
    /// note.
    void Bezug_pruefen() const;
    /// All or nothing, but for the texts: false when the database refused one. It has been shown then, and
    /// the stored text is still the old one. The document still counts as changed. One that another
    /// workstation has deleted becomes a new one, with an Error. Fremde_Aenderung when one has changed it,
    /// unless this is to replace what is there.
    bool speichern(bool ueberschreiben = false);

private:
    struct Summen {
        qint64 Liste, Netto, Nachlass, MwSt, Brutto, ProvListe, ProvPreis;
        bool operator==(const Summen&) const = default;
    };
    Summen rechnen() const;
    Summen jetzige_Summen() const;
    void Summen_lesen(const Recordset& kopf, int vorzeichen = 1);
    void Summen_halten();
    bool schreibt_gut() const;
    void Nachlass_setzen(Preisvorgabe vorgabe, double prozent, qint64 netto, bool getippt);
    void Brutto_halten(qint64 brutto);
    /// Whichever of the three this kind has.
    template<class Aufgabe>
    void mit_Positionen(const Aufgabe& aufgabe) {
        if (vorgangstyp == Beleg::Mahnung)
            aufgabe(Gemahnte);
        else if (vorgangstyp == Beleg::Provision)
            aufgabe(Provisionen);
        else
            aufgabe(Positionen);
    }

    /// What its reader relies on.
    struct Aussage {
        qint64 id_Kunde;
        int Vorgangstyp_id;
        Summen Betraege;
        QStringList Lieferanschrift = {};
        std::array<QDate, 2> Datum = {};
        QList<Position> Positionen = {};
        bool operator==(const Aussage&) const = default;
    };
    Aussage Aussage_lesen() const;

    void Kopf_lesen(const Recordset& kopf);
    void Steuer_lesen(const Recordset& kopf);
    void Preisvorgabe_lesen(const Recordset& kopf, int vorzeichen = 1);
    void Anschrift_lesen(const Recordset& kopf);
    void Texte_lesen();

    void Gutschrift_pruefen() const;
    void Nummer_nachlesen();
    void Stand_pruefen(bool ueberschreiben);
    /// A credit note that has just been made from its invoice.
    bool neu_aus_Rechnung() const { return istGutschrift() && Nummerngeber_id != 0; }
    QString Bezugsinhalt() const; ///< what the customer pays for there, as it is stored now
    void Bezugsinhalt_pruefen();
    void Gespeichertes_pruefen(bool ueberschreiben);
    bool hat_fremde_Nummer() const;
    void Nummer_geben();
    QHash<qint64, qint64> Mahnstufen_lesen() const;
    void Mahnstufen_schreiben(const QHash<qint64, qint64>& bisherige) const;
    qint64 Kopf_schreiben() const; ///< returns its key
    Satzwerte Kopfwerte() const;
    void Texte_schreiben(qint64 id, QList<DataError>& fehler) const;
    void Folgen_schreiben(qint64 id, const QList<qint64>& verbundene,
                          const QHash<qint64, qint64>& gemahnte) const;

    std::array<QString, 1 + Anschriftspalten.size()> Lieferanschrift_; ///< as typed; [0] is never stored
    std::array<Value, 2> Datum_;
    std::array<QString, 3> RTF_;
    Steuer begonnene_Steuer_;
    Value Datum_Stand_; ///< when the document was stored that this one was loaded from
    bool storniert_ = false;
    Abschluss abschluss_;
    int Gutschriftnummer_ = 0;            ///< what an invoice gets back when it is a credit note after all
    std::optional<QString> Bezugsinhalt_; ///< when a new one got its order or quotation
    std::optional<Aussage> gespeicherte_;
    std::optional<std::pair<Summen, Summen>> gehaltene_; ///< what is computed, and what holds instead

    Preisvorgabe Vorgabe_ = Preisvorgabe::Gesamt;
    /// What the discount takes from the sum, or from the credit: a percentage or a net amount.
    double Nachlass_prozent_ = 0;
    qint64 Nachlass_betrag_ = 0;
    bool Zuschlag_gutschreiben_ = false; ///< below 0 it makes a credit larger: the invoice had a surcharge
};
