#pragma once

#include <QCache>
#include <QDateTime>
#include <QImage>

/// Picture files for printed pages, which show the same ones again and again; one that was replaced is read
/// anew. What cannot be read is reported once while the program runs, and left out.
class Bilddateien {
public:
    /// `art` begins the report: "Logo: ".
    QImage laden(const QString& pfad, const QString& art = "Datei: ");

private:
    struct Gelesenes {
        QImage bild;
        QDateTime stand; ///< of the file
    };
    QCache<QString, Gelesenes> Bilder_{128 << 10}; // KiB
    static inline QStringList gemeldet_;
};
