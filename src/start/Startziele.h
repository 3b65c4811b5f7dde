#pragma once

#include <QStringList>

#include <functional>

/// Something that the start window opens or does. A new window joins the program in Startziele.cpp: its line
/// gets an action. What has none is not shown.
struct Startziel {
    QString Name; ///< of its control, such as "mnu_db(10)"
    QString Text; ///< "-" is a separator
    std::function<void()> Aktion = {};
    enum Bedingung {
        Immer,
        NurMitLogin,  ///< a database
        NurMitZugang, ///< the working database is fit for the program
        NurDatei,     ///< the working database is a file
    } Wann = Immer;
    QString Bild = {}, Erklaerung = {}; ///< of a button
    QList<Startziel> Untermenue = {};
};

QList<Startziel> Startknoepfe(); ///< in reading order
QList<Startziel> Startmenues();
