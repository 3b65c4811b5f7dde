#pragma once

#include "platform/forms/TextDrops.h"

/// Articles that the user drags from one list to another, in the office's own tables or from a supplier's
/// database.
///
///     grid->setDragText([this] { return Artikelzug{ids}.Text(); });
///     grid->setDrops([](int, const DraggedText& text) { return bool(Artikelzug(text)); });
///     on(grid, &Grid::dropped, this, [this](int row, const DraggedText& text) {
///         aufnehmen(Artikelzug(text).Artikel_ids());
///     });
struct Artikelzug {
    QList<qint64> ids;            ///< Artikel_id, or dn_id with a supplier
    std::optional<int> Lieferant; ///< whose records they are

    explicit Artikelzug(const QList<qint64>& gezogene, std::optional<int> von = {})
        : ids(gezogene), Lieferant(von) {}
    /// Empty for any other text.
    explicit Artikelzug(const DraggedText& text);
    explicit operator bool() const { return !ids.isEmpty(); }

    DraggedText Text() const;
    /// Takes a supplier's records over first and prices them. Opens the supplier's database if need be;
    /// throws when it cannot.
    QList<qint64> Artikel_ids() const;
};
