#pragma once

#include "addresses/Adressfelder.h"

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
    bool Mitarbeiter() const { return felder_->Mitarbeiter(); } ///< what it shows is one
    /// Something was typed that is not stored.
    bool geaendert() const { return felder_->geaendert(); }
    bool aufgeben(); ///< false when the user does not want to lose it

Q_SIGNALS:
    void gespeichert(qint64 id, bool uebernehmen);

private:
    void aufbauen(bool uebernehmen);
    void beginnen(const QString& caption);
    void speichern(bool uebernehmen);
    void melden(Adressmangel mangel);

    Adressfelder* felder_;
    Label *Lb_Kunde, *Lb_Kundennummer;
};

/// What the customer list says about it.
QString Adressmeldung(Adressmangel mangel);
/// Whether the user gives up what was typed of one; of whom, unless he sees it.
bool Adresse_verwerfen(const QString& Suchname = {});
