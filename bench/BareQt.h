#pragma once

#include "platform/print/PrintDocument.h"

#include <QColor>
#include <QFont>

/// A recorded document as somebody draws it who only wants the same things at the same places.
///
///     const BareQt bare(document, {"wall.jpg", "door.jpg"});
///     bench::ratio(ours, [&] { bare.writePdf(file); }, 5);
class BareQt {
public:
    /// `pictures`: files that stand for those of the document, in turn.
    explicit BareQt(const PrintDocument& document, QStringList pictures = {});
    void writePdf(const QString& file) const;

private:
    struct Thing {
        enum { Text, Line, Box, Picture } kind;
        QRectF place; ///< a text begins at its corner
        QColor color;
        QString text = {};
        QFont font = {};
    };
    QList<QList<Thing>> pages_;
    QStringList pictures_;
};
