#pragma once

#include "platform/data/SqlTree.h"

/// A function of the program's SQL. To add one, add its line to the table in SqlFunctions.cpp; what SQLite
/// cannot say itself is registered in SqlEngine.cpp.
struct SqlFunction {
    enum Result {
        Whole,
        Number,
        Text,
        Date,
        OfValues, ///< the type that the "v" arguments share
        Sum,      ///< money stays money, all else becomes a number
    };
    const char* name;
    /// One letter for each: "t" text, "n" number, "d" date, "v" a value, "b" a condition, "c" anything, "i"
    /// an interval of dates such as 'd' or yy.
    const char* arguments;
    Result result;
    /// SQLite's words with "%1", "%2", ... for the arguments. "try_" functions give Null for values that they
    /// cannot convert; in statements that write, their strict brothers take their places.
    const char* sql;
    bool embeddedOnly = false; ///< unknown to SQL Server
};

/// nullptr when there is none with this number of arguments.
const SqlFunction* sqlFunction(QStringView name, size_t arguments);

/// Whether it is "count", "sum", ...: one value of many rows.
bool isSum(const QString& function);
bool sumsUp(const SqlExpression& expression); ///< there is one in it
