#pragma once

#include "platform/print/Typesetter.h"

QPen penOf(const PrintSettings& settings);

/// Texts side by side that are printed together, over as many pages as they need. A text between the margins
/// is a row of one cell without padding.
struct PrintRow {
    struct Cell {
        double left; ///< from the row's left end
        TextLines text;
        qsizetype next = 0; ///< the first line not yet printed
    };
    QList<Cell> cells;
    double before = 0; ///< space that the settings ask for
    double after = 0;
    double padding = 0; ///< above and below, on each page

    static constexpr double endless = std::numeric_limits<double>::max();

    /// Of what is left to print.
    double height() const;
    /// Moves the lines that fit into a height to `steps`; at least the first ones when `force` is set.
    /// Returns the height they took.
    double take(double room, bool force, const QPointF& place, QList<PrintStep>& steps);
    bool isDone() const;
};

/// Where the cells of a table stand and how wide the texts in them may be.
class PrintColumns {
public:
    explicit PrintColumns(const PrintTable& table);

    /// The rows of a table with the space around them.
    QList<PrintRow> rows(const PrintTable& table, const Typesetter& typesetter) const;
    double width() const { return edges_.last(); }
    /// The lines around rows that stand between these heights.
    QList<PrintStep> borders(double left, const QList<double>& heights, const PrintSettings& settings) const;

    static constexpr double padding = 20; ///< above and below the texts
    /// What a column leaves its texts.
    static double inner(double columnWidth);
    static double outer(double textWidth);

private:
    PrintRow row(const QStringList& cells, const Typesetter& typesetter) const;

    QList<PrintTable::Column> columns_;
    QList<double> edges_{0};
};
