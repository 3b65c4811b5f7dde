#pragma once

#include <QMap>
#include <QString>

#include <optional>

/// The logo of letterhead and price list. Lengths in twips.
struct Firmenlogo {
    QString Datei;          ///< full path
    double Verhaeltnis = 0; ///< width divided by height; 0: there is no such picture
    int Abstand_oben = 0;   ///< on the price list's pages
    int Hoehe = 0;
    int Platzbreite = 0; ///< which another picture takes over

    int Breite() const;
    bool operator==(const Firmenlogo&) const = default;
};

/// What identifies the business on its own documents.
///
///     const Firmendaten bisher = Laden_Firmendaten();
///     Firmendaten daten = bisher;
///     daten.Felder["ort"] = "Bremen";
///     speichern_Firmendaten(daten, bisher);
struct Firmendaten {
    QMap<QString, QString> Felder; ///< address and numbers, by column of the table "Firmendaten"
    QString Absender;              ///< line above the recipient's address
    bool Absender_gesperrt = false;
    std::optional<Firmenlogo> Logo; ///< when somebody asked for it

    bool operator==(const Firmendaten&) const = default;
};
Firmendaten Laden_Firmendaten();
/// Writes what differs, all or nothing. A new logo is copied beside the price list's other pictures first.
void speichern_Firmendaten(const Firmendaten& daten, const Firmendaten& bisher);

/// The stored logo, after a message when its file is missing. An Error when the price list's page template
/// has no place for one.
Firmenlogo Laden_Firmenlogo();
/// Shows another picture in its place; false after a message when it is no JPEG.
bool Logo_ersetzen(Firmenlogo& logo, const QString& datei);
