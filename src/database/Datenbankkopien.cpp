#include "database/Datenbankkopien.h"

#include "database/cl_Datenbank.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Busy.h"
#include "platform/text/Dates.h"

#include <QFileInfo>

namespace {

constexpr int Geduld = 10'000;            // milliseconds until another program must have written its copy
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
    Kopie kopieren() {
        const QString neue = daneben(".NEU");
        if (files::fileExists(neue)) // of a copy that was interrupted
            files::remove(neue);
        return {neue, cn.writeCopy(neue)};
    }
};

/// The earlier states that are kept, each with its files: some have a journal.
class Staende {
public:
    Staende() {
        for (const QString& datei : files::list(ordner_, anfang_ + u'*'))
            if (const QString zeit = datei.mid(anfang_.size(), qstrlen(Zeitform)); Zeit(zeit).isValid())
                dateien_[zeit] << files::join(ordner_, datei);
    }

    /// Later than all others, whatever the clock says: the oldest ones go.
    QString neuer() const {
        QDateTime zeit = text::now();
        if (!dateien_.isEmpty())
            zeit = qMax(zeit, Zeit(dateien_.lastKey()).addSecs(1));
        return files::join(ordner_, anfang_ + zeit.toString(Zeitform) + ".SAV");
    }

    void aufraeumen() const {
        int anzahl = 0;
        qint64 belegt = 0;
        for (auto stand = dateien_.cend(); stand != dateien_.cbegin();) {
            --stand;
            ++anzahl;
            const bool zuviel = anzahl > hoechstens || (anzahl > mindestens && belegt > Platz);
            for (const QString& datei : *stand) {
                belegt += QFileInfo(files::real(datei)).size();
                if (zuviel)
                    files::remove(datei);
            }
        }
    }

private:
    static constexpr char Zeitform[] = "yyyy-MM-dd HH.mm.ss";
    static QDateTime Zeit(const QString& text) {
        QDateTime zeit = QDateTime::fromString(text, Zeitform);
        zeit.setTimeSpec(Qt::UTC);
        return zeit;
    }

    const QString ordner_ = files::folderOf(oDatenbank->Datei()), anfang_ = files::nameOf(daneben(" "));
    QMap<QString, QStringList> dateien_; ///< by their time
};

} // namespace

Datenbankkopien::Datenbankkopien() : sperre_(files::real(daneben(".LCK"))) {
    sperre_.setStaleLockTime(laengste_Kopie);
    if (!sperre_.tryLock(Geduld) && sperre_.error() == QLockFile::LockFailedError)
        throw Error(
            "Ein anderer Arbeitsplatz kopiert gerade die Datenbank. Bitte versuchen Sie es noch einmal.");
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
    const QString kopie = Datei(oDatenbank->Datei()).kopieren().Pfad, stand = Staende().neuer();
    files::moveOver(kopie, stand);
    Staende().aufraeumen();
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
            vorher = Staende().neuer();
            files::backUp(datei, vorher);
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
                  vorher = Staende().neuer();
    // Left behind, a journal would write old pages into the new file.
    for (const char* journal : {"-journal", "-wal", "-shm"})
        if (files::fileExists(datei + journal))
            files::move(datei + journal, vorher + journal);
    const bool ersetzt = files::fileExists(datei);
    if (ersetzt) {
        files::takeRights(datei, neue);
        files::nameAlso(datei, vorher);
    }
    files::moveOver(neue, datei);
    Staende().aufraeumen();
    return ersetzt ? vorher : QString();
}

QString Stand_aufbewahren() {
    if (oDatenbank->cn.dialect() != Dialect::Embedded)
        return {};
    const QString kopie = Datenbankkopien().aufbewahren();
    showStep({});
    return kopie;
}

QString Kopie_genannt(const QString& kopie) {
    return kopie.isEmpty() ? QString() : "\r\rDer Stand davor liegt in: \r" + kopie;
}
