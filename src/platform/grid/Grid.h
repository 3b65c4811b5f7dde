#pragma once

#include <QTableView>

#include <memory>

class Recordset;

/// One column of a grid. Columns have a key each; code names them by key or number.
struct GridColumn {
    QString key;
    QString title;
    QString format = {}; ///< pattern for text::format; "" shows the text unchanged
    double width = 1000; ///< twips
    Qt::Alignment alignment = Qt::AlignLeft;
    bool hidden = false;
    bool editable = false;
    bool wraps = false;  ///< several lines in a cell
    int typingLimit = 0; ///< longest text that can be typed; 0: no limit
    /// Stored value and shown text; the cell keeps the first. An editable cell offers them as a list.
    QList<std::pair<QString, QString>> choices = {};
};

/// An edit on its way into a cell; listeners may refuse it or change the text.
struct GridEdit {
    int row;
    int column;
    QString text; ///< in beforeEdit the cell's, in validate what was typed
    bool refused = false;
    void refuse() { refused = true; }
};

/// Takes part in the user's edits. Listeners are asked in the order in which they were added; code that sets
/// cells raises none of this. An error thrown here is shown and refuses the edit.
class GridListener {
public:
    virtual ~GridListener() = default;
    virtual void beforeEdit(GridEdit&) {}
    virtual void validate(GridEdit&) {}
    virtual void afterEdit(int /*row*/, int /*column*/) {}
};

/// The one table control: made for 100,000 rows, filled cell by cell or bound to a recordset.
///
///     grid->setColumns({{.key = "NR", .title = "Nummer"}, {.key = "VK", .title = "Preis", .format =
///     "#,##0.00"}}); int row = grid->addRow({"PU-100", "1234,5"}); grid->text(row, "vk");      "1234,5" what
///     is stored; all arithmetic reads this grid->shown(row, "vk");     "1.234,50"     what the user sees
///
/// Rows count from 1; row 0 is the heading and can be the current row. Columns count from 0. A key nobody
/// knows is column -1: reading there gives "", writing does nothing.
class Grid : public QTableView {
    Q_OBJECT
public:
    explicit Grid(QWidget* parent = nullptr);
    ~Grid() override;

    // Columns
    void setColumns(const QList<GridColumn>& columns); ///< empties the grid
    const QList<GridColumn>& columns() const;
    void changeColumn(int column, const GridColumn& settings);
    int column(QAnyStringView key) const;
    int columnCount() const;
    void fitColumns(); ///< widths by their contents
    /// The first columns and rows that stay when the rest scrolls.
    void setFixedColumns(int count);

    // Rows
    int rowCount() const; ///< without the heading
    void setRowCount(int count);
    int addRow(const QStringList& cells = {}, int before = 0); ///< 0: at the end; returns its number
    void removeRow(int row);
    void clearRows();

    // Cells, by column number or key
    QString text(int row, int column) const;
    QString text(int row, QAnyStringView key) const { return text(row, column(key)); }
    void setText(int row, int column, const QString& text);
    void setText(int row, QAnyStringView key, const QString& text) { setText(row, column(key), text); }
    QString shown(int row, int column) const;
    QString shown(int row, QAnyStringView key) const { return shown(row, column(key)); }

    // Looks. Row -1 or column -1 means all of them; a colour of 0 returns to the usual one.
    void setBackColor(int row, int column, QRgb color);
    QRgb backColor(int row, int column) const; ///< as painted, rights included
    void setTextColor(int row, int column, QRgb color);
    QRgb textColor(int row, int column) const;
    void setBold(int row, int column, bool bold);
    void setItalic(int row, int column, bool italic);
    /// A title row's text runs over the empty cells to its right.
    void setSpills(int row, bool spills);

    // Rights. A cell is editable when its own right says so, else its row's, else its column's; colours
    // follow.
    enum class Right { AsColumn, Editable, Locked };
    void setRight(int row, int column, Right right); ///< column -1: the row's
    bool isEditable(int row, int column) const;

    // Outline: rows of level 0 stand alone, deeper ones belong to the row above them.
    void setLevel(int row, int level);
    int level(int row) const;
    void setRowOpen(int row, bool open);
    /// A number of the program's own for each row.
    void setRowValue(int row, int value);
    int rowValue(int row) const;

    // Where the user is
    int currentRow() const; ///< 0: the heading or none
    int currentColumn() const;
    void setCurrent(int row, int column = -1); ///< raises currentChanged, as the user does
    enum class Selecting { Cells, Row, Rows }; ///< Rows: any set of rows, as in a list box
    void setSelecting(Selecting mode);
    QList<int> selectedRows() const; ///< ascending
    void setSelectedRows(const QList<int>& rows);
    int rowAt(const QPoint& position) const; ///< 0 the heading, -1 below the last row
    int columnAt(const QPoint& position) const;

    // Editing
    void addListener(GridListener* listener); ///< must outlive the grid or be removed
    void removeListener(GridListener* listener);
    void edit(int row, int column);
    bool isEditing() const;
    /// Ends an open edit as Enter does; false when it was refused.
    bool finishEdit();

    /// Shows the recordset's rows; columns take their texts from the fields named like their keys. With
    /// `writes`, each edit is stored at once, and one that the database refuses returns to the old text.
    void bind(std::shared_ptr<Recordset> records, bool writes = false);

    /// No painting while it lives; for fills in code.
    class Filling {
    public:
        explicit Filling(Grid* grid);
        ~Filling();

    private:
        Grid* grid_;
    };

Q_SIGNALS:
    void currentMoved(int row, int column);
    void selectionMoved();
    void cellClicked(int row, int column);
    void cellDoubleClicked(int row, int column); ///< the second click of it raises no cellClicked
    /// Before the grid acts on it; set `refused` to keep the selection, e.g. to begin a drag.
    void cellPressed(int row, int column, Qt::MouseButton button, bool* refused);
    void columnResized(int column);
    /// Never while a cell editor is open; accept it to keep the grid from acting.
    void keyPressed(QKeyEvent* event);

private:
    friend class GridModel;
    struct State;
    std::unique_ptr<State> state_;
};
