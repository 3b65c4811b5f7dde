#pragma once

#include <QDateTime>
#include <QString>

#include <variant>

/// One value as the database, the grids and the helpers for SQL text know it: Null, a whole number, a number,
/// a date with time, or a text.
///
///     Value menge = positionen["Menge"];
///     menge.isNull()          also true for a field that was never set
///     menge.text()            "12,5"; "" for Null; dates as "24.12.2026"
///     menge.number()          12.5; an Error for Null, and for texts that are none to text::storedNumber()
///     menge.numberOr(0)       never fails
class Value {
public:
    Value() = default;
    Value(int number) : data_(qint64(number)) {}
    Value(qint64 number) : data_(number) {}
    Value(double number) : data_(number) {}
    Value(const QString& text) : data_(text) {}
    Value(QString&& text) : data_(std::move(text)) {}
    Value(const char* utf8) : data_(QString::fromUtf8(utf8)) {}
    Value(const QDateTime& date) : data_(date) {}
    Value(bool) = delete; // the database keeps 0 and 1: say which

    bool isNull() const { return data_.index() == 0; }
    bool isNumber() const { return data_.index() == 1 || data_.index() == 2; }
    bool isDate() const { return data_.index() == 3; }
    bool isText() const { return data_.index() == 4; }
    /// Null or a text without characters.
    bool isEmpty() const;

    QString text() const;
    double number() const;
    double numberOr(double otherwise) const;
    qint64 whole() const; ///< halves to even
    qint64 wholeOr(qint64 otherwise) const;
    QDateTime date() const; ///< an Error unless it is a date or the text of one
    QDateTime dateOr(const QDateTime& otherwise) const;

    /// The value as it is held, for code that stores or converts it.
    using Data = std::variant<std::monostate, qint64, double, QDateTime, QString>;
    const Data& data() const { return data_; }

    /// Same kind and same content; texts exactly.
    bool operator==(const Value& other) const = default;

private:
    Data data_;
};
