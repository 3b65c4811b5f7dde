#include "database/NeuesBuero.h"

#include "database/Schema.h"
#include "database/Tabellendatei.h"
#include "platform/files/Files.h"
#include "platform/files/IniFile.h"
#include "platform/files/Paths.h"
#include "platform/text/Case.h"
#include "shell/Einstellungen.h"

#include <QDir>

namespace {

/// The first file of settings is taken whole, with its comments; later ones change single values.
void Einstellungen_uebernehmen(const QString& datei) {
    const IniFile vorlage = IniFile::read(datei);
    const bool erste = !files::fileExists(INI_Datei);
    IniFile einstellungen = erste ? IniFile() : IniFile::read(INI_Datei);
    if (erste)
        einstellungen.sections = vorlage.sections;
    else
        for (const IniFile::Section& abschnitt : vorlage.sections)
            for (const QString& zeile : abschnitt.lines)
                if (const QString key = IniFile::keyOf(zeile); !key.isEmpty())
                    einstellungen.set(abschnitt.name(), key, IniFile::valueOf(zeile));
    einstellungen.write(INI_Datei);
    QFile::setPermissions(files::real(INI_Datei), QFile::ReadOwner | QFile::WriteOwner); // has passwords
}

void oeffnen(Connection& cn, const QString& pfad) {
    cn.setAddress({.file = pfad});
    cn.open();
}

/// A folder "Name.MDB" holds the tables of that database.
void Datenbank_fuellen(const QString& ordner) {
    const QString name = files::nameOf(ordner), pfad = files::join("C:\\", name);
    const bool arbeitsdatenbank = text::same(name, INI_Lesen("Allgemein", "Datenbank", "KMZ.MDB"));
    const QList<Tabelle>& schema = arbeitsdatenbank ? Schema() : Schema_Datanorm();
    if (!files::fileExists(pfad))
        Datenbank_anlegen(pfad, schema);
    Connection cn;
    oeffnen(cn, pfad);
    Transaction fuellung(cn);
    QStringList dateien = files::list(ordner, "*");
    for (const Tabelle& tabelle : schema) {
        const QString datei = tabelle.Name + ".tsv";
        if (dateien.removeOne(datei))
            Tabelle_fuellen(cn, schema, tabelle, files::join(ordner, datei));
    }
    if (!dateien.isEmpty())
        throw Error(QString("„%1“ gehört zu keiner Tabelle.").arg(files::join(ordner, dateien[0])));
    fuellung.commit();
}

void Ordner_uebernehmen(const QDir& quelle, const QString& ziel) {
    files::makeFolder(ziel);
    for (const QFileInfo& eintrag : quelle.entryInfoList(QDir::Files)) {
        const QString datei = files::join(ziel, eintrag.fileName());
        if (text::same(datei, INI_Datei))
            Einstellungen_uebernehmen(eintrag.filePath());
        else
            files::copy(eintrag.filePath(), datei);
    }
    for (const QFileInfo& eintrag : quelle.entryInfoList(QDir::Dirs | QDir::NoDotAndDotDot)) {
        if (text::same(eintrag.suffix(), u"MDB"))
            Datenbank_fuellen(eintrag.filePath());
        else
            Ordner_uebernehmen(eintrag.filePath(), files::join(ziel, eintrag.fileName()));
    }
}

constexpr auto Alles = QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot;
const QString Einstellungsname = "Plenvo.ini"; // makes a folder an office
const QString halb = ".wird-angelegt", fertig = ".angelegt";

} // namespace

// The office grows in a folder of its own inside. Whoever is interrupted finds there what to drop or to
// finish.
void Buero_anlegen(const QString& ordner, const QStringList& vorlagen,
                   const std::function<void()>& einrichten) {
    QDir buero(ordner);
    QDir(buero.filePath(halb)).removeRecursively();
    if (!buero.exists(fertig)) {
        if (buero.exists() && !buero.isEmpty(Alles))
            throw Error(QString("Der Ordner „%1“ ist nicht leer.").arg(ordner));
        auto aufraeumen = qScopeGuard([&] {
            QDir(buero.filePath(halb)).removeRecursively();
            QDir().rmdir(ordner);
        });
        files::makeFolder(buero.filePath(halb));
        files::setOffice(buero.filePath(halb));
        INI_Datei = "C:\\" + Einstellungsname;
        for (const QString& vorlage : vorlagen)
            Ordner_uebernehmen(QDir(vorlage), "C:\\");
        if (einrichten)
            einrichten();
        if (!buero.rename(halb, fertig))
            throw Error(QString("Der Ordner „%1“ kann nicht beschrieben werden.").arg(ordner));
        aufraeumen.dismiss();
    }
    QStringList eintraege = QDir(buero.filePath(fertig)).entryList(Alles);
    eintraege.removeOne(Einstellungsname);
    for (const QString& eintrag : eintraege << Einstellungsname)
        if (!buero.rename(fertig + "/" + eintrag, eintrag))
            throw Error(QString("„%1“ gibt es schon.").arg(buero.filePath(eintrag)));
    buero.rmdir(fertig);
    files::setOffice(ordner);
    INI_Datei = "C:\\" + Einstellungsname;
}

static QByteArray Vorlage(const QString& pfad) {
    Q_INIT_RESOURCE(vorlagen);
    QFile datei(pfad);
    if (!datei.open(QIODevice::ReadOnly))
        throw Error(QString("„%1“ fehlt im Programm.").arg(pfad));
    return datei.readAll();
}

static void Tabellen_anlegen(Connection& cn, const QList<Tabelle>& schema) {
    const Ergaenzungen neues = Tabellen_pruefen(cn, schema);
    if (!neues.Fehler.isEmpty())
        throw DataError(neues.Fehler);
}

void Arbeitsdatenbank_anlegen(Connection& cn) {
    Transaction anlage(cn);
    if (!cn.tables().isEmpty()) // a colleague was quicker
        return;
    Tabellen_anlegen(cn, Schema());
    for (const Tabelle& tabelle : Schema())
        if (const QString vorlage = ":/vorlagen/" + tabelle.Name + ".tsv"; QFile::exists(vorlage))
            Tabelle_fuellen(cn, Schema(), tabelle, vorlage, Vorlage(vorlage));
    anlage.commit();
}

void Datenbank_anlegen(const QString& pfad, const QList<Tabelle>& schema) {
    Connection::createFile(pfad);
    Connection cn;
    oeffnen(cn, pfad);
    Tabellen_anlegen(cn, schema);
}
