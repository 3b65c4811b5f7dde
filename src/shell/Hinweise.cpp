#include "shell/Hinweise.h"

#include "platform/forms/Dialogs.h"

QString Die_ersten(const QStringList& namen) {
    constexpr qsizetype hoechstens = 10;
    const qsizetype weitere = namen.size() - hoechstens;
    return namen.mid(0, hoechstens).join(", ")
           + (weitere > 0 ? QString(" und %1 weitere").arg(weitere) : QString());
}

void Hinweise_zeigen(const QStringList& zeilen) {
    constexpr qsizetype Anzahl = 20;
    if (zeilen.isEmpty())
        return;
    QStringList gezeigt = zeilen.mid(0, Anzahl);
    if (zeilen.size() > Anzahl)
        gezeigt << QString("... und %1 weitere").arg(zeilen.size() - Anzahl);
    say(gezeigt.join(u'\n'));
}
