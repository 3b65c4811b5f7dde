#pragma once

#include "platform/grid/Grid.h"

/// What stands in these columns, as one text for a comparison: "1|Pumpe/2|Rohr/".
inline QString gridText(const Grid& grid, const QStringList& columns) {
    QString text;
    for (int row = 1; row <= grid.rowCount(); ++row) {
        QStringList cells;
        for (const QString& column : columns)
            cells << grid.text(row, column);
        text += cells.join(u'|') + u'/';
    }
    return text;
}

inline QStringList rowTexts(const Grid& grid, int row) {
    QStringList texts;
    for (int column = 0; column < grid.columnCount(); ++column)
        texts << grid.text(row, column);
    return texts;
}
