#pragma once

// The commands for a working database that is a file. Each asks first and says what has become of it;
// whatever fails leaves the database as it was.

/// Whether the user has seen to it that nobody else works with the database.
bool Kollegen_gewarnt();

void Datenbank_komprimieren();
void Datenbank_sichern();
void Datenbank_wiederherstellen();
