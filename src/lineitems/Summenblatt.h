#pragma once

#include "documents/Vorgangsstand.h"
#include "platform/forms/Controls.h"

#include <array>

class QGridLayout;
class QStackedWidget;

/// The totals below the positions, with discount, fixed price, VAT rate, reverse charge and discount group;
/// for a dunning letter its amounts and fee.
///
/// The figures are the document's own: after every change Cl_Vorgang::Summen_berechnen() computes all of them
/// anew, so there is nothing to collect before it is saved. What this sheet shows always follows from the
/// document; setting a control in code starts nothing.
///
/// The database must be open when it is made: it reads the discount groups.
class Summenblatt : public QWidget {
    Q_OBJECT
public:
    explicit Summenblatt(Vorgangsstand& stand, QWidget* parent = nullptr);

    /// After the document was replaced: opens the totals and raises no change.
    void neuer_Vorgang();
    /// The one that its positions have, or its order; anew after it has left that.
    void Rabattgruppe_finden();
    void anzeigen(); ///< what the document says now
    /// After a change of positions, discount or tax; marks the document as changed. Follows
    /// Vorgangsstand::Positionen_geaendert by itself.
    void Berechnen_Summen();
    /// Reads the discount groups again. The chosen one stays, and so do the prices of positions.
    void Rabatte_auffrischen();

Q_SIGNALS:
    void bestaetigt(); ///< a discount or fixed price, by Enter: the next keys are for the positions

private:
    /// The options of how the document's price is given, and the pages beside them.
    enum Option { Festpreis, Prozent, Betragsnachlass, Gesamt };

    QWidget* frm_summen_aufbauen();
    QWidget* frm_preisvorgabe_aufbauen();
    QWidget* Frm_MA_Summen_aufbauen();
    void verbinden();

    Cl_Vorgang& vorgang() const { return *stand_.oVorgang; }
    bool istMahnung() const { return stand_.vorgangstyp() == Beleg::Mahnung; }

    /// Whatever the user chooses here builds on the prices: what he has typed for a position before counts
    /// first.
    void entscheiden(const std::function<void()>& entscheidung);
    void Ansicht_anzeigen();
    void MwSt_Satz_aufnehmen(int satz); ///< among those to choose from
    void MwSt_Satz_anzeigen();
    void Rabattgruppe_anzeigen();
    Option geltende_Option() const;
    void Preisvorgabe_anzeigen(Option option);
    void Nachlass_anzeigen();

    void Preisvorgabe_waehlen(Option option);
    NumberBox* Eingabefeld(Option option) const;
    void Preisvorgabe_geben(Option option);
    void Steuerschuld_waehlen(bool beim_Empfaenger);
    void Laden_Rabatte();
    void Rabattgruppe_folgen(const Cl_Vorgang& welchem);
    void Rabattgruppe_waehlen(double faktor);

    Vorgangsstand& stand_;

    QStackedWidget* summen_; ///< of a document or of a dunning letter
    NumberLabel *lbl_Netto_gesamt, *lbl_Nachlass_Netto, *lbl_Netto, *lbl_mwst, *lbl_BruttoGesamt;
    QList<QWidget*> Nachlasszeilen_; ///< shown only while there is a discount
    Label *LB_Mwst, *Lb_Abschlaege;
    qint64 schon_berechnet_ = 0; ///< by others of the same order
    NumberLabel *lbl_MA_Ges, *lbl_MA_Zahlung;
    NumberBox* tx_mahngebuehr;

    ComboBox *cb_MwSt, *cb_Rabattgruppe;
    CheckBox* chk_Steuerschuldner;

    QWidget* frm_preisvorgabe;
    std::array<OptionButton*, 4> opt_preis;
    QStackedWidget* eingabe_; ///< the box of the chosen option
    NumberBox *tx_Festbrutto, *TX_nachlass_prozent, *tx_nachlass_dm;
    std::array<OptionButton*, 2> Opt_brutto_netto;
    bool getippt_ = false;           ///< into one of these boxes
    bool bestaetigt_ = false;        ///< what stands in it, by Enter
    bool Rabatt_steht_fest_ = false; ///< chosen for this document, or known from positions
};
