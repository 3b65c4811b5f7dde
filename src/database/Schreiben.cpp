#include "database/Schreiben.h"

#include "platform/data/Recordset.h"
#include "shell/SQL_Text.h"

#include <QRegularExpression>

QString SQL_Satz(const QString& tabelle, const QString& key, qint64 id, const Satzwerte& werte) {
    QStringList spalten, inhalte, zuweisungen;
    for (const auto& [spalte, wert] : werte) {
        spalten << spalte;
        inhalte << wert;
        zuweisungen << spalte + u'=' + wert;
    }
    return id != 0 ? "Update " + tabelle + " set " + zuweisungen.join(u',') + " where " + key + u'='
                         + SQL_Zahl(id)
                   : "Insert into " + tabelle + " (" + spalten.join(u',') + ") values (" + inhalte.join(u',')
                         + u')';
}

qint64 Satz_schreiben(Connection& cn, const QString& tabelle, const QString& key, qint64 id,
                      const Satzwerte& werte) {
    cn.execute(SQL_Satz(tabelle, key, id, werte));
    return id != 0 ? id : cn.lastKey();
}

QString SQL_mitgehend(const QString& spalte, const QString& andere, const QString& wert) {
    return "case when " + spalte + u'=' + andere + " then " + wert + " else " + spalte + " end";
}

Satzwerte Geaenderte_Werte(const Satzwerte& alte, const Satzwerte& neue) {
    Satzwerte andere;
    for (int i = 0; i < neue.size(); ++i)
        if (neue[i] != alte[i])
            andere << neue[i];
    return andere;
}

void Abschluss::abschliessen(Transaction& alles, Connection& cn, const QString& tabelle, const QString& key,
                             qint64 id) {
    const QString abfrage = "Select * from " + tabelle + " where " + key + u'=' + SQL_Zahl(id);
    const QString werte = Recordset(cn, abfrage).allText();
    try {
        alles.commit();
    } catch (const CommitInDoubt&) {
        id_ = id;
        abfrage_ = abfrage;
        werte_ = werte;
        throw CommitInDoubt("Bitte speichern Sie noch einmal. Doppelt wird dabei nichts gespeichert.");
    }
    id_ = 0;
}

qint64 Abschluss::wiedergefunden(Connection& cn) {
    if (id_ != 0 && Recordset(cn, abfrage_).allText() != werte_)
        id_ = 0;
    return id_;
}

QString Fremde_Aenderung::Frage(QStringList jetzt) const {
    jetzt.replaceInStrings(QRegularExpression("^$"), "(leer)");
    return text() + "\rDort steht jetzt: " + jetzt.join(", ")
           + "\rSoll Ihre Fassung die des anderen Arbeitsplatzes ersetzen ?";
}
