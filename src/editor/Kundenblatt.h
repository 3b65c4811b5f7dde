#pragma once

#include "addresses/Adressfelder.h"

/// A customer's master record in the boxes of its edit frame.
///
///     if (kunde->Laden(17)) ...
///     kunde->Feld("Ort")->setText("Köln");
///     if (kunde->geaendert() && kunde->speichern()) ... kunde->id()
class Kundenblatt : public QWidget {
    Q_OBJECT
public:
    explicit Kundenblatt(QWidget* parent = nullptr);

    /// 0 begins a new one. False when there is no such customer; the boxes stay as they were.
    bool Laden(qint64 id);
    qint64 id() const { return felder_->id(); } ///< 0: not stored yet
    /// As the office writes it; "<neu>" without one.
    QString Nummer() const { return felder_->Nummer(); }
    QString Suchname() const { return felder_->Suchname(); }

    /// By its column in the table "Adressen".
    TextBox* Feld(const QString& spalte) const { return felder_->Feld(spalte); }

    bool geaendert() const { return felder_->geaendert(); } ///< something was typed that is not stored
    bool geaendert(const QString& spalte) const { return felder_->geaendert(spalte); }
    bool gemeint(const QString& sonst) const { return felder_->gemeint(sonst); }
    bool umgezogen() const { return felder_->umgezogen(); }
    void Anschrift_behalten() { felder_->Anschrift_behalten(); }
    /// Writes the changed boxes. False when the user has to mend something, of which he has been told.
    bool speichern();

Q_SIGNALS:
    void Speichern_gewuenscht();

private:
    void aufbauen();

    Adressfelder* felder_;
    Label* Lb_Kundennummer;
};
