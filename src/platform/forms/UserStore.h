#pragma once

#include <QString>

#include <optional>

/// Small texts that the program remembers for each user, by section and key in any letter case: window
/// places.
namespace userstore {

void write(const QString& section, const QString& key, const QString& text);
std::optional<QString> read(const QString& section, const QString& key);

} // namespace userstore
