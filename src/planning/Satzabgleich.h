#pragma once

#include <QHash>
#include <QStringList>

/// Brings some rows of a table to a new state with as few statements as that takes. Values are SQL literals.
///
///     Satzabgleich saetze("STL_V_A", "V_A_ID", {"Menge", "EK"}, {{5, {"1", "250"}}});
///     saetze.schreiben(5, {"2", "250"});                 changes Menge
///     const qint64 neuer = saetze.schreiben(0, {"1", "900"});
///     saetze.Rest_loeschen();                            those that were not written
class Satzabgleich {
public:
    Satzabgleich(const QString& tabelle, const QString& key, const QStringList& spalten,
                 const QHash<qint64, QStringList>& gespeicherte)
        : tabelle_(tabelle), key_(key), spalten_(spalten), gespeicherte_(gespeicherte) {}

    qint64 schreiben(qint64 id, const QStringList& werte); ///< 0: a new row; returns its key
    void Rest_loeschen();
    bool geaendert() const { return geaendert_; }

private:
    const QString tabelle_, key_;
    const QStringList spalten_;
    QHash<qint64, QStringList> gespeicherte_;
    bool geaendert_ = false;
};
