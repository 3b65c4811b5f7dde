#pragma once

#include "customers/Adresssatz.h"
#include "platform/forms/Controls.h"

/// The record of a customer or an employee in its boxes, in every window that enters or changes one. Which
/// there are is told by one table in Adressfelder.cpp.
///
///     felder_ = new Adressfelder({"Anrede"});
///     felder_->Kopffeld(tx_signatur, "", "Signatur");
///     felder_->Neu(false);
///     if (felder_->Laden(false, 17)) ... felder_->Feld("Ort")->text();
class Adressfelder : public QWidget {
    Q_OBJECT
public:
    /// `ohne`: columns of "Adressen" that the window does not show, or in its head.
    /// `gerahmt`: the postal address stands in a frame with a title.
    explicit Adressfelder(const QStringList& ohne, bool gerahmt = true);
    /// A box in the window's head and its column in either table; it is hidden where it has none.
    void Kopffeld(TextBox* box, const QString& Adressen, const QString& Mitarbeiter, Label* titel = nullptr);

    void Neu(bool mitarbeiter);
    // Both give False when the row is gone, and the boxes stay as they were.
    bool Kopie(bool mitarbeiter, qint64 id); ///< a new record with the name and postal address of that one
    bool Laden(bool mitarbeiter, qint64 id);

    bool Mitarbeiter() const { return mitarbeiter_; }
    qint64 id() const { return id_; } ///< 0: not stored yet
    /// The customer's, as the office writes it; "<neu>" without one.
    QString Nummer() const { return nummer_; }
    QString Suchname() const { return gelesen_["Suchname"]; } ///< as it is stored
    TextBox* Feld(const QString& spalte) const;

    bool geaendert() const { return Werte() != gelesen_; } ///< something was typed that is not stored
    bool geaendert(const QString& spalte) const { return Feld(spalte)->text() != gelesen_[spalte]; }
    void verwerfen() { gelesen_ = Werte(); } ///< it is given up
    /// See Adresse_gemeint().
    bool gemeint(const QString& sonst) const;
    /// He lives in another street now, by what was typed; corrections and a first street don't count.
    bool umgezogen() const;
    void Anschrift_behalten(); ///< gives up what was typed of name, street and town
    /// Writes the changed boxes and shows the record as it is then. What a colleague has changed meanwhile,
    /// too, is the user's choice.
    Adressmangel speichern();

private:
    struct Box {
        TextBox* box;
        Label* titel; ///< hidden with it; may be missing
        QString Adressen, Mitarbeiter;
        bool kopieren;
    };
    QString Spalte(const Box& feld) const { return mitarbeiter_ ? feld.Mitarbeiter : feld.Adressen; }
    void beginnen(bool mitarbeiter, qint64 id);
    QMap<QString, QString> Werte() const; ///< by column
    void zeigen(const QMap<QString, QString>& werte);

    QList<Box> boxen_;
    bool mitarbeiter_ = false;
    qint64 id_ = 0;
    QString nummer_;
    Abschluss abschluss_;
    QMap<QString, QString> gelesen_; ///< what stood there before the user typed
};

/// Whether a changed address, by column, is still that of the one whose record it is. Asks when both name and
/// street are others, or nothing is left of the name or search name; `sonst` tells how the user gets another
/// record here.
bool Adresse_gemeint(bool mitarbeiter, const QMap<QString, QString>& vorher,
                     const QMap<QString, QString>& jetzt, const QString& sonst);

/// The columns in which a customer or an employee is looked for by name.
QStringList Namensspalten(bool mitarbeiter);
