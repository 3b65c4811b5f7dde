#include "shell/SQL_Text.h"

#include "platform/text/CodePages.h"
#include "platform/text/Numbers.h"

#include <unordered_set>

/// "N" only before letters that need it: on SQL Server an older column is found by its index without it.
static QString Literal(const Value& wert) {
    const QString text = wert.text();
    return (text::fits(text) ? "'" : "N'") + QString(text).replace(u'\'', "''") + "'";
}

QString SQL_Text(const Value& wert, const Value& fuerNull, const Value& fuerLeer) {
    const Value& stattdessen = wert.isNull() ? fuerNull : fuerLeer;
    if (!wert.isEmpty())
        return Literal(wert);
    return stattdessen.isNull() ? "Null" : Literal(stattdessen);
}

QString SQL_Zahl(const Value& wert) {
    QString zahl = text::toPointNumber(wert.number());
    if (zahl.startsWith("0."))
        zahl.remove(0, 1);
    else if (zahl.startsWith("-0."))
        zahl.remove(1, 1);
    return zahl;
}

QString SQL_Cent(const Value& betrag, bool ganze) {
    return QString::number(ganze ? text::toWhole(betrag.number()) * 100
                                 : text::toHundredths(betrag.number()));
}

QString SQL_Liste(const QList<qint64>& ids) {
    QStringList texte;
    for (qint64 id : ids)
        texte << QString::number(id);
    return texte.join(u',');
}

QStringList SQL_Listen(QList<qint64> ids) {
    constexpr qsizetype laenge = 1000;
    std::unordered_set<qint64> bekannte;
    ids.removeIf([&](qint64 id) { return !bekannte.insert(id).second; });
    QStringList listen;
    for (qsizetype anfang = 0; anfang < ids.size(); anfang += laenge)
        listen << SQL_Liste(ids.mid(anfang, laenge));
    return listen;
}

QString Like_maskieren(const QString& text) {
    QString maskiert;
    for (QChar zeichen : text)
        maskiert +=
            zeichen == u'_' || zeichen == u'%' || zeichen == u'[' ? QString("[%1]").arg(zeichen) : zeichen;
    return maskiert;
}
