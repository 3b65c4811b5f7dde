#pragma once

#include "platform/grid/Grid.h"

/// Looks and rights are set on a cell, a row, a column or the whole grid; what was set last holds. So each
/// remembers when it was set.
template<class Type>
struct GridSetting {
    Type value = {};
    quint32 when = 0; ///< 0: never
};

struct GridLook {
    GridSetting<QRgb> back, text;
    GridSetting<bool> bold, italic;
    GridSetting<Grid::Right> right;
};

/// What a grid keeps for a row. Most rows have texts or a record and nothing else.
struct GridRow {
    QStringList cells; ///< may end early; a null text means that of the record
    int record = -1;   ///< row of the bound recordset
    int value = 0;     ///< the program's own number
    qint16 level = 0;
    bool open = true; ///< the rows that belong to it are shown

    struct Extras {
        GridLook look;
        std::map<int, GridLook> cells;
        std::map<int, bool> ticks;
    };
    std::unique_ptr<Extras> extras;
    Extras& needExtras() {
        if (!extras)
            extras = std::make_unique<Extras>();
        return *extras;
    }
};
