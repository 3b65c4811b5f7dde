#pragma once

#include "platform/forms/Twips.h"

#include <QList>
#include <QString>

/// Texts, pictures, the box for the company's logo, and the line below which documents begin. All lengths in
/// twips from the paper's corner.
struct Zeile_Typ {
    double Left = 0, Top = 0, Height = 0, Width = 0;
    QString Text; ///< RTF; as high as it needs, whatever Height says
    bool operator==(const Zeile_Typ&) const = default;
};
struct Bild_Typ {
    double Left = 0, Top = 0, Height = 0, Width = 0;
    QString Pfad;
    bool operator==(const Bild_Typ&) const = default;
};
struct Logo_Typ {
    double Left = 0, Top = 0, Height = 0, Width = 0;
    bool operator==(const Logo_Typ&) const = default;
};
struct Linie_Typ {
    double X1 = 0, Y1 = 0, X2 = 0, Y2 = 0;
    bool operator==(const Linie_Typ&) const = default;
};

/// A letterhead, kept in a file ".flt": a line for each item, with four numbers of five characters.
///
///     Briefpapier papier = datei_laden("C:\\Druckvorlagen\\Briefpapier.flt");
///     papier.Grenzlinie.Y1 = papier.Grenzlinie.Y2 = 2000;
///     datei_speichern(papier, "C:\\Druckvorlagen\\Briefpapier.flt");
struct Briefpapier {
    QList<Zeile_Typ> Zeilen;
    QList<Bild_Typ> Bilder;
    QList<Logo_Typ> Logos; ///< only the first is printed
    Linie_Typ Grenzlinie;
    bool operator==(const Briefpapier&) const = default;
};

/// All of it or an Error. Pictures whose files are missing at the moment are named in a message.
Briefpapier datei_laden(const QString& datei);
/// Replaces the file safely; what holds no text or picture is left out.
void datei_speichern(const Briefpapier& papier, const QString& datei);
