#pragma once

#include "platform/text/Error.h"

#include <QList>

/// What the database answered. number() and text() are those of the first entry; a server may report several.
class DataError : public Error {
public:
    struct Entry {
        int number;
        QString text;
    };
    /// Numbers that callers test for.
    enum Number {
        Syntax = int(0x80040E14),  ///< also a key or unique index that exists already
        Missing = int(0x80040E37), ///< no such table
        Refused = int(0x80040E21), ///< the column cannot hold the value: too long, no number, no date
        Locked = int(0x80004005),  ///< another workstation holds the file too long; also "cannot be opened"
        Timeout = int(0x80040E31), ///< no answer within the command time-out
        Lost = int(0x8004D00E),    ///< the transaction has ended, its changes are taken back
        NotOpen = 3704,            ///< operation on a closed connection or recordset
        AlreadyOpen = 3705,
        NoSuchField = 3265,
        NoRow = 3021, ///< before the first row, behind the last, or deleted meanwhile
    };

    explicit DataError(QList<Entry> entries)
        : Error(entries[0].text, entries[0].number), entries_(std::move(entries)) {}
    DataError(int number, const QString& text) : DataError({{number, text}}) {}

    const QList<Entry>& entries() const { return entries_; }

private:
    QList<Entry> entries_;
};

/// The database file, or a part of it, is none: empty, cut off, overwritten. Waiting does not help.
class DamagedFile : public DataError {
public:
    explicit DamagedFile(const QString& text) : DataError(Locked, text) {}
};

/// The way to the database file failed, such as a share that is gone; the file itself may be sound.
class LostFile : public DataError {
public:
    explicit LostFile(const QString& text) : DataError(Locked, text) {}
};

/// The way to the database broke just as a transaction was committed: it holds whole or not at all, and only
/// the next one can find out which.
class CommitInDoubt : public DataError {
public:
    explicit CommitInDoubt(const QString& advice = "Bitte sehen Sie nach, ob die Änderung gespeichert ist.")
        : DataError(Locked, "Die Verbindung zur Datenbank ist beim Speichern abgebrochen. " + advice) {}
};
