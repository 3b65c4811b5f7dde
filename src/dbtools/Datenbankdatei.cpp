#include "dbtools/Datenbankdatei.h"

#include "database/Arbeitsdatenbank.h"
#include "database/Datenbankkopien.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Case.h"
#include "shell/UI_Modul.h"

#include <QFileInfo>

bool Kollegen_gewarnt() {
    return confirm("Achtung !!!\r\rBitte gewährleisten Sie, daß kein anderer\rNutzer mit der Datenbank "
                   "arbeitet.\rBeenden Sie alle anderen Programmmodule.\r\r Fortsetzen ?");
}

namespace {

template<class Arbeit>
void ausfuehren(const QString& misslungen, Arbeit arbeit) {
    try {
        const BusyPointer beschaeftigt;
        arbeit();
    } catch (const Error& fehler) {
        throw Error(misslungen + "\r\r" + fehler.text());
    }
}

void Arbeitsdatenbank_pruefen(const QString& sicherung) {
    constexpr QStringView gesuchte = u"db_version"; // behind the prefix that some offices have
    Connection cn({.file = sicherung});
    cn.open();
    const QStringList tabellen = cn.tables();
    const auto version = std::find_if(tabellen.begin(), tabellen.end(), [&](const QString& tabelle) {
        return text::same(tabelle.right(gesuchte.size()), gesuchte);
    });
    if (version == tabellen.end())
        throw Error("Die Datei \"" + sicherung + "\" enthält keine Arbeitsdatenbank.");
    cn.setTablePrefix(version->chopped(gesuchte.size()));
    if (!Version_geeignet(cn))
        throw Error("Die Datei \"" + sicherung + "\" gehört zu einer anderen Programmversion.");
}

QString Zeitpunkt(const QString& sicherung) {
    return QFileInfo(files::real(sicherung)).lastModified().toString("dd.MM.yyyy HH:mm");
}

} // namespace

void Datenbank_komprimieren() {
    if (!Kollegen_gewarnt() || !Alle_Fenster_entladen())
        return;
    ausfuehren("Datenbank wurde nicht komprimiert!", [] { Datenbankkopien().komprimieren(); });
    say("Datenbank wurde komprimiert/repariert.");
}

void Datenbank_sichern() {
    if (!Kollegen_gewarnt())
        return;
    const QString sicherung = Datenbankkopien::Sicherung();
    if (files::fileExists(sicherung)
        && !ask("Es existiert bereits eine Sicherungsdatei dieser Datenbank.\rSicherung vom: "
                + Zeitpunkt(sicherung) + "\r\rSicherungsdatei durch neue Sicherung ersetzen ?"))
        return say("Datenbank wurde nicht gesichert!");
    ausfuehren("Datenbank wurde nicht gesichert!", [] { Datenbankkopien().sichern(); });
    say("Datenbank wurde in: \r" + files::real(sicherung) + " gesichert.");
}

void Datenbank_wiederherstellen() {
    if (!Kollegen_gewarnt())
        return;
    const QString sicherung = Datenbankkopien::Sicherung();
    if (!files::fileExists(sicherung))
        return say("Es existiert keine Sicherungsdatei für die Datenbank!");
    if (!ask("Wiederherstellung der Datenbank kann erfolgen.\r\rDatenbank: "
             + files::real(oDatenbank->Datei()) + "\rSicherung vom: " + Zeitpunkt(sicherung)
             + "\r\rWas seitdem gespeichert wurde, fehlt dann, auch Rechnungen, die der Kunde schon hat. "
               "Ihre Nummern werden noch einmal vergeben."
               "\r\rDatenbank aus vorhandener Sicherung wiederherstellen ?"))
        return say("Datenbank wurde nicht wiederhergestellt!");
    if (!Alle_Fenster_entladen())
        return;
    QString vorher;
    ausfuehren("Datenbank wurde nicht wiederhergestellt!", [&] {
        Arbeitsdatenbank_pruefen(sicherung);
        vorher = Datenbankkopien().wiederherstellen();
    });
    say("Datenbank wurde wiederhergestellt" + Kopie_genannt(vorher));
    if (oDatenbank->ok == 0)
        oDatenbank->Ado_Login(false);
    Arbeitsdatenbank_oeffnen(); // it may be older than the program
}
