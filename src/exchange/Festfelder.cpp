#include "exchange/Festfelder.h"

#include "platform/text/Error.h"
#include "platform/text/Numbers.h"

QString Textfeld(const QString& text, int breite) {
    QString feld = text.left(breite);
    for (QChar& zeichen : feld)
        if (zeichen < u' ')
            zeichen = u' ';
        else if (zeichen.isSurrogate()) // one character each, also in the file
            zeichen = u'?';
    return feld.leftJustified(breite);
}

QString Zahlfeld(qint64 zahl, int breite) {
    QString feld = QString("%1").arg(zahl, breite, 10, QChar(u'0'));
    if (zahl < 0 || feld.size() > breite)
        throw Error("Für negative oder so große Zahlen ist in dieser Datei kein Platz.");
    return feld;
}

QString Mengenfeld(double menge, int breite) {
    constexpr int Tausendstel = 1000;
    return Zahlfeld(text::toWhole(menge * Tausendstel), breite);
}
