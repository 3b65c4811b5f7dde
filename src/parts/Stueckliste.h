#pragma once

#include <QHash>
#include <QList>
#include <QString>

#include <optional>

/// One article at its place in an order. Prices are whole hundredths.
struct Stuecklistenzeile {
    qint64 id = 0;         ///< of the stored row; 0: not stored yet
    int Ebene = 1;         ///< 1: a position of the order
    qint64 Artikel_id = 0; ///< 0: a free position
    int Stufe = 0;
    QString Matchcode = {}, Kurztext = {}, Einheit = {};
    double Menge = 0;        ///< for one of the row above, or in the whole
    bool hochrechnen = true; ///< the first
    double Menge_gesamt = 0;
    std::optional<double> Menge_geliefert = {}; ///< nothing: no goods that are delivered by themselves
    qint64 VK_Liste = 0, VK = 0;
    std::optional<qint64> EK = {}; ///< nothing: still to be found
    qint64 EK_Manuell = 0;         ///< what the article costs now
    QString LSGruppe = {};         ///< delivery notes list what is below in a packing list of that name

    double offen() const { return gerundet(Menge_gesamt - Menge_geliefert.value_or(Menge_gesamt)); }
    /// In the whole, when there is so much of the row above.
    double Menge_in(double darueber) const;
    QString Bezeichnung() const { return Matchcode + " - " + Kurztext; }

    /// Quantities have six decimals, so that nothing is nothing.
    static double gerundet(double menge);

    bool operator==(const Stuecklistenzeile&) const = default;
};

/// What the articles of packages and services consist of, each part with its quantity for one.
using Teileverzeichnis = QHash<qint64, QList<Stuecklistenzeile>>;

/// An order taken apart down to the last screw: each row stands above its parts, which are one level deeper.
///
///     liste.einfuegen(liste.size(), {.Artikel_id = 17, .Menge = 2}, teile);
///     liste.abschliessen();
///     liste[0].Menge_gesamt
class Stueckliste : public QList<Stuecklistenzeile> {
public:
    using QList::QList;

    bool hat_Teile(int zeile) const { return zeile + 1 < size() && at(zeile + 1).Ebene > at(zeile).Ebene; }
    /// Delivered by itself: no parts and no hours of work.
    bool ist_Ware(int zeile) const;
    int Ende(int zeile) const;   ///< the first row that does not belong to it any more
    int oben(int zeile) const;   ///< the one that it belongs to, or -1
    int finden(qint64 id) const; ///< -1: there is none

    struct Platz {
        int oben; ///< as oben()
        int nn;   ///< among the parts of that, from 1
    };
    QList<Platz> Plaetze() const; ///< of all rows

    /// Puts a row and all that it consists of at a place, as a part of the row that its Ebene says. What
    /// would contain itself is left out; returns the article numbers of that.
    QStringList einfuegen(int stelle, const Stuecklistenzeile& zeile, const Teileverzeichnis& teile);
    void entfernen(int zeile); ///< with its parts

    /// Changes the name of a packing list, from the second level on also for all packages below.
    void Gruppe_setzen(int zeile, const QString& gruppe);
    /// A price holds for the article wherever it stands in the order.
    void EK_setzen(int zeile, qint64 preis);

    /// The last step of every change: quantities, prices, groups and what is delivered. `geliefert` has the
    /// booked quantities by the rows' ids. An Error when that is more than is planned.
    void abschliessen(const QHash<qint64, double>& geliefert = {});

private:
    void Mengen_hochrechnen();
    void Gruppen_weitergeben();
    void Preise_finden();
};
