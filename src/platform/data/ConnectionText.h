#pragma once

#include <QMap>
#include <QString>

/// The parts of a connection string such as "Provider=SQLOLEDB.1;Data Source=BUERO;Password='a;b'". Names in
/// any letter case; a value with ";" stands in "..", '..' or {..}, where the closing sign is written twice to
/// mean itself.
class ConnectionText {
public:
    explicit ConnectionText(const QString& text);
    QString operator[](const QString& name) const { return parts_.value(name.toLower()); }

    /// The value as it must stand after "=".
    static QString quoted(const QString& value);

private:
    QMap<QString, QString> parts_;
};
