#pragma once

#include "gridframe/cl_fgAllgemein.h"

/// What a supplier has to deliver for an order: the rows of his order list, with prices.
class Materialliste : public cl_fgAllgemein {
    Q_OBJECT
public:
    /// 0: the articles without a supplier.
    Materialliste(qint64 Vorgang_id, int Lieferant);
    void zeigen(Grid* grid);
    void Export_UGL() const; ///< as an order to the supplier; asks for the file

private:
    const qint64 Vorgang_id_;
    const int Lieferant_;
};

/// The suppliers of an order's articles by name, "1 - West", at the end "0 - Sonstige" for those without any.
QList<std::pair<int, QString>> Materiallieferanten(qint64 Vorgang_id);
