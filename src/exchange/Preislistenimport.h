#pragma once

#include <QString>

/// Replaces a manufacturer's articles and the price list by files that Export_XML_Artikelstamm() wrote in
/// another office. Articles that the files lack go, or are discontinued when something uses them; without an
/// article master they stay. Asks before it begins and keeps the present state (database/Datenbankkopien.h);
/// what fails, or has no usable page, leaves everything as it was.
///
///     Import_XML_Preislistenbestand("C:\\Austausch\\Liste.XML", "2 - Kerandis");
///
/// `voreinstellung` is the manufacturer as the user chose it; "1 - Sonstige" has a price list of its own. An
/// article master file alone can be chosen, too: its articles are added and changed, none is deleted.
///
/// True when the import is done and the user has read so.
bool Import_XML_Preislistenbestand(const QString& pfad, const QString& voreinstellung);
