#pragma once

#include "database/Schreiben.h"
#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"

#include <QHash>

#include <functional>

/// Brings some rows of a table to a new state with as few statements as that takes.
///
///     Satzabgleich<Preis> saetze("Preise", "Preis_id", werte, {{5, {17, 250}}});     what is stored
///     saetze.schreiben(5, {17, 300});                       changes the columns that differ
///     const qint64 neuer = saetze.schreiben(0, {18, 900});
///     saetze.Rest_loeschen();                               those that were not written
template<class Satz>
class Satzabgleich {
public:
    /// What stands in the columns; always the same ones in the same order.
    using Werte = std::function<Satzwerte(const Satz&)>;
    Satzabgleich(const QString& tabelle, const QString& key, const Werte& werte,
                 const QHash<qint64, Satz>& gespeicherte)
        : tabelle_(tabelle), key_(key), werte_(werte), gespeicherte_(gespeicherte) {}

    /// 0: a new row; returns its key.
    qint64 schreiben(qint64 id, const Satz& satz) {
        const auto alter = gespeicherte_.constFind(id);
        if (alter == gespeicherte_.cend())
            return Satz_schreiben(oDatenbank->cn, tabelle_, key_, 0, werte_(satz));
        if (!(*alter == satz)) {
            const Satzwerte andere = Geaenderte_Werte(werte_(*alter), werte_(satz));
            if (!andere.isEmpty())
                Satz_schreiben(oDatenbank->cn, tabelle_, key_, id, andere);
        }
        gespeicherte_.erase(alter);
        return id;
    }
    void Rest_loeschen() {
        for (const QString& ids : SQL_Listen(gespeicherte_.keys()))
            oDatenbank->cn.execute("Delete from " + tabelle_ + " where " + key_ + " in (" + ids + ")");
    }

private:
    const QString tabelle_, key_;
    const Werte werte_;
    QHash<qint64, Satz> gespeicherte_;
};
