#include "start/Einstellungstext.h"

#include "platform/files/Files.h"
#include "platform/text/Case.h"

QString Abschnitt::Name() const {
    return Kopf.mid(1, Kopf.indexOf(u']') - 1);
}

QList<Abschnitt> Abschnitte_lesen(const QString& datei) {
    QList<Abschnitt> abschnitte{{}};
    for (files::LineReader zeilen(datei); zeilen.next();) {
        const QString zeile = zeilen.line().trimmed().section(u';', 0, 0);
        if (zeile.startsWith(u'['))
            abschnitte << Abschnitt{.Kopf = zeile, .Zeilen = {}};
        else if (!zeile.isEmpty())
            abschnitte.last().Zeilen << zeile;
    }
    return abschnitte;
}

void Abschnitte_schreiben(const QString& datei, const QList<Abschnitt>& abschnitte) {
    files::LineWriter zeilen(datei);
    for (const Abschnitt& abschnitt : abschnitte) {
        if (!abschnitt.Kopf.isEmpty())
            zeilen.write(abschnitt.Kopf);
        for (const QString& zeile : abschnitt.Zeilen)
            zeilen.write(zeile);
    }
    zeilen.commit();
}

bool istKennwort(const QString& schluessel) {
    return text::contains(schluessel, u"Kennwort") || text::contains(schluessel, u"Passwor");
}

QString Hilfetext(const QString& hilfedatei, const QString& schluessel, const QString& abschnitt) {
    QStringList text;
    bool sucht = abschnitt.isEmpty(), gefunden = false;
    for (files::LineReader zeilen(hilfedatei); zeilen.next();) {
        const QString zeile = zeilen.line().trimmed();
        if (gefunden && zeile.startsWith(u';'))
            text << zeile.mid(1);
        else if (gefunden) // a longer key that follows at once is another one
            gefunden = false;
        else if (zeile.startsWith(u'['))
            sucht |= text::startsWith(zeile, "[" + abschnitt + "]");
        else
            gefunden = sucht && text::startsWith(zeile, schluessel);
    }
    return text.join("\r\n");
}
