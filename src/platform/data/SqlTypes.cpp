#include "platform/data/SqlTypes.h"

#include "platform/data/SqlCompiler.h"
#include "platform/text/Dates.h"
#include "platform/text/Numbers.h"

#include <cmath>

namespace {

struct TypeName {
    QLatin1StringView name;
    FieldType type;
};

constexpr TypeName typeNames[] = {
    {QLatin1StringView("counter"), FieldType::Integer},
    {QLatin1StringView("long"), FieldType::Integer},
    {QLatin1StringView("int"), FieldType::Integer},
    {QLatin1StringView("integer"), FieldType::Integer},
    {QLatin1StringView("smallint"), FieldType::Integer},
    {QLatin1StringView("real"), FieldType::Single},
    {QLatin1StringView("single"), FieldType::Single},
    {QLatin1StringView("float"), FieldType::Double},
    {QLatin1StringView("double"), FieldType::Double},
    {QLatin1StringView("currency"), FieldType::Money},
    {QLatin1StringView("money"), FieldType::Money},
    {QLatin1StringView("decimal"), FieldType::Decimal},
    {QLatin1StringView("numeric"), FieldType::Decimal},
    {QLatin1StringView("datetime"), FieldType::Date},
    {QLatin1StringView("guid"), FieldType::Guid},
    {QLatin1StringView("uniqueidentifier"), FieldType::Guid},
    {QLatin1StringView("memo"), FieldType::LongText},
    {QLatin1StringView("text"), FieldType::Text},
    {QLatin1StringView("varchar"), FieldType::Text},
    {QLatin1StringView("char"), FieldType::Text},
    {QLatin1StringView("nvarchar"), FieldType::Text},
    {QLatin1StringView("ntext"), FieldType::LongText},
};

constexpr struct {
    FieldType type;
    const char* name;
} declarations[] = {
    {FieldType::Integer, "INTEGER"},   {FieldType::Single, "REAL"},   {FieldType::Double, "DOUBLE"},
    {FieldType::Money, "CURRENCY"},    {FieldType::Date, "DATETIME"}, {FieldType::Guid, "GUIDTEXT"},
    {FieldType::LongText, "LONGTEXT"}, {FieldType::Text, "TEXT"},
};

constexpr int longestText = 255;

Value toText(const Value& value) {
    return value.isText() ? value : Value(value.text());
}

std::optional<double> toNumber(const Value& value) {
    if (value.isNumber())
        return value.number();
    return value.isText() ? text::storedNumber(std::get<QString>(value.data())) : std::nullopt;
}

/// Cuts `count` digits from the beginning; -1 when there are fewer.
int takeDigits(QStringView& text, int count) {
    int number = 0;
    if (text.size() < count)
        return -1;
    for (int i = 0; i < count; ++i) {
        const int digit = text[i].unicode() - u'0';
        if (digit < 0 || digit > 9)
            return -1;
        number = number * 10 + digit;
    }
    text = text.mid(count);
    return number;
}

std::optional<QDateTime> dateTime(int year, int month, int day, QStringView time) {
    const QDate date(year, month, day);
    QTime clock(0, 0);
    if (!time.isEmpty()) {
        time = time.mid(1);
        const int hour = takeDigits(time, 2);
        time = time.mid(1);
        const int minute = takeDigits(time, 2);
        time = time.mid(1);
        clock = QTime(hour, minute, time.isEmpty() ? 0 : takeDigits(time, 2));
    }
    if (!date.isValid() || !clock.isValid())
        return {};
    return text::dateTime(date, clock);
}

} // namespace

std::optional<Field> sql::typeNamed(QStringView name, const QList<int>& sizes) {
    for (const TypeName& known : typeNames) {
        if (name.compare(known.name, Qt::CaseInsensitive) != 0)
            continue;
        Field field{.type = known.type};
        if (field.type == FieldType::Text) {
            field.size = sizes.value(0, longestText);
            // SQL Server's TEXT has no length
            if (sizes.isEmpty() && name.compare(u"text", Qt::CaseInsensitive) == 0)
                field = {.type = FieldType::LongText};
        } else if (field.type == FieldType::Decimal) {
            // What has decimals is a floating-point number in the embedded database
            field.type = sizes.value(1, 0) == 0 ? FieldType::Money : FieldType::Double;
        }
        return field;
    }
    return {};
}

QByteArray sql::declaration(const Field& type) {
    for (const auto& known : declarations) {
        if (known.type != type.type)
            continue;
        QByteArray text = known.name;
        if (type.type == FieldType::Text && type.size > 0)
            text += "(" + QByteArray::number(type.size) + ")";
        return text;
    }
    Q_UNREACHABLE();
}

Field sql::typeDeclared(const QString& declaration) {
    const QString name = declaration.section(u'(', 0, 0);
    for (const auto& known : declarations)
        if (name.compare(QLatin1StringView(known.name), Qt::CaseInsensitive) == 0)
            return {.type = known.type, .size = declaration.section(u'(', 1).section(u')', 0, 0).toInt()};
    return {.type = FieldType::LongText};
}

std::optional<QDateTime> sql::dateIn(QStringView text) {
    text = text.trimmed();
    const auto part = [&](int from, int count) {
        QStringView digits = text.mid(from, count);
        return takeDigits(digits, count);
    };
    if (text.size() >= 10 && text[4] == u'-' && text[7] == u'-')
        return dateTime(part(0, 4), part(5, 2), part(8, 2), text.mid(10));
    if (text.size() >= 10 && text[2] == u'/' && text[5] == u'/')
        return dateTime(part(6, 4), part(0, 2), part(3, 2), text.mid(10));
    if (text.size() >= 8 && part(0, 8) >= 0)
        return dateTime(part(0, 4), part(4, 2), part(6, 2), text.mid(8));
    return text::toDate(text);
}

std::optional<Value> sql::converted(const Value& value, const Field& type) {
    if (value.isNull())
        return value;
    switch (type.type) {
    case FieldType::Text: {
        const Value text = toText(value);
        return type.size > 0 && std::get<QString>(text.data()).size() > type.size ? std::nullopt
                                                                                  : std::optional(text);
    }
    case FieldType::LongText:
    case FieldType::Guid:
        return toText(value);
    case FieldType::Date:
    case FieldType::DateStamp: {
        if (value.isDate())
            return value;
        const auto date = value.isText() ? dateIn(value.text()) : std::nullopt;
        return date ? std::optional(Value(*date)) : std::nullopt;
    }
    case FieldType::Integer: {
        const auto number = toNumber(value);
        if (!number || std::abs(*number) > 1e15)
            return {};
        const qint64 whole = text::toWhole(*number);
        return whole == qint32(whole) ? std::optional(Value(whole)) : std::nullopt;
    }
    case FieldType::Money:
    case FieldType::Decimal: {
        const auto number = toNumber(value);
        return number ? std::optional(Value(text::roundShown(*number, 4))) : std::nullopt;
    }
    case FieldType::Single:
    case FieldType::Double: {
        const auto number = toNumber(value);
        return number ? std::optional(Value(*number)) : std::nullopt;
    }
    }
    return {};
}

QString sql::refusal(const Value& value, const Field& type) {
    constexpr int shown = 50;
    QString text = value.text();
    if (text.size() > shown)
        text = text.first(shown) + "…";
    if (type.type == FieldType::Text)
        return QString("„%1“ ist länger als %2 Zeichen").arg(text).arg(type.size);
    if (type.isDate())
        return QString("„%1“ ist kein Datum").arg(text);
    return QString("„%1“ ist keine Zahl, die hier stehen kann").arg(text);
}

QString toStoredDate(const QDateTime& date) {
    int year = 0, month = 0, day = 0;
    date.date().getDate(&year, &month, &day);
    const QTime time = date.time();
    QString text = "0000-00-00 00:00:00";
    const auto write = [&text](qsizetype end, int number) {
        for (qsizetype at = end - 1; number > 0; number /= 10)
            text[at--] = QChar(u'0' + number % 10);
    };
    write(4, year);
    write(7, month);
    write(10, day);
    write(13, time.hour());
    write(16, time.minute());
    write(19, time.second());
    return text;
}

QDateTime fromStoredDate(QStringView text) {
    return sql::dateIn(text).value_or(QDateTime());
}
