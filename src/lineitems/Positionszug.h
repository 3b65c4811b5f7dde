#pragma once

#include "platform/forms/TextDrops.h"

/// Positions of a stored quotation or order that the user takes into the open document; no ids: all of them.
///
///     grid->setDragText([this] { return Positionszug{17, ids}.Text(); });
///     if (const Positionszug zug(text); zug.Vorgang_id != 0) ...
struct Positionszug {
    qint64 Vorgang_id = 0;
    QList<qint64> ids;

    explicit Positionszug(qint64 Vorgang, const QList<qint64>& gezogene = {})
        : Vorgang_id(Vorgang), ids(gezogene) {}
    /// Without a document for any other text.
    explicit Positionszug(const DraggedText& text);

    DraggedText Text() const; ///< empty without ids
};
