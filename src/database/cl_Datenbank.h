#pragma once

#include "platform/data/Recordset.h"

/// A database of the program: its connection and the SQL that differs between the dialects.
///
///     const Datenbankzugang datenbank;    // in a function; a window has one as a member
///     for (Recordset stufen(oDatenbank->cn, "Select * from ast_stufe"); stufen.next();)
///         ...
class cl_Datenbank {
public:
    cl_Datenbank() = default;
    cl_Datenbank(const cl_Datenbank&) = delete;
    cl_Datenbank& operator=(const cl_Datenbank&) = delete;

    Connection cn;
    QString Name; ///< for the status line; "" after a failed login
    int ok = 0;   ///< 2 after a successful login

    // Where the database is; from the settings, or set before Ado_Login.
    QString datenpfad, Datenbank, server;
    bool gewaehlt = false; ///< by the user until the program ends; the settings name another one
    /// On a server, in place of the settings' account when filled: SQL_Benutzer and SQL_Kennwort in "Zugang".
    QString Benutzer, Kennwort;

    /// Reads Datenbankpfad, Datenbank, Server and JetPrefix, which stands before the names of an embedded
    /// database's tables, from a section of the settings file.
    void Login_ini(const QString& abschnitt, bool mustexist);
    /// Tries the connection once and closes it again; Name, or "" when it failed. With `mustexist` a failure
    /// is silent.
    QString Ado_Login(bool mustexist);

    /// As after a login that failed.
    void abmelden();

    /// Open as long as one of its users needs it.
    void checkopen();
    int checkclose(); ///< how many users are left
    void closeall();

    QString Bezeichnung() const; ///< what Name is after a successful login
    QString Datei() const;       ///< of an embedded database, also when the login failed
    /// A column, or `wert` where it is Null; with a blank on either side, so "then" + this + "else" is right.
    QString subst_Null(const QString& fname, const QString& wert) const;
    /// "Null" when neither is a date.
    QString inSQL_Datetime(const Value& Wert, const Value& nullwert = {}, bool nurDatum = false) const;
    /// That a column's time is on these days; both count. The last day that can be typed stands for no end.
    QString Zeitraum(const QString& spalte, const QDateTime& von, const QDateTime& bis) const;

private:
    DatabaseAddress Adresse() const;
    int Anzahl_offen = 0;
};

/// The working database, and the DATANORM database of the supplier last used.
extern std::unique_ptr<cl_Datenbank> oDatenbank, oDNDatenbank;

/// Keeps the working database open while it lives.
class Datenbankzugang {
public:
    Datenbankzugang() { oDatenbank->checkopen(); }
    ~Datenbankzugang() { oDatenbank->checkclose(); }
    Datenbankzugang(const Datenbankzugang&) = delete;
    Datenbankzugang& operator=(const Datenbankzugang&) = delete;
};

/// Shows what a database refused, one line for each entry as number, ": " and text.
void ADO_Fehler_anzeigen(const DataError& fehler);
