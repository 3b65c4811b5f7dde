#pragma once

#include "platform/grid/GridHeading.h"
#include "platform/grid/GridModel.h"

/// The user's edits, one at a time: beforeEdit, the cell editor, validate, the new text, afterEdit.
class GridEditing : public QObject {
    Q_OBJECT
public:
    GridEditing(Grid& grid, GridModel& model, const GridHeading& heading)
        : grid_(grid), model_(model), heading_(heading) {}

    QList<GridListener*> listeners;

    bool isOpen() const { return editor_ != nullptr; }
    /// `typed` replaces the cell's text, as when the user just types.
    void open(int row, int column, const std::optional<QString>& typed = {});
    /// False when the edit was refused; the old text is back then. True also when no editor was open.
    bool finish();
    void giveUp();
    /// Gives up when the cell has been removed.
    void giveUpLost();
    /// Puts the editor back on its cell after scrolling or resizing.
    void place();
    /// Makes the next editable cell current: 1 forward, -1 back, a row's length down. False when there is
    /// none.
    bool moveOn(int step);

    /// The user had nowhere to go on to from his last entry, or his row is gone and none follows: what he
    /// types next is not meant for what stands in the current cell, until he moves, clicks or opens it, or
    /// another list is there.
    bool atEnd = false;

protected:
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    int row() const { return cell_.row() + 1; }
    int column() const { return cell_.column(); }
    QWidget* makeEditor(const std::optional<QString>& typed, bool secret);
    QString typedText() const;
    bool wasTouched() const;
    void close();
    /// As the user does: finishes and goes on, see moveOn().
    void leave(int step);
    /// `goOn` is false when there is nowhere to go. A listener that went elsewhere has gone to see, not to
    /// type.
    void finishAnd(const std::function<bool()>& goOn);
    /// Asks the listeners in turn; an error refuses.
    void ask(void (GridListener::*question)(GridEdit&), GridEdit& edit);
    bool store(const GridEdit& edit);

    Grid& grid_;
    GridModel& model_;
    const GridHeading& heading_;
    QPointer<QWidget> editor_;
    QPersistentModelIndex cell_; ///< rows may be added above it meanwhile
};
