#include "platform/forms/Guard.h"

#include "platform/forms/Dialogs.h"
#include "platform/forms/Keys.h"
#include "platform/text/Error.h"

#include <QSet>
#include <QTimer>
#include <QtDebug>

// Windows between their unloading and their deletion.
static QSet<const QObject*>& unloaded() {
    static QSet<const QObject*> windows;
    return windows;
}

void guard_detail::silence(const QObject* window, bool silent) {
    if (silent)
        unloaded().insert(window);
    else
        unloaded().remove(window);
}

bool guard_detail::silenced(const QObject* object) {
    if (unloaded().isEmpty())
        return false;
    for (; object; object = object->parent())
        if (unloaded().contains(object))
            return true;
    return false;
}

static const QString whatNow = "\rBitte speichern Sie Ihre Arbeit und starten Sie das Programm neu.";

/// What the error says that is being caught.
static QString caughtText() {
    try {
        throw;
    } catch (const Error& error) {
        return error.text();
    } catch (const std::exception& error) {
        return "Unerwarteter Fehler: " + QString::fromUtf8(error.what()) + whatNow;
    } catch (...) {
        return "Unerwarteter Fehler." + whatNow;
    }
}

static void report(const QString& text) {
    // A timer that fails again while the box is open must not pile up boxes.
    static bool open = false;
    if (open) {
        qWarning().noquote() << text;
        return;
    }
    open = true;
    try {
        say(text);
    } catch (...) {
        qWarning().noquote() << text;
    }
    open = false;
}

static int painting = 0; // no box may open meanwhile

static void reportLater(const QString& text) {
    // What cannot be painted fails anew whenever a box above it goes.
    static QSet<QString> painted;
    if (painting > 0) {
        if (painted.contains(text))
            return;
        painted.insert(text);
    }
    QTimer::singleShot(0, qApp, [text] { report(text); });
}

void guarded(const std::function<void()>& handler) {
    try {
        handler();
    } catch (...) {
        painting > 0 ? reportLater(caughtText()) : report(caughtText());
    }
}

bool Application::notify(QObject* receiver, QEvent* event) {
    const int before = painting;
    painting += event->type() == QEvent::Paint;
    bool done = false;
    try {
        done = isKeptBack(receiver, event) || QApplication::notify(receiver, event);
    } catch (...) {
        reportLater(caughtText());
    }
    painting = before;
    return done;
}
