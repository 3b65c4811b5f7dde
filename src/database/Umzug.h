#pragma once

#include "platform/data/Connection.h"

/// Gives a server's empty database all that stands in an office's database file, each row with its key: whole
/// or not at all. Then the file gets another name, so that nobody goes on working in it.
///
///     Umziehen("C:\\KMZ.MDB", oDatenbank->cn);
void Umziehen(const QString& datei, Connection& server);
