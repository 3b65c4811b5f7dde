#pragma once

#include <QString>

/// Type codes of table columns and of results. Printing and editing decide by them, so a column computed in a
/// SELECT has one too: `0 as Pos` is Integer, `CDBL(x)` is Double, `''` is Text.
enum class FieldType {
    Integer = 3,
    Single = 4,
    Double = 5,
    Money = 6, ///< four exact decimals
    Date = 7,
    Guid = 72,
    Decimal = 131,   ///< SQL Server's numeric(18,0)
    DateStamp = 135, ///< SQL Server's date with time
    LongText = 201,
    Text = 202,
};

struct Field {
    QString name{}; ///< as the statement writes it
    FieldType type = FieldType::Text;
    int size = 0;      ///< longest text in characters; 0: no limit
    int precision = 0; ///< digits of a Decimal, and those of them behind the point
    int scale = 0;

    bool isText() const {
        return type == FieldType::Text || type == FieldType::LongText || type == FieldType::Guid;
    }
    bool isDate() const { return type == FieldType::Date || type == FieldType::DateStamp; }
    bool isNumber() const { return !isText() && !isDate(); }
};
