#pragma once

#include <QList>
#include <QString>

/// What refers to the articles of a manufacturer from outside: packages of the house, other price lists, the
/// selector, plans of orders. It finds them again by their numbers after they have been replaced.
///
///     const Artikelverweise verweise(hersteller_id);
///     ...                             delete the articles, import them anew
///     verweise.wiederherstellen();
class Artikelverweise {
public:
    explicit Artikelverweise(qint64 hersteller_id);
    void wiederherstellen() const;

private:
    struct Verweis {
        const char *tabelle, *key, *spalte;
        qint64 id; ///< of the row that refers
        QString Matchcode;
    };
    QList<Verweis> verweise_;
};
