#pragma once

#include "database/Tabellen.h"

/// Lays out a new office in a folder that is new or empty, from one or more others (see sample/README.md),
/// each laid over those before it. What fails leaves nothing behind; after an interruption it can be called
/// again. `einrichten` adds what is not made of files alone; no database may stay open.
///
///     Buero_anlegen("/srv/office", {"/opt/plenvo/sample/every-office"});
void Buero_anlegen(const QString& ordner, const QStringList& vorlagen,
                   const std::function<void()>& einrichten = {});

/// Gives a database without tables those of a new office, with their first rows and the page templates, or
/// nothing.
void Arbeitsdatenbank_anlegen(Connection& cn);

/// A new database file with these tables and their first rows: Schema() or Schema_Datanorm().
void Datenbank_anlegen(const QString& pfad, const QList<Tabelle>& schema);
