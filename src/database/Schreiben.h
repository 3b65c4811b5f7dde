#pragma once

#include "platform/data/Connection.h"

/// Columns of a row and their values in SQL.
using Satzwerte = QList<std::pair<QString, QString>>;

/// Changes the row with this key, or adds one for 0. Returns its key.
///
///     const qint64 id = Satz_schreiben(cn, "Konto", "Konto_id", 0,
///                                      {{"Konto", SQL_Text(konto)}, {"Kontoname", SQL_Text(name)}});
qint64 Satz_schreiben(Connection& cn, const QString& tabelle, const QString& key, qint64 id,
                      const Satzwerte& werte);

/// The statement for it, to send with others: cn.executeAll() tells the new rows' keys.
QString SQL_Satz(const QString& tabelle, const QString& key, qint64 id, const Satzwerte& werte);

/// For a column that is to go along with another one as long as both hold the same: what it gets when that
/// one gets this value.
///
///     "Update Artikel set Kurztext=" + text + ",Produkttyp=" + SQL_mitgehend("Produkttyp", "Kurztext", text)
QString SQL_mitgehend(const QString& spalte, const QString& andere, const QString& wert);

/// The new values of those columns that differ; both hold the same columns in the same order.
Satzwerte Geaenderte_Werte(const Satzwerte& alte, const Satzwerte& neue);

/// Commits a row so that a connection that breaks at that very moment leaves no second one. Then nobody knows
/// whether it is stored: the next attempt looks first, and changes it if it is there.
///
///     Transaction alles(cn, Locks::Documents);
///     if (const qint64 id = abschluss_.wiedergefunden(cn)) ...
///     ...
///     abschluss_.abschliessen(alles, cn, "Zahlungen", "Zahlungen_id", id);
class Abschluss {
public:
    void abschliessen(Transaction& alles, Connection& cn, const QString& tabelle, const QString& key,
                      qint64 id);
    /// In the next transaction: the key of the row that was in doubt, if it is stored; else 0. Key, number
    /// and second may be those of a colleague's, but not the whole row.
    qint64 wiedergefunden(Connection& cn);

private:
    qint64 id_ = 0;
    QString abfrage_, werte_;
};

/// A colleague has stored the same since it was read; whoever catches it lets the user choose.
class Fremde_Aenderung : public Error {
public:
    explicit Fremde_Aenderung(const QString& was) ///< "Der Vorgang"
        : Error(was + " wurde inzwischen an einem anderen Arbeitsplatz geändert.") {}
    /// Whether the user's own shall take the place of these values.
    QString Frage(QStringList jetzt) const;
};
