#pragma once

#include <QHash>
#include <QList>
#include <QObject>

/// The articles of the open document, as the selector sees them. What is there, what goes with it and what it
/// replaces is not offered again, unless the clerk switches the article off.
///
///     artikel.Abgleich_Angebotsartikel({4711, 0, 4711, 12});     as the positions have them
///     artikel.umschalten(12);
///     artikel.an();                                              {4711}
class Angebotsartikel : public QObject {
    Q_OBJECT
public:
    struct Eintrag {
        qint64 Artikel_id;
        bool Aus = false;

        bool operator==(const Eintrag&) const = default;
    };

    const QList<Eintrag>& alle() const { return eintraege_; }
    QList<qint64> an() const;

    double Menge(qint64 Artikel_id) const { return Mengen_.value(Artikel_id); }

    /// Takes over which articles there are, and how much of each. Those that stay keep their switch; 0 is a
    /// position without one.
    void Abgleich_Angebotsartikel(const QList<qint64>& Artikel_ids, const QHash<qint64, double>& Mengen = {});
    void umschalten(qint64 Artikel_id);
    void leeren(); ///< another document comes, and its articles are on

Q_SIGNALS:
    void geaendert();

private:
    void setzen(const QList<Eintrag>& eintraege);

    QList<Eintrag> eintraege_; ///< in the order of the positions
    QHash<qint64, double> Mengen_;
};
