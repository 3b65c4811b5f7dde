#include "exchange/Idteile.h"

#include "shell/SQL_Text.h"

QStringList Idteile(const QList<qint64>& ids) {
    constexpr qsizetype Anzahl = 500;
    QStringList teile;
    for (qsizetype i = 0; i < ids.size(); i += Anzahl)
        teile << SQL_Liste(ids.mid(i, Anzahl));
    return teile;
}

Untersaetze::Untersaetze(Connection& cn, const QString& sql) : saetze_(cn, sql) {
    while (saetze_.next())
        zeilen_[saetze_[0].wholeOr(0)] << saetze_.row();
}
