#include "database/NeuesBuero.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "platform/text/Error.h"
#include "start/Beispielvorgaenge.h"
#include "start/Plenvo_start.h"
#include "start/Sitzungsende.h"

#include <QApplication>
#include <QFileInfo>
#include <QTimer>

#include <cstring>

// plenvo SETTINGS-FILE                      opens the office that the file belongs to
// plenvo --new-office FOLDER DATA-FOLDER... lays out an office there from what stands in the others

static int runWithoutWindows(const std::function<void()>& work) {
    try {
        work();
        return 0;
    } catch (const Error& error) {
        qCritical().noquote() << error.text();
        return 1;
    }
}

int main(int count, char** words) {
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "xcb;wayland"); // under Wayland no program is asked before logging out
    words[0] = basename(words[0]); // by this GNOME finds the menu's entry, and can name who has unsaved work
    Application application(count, words);
    QApplication::setApplicationName("Plenvo");
    QApplication::setApplicationVersion(PLENVO_VERSION);
    look::apply(application);
    const QStringList line = application.arguments().mid(1);
    if (line.value(0) == "--new-office")
        return runWithoutWindows([&] {
            Buero_anlegen(QFileInfo(line.value(1)).absoluteFilePath(), line.mid(2), Vorgaenge_nachspielen);
        });

    if (!INI_Pfad_setzen(line.join(u' '))) // a path with blanks needs no quotes
        return 1;
    auto* fenster = new Plenvo_start;
    Sitzungsende_beachten(fenster);
    // From the event loop: nothing else could end the program while the start asks something.
    QTimer::singleShot(0, fenster, &Plenvo_start::starten);
    return QApplication::exec();
}
