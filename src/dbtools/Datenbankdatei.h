#pragma once

// The commands for a working database that is a file. Each asks first and says what has become of it. The
// file itself is never replaced, so that desks which have it open go on with it; whatever fails leaves it as
// it was.
//
// Beside KMZ.MDB lie KMZ.SAV, the backup, and KMZ.$$$, the state before it was last packed or restored.

void Datenbank_komprimieren();
void Datenbank_sichern();
void Datenbank_wiederherstellen();
