#include "shell/Hinweise.h"

#include "platform/forms/Dialogs.h"

void Hinweise_zeigen(const QStringList& zeilen) {
    constexpr qsizetype Anzahl = 20;
    if (zeilen.isEmpty())
        return;
    QStringList gezeigt = zeilen.mid(0, Anzahl);
    if (zeilen.size() > Anzahl)
        gezeigt << QString("... und %1 weitere").arg(zeilen.size() - Anzahl);
    say(gezeigt.join(u'\n'));
}
