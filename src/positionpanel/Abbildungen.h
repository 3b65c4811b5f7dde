#pragma once

#include <QString>

/// A picture that the user has chosen for a position. It is kept here until the position is saved, so that
/// the file may vanish meanwhile.
struct Bilddatei {
    QString name;
    QByteArray inhalt;

    static Bilddatei lesen(const QString& pfad); ///< an Error when it holds no picture
    explicit operator bool() const { return !inhalt.isEmpty(); }
};

/// Where pictures of single positions lie.
QString Abbildungspfad(const QString& name);
/// Puts the picture there and answers its path. Another one of that name is replaced only when the user says
/// so, else the new one gets a free name.
QString Abbildung_speichern(const Bilddatei& bild);
