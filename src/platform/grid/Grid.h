#pragma once

#include "platform/forms/Keys.h"
#include "platform/forms/TextDrops.h"
#include "platform/text/Numbers.h"
#include "platform/text/Value.h"

#include <QTableView>

#include <memory>

class DataError;
class Recordset;

/// One column of a grid. Columns have a key each; code names them by key or number.
struct GridColumn {
    QString key = {};
    QString title = {};
    QString format = {}; ///< pattern for text::format; one without places ("", "@") shows the text unchanged
    double width = 1000; ///< twips
    Qt::Alignment alignment = Qt::AlignLeft;
    bool hidden = false;
    bool editable = false;
    bool wraps = false;  ///< several lines in a cell
    bool fills = false;  ///< shares the room that is left or, down to three quarters of its width, missing
    int typingLimit = 0; ///< longest text that can be typed; 0: no limit, or that of the bound field
    Range range = {};    ///< numbers that can be typed, times the factor
    /// Stored value and shown text; the cell keeps the first. An editable cell offers them as a list.
    QList<std::pair<QString, QString>> choices = {};
    /// For bound fields: 100 shows and takes amounts for the whole hundredths that are stored, 0.01
    /// percentages for stored fractions.
    double factor = 1;
    QString tip = {}; ///< where the mouse rests on the title
};

/// An edit on its way into a cell; listeners may refuse it or change the text.
struct GridEdit {
    int row;
    int column;
    QString text; ///< in beforeEdit the cell's, in validate what was typed
    bool refused = false;
    bool secret = false; ///< set in beforeEdit: the editor starts empty and shows dots for what is typed
    void refuse() { refused = true; }
};

/// Takes part in the user's edits. Listeners are asked in the order in which they were added, until one
/// refuses; code that sets cells raises none of this. An error thrown here is shown and refuses the edit.
class GridListener {
public:
    virtual ~GridListener() = default;
    virtual void beforeEdit(GridEdit&) {}
    virtual void validate(GridEdit&) {}
    virtual void afterEdit(int /*row*/, int /*column*/) {}
    /// The database refused the edit of a bound cell. True when the listener told the user itself.
    virtual bool notStored(const GridEdit&, const DataError&) { return false; }
};

/// Rows that the program holds itself: the grid asks for each cell that it shows and hands over what the user
/// types. Rows count from 1, columns as in the grid.
class GridSource {
public:
    virtual ~GridSource() = default;
    virtual int rowCount() const = 0;
    virtual Value value(int row, int column) const = 0;
    /// An Error refuses the text, with a message.
    virtual void take(int row, int column, const QString& text) = 0;
    virtual bool isEditable(int row, int column) const = 0;

    struct Look {
        QRgb text = 0; ///< 0: the usual colour
        bool italic = false;
        bool spills = false; ///< the row's texts run over the empty cells to their right
    };
    virtual Look look(int row, int column) const = 0;
};

/// The one table control: made for 100,000 rows, filled cell by cell or bound to a recordset.
///
///     grid->setColumns({{.key = "NR", .title = "Nummer"},
///                       {.key = "VK", .title = "Preis", .format = "#,##0.00"}});
///     int row = grid->addRow({"PU-100", "1234,5"});
///     grid->text(row, "vk");      "1234,5"     what is stored; all arithmetic reads this
///     grid->shown(row, "vk");     "1.234,50"   what the user sees
///
/// Rows count from 1; row 0 is the heading and can be the current row: its texts are the titles, and it takes
/// colours like any other. Columns count from 0. A key nobody knows is column -1: reading there gives "",
/// writing does nothing; the same holds for rows that do not exist.
///
/// A double-click or Enter takes a row where nothing can be edited:
///
///     on(grid, &Grid::taken, this, [this](int row) { oeffnen(grid->text(row, "ID")); });
///
/// The user edits by typing, pasting, F2 or a double-click. Enter takes the text and goes down to the next
/// cell of the column, Tab goes on to the next one of the list; Up and Down, in cells of one line, take it
/// and then do what they do in the list, and so does Right behind what is typed anew. Esc gives up. Where a
/// row's fields are typed one after the other, cellDone() leads through them.
///
/// Behind the last cell nothing that is typed next can replace what was typed there, nor what has come to the
/// place of a removed row: the user moves, clicks or presses F2 first.
class Grid : public QTableView, public Entry {
    Q_OBJECT
public:
    explicit Grid(QWidget* parent = nullptr);
    ~Grid() override;

    // Columns
    void setColumns(const QList<GridColumn>& columns); ///< empties the grid
    const QList<GridColumn>& columns() const;          ///< with the widths that the user gave them
    void changeColumn(int column, const GridColumn& settings);
    int column(QAnyStringView key) const;
    int columnCount() const;
    void fitColumns(); ///< widths by their contents
    /// The first columns that stay when the rest scrolls.
    void setFixedColumns(int count);
    int fixedColumns() const;

    // Rows
    int rowCount() const; ///< without the heading
    void setRowCount(int count);
    int addRow(const QStringList& cells = {}, int before = 0); ///< 0: at the end; returns its number
    void removeRow(int row);
    void clearRows();
    /// In grey where there are no rows: how they come here. One that `stays` is also shown below the last
    /// row.
    void setHint(const QString& text, bool stays = false);
    /// Twips; row 0 is the heading, -1 all others.
    void setRowHeight(int row, double height);
    double rowHeight(int row) const;

    // Cells, by column number or key
    QString text(int row, int column) const;
    QString text(int row, QAnyStringView key) const { return text(row, column(key)); }
    void setText(int row, int column, const QString& text);
    void setText(int row, QAnyStringView key, const QString& text) { setText(row, column(key), text); }
    QString shown(int row, int column) const;
    QString shown(int row, QAnyStringView key) const { return shown(row, column(key)); }

    // Looks and rights. Row -1 or column -1 means all of them, without the heading; what was set last holds.
    // A colour of 0 returns to the usual one.
    void setBackColor(int row, int column, QRgb color);
    QRgb backColor(int row, int column) const; ///< of an editable cell inputColor, unless it was given one
    void setTextColor(int row, int column, QRgb color);
    QRgb textColor(int row, int column) const;
    void setBold(int row, int column, bool bold);
    void setItalic(int row, int column, bool italic);
    /// A box before the cell's text, which the user ticks.
    void setTick(int row, int column, bool ticked);
    bool isTicked(int row, int column) const;

    enum class Right { AsColumn, Editable, Locked };
    void setRight(int row, int column, Right right);
    bool isEditable(int row, int column) const;
    /// What rights look like in a grid that can be edited at all.
    static constexpr QRgb inputColor = qRgb(255, 255, 192), lockedColor = qRgb(224, 224, 224);
    QRgb selectionColor() const;

    // Outline: a row belongs to the nearest row above it that has a lower level.
    void setLevel(int row, int level);
    int level(int row) const;
    void setRowOpen(int row, bool open);
    bool isRowOpen(int row) const;
    /// A number of the program's own for each row.
    void setRowValue(int row, int value);
    int rowValue(int row) const;

    // Where the user is
    int currentRow() const; ///< 0: the heading or none
    int currentColumn() const;
    void setCurrent(int row, int column = -1); ///< scrolls there and raises currentMoved, as the user does
    /// To the current row's next cell that can be changed. False when there is none: behind an entry, what is
    /// typed next is refused then.
    bool moveAlong();
    /// Rows: any set of rows, as in a list box. In lists of whole rows, typing selects the next one whose
    /// text in the current column begins so, or none.
    enum class Selecting { Cells, Row, Rows };
    void setSelecting(Selecting mode);
    Selecting selecting() const;
    QList<int> selectedRows() const; ///< ascending
    void setSelectedRows(const QList<int>& rows);
    /// The whole current row is marked, and not one cell, while `marks` says that what is typed next goes
    /// elsewhere.
    void setMarksRow(const std::function<bool()>& marks);
    bool marksRow() const;
    int rowAt(const QPoint& position) const; ///< 0 the heading, -1 below the last row
    int columnAt(const QPoint& position) const;
    /// Lets the user drag the selected rows away as text. A press on one of them keeps them all selected
    /// until the button is released.
    void setDragText(std::function<DraggedText()> text);
    /// Lets the user drop texts. `takes` is asked while he drags, with the row below the pointer, or -1 for
    /// the free space; dropped() comes once he lets go of a text that it takes.
    void setDrops(std::function<bool(int row, const DraggedText& text)> takes);
    void copySelection() const; ///< as Ctrl+C: the shown texts, for any table program

    // Editing
    void addListener(GridListener* listener); ///< must outlive the grid or be removed
    void removeListener(GridListener* listener);
    void setDoubleClickEdits(bool edits); ///< off where cellDoubleClicked opens something; on at first
    void setEnterEdits(bool edits);       ///< on where Enter corrects a cell, and passes none; off at first
    void edit(int row, int column);
    bool isEditing() const;
    /// A command has ended the entry in the current cell, or was meant for that, and the user has not moved
    /// or clicked since: what he types next is meant for where he was typing.
    bool goesOn() const;
    void setGoesOn();   ///< after a command that had no entry to end
    void doubtTyping(); ///< until he moves or clicks: asks before what he types takes the place of a text
    /// Ends an open edit as Enter does; false when it was refused. Commands of the user have done it already,
    /// and so has a window that closes.
    bool finishEdit();
    bool settle() override;

    /// Shows the recordset's rows without copying them; columns take their texts from the fields named like
    /// their keys. A grid without columns gets one for each field. Cells and rows can still be changed in
    /// code, which the recordset does not notice. With `writes`, each changed cell is stored at once, and one
    /// that the database refuses returns to the old text. Bind again after a new filter or a reopening.
    void bind(std::shared_ptr<Recordset> records, bool writes = false);

    /// The column that tells bound rows apart. When they are bound again, those that the user has marked stay
    /// so wherever they stand now, and nothing is marked in place of one that is gone.
    void setKey(QAnyStringView column);

    /// Shows rows that the program holds; it must outlive the grid or be replaced. When some are added there
    /// or removed, addRow({}, row) and removeRow() tell the grid; after other changes call refresh().
    void setSource(GridSource* source);
    void refresh();

    // The base class asks these
    QModelIndex indexAt(const QPoint& position) const override;
    QRect visualRect(const QModelIndex& index) const override;
    void scrollTo(const QModelIndex& index, ScrollHint hint = EnsureVisible) override;

    /// No painting while it lives; for fills in code.
    class Filling {
    public:
        explicit Filling(Grid* grid);
        ~Filling();
        Filling(const Filling&) = delete;
        Filling& operator=(const Filling&) = delete;

    private:
        Grid* grid_;
        bool painted_;
    };

Q_SIGNALS:
    void currentMoved(int row, int column, int formerRow);
    void selectionMoved();
    void cellClicked(int row, int column);
    void cellDoubleClicked(int row, int column); ///< the second click of it raises no cellClicked
    /// Double-click or Enter, on a cell that can't be edited. Row 0: Enter, and no row is marked.
    void taken(int row, int column);
    /// Enter, or Tab after an entry, is about to leave a cell. The grid goes on to the next one, unless you
    /// go elsewhere or set `stays`.
    void cellDone(int row, int column, bool* stays, bool byTab);
    /// Right click or menu key; the row is selected by then.
    void menuWanted(int row, int column, const QPoint& screenPosition);
    void dropped(int row, const DraggedText& text); ///< see setDrops
    /// Never while a cell editor is open; accept it to keep the grid from acting.
    void keyPressed(QKeyEvent* event);
    void reached(); ///< the grid got the focus

protected:
    bool viewportEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void scrollContentsBy(int x, int y) override;
    void updateGeometries() override;
    QRegion visualRegionForSelection(const QItemSelection& selection) const override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void startDrag(Qt::DropActions actions) override;
    int sizeHintForColumn(int column) const override;
    void keyboardSearch(const QString& text) override;
    QItemSelectionModel::SelectionFlags selectionCommand(const QModelIndex& index,
                                                         const QEvent* event) const override;
    void keyPressEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    bool focusNextPrevChild(bool next) override;
    void currentChanged(const QModelIndex& current, const QModelIndex& previous) override;
    void selectionChanged(const QItemSelection& selected, const QItemSelection& deselected) override;

private:
    void markFrom(const QModelIndex& index);

    struct State;
    std::unique_ptr<State> state_;
};
