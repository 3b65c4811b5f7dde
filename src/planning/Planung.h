#pragma once

#include "planning/Liefermengen.h"
#include "platform/text/Value.h"

#include <functional>

/// The planning of an order in the working database: its bill of materials and its deliveries. Each change is
/// stored at once, whole or not at all.
///
///     Planung::uebernehmen(17);
///     Planung planung(17);
///     planung.Menge_aendern(planung.Liste()[0].id, 5);
///
/// Rows are named by their ids. When a colleague has changed what the user works on, a change throws and
/// nothing is stored; call neu_lesen() then.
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

    /// A booked one.
    struct Lieferung {
        QDateTime Datum;
        Liefermengen Mengen;
    };
    const QMap<int, Lieferung>& Lieferungen() const { return lieferungen_; } ///< by their numbers, from 1
    bool steht_aus() const { return !offene_Mengen(liste_).isEmpty(); }      ///< something is to be delivered

    void Menge_aendern(qint64 id, double menge);
    void hochrechnen_aendern(qint64 id, bool hochrechnen);
    void EK_aendern(qint64 id, qint64 preis) { EK_aendern({{id, preis}}); }
    void EK_aendern(const QMap<qint64, qint64>& preise); ///< by rows, one for each article
    void Gruppe_aendern(qint64 id, const QString& gruppe);
    void entfernen(qint64 id);
    /// As last parts of a row, or as positions at the end for 0. Returns as uebernehmen().
    QStringList einfuegen(qint64 unter, const QList<qint64>& Artikel_ids, double menge);
    /// Puts articles in the place of a row; the first takes over its quantity and sales prices.
    QStringList ersetzen(qint64 id, const QList<qint64>& Artikel_ids, double menge);

    /// Books what goes out; returns the number of the delivery.
    int liefern(const Liefermengen& mengen, const QDateTime& datum);
    void Lieferung_entfernen(int nummer);

private:
    void aendern(const std::function<void(Planung& jetzt)>& aenderung);
    int Zeile(qint64 id) const; ///< an Error when it is gone
    /// Where the row stands now, if the user saw the same value there.
    template<class Wert>
    int Zeile(const Planung& jetzt, qint64 id, Wert Stuecklistenzeile::*feld) const;
    int unveraendert(const Planung& jetzt, qint64 id) const; ///< with all its parts

    void speichern(const Stueckliste& gespeicherte = {});
    /// 0: what is outstanding.
    void Lieferung_speichern(int nummer, const Liefermengen& mengen, const Value& datum = {});

    qint64 Vorgang_id_;
    Stueckliste liste_;
    QMap<int, Lieferung> lieferungen_;
};
