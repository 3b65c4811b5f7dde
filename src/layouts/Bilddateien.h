#pragma once

#include <QCache>
#include <QImage>

/// Picture files for printed pages, which show the same ones again and again. What cannot be read is reported
/// once while the program runs, and left out.
class Bilddateien {
public:
    /// `art` begins the report: "Logo: ".
    QImage laden(const QString& pfad, const QString& art = "Datei: ");
    void vergessen(const QString& pfad); ///< after the file was replaced

private:
    QCache<QString, QImage> Bilder_{128 << 10}; // KiB
    static inline QStringList gemeldet_;
};
