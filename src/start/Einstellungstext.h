#pragma once

#include <QStringList>

/// A settings file, or the help file beside it, as the settings editor works on it: sections and their lines
/// in the order of the file. Comments and blank lines are dropped; what occurs twice stays twice.
struct Abschnitt {
    QString Kopf;       ///< "[Rechnung]"; "" for the lines above the first section
    QStringList Zeilen; ///< "MwSt-Satz=19"

    QString Name() const;
};

QList<Abschnitt> Abschnitte_lesen(const QString& datei);
void Abschnitte_schreiben(const QString& datei, const QList<Abschnitt>& abschnitte);

inline QString Schluessel(const QString& zeile) {
    return zeile.section(u'=', 0, 0);
}
inline QString Wert(const QString& zeile) {
    return zeile.section(u'=', 1);
}
/// Whether the value behind a key is a password, which nobody may read over the user's shoulder.
bool istKennwort(const QString& schluessel);

/// What the help file tells of a key: the lines with ";" below each key that begins with it, from the
/// section's heading to the end of the file.
QString Hilfetext(const QString& hilfedatei, const QString& schluessel, const QString& abschnitt);
