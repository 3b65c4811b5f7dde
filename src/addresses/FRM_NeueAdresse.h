#pragma once

#include "customers/Adresssatz.h"
#include "platform/forms/Controls.h"

#include <QGroupBox>

/// The frame in which one customer or employee is entered or changed. setFocus() goes to the box where the
/// work begins.
class FRM_NeueAdresse : public QGroupBox {
    Q_OBJECT
public:
    /// `uebernehmen`: a customer can be stored and handed over at once.
    FRM_NeueAdresse(bool uebernehmen, QWidget* parent);

    void Neu(bool mitarbeiter);
    // Both give False when the row is gone, and the frame stays as it was.
    bool Kopie(bool mitarbeiter, qint64 id); ///< a new record with the name and postal address of that one
    bool Aendern(bool mitarbeiter, qint64 id);
    bool Mitarbeiter() const { return mitarbeiter_; } ///< what it shows is one
    /// Something was typed that is not stored.
    bool geaendert() const { return Werte() != gelesen_; }
    bool aufgeben(); ///< false when the user does not want to lose it

Q_SIGNALS:
    void gespeichert(qint64 id, bool uebernehmen);

private:
    /// A box and its column in either table; "" where it has none and is hidden.
    struct Feld {
        TextBox* box;
        const char *Adressen, *Mitarbeiter;
        Label* titel = nullptr; ///< hidden with it
    };
    void aufbauen(bool uebernehmen);
    QMap<QString, QString> Werte() const; ///< by column
    QString Spalte(const Feld& feld) const { return mitarbeiter_ ? feld.Mitarbeiter : feld.Adressen; }
    void beginnen(const QString& caption, bool mitarbeiter, qint64 id);
    void speichern(bool uebernehmen);
    void melden(Adressmangel mangel);

    QList<Feld> felder_;
    TextBox *tx_suchnameneu, *tx_signatur, *tx_Kundennummer, *tx_anschrift1, *tx_Konto;
    Label *Lb_Kunde, *Lb_Kundennummer;

    bool mitarbeiter_ = false;
    qint64 Bearbeitung_id = 0;       ///< 0: a new record
    QMap<QString, QString> gelesen_; ///< what stood there before the user typed
};

/// What the customer list says about it.
QString Adressmeldung(Adressmangel mangel);
/// Whether the user gives up what was typed of one.
bool Adresse_verwerfen();
