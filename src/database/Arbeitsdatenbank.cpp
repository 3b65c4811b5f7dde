#include "database/Arbeitsdatenbank.h"

#include "database/Datenbankkopien.h"
#include "database/Datenschritte.h"
#include "database/Lesen.h"
#include "database/NeuesBuero.h"
#include "database/Schema.h"
#include "database/Umzug.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Case.h"
#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"
#include "shell/cVorgangsnummer.h"

#include <QFileInfo>

int DB_Zugang = -1;
Arbeitsdatenbank arbeitsdatenbank;
std::function<void()> nach_dem_Oeffnen;

namespace {

using Version = std::pair<int, int>;
constexpr Version aelteste = {4, 2}, jetzige = {5, 0};

const QString ungeeignet = "Die Datenbank ist nicht für das Programm geeignet!\n";

/// 0 for what is no version.
Version Version_von(const Recordset& zeile) {
    const auto zahl = [&](const char* spalte) {
        const double wert = Feldwert(zeile, spalte).numberOr(0);
        return std::abs(wert) < 10'000 ? int(wert) : 0;
    };
    return {zahl("Version"), zahl("Updateversion")};
}

/// The rows of db_version, at the newest: it tells the version, the oldest one the currency.
Recordset Versionen(Connection& cn) {
    Recordset versionen;
    try {
        versionen.open(cn, "Select * from db_version order by DB_Version_ID");
    } catch (const DataError& fehler) {
        if (fehler.number() == DataError::Missing || fehler.number() == DataError::Syntax)
            throw Error(ungeeignet); // the error's own text is a statement
        throw;
    }
    if (!versionen.goTo(versionen.rowCount() - 1))
        throw Error(ungeeignet);
    return versionen;
}

bool geeignet(Version version) {
    return aelteste <= version && version <= jetzige;
}

/// Says why the program must not touch the database.
void Version_melden(Version version) {
    if (version < aelteste) {
        say(ungeeignet);
    } else {
        say(ungeeignet + "Überprüfen Sie bitte Programm- und Datenbankversion!");
        say(QString("Ist:%1.%2 Soll:%3.%4")
                .arg(text::fromNumberWithSign(version.first))
                .arg(version.second)
                .arg(text::fromNumberWithSign(jetzige.first))
                .arg(jetzige.second));
    }
}

void Firmenkopf_lesen(const Recordset& zeile) {
    auto& kopf = arbeitsdatenbank.Firmenkopf_Werte;
    kopf.anschrift = Feldwert(zeile, "anschrift").text();
    kopf.sperre_Adresse = Feldwert(zeile, "sperre_Adresse").wholeOr(0) != 0;
    const QString logo = files::nameOf(Feldwert(zeile, "Brieflogo").text());
    kopf.Brieflogo = logo.isEmpty() ? QString()
                                    : files::join(files::join(einstellungen.Pfad_Preisliste, "templates"),
                                                  (logo.startsWith(u'_') ? "" : "_") + logo);
}

/// The levels that the program finds by their names.
constexpr struct {
    const char* Name;
    int Arbeitsdatenbank::*Stufe;
} Programmstufen[] = {
    {"Artikel", &Arbeitsdatenbank::Stufe_Artikel},
    {"S-Artikel", &Arbeitsdatenbank::Stufe_SArtikel},
    {"Paket", &Arbeitsdatenbank::Stufe_Paket},
    {"Leistung", &Arbeitsdatenbank::Stufe_Leistung},
    {"Arbeitszeit", &Arbeitsdatenbank::Stufe_Arbeitszeit},
    {"Sonderleistung", &Arbeitsdatenbank::Stufe_Sonderleistung},
};

void Laden_Stufen() {
    const Arbeitsdatenbank vorgabe;
    for (const auto& [name, stufe] : Programmstufen)
        arbeitsdatenbank.*stufe = vorgabe.*stufe;
    Recordset zeilen(oDatenbank->cn, "Select Stufe,Bezeichnung from ast_stufe");
    while (zeilen.next())
        for (const auto& [name, stufe] : Programmstufen)
            if (text::same(zeilen["Bezeichnung"].text(), QString(name)))
                arbeitsdatenbank.*stufe = int(zeilen["Stufe"].wholeOr(vorgabe.*stufe));
}

/// The letterhead's fonts, and the one row of the company's data.
void Firmendaten_ergaenzen() {
    Connection& cn = oDatenbank->cn;
    const QString ohne_Schrift = "Kopffontsize1=0 or Kopffontsize1 is Null";
    if (SQL_Anzahl(cn, "db_version", ohne_Schrift) > 0)
        cn.execute("Update db_version set "
                   "Kopffontsize1=12,Kopfbold1=1,Kopfunderline1=1,Kopffontsize2=10,Kopfbold2=0 where "
                   + ohne_Schrift);
    if (SQL_Anzahl(cn, "Firmendaten") == 0)
        cn.execute("Insert into Firmendaten (anschrift1) values (Null)");
}

/// Brings tables and rows to what this program expects. Whatever has to be added is added together with its
/// rows' values, or not at all.
void Schema_aktualisieren(Version version) {
    Connection& cn = oDatenbank->cn;
    const bool veraltet = version < jetzige;
    QList<Tabelle> tabellen = Schema();
    // A database without page templates stays as it is, with the letterhead that belongs to them.
    const bool vorlagen = veraltet || Tabelle_existiert(cn, "Frames");
    if (!vorlagen)
        tabellen.removeIf([](const Tabelle& tabelle) {
            return text::same(tabelle.Name, u"Frames") || text::same(tabelle.Name, u"db_version");
        });

    if (veraltet || !Spalten_vollstaendig(cn, tabellen))
        Stand_aufbewahren();
    std::optional<LongCommand> geduld;
    std::optional<Transaction> aenderung;
    Ergaenzungen neues;
    if (veraltet || !Tabellen_vollstaendig(cn, tabellen)) {
        showStep("Die Datenbank wird auf den neuen Stand gebracht ...");
        geduld.emplace(cn, 0);
        aenderung.emplace(cn);
        neues = Tabellen_pruefen(cn, tabellen);
    }
    if (veraltet)
        DB_Update_V5();
    if (vorlagen)
        Firmendaten_ergaenzen();
    Leere_Tabellen_fuellen(cn);
    Laden_Stufen();
    DB_Bereinigung();
    DB_Update_Spalten(neues);
    if (veraltet) {
        cn.execute(QString("Update db_version set Version=%1,Updateversion=%2 where DB_Version_ID=(select "
                           "max(DB_Version_ID) from db_version)")
                       .arg(jetzige.first)
                       .arg(jetzige.second));
    }
    if (aenderung)
        aenderung->commit();
    if (!neues.Fehler.isEmpty())
        ADO_Fehler_anzeigen(DataError(neues.Fehler));
    std::tie(arbeitsdatenbank.Version_DB, arbeitsdatenbank.Updateversion_DB) = jetzige;
}

/// A server's administrator gives an empty database; the tables are the program's. An office that has worked
/// with a file takes all along.
void leere_Datenbank_anlegen() {
    Connection& cn = oDatenbank->cn;
    if (!cn.tables().isEmpty())
        return;
    const QString datei = files::join(einstellungen.Pfad_Datenbank, "KMZ.MDB");
    const bool hat_Datei = cn.dialect() == Dialect::SqlServer && files::fileExists(datei);
    const bool umziehen = hat_Datei && !oDatenbank->gewaehlt; // or the next start would look for the file
    QString frage = "Soll darin ein neues Büro angelegt werden?";
    if (umziehen)
        frage = QString("Soll sie alles übernehmen, was in \"%1\" steht?").arg(files::real(datei));
    else if (hat_Datei)
        frage += "\n\nIhr jetziges Büro zieht nur um, wenn statt dessen Plenvo.ini sie nennt.";
    if (!ask(QString("Die Datenbank \"%1\" ist leer.\n").arg(oDatenbank->Name) + frage))
        throw Error(ungeeignet);
    const BusyPointer busy;
    showStep("Die Datenbank wird angelegt ...");
    if (umziehen)
        Umziehen(datei, cn);
    else
        Arbeitsdatenbank_anlegen(cn);
}

/// Says so before somebody has typed what cannot be stored.
void Schreibschutz_melden() {
    if (oDatenbank->cn.dialect() != Dialect::Embedded)
        return;
    const QFileInfo datei(files::real(oDatenbank->Name));
    if (datei.exists() && !(datei.isWritable() && QFileInfo(datei.path()).isWritable()))
        say(QString("Die Datenbank \"%1\" ist schreibgeschützt.\nÄnderungen können nicht gespeichert werden.")
                .arg(oDatenbank->Name));
    else if (!oDatenbank->cn.hasLocks())
        say(QString("Der Datenträger der Datenbank \"%1\" kennt keine Dateisperren.\nÄnderungen können nicht "
                    "gespeichert werden.")
                .arg(oDatenbank->Name));
}

void oeffnen() {
    leere_Datenbank_anlegen();
    const Recordset versionen = Versionen(oDatenbank->cn);
    const Version version = Version_von(versionen);
    std::tie(arbeitsdatenbank.Version_DB, arbeitsdatenbank.Updateversion_DB) = version;
    if (!geeignet(version))
        return Version_melden(version);
    Firmenkopf_lesen(versionen);

    const BusyPointer busy;
    Schema_aktualisieren(version);
    einstellungen.Waehrung = Waehrung_der_Datenbank();
    Nummernformate_laden();
    DB_Zugang = 2;
    Schreibschutz_melden();
}

} // namespace

bool istProgrammstufe(const QString& Bezeichnung) {
    return std::any_of(std::begin(Programmstufen), std::end(Programmstufen),
                       [&](const auto& stufe) { return text::same(Bezeichnung, QString(stufe.Name)); });
}

bool Version_geeignet(Connection& cn) {
    return geeignet(Version_von(Versionen(cn)));
}

QString Waehrung_der_Datenbank() {
    Recordset versionen(oDatenbank->cn, "Select Wtyp_DB from db_version order by DB_Version_ID");
    const Value name = versionen.next() ? versionen[0] : Value();
    return name.isNull() ? einstellungen.Waehrung_Vorgabe : name.text().trimmed();
}

void Waehrung_pruefen() {
    if (const QString jetzige = Waehrung_der_Datenbank(); !text::same(jetzige, einstellungen.Waehrung))
        throw Error("Die Datenbank wurde inzwischen von " + einstellungen.Waehrung + " auf " + jetzige
                    + " umgestellt.\nBitte starten Sie das Programm neu.");
}

void Firmenkopf_laden() {
    const Datenbankzugang zugang;
    Recordset zeile(oDatenbank->cn, "Select * from db_version order by DB_Version_ID desc");
    zeile.next();
    Firmenkopf_lesen(zeile);
}

void Nummernformate_laden() {
    const Datenbankzugang zugang;
    Recordset nummern(oDatenbank->cn, "Select * from Nummern");
    if (!nummern.next())
        return;
    Nummer_Rechnung.setFormatstring(nummern["RFormat"].text());
    Nummer_Auftrag.setFormatstring(nummern["AFormat"].text());
    Nummer_Angebot.setFormatstring(nummern["ANFormat"].text());
    Nummer_Mahnung.setFormatstring(nummern["MFormat"].text());
    Nummer_Provision.setFormatstring(nummern["ProvFormat"].text());
    einstellungen.Kundennummer_Format = nummern["KFormat"].text();
}

void Arbeitsdatenbank_oeffnen() {
    DB_Zugang = -1;
    if (oDatenbank->ok != 0) { // else the login has said why
        const Datenbankzugang zugang;
        try {
            if (oDatenbank->cn.isOpen())
                oeffnen();
        } catch (const Error& fehler) {
            DB_Zugang = -1;
            say(fehler.text());
        }
        if (DB_Zugang < 0) // nothing may write into what does not fit
            oDatenbank->abmelden();
    }
    if (nach_dem_Oeffnen)
        nach_dem_Oeffnen();
}
