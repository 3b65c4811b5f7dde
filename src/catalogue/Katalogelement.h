#pragma once

#include "platform/print/PrintDocument.h"

#include <optional>

/// Columns of an area or a table, in twips; one of this width takes what the others leave.
inline constexpr double restliche_Breite = -1;
using Spalten = QList<PrintTable::Column>;

/// A part of a catalogue page: as its template defines it (a row of the table Frames) and, on a page, with
/// what the page holds for it. Lengths in twips.
struct Katalogelement {
    /// So far left of their place the page's pictures stand; templates reckon with it.
    static constexpr double Bildversatz = 400;

    enum class Art {
        Luft,    ///< shows nothing and takes a little room
        Bereich, ///< an area, perhaps with columns, for the elements that are named after it
        Text,
        Tabelle, ///< a band of the table that runs down the page
        Bild
    };

    /// What of the page it shows, which its Name tells. The first four make the head of the page.
    enum class Inhalt {
        Vorlage,         ///< only what the template itself holds: logo, lines, head of the table
        Stelle,          ///< its place in the price list, "01.2.3"
        Titel,           ///< its title
        Logo,            ///< a picture of its own
        Abbildung,       ///< its pictures, each with its name below
        Bloecke,         ///< its texts of that Name, also those of its articles
        Typbeschreibung, ///< opens its articles: one row for each description
        Produkt          ///< an article's type, number and price
    };

    QString Name = {};
    Art art = Art::Luft;
    Inhalt inhalt = Inhalt::Vorlage;
    double frame = 0; ///< elements of one number belong together
    double Indentleft = 0, Indenttop = 0, Width = 0;
    double Height = 0; ///< of a picture: 0 where its shape decides
    Qt::Alignment Align = Qt::AlignLeft;
    QString Datasource = {}; ///< file name of a text or picture
    QString Datamember = {}; ///< a text that stands in the template: "Leistung|Leist.-Nr.|EUR/Stück"
    Spalten Dataformat = {};
    QString Font = {}; ///< "Arial,16,B"
    QRgb ForeColor = 0xFF000000, BorderColor = 0xFF000000;
    std::optional<QRgb> BackColor = {};

    // On a page
    QString Memo = {};       ///< attribute text; a Null one leaves it to the file
    QStringList Zellen = {}; ///< of an article: type, number, price

    // How it behaves where the paper ends
    enum class Kopf { Kein, Blatt, Tabelle, Gruppe } kopf = Kopf::Kein; ///< comes again on further sheets
    bool mit_naechstem = false;                                         ///< not the last one on a sheet

    bool neben_Bild = false; ///< a text to the right of the page's pictures
};
