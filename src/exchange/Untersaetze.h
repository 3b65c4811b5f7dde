#pragma once

#include "platform/data/Recordset.h"

#include <QHash>

/// The rows of a query by the id in their first column:
///
///     Untersaetze teile(cn, "Select Artikel_id, ... from Ast_A_A where Artikel_id in (...)");
///     teile.jeder(id, [&](const Recordset& teil) { ... });
class Untersaetze {
public:
    Untersaetze(Connection& cn, const QString& sql);

    template<class Aufgabe>
    void jeder(qint64 id, Aufgabe aufgabe) {
        for (const int zeile : zeilen_.value(id)) {
            saetze_.goTo(zeile);
            aufgabe(std::as_const(saetze_));
        }
    }

private:
    Recordset saetze_;
    QHash<qint64, QList<int>> zeilen_;
};
