#pragma once

#include <QLockFile>
#include <QString>

/// The copies that lie beside a working database in a file. For KMZ.MDB:
///
///     KMZ.SAV                        the backup that the user has made
///     KMZ 2026-03-07 14.05.33.SAV    the state before a great change, such as a restoring; the last few stay
///     KMZ.$$$                        what the last compaction left
///
/// Each appears or replaces an older one only when it is whole and checked. While one program writes them,
/// the others wait.
///
///     const QString kopie = Datenbankkopien().aufbewahren();
class Datenbankkopien {
public:
    /// An Error when another program writes for too long; the user can go on without a machine that has
    /// failed.
    Datenbankkopien();

    void sichern() const;
    /// Loses nothing that others store meanwhile: then it is an Error.
    void komprimieren() const;
    /// Returns where the present state is kept.
    QString aufbewahren() const;
    /// Takes the backup over and returns where the state before it is kept; "" when there was none. Desks
    /// that have the database open go on with it. Only a file that is no database any more gives way to a new
    /// one.
    QString wiederherstellen() const;

    static QString Sicherung();

private:
    QString ersetzen() const;

    QLockFile sperre_;
};

/// Before a great change: keeps the present state and returns where. "" on a server, which has backups of its
/// own.
QString Stand_aufbewahren();
/// For the closing words of that change: "\r\rDer Stand davor liegt in: ..."; "" without a copy.
QString Kopie_genannt(const QString& kopie);
