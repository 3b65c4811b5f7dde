#pragma once

#include "platform/data/Field.h"
#include "platform/text/Value.h"

#include <QList>

#include <optional>

/// The types of columns: as statements name them, as the database file keeps them, and how a value becomes
/// one.
namespace sql {

/// "TEXT (50)" and "VARCHAR (50)", "LONG" and "INT", ...: a Field without name; empty for an unknown one.
std::optional<Field> typeNamed(QStringView name, const QList<int>& sizes = {});

/// The type as it is declared in the file. SQLite derives from it how it compares and keeps the values, so
/// that a text "007" stays one; typeDeclared() reads it back.
QByteArray declaration(const Field& type);
Field typeDeclared(const QString& declaration);

/// The collation of all texts: without regard to case, umlauts included.
inline constexpr char collation[] = "anycase";

/// The value as a column of this type holds it; empty when it cannot: no number, no date, too long.
std::optional<Value> converted(const Value& value, const Field& type);
/// Why it cannot, for the user.
QString refusal(const Value& value, const Field& type);

/// Dates in all forms that statements know: "2024-03-07 14:05:09", "20240307 14:05:09", "03/07/2024" (month
/// first) and "07.03.2024".
std::optional<QDateTime> dateIn(QStringView text);

} // namespace sql
