#pragma once

#include "platform/data/Connection.h"

#include <QString>

#include <vector>

/// A word, sign or literal of a statement.
struct SqlToken {
    enum Kind : quint8 {
        End,
        Name,
        Quoted, ///< a name in [brackets]: never a keyword
        Sign,
        Whole, ///< the literals follow
        Number,
        Text,
        Date
    };
    Kind kind;
    int place;        ///< where it begins in the statement
    QStringView text; ///< without brackets and quotes; doubled quotes inside stay doubled
    QChar quote{};    ///< that closes a text

    bool isLiteral() const { return kind >= Whole; }
    /// Whether it is this keyword or sign; keywords are asked for in capitals.
    bool is(QLatin1StringView word) const {
        return (kind == Name || kind == Sign) && text.size() == word.size()
               && text.compare(word, Qt::CaseInsensitive) == 0;
    }
};

/// A statement cut into tokens. "--" is two minus signs, but begins a comment on SQL Server, where a name may
/// stand in double quotes, and dates in none but those of texts.
class SqlTokens {
public:
    explicit SqlTokens(const QString& sql, Dialect dialect = Dialect::Embedded);

    const std::vector<SqlToken>& all() const { return tokens_; } ///< the last one is an End
    const std::vector<SqlToken>& literals() const { return literals_; }
    /// The statement without the literals' values: what is equal here needs compiling only once.
    const QString& shape() const { return shape_; }

    /// Throws a DataError that shows the place.
    [[noreturn]] void fail(const QString& reason, int place) const;
    [[noreturn]] void fail(int number, const QString& reason, int place) const;

private:
    void cut(bool server);
    QString sql_, shape_;
    std::vector<SqlToken> tokens_, literals_;
};
