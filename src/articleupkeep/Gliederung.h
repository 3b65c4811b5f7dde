#pragma once

#include <QStringList>

// The two orders of the article master: the price list and the product groups. A path leads to a place there
// by its codes.
//
//     Neuanlage_Preislistenabschnitt({"A", Naechster_Preislistenabschnitt({"A"})}, "Waschtische");
//     Warengruppe_zuordnen({"ROH", "KU"}, {17, 18});

/// In the current price list: {"A"} a register, {"A", "3"} its chapter 3, {"A", "3", "12"} page 12 of that.
/// An Eingabefehler of the column "Reg", "Kapitel" or "Seite" for what is no number, of "Nametext" when the
/// place is taken.
void Neuanlage_Preislistenabschnitt(const QStringList& pfad, const QString& Nametext);
/// The code that would come next below a place, "" where the office has an order of its own.
QString Naechster_Preislistenabschnitt(const QStringList& oben);

/// {"ROH"} a main product group, {"ROH", "KU"} a group below it. An Eingabefehler of "Bezeichnung" when there
/// is one.
void Neuanlage_Warengruppe(const QStringList& pfad, const QString& Bezeichnung);

// What stands there. Several articles move all or none.

/// At the end of a page; those that stand there already stay.
void Auf_Seite_setzen(qint64 Struktur_id, const QList<qint64>& Artikel_ids);
/// With their texts for that page.
void Von_Seite_nehmen(qint64 Struktur_id, const QList<qint64>& Artikel_ids);
/// Into the group at a path, or into a main group alone.
void Warengruppe_zuordnen(const QStringList& pfad, const QList<qint64>& Artikel_ids);
