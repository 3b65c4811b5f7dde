#pragma once

#include "shell/cVorgangsnummer.h"

#include <span>

/// Stages of what stands in the table "Vorgang" (column stufe).
enum Vorgangsstufe {
    Stufe_Angebot = 80,
    Stufe_Auftrag = 100,
    Stufe_Planung = 120,      ///< an order whose material is planned
    Stufe_Planung_Stern = 130 ///< the same, shown as "P*"
};

/// A kind of document. Everything that differs from kind to kind and is no rule of its own stands in this one
/// table:
///
///     const Dokumentart& art = Dokumentart::von("Angebot");
///     "Select * from " + art.Tabelle + " where " + art.Key() + "=17"
struct Dokumentart {
    QString Name;
    QString Tabelle;        ///< of the heads; their positions are in "Vorgang_pos", found by "Vorgang_id"
    QList<int> Stufen = {}; ///< those that the kind has in the table "Vorgang"; a new one gets the first
    /// Columns of the document's date and of the second one: valid until, delivery or due date.
    std::array<const char*, 2> Datum;
    const cVorgangsnummer& Nummer;
    const char* Zaehler = ""; ///< column of "Nummern" that counts it; "": for each customer from 1

    /// What keeps one from being deleted: tables with conditions on a row X there and the document's row K.
    QStringList Loeschsperren = {};
    QString Loeschhinweis = {};

    QString Positionstabelle() const { return Tabelle + "_pos"; }
    QString Key() const { return Tabelle + "_id"; }

    static std::span<const Dokumentart> alle();
    /// An Error when there is no such kind.
    static const Dokumentart& von(const QString& Name);
};
