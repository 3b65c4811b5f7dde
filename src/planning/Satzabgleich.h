#pragma once

#include <QHash>
#include <QStringList>

#include <functional>

// Statements for one table; values are SQL literals.
qint64 Satz_einfuegen(const QString& tabelle, const QStringList& spalten, const QStringList& werte);
void Satz_aendern(const QString& tabelle, const QString& key, qint64 id, const QStringList& spalten,
                  const QStringList& alte, const QStringList& neue);
void Saetze_loeschen(const QString& tabelle, const QString& key, const QList<qint64>& ids);

/// Brings some rows of a table to a new state with as few statements as that takes.
///
///     Satzabgleich<Preis> saetze("Preise", "Preis_id", {"Artikel", "EK"}, literale, {{5, {17, 250}}});
///     saetze.schreiben(5, {17, 300});                       changes EK
///     const qint64 neuer = saetze.schreiben(0, {18, 900});
///     saetze.Rest_loeschen();                               those that were not written
template<class Satz>
class Satzabgleich {
public:
    /// `literale` gives what stands in SQL for each of the columns.
    using Literale = std::function<QStringList(const Satz&)>;
    Satzabgleich(const QString& tabelle, const QString& key, const QStringList& spalten,
                 const Literale& literale, const QHash<qint64, Satz>& gespeicherte)
        : tabelle_(tabelle), key_(key), spalten_(spalten), literale_(literale), gespeicherte_(gespeicherte) {}

    /// 0: a new row; returns its key.
    qint64 schreiben(qint64 id, const Satz& satz) {
        const auto alter = gespeicherte_.constFind(id);
        if (alter == gespeicherte_.cend())
            return Satz_einfuegen(tabelle_, spalten_, literale_(satz));
        if (!(*alter == satz))
            Satz_aendern(tabelle_, key_, id, spalten_, literale_(*alter), literale_(satz));
        gespeicherte_.erase(alter);
        return id;
    }
    void Rest_loeschen() { Saetze_loeschen(tabelle_, key_, gespeicherte_.keys()); }

private:
    const QString tabelle_, key_;
    const QStringList spalten_;
    const Literale literale_;
    QHash<qint64, Satz> gespeicherte_;
};
