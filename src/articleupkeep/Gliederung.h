#pragma once

#include <QStringList>

// New places in the article master's two orders. A path leads there by its codes.

/// In the current price list: {"A"} a register, {"A", "3"} its chapter 3, {"A", "3", "12"} page 12 of that.
/// An Eingabefehler of the column "Reg", "Kapitel" or "Seite" for what is no number, of "Nametext" when the
/// place is taken.
void Neuanlage_Preislistenabschnitt(const QStringList& pfad, const QString& Nametext);
/// The code that would come next below a place, "" where the office has an order of its own.
QString Naechster_Preislistenabschnitt(const QStringList& oben);

/// {"ROH"} a main product group, {"ROH", "KU"} a group below it. An Eingabefehler of "Bezeichnung" when there
/// is one.
void Neuanlage_Warengruppe(const QStringList& pfad, const QString& Bezeichnung);
