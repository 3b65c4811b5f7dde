#pragma once

#include "planning/Liefermengen.h"
#include "platform/text/Value.h"

#include <functional>

/// The planning of an order in the working database: its bill of materials and its deliveries. Each change is
/// stored at once, whole or not at all.
///
///     Planung::uebernehmen(17);
///     Planung planung(17);
///     planung.Menge_aendern(0, 5);
///
/// Rows are named by their place in Liste(). When a colleague has changed what the user works on, a change
/// throws and nothing is stored; call neu_lesen() then.
class Planung {
public:
    explicit Planung(qint64 Vorgang_id);
    void neu_lesen();

    static bool vorhanden(qint64 Vorgang_id);
    /// Makes the bill of materials from the positions of an order and raises the order's stage. What a
    /// colleague has planned meanwhile stays. Returns the numbers of articles that contain themselves.
    static QStringList uebernehmen(qint64 Vorgang_id);

    qint64 Vorgang_id() const { return Vorgang_id_; }
    const Stueckliste& Liste() const { return liste_; }

    /// A booked one; quantities by the rows' ids.
    struct Lieferung {
        QDateTime Datum;
        QHash<qint64, double> Mengen;
    };
    const QMap<int, Lieferung>& Lieferungen() const { return lieferungen_; } ///< by their numbers, from 1
    bool steht_aus() const;     ///< something is still to be delivered
    int Zeile(qint64 id) const; ///< where it stands now; an Error when a colleague has removed it

    void Menge_aendern(int zeile, double menge);
    void hochrechnen_aendern(int zeile, bool hochrechnen);
    void EK_aendern(int zeile, qint64 preis) { EK_aendern({{zeile, preis}}); }
    void EK_aendern(const QMap<int, qint64>& preise); ///< by rows, one for each article
    void Gruppe_aendern(int zeile, const QString& gruppe);
    void entfernen(int zeile);
    /// As last parts of a row, or as positions at the end for -1. Returns as uebernehmen().
    QStringList einfuegen(int unter, const QList<qint64>& Artikel_ids, double menge);
    /// Puts articles in the place of a row; the first takes over its quantity and sales prices.
    QStringList ersetzen(int zeile, const QList<qint64>& Artikel_ids, double menge);

    /// Books what goes out of each row; returns the number of the delivery.
    int liefern(const QList<double>& mengen, const QDateTime& datum);
    void Lieferung_entfernen(int nummer);

private:
    void aendern(const std::function<void(Planung& jetzt)>& aenderung);
    int finden(const Planung& jetzt, int zeile) const;
    /// The row as it is stored now, if the user saw the same value there.
    template<class Wert>
    int finden(const Planung& jetzt, int zeile, Wert Stuecklistenzeile::*feld) const;
    int unveraendert(const Planung& jetzt, int zeile) const; ///< with all its parts

    void speichern(const Stueckliste& gespeicherte = {});
    /// 0: what is outstanding.
    void Lieferung_speichern(int nummer, const QList<double>& mengen, const Value& datum = {});

    qint64 Vorgang_id_;
    Stueckliste liste_;
    QMap<int, Lieferung> lieferungen_;
};
