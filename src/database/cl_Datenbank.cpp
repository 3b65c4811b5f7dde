#include "database/cl_Datenbank.h"

#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Case.h"
#include "platform/text/Dates.h"
#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"

std::unique_ptr<cl_Datenbank> oDatenbank, oDNDatenbank;

constexpr int Sekunden_Anmeldung = 15;

static bool endetMit(const QString& text, QStringView ende) {
    return text::same(QStringView(text).right(ende.size()), ende);
}

void cl_Datenbank::Login_ini(const QString& abschnitt, bool mustexist) {
    const QString programm = files::pathText(files::office());
    datenpfad = files::join(INI_Lesen(abschnitt, "Datenbankpfad", programm), "");
    Datenbank = INI_Lesen(abschnitt, "Datenbank", "KMZ.MDB");
    Systemdb = INI_Lesen(abschnitt, "Systemdb");
    server = INI_Lesen(abschnitt, "Server");
    cn.setTablePrefix(INI_Lesen(abschnitt, "JetPrefix"));
    Ado_Login(mustexist);
}

QString cl_Datenbank::Datei() const {
    return datenpfad.isEmpty() ? Datenbank : files::join(datenpfad, Datenbank);
}

bool cl_Datenbank::istJet() const {
    return endetMit(Datenbank, u".MDB");
}

QString cl_Datenbank::ConnString() const {
    const bool jet = istJet();
    QString konto = "SQL", systemdb = Systemdb;
    if (jet) {
        konto = endetMit(Systemdb, u".MDA")         ? "MDA"
                : endetMit(Systemdb, u"QUIRAX.MDW") ? "Aussendienst"
                                                    : "Systemdb";
        if (!systemdb.isEmpty() && konto != "MDA" && !systemdb.contains(u'\\'))
            systemdb = files::join(einstellungen.Pfad_Datenbank, systemdb);
    }
    QString benutzer = Benutzer, kennwort = Kennwort;
    if (jet && Systemdb.isEmpty()) {
        benutzer = "Admin";
        kennwort.clear();
    } else if (benutzer.isEmpty()) {
        benutzer = INI_Lesen("Zugang", konto + "_Benutzer");
        kennwort = INI_Lesen("Zugang", konto + "_Kennwort");
    }

    QList<std::pair<const char*, QString>> angaben;
    if (jet)
        angaben = {{"Provider", "Microsoft.Jet.OLEDB.4.0"},
                   {"Data Source", Datei()},
                   {"Jet OLEDB:System database", systemdb}};
    else
        angaben = {{"Provider", "SQLOLEDB.1"}, {"Initial Catalog", Datenbank}, {"Data Source", server}};
    angaben << std::pair("User ID", benutzer) << std::pair("Password", kennwort);
    QString text;
    for (const auto& [name, wert] : std::as_const(angaben))
        text += QString("%1=%2;").arg(name, Connection::quoted(wert));
    return text;
}

QString cl_Datenbank::Ado_Login(bool mustexist) {
    abmelden();
    const QString text = ConnString();
    cn.setConnectionString(text);
    cn.setConnectTimeout(Sekunden_Anmeldung);
    try {
        cn.open();
        cn.close();
    } catch (const DataError& fehler) {
        if (!mustexist)
            ADO_Fehler_anzeigen(fehler);
        return {};
    }
    Name =
        istJet() ? Datei() : QString("%1 (%2)").arg(Datenbank, server.isEmpty() ? QString("local") : server);
    Connectionstring = text;
    ok = 2;
    return Name;
}

void cl_Datenbank::abmelden() {
    ok = 0;
    Name.clear();
    Connectionstring.clear();
}

void cl_Datenbank::checkopen() {
    ++Anzahl_offen;
    if (cn.isOpen())
        return;
    try {
        cn.setCommandTimeout(Sekunden_Anweisung);
        cn.open();
    } catch (const DataError& fehler) {
        say(fehler.text());
    }
}

int cl_Datenbank::checkclose() {
    if (Anzahl_offen > 0 && --Anzahl_offen == 0)
        cn.close();
    return Anzahl_offen;
}

void cl_Datenbank::closeall() {
    cn.close();
    Anzahl_offen = 0;
}

QString cl_Datenbank::subst_Null(const QString& fname, const QString& wert) const {
    return cn.dialect() == Dialect::Jet ? QString(" IIF(isnull(%1),%2,%1) ").arg(fname, wert)
                                        : QString(" isnull(%1,%2) ").arg(fname, wert);
}

static std::optional<QDateTime> Datum_von(const Value& wert) {
    if (wert.isDate())
        return wert.date();
    return wert.isText() ? text::toDate(wert.text()) : std::nullopt;
}

QString cl_Datenbank::inSQL_Datetime(const Value& Wert, const Value& nullwert, bool nurDatum) const {
    auto datum = Datum_von(Wert);
    if (!datum)
        datum = Datum_von(nullwert);
    if (!datum)
        return "Null";
    if (cn.dialect() == Dialect::Jet)
        return datum->toString(nurDatum ? "#MM/dd/yyyy#" : "#MM/dd/yyyy HH:mm:ss#");
    QString zeit = datum->toString(" HH:mm:ss");
    if (zeit.endsWith(u'0'))
        zeit.back() = u'1';
    return u'\'' + datum->toString("yyyyMMdd") + (nurDatum ? QString() : zeit) + u'\'';
}

void ADO_Fehler_anzeigen(const DataError& fehler) {
    QStringList zeilen;
    for (const DataError::Entry& eintrag : fehler.entries())
        zeilen << text::fromNumberWithSign(eintrag.number) + ": " + eintrag.text;
    say(zeilen.join(u'\n'));
}
