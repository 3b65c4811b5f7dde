#pragma once

#include "database/Tabellen.h"

/// Gives a table the rows of a text file (UTF-8) in place of its own: the columns' names on top, then a line
/// for each row, a tab between two values. A name like "Artikel_id:Artikel.Matchcode" tells that the key of
/// the row found there is meant; 0 means none.
void Tabelle_fuellen(Connection& cn, const QList<Tabelle>& schema, const Tabelle& tabelle,
                     const QString& datei);
/// The same from the file's content; `datei` is told when something is wrong with it.
void Tabelle_fuellen(Connection& cn, const QList<Tabelle>& schema, const Tabelle& tabelle,
                     const QString& datei, const QByteArray& inhalt);
