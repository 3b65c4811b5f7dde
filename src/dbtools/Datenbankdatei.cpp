#include "dbtools/Datenbankdatei.h"

#include "database/Arbeitsdatenbank.h"
#include "platform/files/Files.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Case.h"
#include "shell/UI_Modul.h"

namespace {

bool gewarnt() {
    return confirm("Achtung !!!\r\rBitte gewährleisten Sie, daß kein anderer\rNutzer mit der Datenbank "
                   "arbeitet.\rBeenden Sie alle anderen Programmmodule.\r\r Fortsetzen ?");
}

QString daneben(const char* endung) {
    QString datei = oDatenbank->Datei();
    datei.chop(3);
    return datei + endung;
}

/// A connection of its own: the program's may have failed to open what is to be restored.
class Datei {
public:
    explicit Datei(const QString& pfad) : cn({.file = pfad}) { cn.open(); }
    Connection cn;

    /// Replaces an older copy once the new one is whole. Returns the state that it holds.
    unsigned kopieren(const QString& ziel) {
        const QString neue = ziel + ".neu";
        if (files::fileExists(neue)) // of a copy that was interrupted
            files::remove(neue);
        const unsigned stand = cn.writeCopy(neue);
        files::moveOver(neue, ziel);
        return stand;
    }
};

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
    Datei datei(sicherung);
    const QStringList tabellen = datei.cn.tables();
    const auto version = std::find_if(tabellen.begin(), tabellen.end(), [&](const QString& tabelle) {
        return text::same(tabelle.right(gesuchte.size()), gesuchte);
    });
    if (version == tabellen.end())
        throw Error("Die Datei \"" + sicherung + "\" enthält keine Arbeitsdatenbank.");
    datei.cn.setTablePrefix(version->chopped(gesuchte.size()));
    if (!Version_geeignet(datei.cn))
        throw Error("Die Datei \"" + sicherung + "\" gehört zu einer anderen Programmversion.");
}

} // namespace

void Stand_aufheben() {
    if (oDatenbank->cn.dialect() == Dialect::Embedded)
        Datei(oDatenbank->Datei()).kopieren(daneben("$$$"));
}

void Datenbank_komprimieren() {
    if (!gewarnt() || !Alle_Fenster_entladen())
        return;
    ausfuehren("Datenbank wurde nicht komprimiert!", [] {
        Datei datei(oDatenbank->Datei());
        const QString kopie = daneben("$$$");
        const unsigned stand = datei.kopieren(kopie);
        datei.cn.readCopy(kopie, stand); // unless somebody has stored something since
    });
    say("Datenbank wurde komprimiert/repariert.");
}

void Datenbank_sichern() {
    if (!gewarnt())
        return;
    const QString sicherung = daneben("SAV");
    if (files::fileExists(sicherung)
        && !ask("Es existiert bereits eine Sicherungsdatei dieser Datenbank.\r\rSicherungsdatei durch neue "
                "Sicherung ersetzen ?"))
        return say("Datenbank wurde nicht gesichert!");
    ausfuehren("Datenbank wurde nicht gesichert!", [&] { Datei(oDatenbank->Datei()).kopieren(sicherung); });
    say("Datenbank wurde in: \r" + sicherung + " gesichert.");
}

void Datenbank_wiederherstellen() {
    if (!gewarnt())
        return;
    const QString datenbank = oDatenbank->Datei(), sicherung = daneben("SAV");
    if (!files::fileExists(sicherung))
        return say("Es existiert keine Sicherungsdatei für die Datenbank!");
    if (!ask("Wiederherstellung der Datenbank kann erfolgen.\r\rDatenbank aus vorhandener Sicherung "
             "wiederherstellen ?"))
        return say("Datenbank wurde nicht wiederhergestellt!");
    if (!Alle_Fenster_entladen())
        return;
    ausfuehren("Datenbank wurde nicht wiederhergestellt!", [&] {
        Arbeitsdatenbank_pruefen(sicherung);
        if (!files::fileExists(datenbank))
            return files::backUp(sicherung, datenbank);
        try {
            Stand_aufheben();
        } catch (const DataError&) { // damaged, it can only be copied as it is
            files::backUp(datenbank, daneben("$$$"));
        }
        Datei(datenbank).cn.readCopy(sicherung);
    });
    say("Datenbank wurde wiederhergestellt");
    if (oDatenbank->ok == 0)
        oDatenbank->Ado_Login(false);
    Arbeitsdatenbank_oeffnen(); // it may be older than the program
}
