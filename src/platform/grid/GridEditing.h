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
    /// The same for a command: the user may go on from the cell afterwards.
    bool settle();
    void giveUp();
    /// Gives up when the cell has been removed.
    void giveUpLost();
    /// Puts the editor back on its cell after scrolling or resizing.
    void place();
    /// Makes the next editable cell current: 1 forward, -1 back, a row's length down. False when there is
    /// none.
    bool moveOn(int step);

    /// Goes on from the current cell as after an entry, see moveOn(). False when nothing follows.
    bool goOn(int step);
    void stay(); ///< nothing follows; in a row alone he may correct himself at once

    /// What the next key does in the current cell, until the user moves, clicks or opens it, or another list
    /// is there.
    enum class Next {
        Edits,   ///< a character takes the place of its text
        GoesOn,  ///< the same, but a command has ended the entry: Tab leads on as if it were still open
        TypesOn, ///< the same, but the cell was meant for a command: see Grid::goesOn()
        Asks,    ///< the same, once the user has said that it shall: see Grid::doubtTyping()
        Refused  ///< it is meant for no text that stands there: nothing follows the last entry, or the user's
                 ///< row is gone
    };
    Next next = Next::Edits;

protected:
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    int row() const { return cell_.row() + 1; }
    int column() const { return cell_.column(); }
    QWidget* makeEditor(const std::optional<QString>& typed, bool secret);
    QString typedText() const;
    bool wasTouched() const;
    void close();
    void leave(int step); ///< finishes and goes on
    bool finishHere();    ///< the user goes on from there
    /// Asks the listeners in turn; an error refuses.
    void ask(void (GridListener::*question)(GridEdit&), GridEdit& edit);
    bool store(const GridEdit& edit);

    Grid& grid_;
    GridModel& model_;
    const GridHeading& heading_;
    QPointer<QWidget> editor_;
    bool typesOver_ = false;     ///< until he goes back in the text to correct it: Right leads on
    bool asks_ = false;          ///< before the old text goes
    QPersistentModelIndex cell_; ///< rows may be added above it meanwhile
};
