#pragma once

#include "database/cl_Datenbank.h"

#include <functional>

struct Dokumentart;
enum class Beleg;

/// -1: no usable working database; 2: open to the program. Module windows open only above 0.
extern int DB_Zugang;

/// What the working database said when it was opened.
struct Arbeitsdatenbank {
    int Version_DB = 0, Updateversion_DB = 0;
    struct {
        QString anschrift;
        bool sperre_Adresse = false;
        QString Brieflogo; ///< full path; "": the company has none
    } Firmenkopf_Werte;

    // Codes of the article levels.
    int Stufe_Artikel = 0, Stufe_SArtikel = 0, Stufe_Paket = 0, Stufe_Leistung = 0, Stufe_Sonderleistung = -1,
        Stufe_Arbeitszeit = 0;
    /// Leading characters of a Matchcode that form the first and the second level of the article trees.
    int Matchcode_Stellen1 = 2, Matchcode_Stellen2 = 3;
};
extern Arbeitsdatenbank arbeitsdatenbank;

/// Checks the version, brings the schema up to date, cleans up and reads the values above. Shows its own
/// messages, lets no error out and sets DB_Zugang. What has to change does so whole or not at all.
void Arbeitsdatenbank_oeffnen();
/// Called after each opening, also one that failed: the start window shows which database it is.
extern std::function<void()> nach_dem_Oeffnen;
/// Whether this program can work with such a database, for example with a backup.
bool Version_geeignet(Connection& cn);
/// Whether the levels above are found by this name in ast_stufe.
bool istProgrammstufe(const QString& Bezeichnung);
/// Reads Firmenkopf_Werte again: this program or a colleague's has changed them.
void Firmenkopf_laden();
/// The same for the formats of all numbers: on paper one document has one number, whoever prints it.
void Nummernformate_laden();

/// The currency in which the working database keeps its amounts.
QString Waehrung_der_Datenbank();
/// An Error when a colleague has changed it since this program started: whatever is read now would get the
/// old name, and what was read before is in the old currency.
void Waehrung_pruefen();

/// Draws the next number of a kind of document, padded by its format. No two workstations get the same one,
/// and none that a document has. Dunning letters count per customer from those stored: draw and store in one
/// transaction.
QString Naechste_Nummer(Beleg vorgangstyp, qint64 adressen_id, int nummernkreis = 1);
/// The highest among the stored documents that share this kind's counter: quotations and orders have one.
/// `ohne`: but for this number.
qint64 Hoechste_Nummer(const Dokumentart& art, qint64 ohne = 0);
