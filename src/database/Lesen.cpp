#include "database/Lesen.h"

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
