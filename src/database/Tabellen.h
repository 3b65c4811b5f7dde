#pragma once

#include "platform/data/Connection.h"
#include "platform/text/Numbers.h"

/// Tables told as data. Making sure of tables adds what they lack and nothing else, so it can run against any
/// older database any number of times; where nothing is missing it only reads.
///
///     static const Tabelle Konto = {.Name = "Konto",
///                                   .Key = "Konto_id",
///                                   .Spalten = {{"Konto", "200 (6)"}, {"Kontoname", "200 (50)"}},
///                                   .Indizes = {{"Konto"}},
///                                   .Anfang = {{"Konto,Kontoname", {"'1200','Bankkonto'"}}}};
///     Tabelle_pruefen(oDatenbank->cn, Konto);
struct Spalte {
    QString Name;
    /// "3" whole number, "5" number, "135" date, "200 (50)" text, "201" long text, "131 (18,0)" amount, "10"
    /// GUID
    QString Feldtyp_Code;
    /// Holds whole hundredths of the office's currency. All amounts do, and those texts that say so.
    bool Geld = Feldtyp_Code.startsWith("131");
    /// The numbers that it takes, as they are stored; at first all that fit. Texts take any.
    Range Bereich = Wertebereich(Feldtyp_Code, Geld);

    static Range Wertebereich(const QString& feldtyp_code, bool geld);
};

struct Tabelle {
    QString Name;
    QString Key; ///< counter and primary key
    QList<Spalte> Spalten = {};
    QList<QStringList> Indizes = {}; ///< columns of each; no long texts
    QStringList Eindeutig = {};      ///< columns of a new table that take no value twice

    /// Rows of a new table, each as its values in SQL. A key among them is kept.
    struct Zeilen {
        QString Spalten;
        QStringList Werte = {};
    };
    QList<Zeilen> Anfang = {};
};

/// What a database lacked and has been given, for the steps that follow once: filling a new column from old
/// values.
struct Ergaenzungen {
    QStringList neue_Tabellen;
    QList<std::pair<QString, QString>> neue_Spalten; ///< table and column; only of tables that were there
    QList<DataError::Entry> Fehler;                  ///< what the database refused; the rest was still done

    bool neu(const QString& tabelle) const;
    bool neu(const QString& tabelle, const QString& spalte) const;
};

/// Whether Tabellen_pruefen() would find nothing to do.
bool Tabellen_vollstaendig(Connection& cn, const QList<Tabelle>& tabellen);
/// Whether at most indexes are missing, which hold no data of their own.
bool Spalten_vollstaendig(Connection& cn, const QList<Tabelle>& tabellen);
/// All additions happen in one transaction. Put your own around it when data must follow:
///
///     Transaction aenderung(cn);
///     if (Tabellen_pruefen(cn, tabellen).neu("Rechnung", "Steuerschuld"))
///         cn.execute("Update ...");
///     aenderung.commit();
Ergaenzungen Tabellen_pruefen(Connection& cn, const QList<Tabelle>& tabellen);
/// The same for one table. Shows what the database refused; true when the table was not there before.
bool Tabelle_pruefen(Connection& cn, const Tabelle& tabelle);
/// Changes a column's type; nothing happens when it is of that type or missing.
void Spalte_aendern(Connection& cn, const QString& tabelle, const Spalte& spalte);

/// An INSERT that gives the table's counter its value: a server wants to be told.
QString SQL_mit_Key(const Connection& cn, const QString& tabelle, const QString& insert);

bool Tabelle_existiert(Connection& cn, const QString& tabelle);
/// Rows for which the condition holds; 0 for a table that is missing.
qint64 SQL_Anzahl(Connection& cn, const QString& tabelle, const QString& bedingung = {});

/// "{8-4-4-4-12}" in capitals.
QString Neue_GUID();
/// Gives a GUID to every registered row (Datum_Registration) that has none.
void GUID_nachtragen(Connection& cn, const QString& tabelle, const QString& key, const QString& guid_spalte);
/// The code of an article level by its name, 0 when there is none.
int Stufe_von_Bezeichnung(const Value& bezeichnung);
/// Makes sure of a work table: "AST_UPDATE" or "AST_A_A_TEMP".
void Hilfstabelle_anlegen(Connection& cn, const QString& tabelle);

/// A column as CREATE and ALTER TABLE tell it; "" for an unknown code.
QString FieldDescriptionfromCode(const QString& feldname, const QString& feldtyp_code, Dialect dialect);
