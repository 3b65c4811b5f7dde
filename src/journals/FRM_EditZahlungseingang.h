#pragma once

#include "journals/Zahlungen.h"
#include "platform/forms/Controls.h"

/// Enters payments one after the other, as they stand on a statement, or corrects one.
class FRM_EditZahlungseingang : public QWidget {
    Q_OBJECT
public:
    explicit FRM_EditZahlungseingang(QWidget* parent = nullptr);

    /// What is open of an invoice, or any payment; on the account of the last new one unless another is told.
    void Neu(qint64 Rechnung_id = 0, const QString& Konto = {});
    /// An Error when there is no such payment any more.
    void Aendern(qint64 Zahlungen_id);

    bool getippt() const { return Eingaben() != unberuehrt_; } ///< something that is not stored
    /// Asks when something was typed that is not stored; false when the user keeps it.
    bool aufgeben();
    /// What was typed over a payment goes with it; true when one of these was being corrected.
    bool vergessen(const QList<qint64>& geloeschte);

Q_SIGNALS:
    void gespeichert(qint64 neue); ///< the payment, and the frame waits for the next; 0: after a correction

protected:
    bool event(QEvent* event) override; ///< Ctrl+S stores the payment, not the document behind it

private:
    void aufbauen();
    void Konto_hinweisen(bool noch_Skonto);
    void Rechnung_zeigen();
    void beginnen(const std::optional<Zahlung>& vorher);
    void Laden_Konten(const QString& konto);
    void Speichern();
    QStringList Eingaben() const;
    bool Ersetzen_klaeren();                  ///< false: the user goes on typing
    std::optional<qint64> Rechnung_waehlen(); ///< nothing: the user has to mend or has given up

    ComboBox* Cb_konto;
    NumberBox *tx_Zahlnummer, *Tx_ZahlRNummer, *Tx_zahlbetrag;
    DateBox* Datum_Beleg;
    TextBox* Tx_Zahlbemerkung;
    Label* Lbid_Zahlungseingang; ///< tells whether it is a new one
    Label *Lb_Rechnung, *Lb_Skonto, *Lb_noch_Skonto;
    QPushButton* Cmd_SpeichernZE;
    /// What is open of the invoice with that number, until somebody types an amount.
    struct Vorschlag {
        qint64 Nummer, Betrag;
    };
    std::optional<Vorschlag> Vorschlag_;
    QString letztes_Konto_;         ///< of the last new payment that was no cash discount; at first, of most
    std::optional<Zahlung> vorher_; ///< what is corrected
    bool ersetzt_ = false;          ///< by what was typed over it: the user has said so
    Abschluss abschluss_;
    QStringList unberuehrt_; ///< the boxes as they were before the user typed
};
