#pragma once

#include "database/Schreiben.h"
#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"

#include <QHash>

#include <functional>

/// Brings some rows of a table to a new state with as few statements as that takes, all in few trips: on its
/// own, each would take a moment.
///
///     Satzabgleich<Preis> saetze("Preise", "Preis_id", werte, {{5, {17, 250}}});     what is stored
///     QList<qint64> keys = {5, 0};                                                   0: a new row
///     saetze.schreiben(keys, [](int i) { return Preis{17 + i, 300}; });              all others go
template<class Satz>
class Satzabgleich {
public:
    /// What stands in the columns; always the same ones in the same order.
    using Werte = std::function<Satzwerte(const Satz&)>;
    Satzabgleich(const QString& tabelle, const QString& key, const Werte& werte,
                 const QHash<qint64, Satz>& gespeicherte)
        : tabelle_(tabelle), key_(key), werte_(werte), gespeicherte_(gespeicherte) {}

    /// Stores what `satz` tells of each row; new ones get their keys. A row may hold another one's key, so
    /// `satz` is asked again when all have theirs.
    void schreiben(QList<qint64>& keys, const std::function<Satz(int)>& satz) {
        Connection& cn = oDatenbank->cn;
        QStringList anweisungen;
        QList<std::pair<int, Satz>> neue;
        for (int i = 0; i < keys.size(); ++i) {
            if (gespeicherte_.contains(keys[i]))
                continue;
            neue << std::pair(i, satz(i));
            anweisungen << SQL_Satz(tabelle_, key_, 0, werte_(neue.last().second));
        }
        const QList<qint64> vergebene = cn.executeAll(anweisungen);
        for (int i = 0; i < neue.size(); ++i) {
            keys[neue[i].first] = vergebene[i];
            gespeicherte_.insert(vergebene[i], neue[i].second);
        }

        anweisungen.clear();
        for (int i = 0; i < keys.size(); ++i) {
            const Satz alter = gespeicherte_.take(keys[i]), jetziger = satz(i);
            if (alter == jetziger)
                continue;
            const Satzwerte andere = Geaenderte_Werte(werte_(alter), werte_(jetziger));
            if (!andere.isEmpty())
                anweisungen << SQL_Satz(tabelle_, key_, keys[i], andere);
        }
        for (const QString& ids : SQL_Listen(gespeicherte_.keys()))
            anweisungen << "Delete from " + tabelle_ + " where " + key_ + " in (" + ids + ")";
        cn.executeAll(anweisungen);
    }

private:
    const QString tabelle_, key_;
    const Werte werte_;
    QHash<qint64, Satz> gespeicherte_;
};
