#include "database/cl_Datenbank.h"

#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Case.h"
#include "platform/text/Dates.h"
#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"

std::unique_ptr<cl_Datenbank> oDatenbank, oDNDatenbank;

constexpr int Sekunden_Anmeldung = 15;
/// Until an answer must have come. A server can fall silent while a window waits for it; what takes longer is
/// a LongCommand. A file always answers.
constexpr int Sekunden_Server = 30, Sekunden_Datei = 300;

void cl_Datenbank::Login_ini(const QString& abschnitt, bool mustexist) {
    const QString ordner = INI_Lesen(abschnitt, "Datenbankpfad");
    datenpfad = files::join(ordner.isEmpty() ? files::pathText(files::office()) : ordner, "");
    Datenbank = INI_Lesen(abschnitt, "Datenbank", "KMZ.MDB");
    server = INI_Lesen(abschnitt, "Server");
    cn.setTablePrefix(INI_Lesen(abschnitt, "JetPrefix"));
    Ado_Login(mustexist);
}

QString cl_Datenbank::Datei() const {
    return datenpfad.isEmpty() ? Datenbank : files::join(datenpfad, Datenbank);
}

DatabaseAddress cl_Datenbank::Adresse() const {
    if (text::same(files::suffixOf(Datenbank), u"MDB"))
        return {.file = Datei()};
    const bool eigenes = !Benutzer.isEmpty();
    return {.server = server,
            .catalogue = Datenbank,
            .user = eigenes ? Benutzer : INI_Lesen("Zugang", "SQL_Benutzer"),
            .password = eigenes ? Kennwort : INI_Lesen("Zugang", "SQL_Kennwort")};
}

QString cl_Datenbank::Bezeichnung() const {
    const QString datei = Adresse().file;
    return !datei.isEmpty() ? datei
                            : QString("%1 (%2)").arg(Datenbank, server.isEmpty() ? QString("local") : server);
}

QString cl_Datenbank::Ado_Login(bool mustexist) {
    abmelden();
    const DatabaseAddress adresse = Adresse();
    cn.setAddress(adresse);
    cn.setConnectTimeout(Sekunden_Anmeldung);
    cn.setCommandTimeout(adresse.file.isEmpty() ? Sekunden_Server : Sekunden_Datei);
    try {
        cn.open();
        cn.close();
    } catch (const DataError& fehler) {
        if (!mustexist)
            ADO_Fehler_anzeigen(fehler);
        return {};
    }
    Name = Bezeichnung();
    ok = 2;
    return Name;
}

void cl_Datenbank::abmelden() {
    ok = 0;
    Name.clear();
}

void cl_Datenbank::checkopen() {
    ++Anzahl_offen;
    if (cn.isOpen())
        return;
    try {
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
    return cn.dialect() == Dialect::Embedded ? QString(" IIF(isnull(%1),%2,%1) ").arg(fname, wert)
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
    if (cn.dialect() == Dialect::Embedded)
        return datum->toString(nurDatum ? "#MM/dd/yyyy#" : "#MM/dd/yyyy HH:mm:ss#");
    QString zeit = datum->toString(" HH:mm:ss");
    if (zeit.endsWith(u'0'))
        zeit.back() = u'1';
    return u'\'' + datum->toString("yyyyMMdd") + (nurDatum ? QString() : zeit) + u'\'';
}

QString cl_Datenbank::Zeitraum(const QString& spalte, const QDateTime& von, const QDateTime& bis) const {
    const auto tag = [this](const QDateTime& datum) { return inSQL_Datetime(datum, {}, true); };
    const QDateTime danach = bis.addDays(1);
    return spalte + ">=" + tag(von)
           + (danach.date().year() > 9999 ? QString() : " and " + spalte + "<" + tag(danach));
}

void ADO_Fehler_anzeigen(const DataError& fehler) {
    QStringList zeilen;
    for (const DataError::Entry& eintrag : fehler.entries())
        zeilen << text::fromNumberWithSign(eintrag.number) + ": " + eintrag.text;
    say(zeilen.join(u'\n'));
}
