#include "planning/Satzabgleich.h"

#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"

qint64 Satzabgleich::schreiben(qint64 id, const QStringList& werte) {
    Connection& cn = oDatenbank->cn;
    const auto alte = gespeicherte_.constFind(id);
    if (alte == gespeicherte_.cend()) {
        cn.execute("Insert into " + tabelle_ + " (" + spalten_.join(u',') + ") values (" + werte.join(u',')
                   + ")");
        geaendert_ = true;
        return cn.lastKey();
    }
    QStringList neue;
    for (int i = 0; i < werte.size(); ++i)
        if (werte[i] != alte->at(i))
            neue << spalten_[i] + u'=' + werte[i];
    if (!neue.isEmpty()) {
        cn.execute("Update " + tabelle_ + " set " + neue.join(u',') + " where " + key_ + "=" + SQL_Zahl(id));
        geaendert_ = true;
    }
    gespeicherte_.erase(alte);
    return id;
}

void Satzabgleich::Rest_loeschen() {
    for (const QString& ids : SQL_Listen(gespeicherte_.keys())) {
        oDatenbank->cn.execute("Delete from " + tabelle_ + " where " + key_ + " in (" + ids + ")");
        geaendert_ = true;
    }
    gespeicherte_.clear();
}
