#include "layouts/Briefpapier.h"

#include "platform/files/Files.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Error.h"
#include "platform/text/Numbers.h"

#include <QRegularExpression>

namespace {

constexpr int Zahlenbreite = 5;
constexpr int Abstand = 2;
constexpr int Inhalt = 3 + 4 * (Zahlenbreite + Abstand); ///< where text or path begin

QString Satz(QChar art, std::initializer_list<double> zahlen, const QString& inhalt = {}) {
    QString satz = art + QString(Abstand, u' ');
    for (double zahl : zahlen) {
        const qint64 twips = qBound(qint64(-9999), text::toWhole(zahl), qint64(99999));
        satz += QString::number(twips).leftJustified(Zahlenbreite + Abstand);
    }
    return satz + inhalt;
}

/// RTF without its line ends, which mean nothing, except that they may end a control word.
QString Einzeilig(QString rtf) {
    static const QRegularExpression nachWort(R"(((?<!\\)(?:\\\\)*\\[A-Za-z]+-?\d*)[\r\n]+)");
    static const QRegularExpression zeilenende("[\r\n]+");
    return rtf.replace(nachWort, "\\1 ").remove(zeilenende);
}

std::array<double, 4> Zahlen(const QString& satz, const QString& datei) {
    std::array<double, 4> zahlen;
    for (int i = 0; i < 4; ++i) {
        const auto zahl = text::toNumber(satz.mid(3 + i * (Zahlenbreite + Abstand), Zahlenbreite));
        if (!zahl)
            throw Error("Die Datei " + datei + " ist kein Briefpapier.");
        zahlen[i] = *zahl;
    }
    return zahlen;
}

} // namespace

Briefpapier datei_laden(const QString& datei) {
    Briefpapier papier;
    for (files::LineReader zeilen(datei); zeilen.next();) {
        const QString& satz = zeilen.line();
        const QChar art = satz.isEmpty() ? QChar() : satz[0];
        if (!QStringView(u"TBLD").contains(art))
            continue;
        const auto [a, b, c, d] = Zahlen(satz, datei);
        const QString inhalt = satz.mid(Inhalt);
        if (art == u'T')
            papier.Zeilen.append({a, b, c, d, inhalt});
        else if (art == u'L')
            papier.Logos.append({a, b, c, d});
        else if (art == u'D')
            papier.Grenzlinie = {a, b, c, d};
        else
            papier.Bilder.append({a, b, c, d, inhalt});
        if (art == u'B' && !files::fileExists(inhalt))
            say("Datei:" + inhalt + "\rkonnte nicht gefunden werden!");
    }
    return papier;
}

void datei_speichern(const Briefpapier& papier, const QString& datei) {
    files::LineWriter zeilen(datei);
    for (const Zeile_Typ& z : papier.Zeilen)
        if (!z.Text.isEmpty())
            zeilen.write(Satz(u'T', {z.Left, z.Top, z.Height, z.Width}, Einzeilig(z.Text)));
    for (const Bild_Typ& b : papier.Bilder)
        if (!b.Pfad.isEmpty())
            zeilen.write(Satz(u'B', {b.Left, b.Top, b.Height, b.Width}, b.Pfad));
    for (const Logo_Typ& l : papier.Logos)
        zeilen.write(Satz(u'L', {l.Left, l.Top, l.Height, l.Width}));
    const Linie_Typ& grenze = papier.Grenzlinie;
    zeilen.write(Satz(u'D', {grenze.X1, grenze.Y1, grenze.X2, grenze.Y2}));
    zeilen.commit();
    say("Datei gespeichert");
}
