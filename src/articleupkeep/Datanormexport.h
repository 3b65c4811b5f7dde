#pragma once

#include <QDateTime>
#include <QString>

/// Writes the office's own services as a price file that other programs read. Discontinued ones stay out.
///
///     Datanormexport{.Stand = text::today(), .Waehrung = "EUR"}.schreiben("C:\\Datanorm.001");
struct Datanormexport {
    bool Leistungen = true, Sonderleistungen = false;
    bool Version5 = true; ///< else version 4
    QDateTime Stand;
    QString Waehrung; ///< three letters
    QString Bezeichnung = {}, Copyright = {}, Ersteller = {};

    /// Replaces the file whole or not at all.
    void schreiben(const QString& datei) const;
};
