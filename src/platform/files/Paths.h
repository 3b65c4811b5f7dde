#pragma once

#include <QString>

/// Settings, stored rows and exchange files name files as texts like "C:\Daten\Bausteine\Rohr.jpg", in any
/// letter case. Only this room turns such a text into a real file; everybody else passes the text on as it
/// is.
///
///     files::setOffice("/srv/office");
///     files::real("C:\\DATEN\\rohr.jpg");     "/srv/office/Daten/Rohr.jpg", when that is there
///
///     files::mapDrive(u'P', "/mnt/prices");
///     files::real("P:\\2026.xml");            "/mnt/prices/2026.xml"
namespace files {

/// The folder that stands for every drive without one of its own.
void setOffice(const QString& folder);
QString office();
/// "" takes the drive's folder away again.
void mapDrive(QChar letter, const QString& folder);

/// The real file or folder: names are found in any letter case; what does not exist yet keeps its letters
/// below the part that does. A path without drive or leading separator is taken from the office. ".." never
/// leads out of a drive. Real absolute paths pass through.
QString real(const QString& path);
/// The path text for a real file, such as a dialog returns: "C:\..." below the office, "P:\..." below a
/// drive's folder, else the whole path written with "\".
QString pathText(const QString& realPath);

bool isAbsolute(const QString& path);
/// With one separator at the seam, and everywhere those that such a path has: users read them.
QString join(const QString& first, const QString& second);
QString nameOf(const QString& path);   ///< behind the last "\" or "/"
QString folderOf(const QString& path); ///< up to and with the last "\" or "/"; "" when there is none
QString suffixOf(const QString& path); ///< "pdf"; "" when there is none

} // namespace files
