#pragma once

#include "platform/data/Connection.h"

/// The rows of a query, read whole when it opens; nothing stays locked. It starts before the first row:
///
///     Recordset artikel(connection, "Select Matchcode, VK from Artikel");
///     while (artikel.next())
///         use(artikel["matchcode"].text(), artikel["VK"].number());
///
/// Fields are found by name in any letter case. Of a join's equal names the first answers to the bare name,
/// each to its name with table ("A.Artikel_id").
class Recordset {
public:
    enum Access {
        ReadOnly,
        Updatable, ///< set() and update() write through the key of the query's first table
    };

    Recordset();
    Recordset(Connection& connection, const QString& sql, Access access = ReadOnly);
    ~Recordset();
    Recordset(Recordset&&) noexcept;
    Recordset& operator=(Recordset&&) noexcept;

    void open(Connection& connection, const QString& sql, Access access = ReadOnly);
    void close();
    bool isOpen() const;

    const QList<Field>& fields() const;
    /// -1 when there is no such field.
    int fieldIndex(QAnyStringView name) const;

    // Walking. Rows count from 0, those that the filter hides excluded.
    int rowCount() const;
    bool next();
    int row() const;    ///< -1 before the first row
    bool goTo(int row); ///< false when there is no such row
    Value operator[](QAnyStringView name) const;
    Value operator[](int field) const;

    /// Any cell, without moving.
    Value value(int row, int field) const;
    /// All rows as text, each row closed by `rowEnd`.
    QString allText(QStringView fieldSeparator = u"\t", QStringView rowEnd = u"\r") const;

    /// Shows only the rows for which a condition like "V_id=5 and Parent_ID=0" holds; "" shows all. Moves
    /// before the first row. No window uses it today.
    void setFilter(const QString& condition);

    /// Changes the current row. A text may be what a user typed: "1.234,5" for a number, "24.12.2026" for a
    /// date, "" for Null. update() writes all changes at once; without it they are dropped when the row is
    /// left. A row that is gone, or a value that its column refuses, is a DataError and the old values
    /// return.
    void set(QAnyStringView name, const Value& value);
    void update();
    /// Reads a cell that can be changed again. It stays as it was when its row is gone.
    Value reread(int row, int field);

private:
    struct State;
    std::unique_ptr<State> state_;
};
