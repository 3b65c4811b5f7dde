#pragma once

#include "documents/Position.h"

#include <optional>

/// Order files in the UGL format, by which wholesalers and trade programs exchange positions. The functions
/// ask for the file and show what goes wrong:
///
///     Export_UGL({.art = UGL_Kopf::Angebot, .Nummer = 123, .Suchname = "Lindt"}, positionen);
///     if (const auto neue = Import_UGL())
///         for (const Position& position : *neue) ...
struct UGL_Kopf {
    enum Art { Angebot, Auftrag, Bestellung };
    /// Where a supplier delivers.
    struct Lieferanschrift {
        QString Anschrift1, Anschrift2, Anschrift3, Strasse, PLZ, Ort;
    };

    Art art = Angebot;
    qint64 Nummer = 0;
    QString Suchname;
    std::optional<Lieferanschrift> Anschrift = {}; ///< of an order to a supplier
    int Lieferant = 0;                             ///< his number, for the name of the file
};

/// Titles and optional positions are left out. In an order to a supplier Nummer is the supplier's, Liste his
/// price for one. False when there is no file then.
bool Export_UGL(const UGL_Kopf& kopf, const QList<Position>& positionen);

/// The positions of a file that the user chooses; empty when there are none. They have the number, text,
/// quantity, unit and prices of the file: what else an article has, the article master knows. Tells whose
/// amount cannot be kept because the price of one is rounded.
std::optional<QList<Position>> Import_UGL();

// The same without questions; what fails is an Error.
void UGL_schreiben(const QString& datei, const UGL_Kopf& kopf, const QList<Position>& positionen);
struct UGL_Inhalt {
    QList<Position> Positionen;
    QStringList Abweichungen; ///< one line for each position whose amount changes
};
UGL_Inhalt UGL_lesen(const QString& datei);
