#pragma once

#include <QMap>
#include <QString>

/// One record of a supplier's price database, changed by hand. Each change leaves a letter in `Zustand` for
/// the program that fills the database.
///
///     Datanormsatz satz(dn_id);
///     satz.Werte["Rabattgruppe"] = "R1";
///     satz.speichern();
class Datanormsatz {
public:
    /// Reads it from oDNDatenbank; an Error when it is gone.
    explicit Datanormsatz(qint64 dn_id);

    static const QStringList Spalten; ///< those that can be changed
    QMap<QString, QString> Werte;     ///< by column; an empty text is stored as Null

    qint64 id() const { return dn_id_; }             ///< that of the new record after a change of the number
    QString KBN() const { return gelesene_["KBN"]; } ///< as it was read
    bool Nummer_geaendert() const;

    /// A new number makes a new record; the old one then points to it. An Eingabefehler of the column "KBN"
    /// when it is taken.
    void speichern(bool loeschvermerk = false);
    void loeschen();

private:
    qint64 dn_id_;
    QMap<QString, QString> gelesene_;
};
