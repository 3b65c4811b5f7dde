#pragma once

#include <QList>
#include <QString>

/// A product group as articles name it: Hauptwarengruppe "20", Warengruppe "2010".
struct Warengruppe {
    QString Hauptwarengruppe;
    QString Nummer; ///< "" for the main group itself
    QString Bezeichnung;

    /// In trees: "W20", "W20.2010".
    QString Key() const { return u'W' + Hauptwarengruppe + (Nummer.isEmpty() ? QString() : u'.' + Nummer); }
};

/// Every main group, followed by the groups below it: the office's own, and those that other programs have
/// put into the table Warengruppen. Where both have one, the office's name for it holds. New ones are written
/// to AST_Warengruppen only.
QList<Warengruppe> Warengruppen();
