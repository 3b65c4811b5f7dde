#include "database/Lesen.h"

#include <span>

QList<qint64> Ids_lesen(Connection& cn, const QString& sql) {
    QList<qint64> ids;
    for (Recordset zeilen(cn, sql); zeilen.next();)
        if (!zeilen[0].isNull())
            ids << zeilen[0].whole();
    return ids;
}

QStringList Texte_lesen(Connection& cn, const QString& sql) {
    QStringList texte;
    for (Recordset zeilen(cn, sql); zeilen.next();)
        if (!zeilen[0].isNull())
            texte << zeilen[0].text();
    return texte;
}

Value Feldwert(const Recordset& rs, QAnyStringView feld) {
    const int spalte = rs.fieldIndex(feld);
    return spalte < 0 ? Value() : rs[spalte];
}

std::array<QString, 2> Postanschrift(const Recordset& rs, const QString& vorsatz) {
    const auto verbinden = [&](std::span<const char* const> spalten, QChar trenner) {
        QStringList texte;
        for (const char* spalte : spalten)
            if (const QString text = Feldwert(rs, vorsatz + spalte).text().trimmed(); !text.isEmpty())
                texte << text;
        return texte.join(trenner);
    };
    const std::span spalten(Anschriftspalten);
    return {verbinden(spalten.first(4), u'\r'), verbinden(spalten.last(3), u' ')};
}
