#pragma once

#include "platform/grid/GridEditing.h"
#include "platform/grid/GridPainter.h"

#include <QElapsedTimer>

/// The parts of a grid and how they act together.
struct Grid::State {
    explicit State(Grid& owner)
        : grid(owner), heading(new GridHeading(&owner)), editing(owner, model, *heading),
          painter(owner, model, *heading) {}

    Grid& grid;
    GridModel model;
    GridHeading* heading; ///< the grid's child
    GridEditing editing;
    GridPainter painter;

    int fixedColumns = 0;
    QString hint;
    bool hintStays = false; ///< when there are rows
    Selecting selecting = Selecting::Cells;
    std::function<bool()> marksRow;
    bool doubleClickEdits = true, enterEdits = false;
    std::function<DraggedText()> dragText;
    std::unique_ptr<TextDrops> drops;
    int dropRow = 0; ///< marked while a text is dragged over it

    QString typed; ///< to find a row that begins so
    QElapsedTimer sinceTyped;
    bool begins = false;      ///< a selection, where the current cell is set
    QModelIndex pressed;      ///< where a click began
    bool secondClick = false; ///< of a double-click
    bool quiet = false;       ///< rows are being exchanged: nobody may look at them yet

    /// Removes or exchanges rows, and tells afterwards where the user is now.
    void exchange(const std::function<void()>& change);
    /// Afterwards the same rows are marked and in view, by their keys.
    void keepPlace(const std::function<void()>& change);
    /// Widths and hidden columns as the columns say.
    void layOutColumns();
    /// Hides the rows below `row` whose node is closed and shows the others.
    void layOutOutline(int row);
};
