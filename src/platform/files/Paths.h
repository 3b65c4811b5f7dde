#pragma once

#include <QString>

/// Settings, stored rows and exchange files name files as texts like "C:\Daten\Bausteine\Rohr.jpg", in any
/// letter case. Only this room turns such a text into a real file; everybody else passes the text on as it
/// is.
///
///     files::setOffice("/srv/office");            // "C:\Daten" is now /srv/office/Daten, or
///     /srv/office/daten files::mapDrive(u'P', "/mnt/prices");       // "P:\..." lives elsewhere QPixmap
///     picture(files::real(stored["Abbildung"].text()));
namespace files {

/// The folder that stands for every drive without one of its own.
void setOffice(const QString& folder);
QString office();
void mapDrive(QChar letter, const QString& folder);

/// The real file or folder: names are found in any letter case; what does not exist yet keeps its letters
/// below the part that does. Real absolute paths pass through. A path without drive or leading separator is
/// taken from the office.
QString real(const QString& path);
/// The path text for a real file that a dialog returned, written with "\": shorter below the office
/// ("C:\...").
QString pathText(const QString& realPath);

bool isAbsolute(const QString& path);
/// Joins two parts with exactly one "\" at the seam.
QString join(const QString& first, const QString& second);
QString nameOf(const QString& path);   ///< behind the last "\" or "/"
QString folderOf(const QString& path); ///< up to and with the last "\" or "/"; "" when there is none
QString suffixOf(const QString& path); ///< "pdf"; "" when there is none

} // namespace files
