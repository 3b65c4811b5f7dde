#include "platform/data/SqlFunctions.h"

#include <QStringList>

#include <algorithm>
#include <cstring>

static constexpr SqlFunction functions[] = {
    // choices
    {"iif", "bvv", SqlFunction::OfValues, "CASE WHEN %1 THEN %2 ELSE %3 END"},
    {"isnull", "c", SqlFunction::Whole, "(%1 IS NULL)", true},
    {"isnull", "vv", SqlFunction::OfValues, "ifnull(%1,%2)"},
    {"coalesce", "vv", SqlFunction::OfValues, "ifnull(%1,%2)"},

    // conversions
    {"cdbl", "n", SqlFunction::Number, "%1", true},
    {"clng", "c", SqlFunction::Whole, "try_whole(%1)", true},
    {"str", "n", SqlFunction::Text, "number_text(%1)"},
    {"round", "nn", SqlFunction::Number, "round(%1,%2)"},

    // texts
    {"left", "tn", SqlFunction::Text, "substr(%1,1,%2)"},
    {"right", "tn", SqlFunction::Text, "substr(%1,-%2,%2)"},
    {"substring", "tnn", SqlFunction::Text, "substr(%1,%2,%3)"},
    {"len", "t", SqlFunction::Whole, "length(%1)"},
    {"replace", "ttt", SqlFunction::Text, "replace(%1,%2,%3)"},
    {"trim", "t", SqlFunction::Text, "trim(%1)", true}, // new ones know it
    {"ltrim", "t", SqlFunction::Text, "ltrim(%1)"},
    {"rtrim", "t", SqlFunction::Text, "rtrim(%1)"},
    {"ucase", "t", SqlFunction::Text, "upper_text(%1)", true},
    {"upper", "t", SqlFunction::Text, "upper_text(%1)"},
    {"chr", "n", SqlFunction::Text, "char(%1)", true},
    {"char", "n", SqlFunction::Text, "char(%1)"},

    // dates
    {"now", "", SqlFunction::Date, "now()", true},
    {"getdate", "", SqlFunction::Date, "now()"},
    {"year", "d", SqlFunction::Whole, "date_part('yyyy',%1)"},
    {"datepart", "id", SqlFunction::Whole, "date_part(%1,%2)"},
    {"datediff", "idd", SqlFunction::Whole, "date_part(%1,%2,%3)"},

    // over several rows
    {"count", "c", SqlFunction::Whole, "count(%1)"},
    {"sum", "n", SqlFunction::Sum, "sum(%1)"},
    {"avg", "n", SqlFunction::Sum, "avg(%1)"},
    {"min", "v", SqlFunction::OfValues, "min(%1)"},
    {"max", "v", SqlFunction::OfValues, "max(%1)"},
};

const SqlFunction* sqlFunction(QStringView name, size_t arguments) {
    for (const SqlFunction& function : functions)
        if (std::strlen(function.arguments) == arguments
            && name.compare(QLatin1StringView(function.name), Qt::CaseInsensitive) == 0)
            return &function;
    return nullptr;
}

bool isSum(const QString& function) {
    static const QStringList sums = {"count", "sum", "min", "max", "avg"};
    return sums.contains(function, Qt::CaseInsensitive);
}

bool sumsUp(const SqlExpression& expression) {
    return (expression.kind == SqlExpression::Function && isSum(expression.name))
           || std::any_of(expression.parts.begin(), expression.parts.end(), sumsUp);
}
