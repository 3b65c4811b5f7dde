#include "articleupkeep/Lieferantensatz.h"

#include "articleupkeep/Artikelloeschung.h"
#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "platform/files/IniFile.h"
#include "platform/files/Paths.h"
#include "platform/forms/Busy.h"
#include "platform/text/Case.h"
#include "platform/text/Numbers.h"
#include "shell/Eingabefehler.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

static QStringList Bestaende(const IniFile& ini) {
    return ini.value("Allgemein", "Datanorm").value_or("").split(u',', Qt::SkipEmptyParts);
}

static bool enthaelt(const QStringList& bestaende, const QString& name) {
    return std::any_of(bestaende.begin(), bestaende.end(),
                       [&](const QString& bestand) { return text::same(bestand.trimmed(), name.trimmed()); });
}

/// Whether the name can head a section without taking over one of the program's own.
static bool Bestandsname_zulaessig(const QString& name) {
    if (name.trimmed().isEmpty() || std::any_of(name.begin(), name.end(), [](QChar c) {
            return c < u' ' || QString(",;[]=").contains(c);
        }))
        return false;
    const IniFile ini = IniFile::read(INI_Datei);
    static const QStringList eigene = {"Allgemein", "Sonstige", "Rechnung", "Drucklayout"};
    if (enthaelt(eigene, name))
        return false;
    const bool vorhanden =
        std::any_of(ini.sections.begin(), ini.sections.end(), [&](const IniFile::Section& abschnitt) {
            return text::same(abschnitt.name(), name.trimmed());
        });
    return !vorhanden || enthaelt(Bestaende(ini), name) || ini.value(name.trimmed(), "Datenbank");
}

int Lieferantennummer(const QString& getippt) {
    const double zahl = text::numberOrZero(getippt);
    return zahl >= 1 && zahl <= 999 && zahl == std::floor(zahl) ? int(zahl) : 0;
}

void Lieferantensatz::pruefen() const {
    if (Firma.trimmed().isEmpty())
        throw Eingabefehler("Firma", "Bitte Lieferant eintragen!");
    if (!Bestandsname_zulaessig(DB_Name))
        throw Eingabefehler("DB_Name", "Bitte eindeutigen Bestandsnamen eintragen!");
    if (Lieferantennummer(Lieferant) == 0)
        throw Eingabefehler("Lieferant", "Bitte eindeutige Lieferantennummer eintragen!");
    if (SQL_Anzahl(oDatenbank->cn, "ast_Lieferant", "Lieferant=" + SQL_Zahl(Lieferantennummer(Lieferant)))
        > 0)
        throw Eingabefehler("Lieferant",
                            "Angaben unzulässig.\rBitte eindeutige Lieferantennummer eintragen!");
}

bool Lieferantensatz::Bestand_bekannt() const {
    return enthaelt(Bestaende(IniFile::read(INI_Datei)), DB_Name);
}

void Lieferantensatz::anlegen() const {
    Transaction alles(oDatenbank->cn);
    pruefen();
    const QString bestand = DB_Name.trimmed(), datei = Datenbank.trimmed();
    oDatenbank->cn.execute("Insert into ast_Lieferant (Lieferant,Firma,DB_Name,VK_Faktor) values ("
                           + SQL_Zahl(Lieferantennummer(Lieferant)) + u',' + SQL_Text(Firma.trimmed()) + u','
                           + SQL_Text(bestand) + u',' + SQL_Zahl(VK_Faktor) + ")");

    IniFile ini = IniFile::read(INI_Datei);
    const QStringList bestaende = Bestaende(ini);
    if (!enthaelt(bestaende, bestand))
        ini.set("Allgemein", "Datanorm", (bestaende + QStringList{bestand}).join(u','));
    // Without a file, data that another supplier has already stay where they are.
    const bool keine = datei.isEmpty() || datei == "<keine>";
    if (!keine || !ini.value(bestand, "Datenbank")) {
        const QString ordner = keine ? QString() : files::folderOf(datei);
        ini.set(bestand, "Datenbankpfad", ordner.isEmpty() ? oDatenbank->datenpfad : ordner);
        ini.set(bestand, "Datenbank", keine ? bestand + ".mdb" : files::nameOf(datei));
        ini.set(bestand, "Systemdb", "");
    }
    ini.write(INI_Datei);
    alles.commit();
}

double VK_Faktor_von(int Lieferant) {
    Recordset zeile(oDatenbank->cn,
                    "Select VK_Faktor from ast_Lieferant where Lieferant=" + SQL_Zahl(Lieferant));
    return zeile.next() ? zeile[0].numberOr(1) : 1;
}

void VK_Faktor_setzen(int Lieferant, double faktor) {
    oDatenbank->cn.execute("Update ast_Lieferant set VK_Faktor=" + SQL_Zahl(faktor)
                           + " where Lieferant=" + SQL_Zahl(Lieferant));
}

static QString seine(int Lieferant) {
    return " exists (select * from ast_Datanorm as DN where DN.Artikel_id=Artikel.Artikel_id and "
           "DN.Lieferant="
           + SQL_Zahl(Lieferant) + ')';
}

qint64 Artikel_von(int Lieferant) {
    const LongCommand geduld(oDatenbank->cn);
    return SQL_Anzahl(oDatenbank->cn, "Artikel", seine(Lieferant));
}

void Loeschen_Lieferant(int Lieferant) {
    Connection& cn = oDatenbank->cn;
    const QString nummer = SQL_Zahl(Lieferant);
    showStep("Der Lieferant wird gelöscht ...");
    const LongCommand geduld(cn);
    Transaction alles(cn);
    if (SQL_Anzahl(cn, "Artikel", seine(Lieferant) + " and" + Artikel_in_Benutzung()) > 0)
        throw Error("Es sind Artikel in Benutzung!");
    cn.execute("Delete from Artikel where" + seine(Lieferant));
    cn.execute("Delete from ast_Datanorm where Lieferant=" + nummer);
    cn.execute("Delete from ast_Lieferant where Lieferant=" + nummer);
    cn.execute("Delete from AST_Rabattgruppe where Liefer=" + nummer);
    Artikelreste_loeschen();
    alles.commit();
}
