#include "planning/Satzabgleich.h"

#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"

qint64 Satz_einfuegen(const QString& tabelle, const QStringList& spalten, const QStringList& werte) {
    oDatenbank->cn.execute("Insert into " + tabelle + " (" + spalten.join(u',') + ") values ("
                           + werte.join(u',') + ")");
    return oDatenbank->cn.lastKey();
}

void Satz_aendern(const QString& tabelle, const QString& key, qint64 id, const QStringList& spalten,
                  const QStringList& alte, const QStringList& neue) {
    QStringList aenderungen;
    for (int i = 0; i < spalten.size(); ++i)
        if (alte[i] != neue[i])
            aenderungen << spalten[i] + u'=' + neue[i];
    if (!aenderungen.isEmpty())
        oDatenbank->cn.execute("Update " + tabelle + " set " + aenderungen.join(u',') + " where " + key + "="
                               + SQL_Zahl(id));
}

void Saetze_loeschen(const QString& tabelle, const QString& key, const QList<qint64>& ids) {
    for (const QString& liste : SQL_Listen(ids))
        oDatenbank->cn.execute("Delete from " + tabelle + " where " + key + " in (" + liste + ")");
}
