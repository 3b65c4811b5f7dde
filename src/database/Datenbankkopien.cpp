#include "database/Datenbankkopien.h"

#include "database/cl_Datenbank.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Case.h"

#include <QFileInfo>
#include <QSysInfo>
#include <QUuid>

namespace {

constexpr int Geduld = 10'000;            // milliseconds that the user waits for another program's copy
constexpr int lange_Kopie = 60'000;       // that won't end just now
constexpr int laengste_Kopie = 3'600'000; // after that, its machine has failed

// How many earlier states stay, and how many of them however large they are.
constexpr int hoechstens = 10, mindestens = 3;
constexpr qint64 Platz = qint64(1) << 30;

QString daneben(const QString& endung) {
    QString datei = oDatenbank->Datei();
    datei.chop(4);
    return datei + endung;
}

/// A connection of its own: the program's may have failed to open what is to be restored.
class Datei {
public:
    explicit Datei(const QString& pfad) : cn({.file = pfad}) { cn.open(); }
    Connection cn;

    struct Kopie {
        QString Pfad;
        unsigned Stand; ///< of the database when it was copied
    };
    /// Under a name of its own: one whose machine seemed to have failed may still write, too.
    Kopie kopieren() {
        const QString ordner = files::folderOf(daneben("")), endung = ".NEU";
        // What an interrupted copy has left; a machine that failed may hold it still.
        for (const QString& rest : files::list(ordner, files::nameOf(daneben(".*" + endung + "*"))))
            QFile::remove(files::real(files::join(ordner, rest)));
        const QString neue = daneben(u'.' + QUuid::createUuid().toString(QUuid::Id128).left(8) + endung);
        return {neue, cn.writeCopy(neue)};
    }
};

const QStringList Journale = {"-journal", "-wal", "-shm"};

/// Where the present state can be kept: under the clock's time, and never in the place of another one.
QString neuer_Stand() {
    return files::datedPath(daneben(".SAV"));
}

/// The earlier states, those written last first. Other files are the user's own.
QStringList fruehere_Staende(const QString& neuer) {
    const QString ordner = files::folderOf(neuer), anfang = files::nameOf(daneben(" "));
    QList<std::pair<QDateTime, QString>> staende;
    for (const QString& name : files::list(ordner, anfang + "*.SAV")) {
        const QString pfad = files::join(ordner, name);
        if (!text::same(pfad, neuer)
            && QDateTime::fromString(name.mid(anfang.size()).chopped(4), files::pathTime).isValid())
            staende << std::pair(QFileInfo(files::real(pfad)).lastModified(), pfad);
    }
    std::sort(staende.begin(), staende.end(), std::greater());
    QStringList pfade;
    for (const auto& [zeit, pfad] : std::as_const(staende))
        pfade << pfad;
    return pfade;
}

void Staende_aufraeumen(const QString& neuer) {
    const QStringList fruehere = fruehere_Staende(neuer);
    QFile datei(files::real(neuer));
    qint64 belegt = datei.size();
    // Whatever the clocks said, it counts as the last one.
    if (!fruehere.isEmpty() && datei.open(QIODevice::ReadWrite))
        datei.setFileTime(
            qMax(QDateTime::currentDateTime(), QFileInfo(files::real(fruehere[0])).lastModified().addSecs(2)),
            QFileDevice::FileModificationTime);
    int anzahl = 1;
    for (const QString& stand : fruehere) {
        ++anzahl;
        const bool zuviel = anzahl > hoechstens || (anzahl > mindestens && belegt > Platz);
        belegt += QFileInfo(files::real(stand)).size();
        for (const QString& teil : QStringList{""} + Journale)
            if (zuviel && files::fileExists(stand + teil))
                files::remove(stand + teil);
    }
}

} // namespace

Datenbankkopien::Datenbankkopien() : sperre_(files::real(daneben(".LCK"))) {
    sperre_.setStaleLockTime(laengste_Kopie);
    const QDateTime seit = QFileInfo(sperre_.fileName()).lastModified();
    const bool lange = seit.isValid() && seit.msecsTo(QDateTime::currentDateTime()) > lange_Kopie;
    if (sperre_.tryLock(lange ? 0 : Geduld) || sperre_.error() != QLockFile::LockFailedError)
        return;
    qint64 programm = 0;
    QString rechner, name;
    sperre_.getLockInfo(&programm, &rechner, &name); // nothing when it failed before its name was written
    if (rechner == QSysInfo::machineHostName()
        || !ask(
            QString("%1 kopiert seit %2 die Datenbank.\rWenn er abgestürzt ist, müssen "
                    "Sie nicht auf ihn warten.\r\rFortsetzen ?")
                .arg(rechner.isEmpty() ? "Ein anderer Arbeitsplatz" : "Der Arbeitsplatz „" + rechner + "“",
                     seit.toString("dd.MM.yyyy HH:mm"))))
        throw Error(
            "Ein anderer Arbeitsplatz kopiert gerade die Datenbank. Bitte versuchen Sie es noch einmal.");
    if (sperre_.removeStaleLockFile())
        sperre_.tryLock(0);
}

QString Datenbankkopien::Sicherung() {
    return daneben(".SAV");
}

void Datenbankkopien::sichern() const {
    showStep("Die Sicherung wird geschrieben und geprüft ...");
    files::moveOver(Datei(oDatenbank->Datei()).kopieren().Pfad, Sicherung());
}

void Datenbankkopien::komprimieren() const {
    showStep("Die Datenbank wird gepackt und geprüft ...");
    Datei datenbank(oDatenbank->Datei());
    const Datei::Kopie kopie = datenbank.kopieren();
    const QString gepackte = daneben(".$$$");
    files::moveOver(kopie.Pfad, gepackte);
    showStep("Die gepackte Datenbank wird übernommen ...");
    datenbank.cn.readCopy(gepackte, kopie.Stand);
}

QString Datenbankkopien::aufbewahren() const {
    showStep("Der jetzige Stand der Datenbank wird aufbewahrt ...");
    const QString kopie = Datei(oDatenbank->Datei()).kopieren().Pfad, stand = neuer_Stand();
    files::move(kopie, stand);
    Staende_aufraeumen(stand);
    return stand;
}

QString Datenbankkopien::wiederherstellen() const {
    const QString datei = oDatenbank->Datei();
    if (!files::fileExists(datei))
        return ersetzen();
    try {
        Datei datenbank(datei);
        QString vorher;
        try {
            vorher = aufbewahren();
        } catch (const DamagedFile&) { // in parts: it can only be copied as it is
            vorher = neuer_Stand();
            files::backUp(datei, vorher);
            Staende_aufraeumen(vorher);
        }
        showStep("Die Sicherung wird geprüft und übernommen ...");
        datenbank.cn.readCopy(Sicherung());
        return vorher;
    } catch (const DamagedFile&) {
        return ersetzen();
    }
}

/// At every moment the old file or the new one is there, whole.
QString Datenbankkopien::ersetzen() const {
    showStep("Die Sicherung wird geprüft und übernommen ...");
    const QString datei = oDatenbank->Datei(), neue = Datei(Sicherung()).kopieren().Pfad,
                  vorher = neuer_Stand();
    // Left behind, a journal would write old pages into the new file.
    for (const QString& journal : Journale)
        if (files::fileExists(datei + journal))
            files::move(datei + journal, vorher + journal);
    const bool ersetzt = files::fileExists(datei);
    if (ersetzt) {
        files::takeRights(datei, neue);
        files::nameAlso(datei, vorher);
    }
    files::moveOver(neue, datei);
    if (!ersetzt)
        return {};
    Staende_aufraeumen(vorher);
    return vorher;
}

QString Stand_aufbewahren() {
    if (oDatenbank->cn.dialect() != Dialect::Embedded)
        return {};
    const QString kopie = Datenbankkopien().aufbewahren();
    showStep({});
    return kopie;
}

QString Kopie_genannt(const QString& kopie) {
    return kopie.isEmpty() ? QString() : "\r\rDer Stand davor liegt in: \r" + files::real(kopie);
}
