#pragma once

#include <QStringList>

#include <optional>

/// What the user wants exported, as it was typed.
struct XML_Exportauftrag {
    QString Ordner, Datei;
    QString Gruppierung; ///< "Preisliste (2024)" exports that price list, everything else the own one
    bool nurArtikelstamm = false;
    bool mitEK = false; ///< with purchase prices of services and packages, and discounts
    QString Titel = {}; ///< of the questions
};

/// Writes a price list for another office: "Liste.XML" with its pages, "Liste_Artikelstamm.xml" with the
/// articles on them and what belongs to those, and the folder "Liste" with the pictures.
///
///     Export_XML_Artikelstamm({.Ordner = "C:\\Austausch", .Datei = "Liste", .Gruppierung = "Preisliste"});
///
/// Asks before it replaces files. Returns what it has written, as "Liste.XML (Seiten)"; nothing when folder
/// or name are no good, so that the user can mend them.
std::optional<QStringList> Export_XML_Artikelstamm(const XML_Exportauftrag& auftrag);
