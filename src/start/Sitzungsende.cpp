#include "start/Sitzungsende.h"

#include "platform/forms/Window.h"

#include <QSessionManager>
#include <QSocketNotifier>
#include <QTimer>

#include <cerrno>
#include <csignal>
#include <fcntl.h>
#include <unistd.h>

static int Meldung[2]; // a pipe: a signal may come amid anything

static void melden(int) {
    const int fehler = errno;
    [[maybe_unused]] const auto geschrieben = write(Meldung[1], "", 1);
    errno = fehler;
}

/// A command that paints its progress ends first: what is stored meanwhile would belong to its transaction.
static void beenden(const Window* start) {
    if (repainting())
        QTimer::singleShot(1, start, [start] { beenden(start); });
    else if (Window::askAll(start))
        QApplication::quit();
}

void Sitzungsende_beachten(const Window* start) {
    QObject::connect(qApp, &QGuiApplication::commitDataRequest, start, [start](QSessionManager& sitzung) {
        sitzung.setRestartHint(QSessionManager::RestartNever); // it would come back without its office
        if (!sitzung.allowsInteraction())
            return;
        if (!repainting() && Window::askAll(start))
            sitzung.release();
        else
            sitzung.cancel();
    });

    if (pipe2(Meldung, O_CLOEXEC) != 0)
        return;
    auto* leser = new QSocketNotifier(Meldung[0], QSocketNotifier::Read, qApp);
    on(leser, &QSocketNotifier::activated, start, [start] {
        char zeichen = 0;
        if (read(Meldung[0], &zeichen, 1) == 1)
            beenden(start);
    });
    struct sigaction bei {};
    bei.sa_handler = melden;
    bei.sa_flags = SA_RESTART;
    for (const int signal : {SIGTERM, SIGHUP, SIGINT}) {
        struct sigaction bisher {};
        sigaction(signal, nullptr, &bisher);
        if (bisher.sa_handler != SIG_IGN) // as "nohup" wants it
            sigaction(signal, &bei, nullptr);
    }
    std::signal(SIGPIPE, SIG_IGN); // nobody may read its warnings any more
}
