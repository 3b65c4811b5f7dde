#pragma once

// The commands for a working database that is a file. Each asks first and says what has become of it. The
// file itself is never replaced, so that desks which have it open go on with it; whatever fails leaves it as
// it was.
//
// Beside KMZ.MDB lie KMZ.SAV, the backup, and KMZ.$$$, the state before the last great change. Whoever
// regrets that change renames KMZ.$$$ to KMZ.SAV and restores it.

void Datenbank_komprimieren();
void Datenbank_sichern();
void Datenbank_wiederherstellen();

/// Before a great change: keeps the present state in KMZ.$$$. Databases on a server are backed up there.
void Stand_aufheben();
