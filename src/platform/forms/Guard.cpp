#include "platform/forms/Guard.h"

#include "platform/forms/Dialogs.h"
#include "platform/text/Error.h"

#include <QSet>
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

void guarded(const std::function<void()>& handler) {
    try {
        handler();
    } catch (const Error& error) {
        report(error.text());
    } catch (const std::exception& error) {
        report("Unerwarteter Fehler: " + QString::fromUtf8(error.what()));
    } catch (...) {
        report("Unerwarteter Fehler");
    }
}
