#pragma once

#include "platform/data/Connection.h"

/// Tables told as data. Making sure of a table creates it or adds the columns that it lacks, never more, so
/// it can run against any older database any number of times.
///
///     static const Tabelle Konto = {"Konto", "Konto_id", {{"Konto", "200 (50)"}, {"Kontoname", "200
///     (255)"}},
///                                   {{"Konto"}}};
///     Tabelle_pruefen(connection, Konto);
struct Spalte {
    QString Name;
    QString Feldtyp_Code; ///< "3" whole number, "5" number, "135" date, "200 (50)" text, "201" long text,
                          ///< "131 (18,0)"
};

struct Tabelle {
    QString Name;
    QString Key; ///< counter and primary key
    QList<Spalte> Spalten;
    QList<QStringList> Indizes = {}; ///< columns of each
};

/// True when the table was not there before. A column that cannot be added is shown, and the next one
/// follows.
bool Tabelle_pruefen(Connection& cn, const Tabelle& tabelle);

bool Tabelle_existiert(Connection& cn, const QString& tabelle);
bool Spalte_existiert(Connection& cn, const QString& tabelle, const QString& spalte);
/// Changes a column's type; nothing happens when it is of that type or missing.
void Spalte_aendern(Connection& cn, const QString& tabelle, const Spalte& spalte);
/// Rows for which the condition holds; 0 for a table that is missing.
qint64 SQL_Anzahl(Connection& cn, const QString& tabelle, const QString& bedingung = {});
/// "{8-4-4-4-12}" in capitals.
QString Neue_GUID();
