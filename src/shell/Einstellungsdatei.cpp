#include "platform/files/Files.h"
#include "platform/files/IniFile.h"
#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"

QString INI_Datei;

QString INI_Lesen(const QString& abschnitt, const QString& key, const QString& vorgabe) {
    return files::fileExists(INI_Datei) ? IniFile::read(INI_Datei).value(abschnitt, key).value_or(vorgabe)
                                        : vorgabe;
}

int INI_Lesen_Zahl(const QString& abschnitt, const QString& key, int vorgabe) {
    const double zahl = text::numberOrZero(INI_Lesen(abschnitt, key, text::fromNumber(vorgabe)));
    return std::abs(zahl) <= std::numeric_limits<int>::max() ? text::toWhole32(zahl) : 0;
}

void INI_Schreiben(const QString& abschnitt, const QString& key, const QString& wert) {
    IniFile datei = IniFile::read(INI_Datei);
    datei.set(abschnitt, key, wert);
    datei.write(INI_Datei);
}
