#pragma once

#include "planning/Planung.h"
#include "platform/grid/Grid.h"

/// Rows of a bill of materials as an outline in a grid. What the user types is stored at once; when that
/// fails, the grid shows again what is stored.
class Planungsansicht : public QObject, protected GridSource {
    Q_OBJECT
public:
    Planungsansicht(Grid* grid, Planung& planung) : grid_(grid), planung_(planung) {}
    ~Planungsansicht() override;

    /// As the planning is now. What was closed stays closed, and the current row stays, unless the user goes
    /// to what has come.
    void auffrischen(bool zu_neuen = false);
    /// Changes the planning and shows the result. An error is passed on after what is stored was read again.
    void ausfuehren(const std::function<void()>& aenderung, bool zu_neuen = false);

Q_SIGNALS:
    void geaendert(); ///< the planning

protected:
    /// The first time. They count from 1; the user begins in `erste`, also in what comes later.
    void Spalten_setzen(const QList<GridColumn>& spalten, int erste);
    virtual QList<int> Zeilen() const = 0; ///< which rows are shown
    /// The planning's row in a row of the grid; -1 beside them.
    int Zeile(int row) const { return row > 0 ? zeilen_.value(row - 1, -1) : -1; }

    int rowCount() const override { return int(zeilen_.size()); }
    Look look(int row, int column) const override;

    Grid* const grid_;
    Planung& planung_;
    Stueckliste liste_; ///< as it is shown

private:
    QList<int> zeilen_;
    int erste_Spalte_ = 0;
};

GridColumn Textspalte(const char* key, const char* titel, double breite, bool fuellt = false);
GridColumn Mengenspalte(const char* key, const char* titel, double breite = 1000);
GridColumn Preisspalte(const char* key, const char* titel, double breite);
