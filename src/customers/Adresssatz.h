#pragma once

#include "database/Schreiben.h"

#include <QMap>
#include <QString>

/// Why an address cannot be stored. Each window has its own words for it.
enum class Adressmangel {
    Keiner,
    Suchname_fehlt,
    Suchname_kurz, ///< has less than Suchname_Laenge[1] characters
    Suchname_vergeben,
    Signatur_fehlt,
    Signatur_vergeben,
    Nummer_ungueltig,
    Nummer_vergeben,
    Geloescht, ///< the row is gone, and not all of it is known here
};

/// A customer or an employee on the way into the database, as texts by column.
///
///     Adresssatz kunde{.id = id, .Werte = {{"Suchname", "Lindt"}, {"Ort", "Köln"}, {"Fax", ""}}};
///     if (kunde.speichern() == Adressmangel::Keiner)
///         ... kunde.id
///
/// Only the given columns are written, and of those read before only what has changed since, so that the
/// changes of others stay. Where a colleague has changed the same meanwhile, Fremde_Aenderung is thrown and
/// `Fremde` holds what he has stored. A row that others have deleted is created anew. A new one needs its
/// search name, an employee's also the signature. Empty texts are stored as Null.
struct Adresssatz {
    QString Tabelle = "Adressen"; ///< or "Mitarbeiter"
    qint64 id = 0; ///< 0 adds a row and then holds its key; becomes 0 when others have deleted it
    QMap<QString, QString> Werte; ///< cleaned by speichern(): without blanks around names, a number as digits
    QMap<QString, QString> Gelesen = {}; ///< the same columns as they were read
    QMap<QString, QString> Fremde = {};
    Abschluss abschluss = {}; ///< of the attempt before, when the connection broke

    /// Writes all or, when something is wrong, nothing. A new customer without a number gets the next one.
    /// The documents that deliver to a customer's address get the new one; when he has moved, only those that
    /// are not paid.
    Adressmangel speichern();
};
