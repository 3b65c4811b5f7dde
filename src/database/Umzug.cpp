#include "database/Umzug.h"

#include "database/Arbeitsdatenbank.h"
#include "database/NeuesBuero.h"
#include "database/Schema.h"
#include "platform/data/Recordset.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Dates.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

namespace {

constexpr int Portion = 200; // rows that travel together: on its own, each would take a moment

QString SQL_Wert(const Value& wert) {
    if (wert.isDate()) // a server's dates begin in 1753; older ones were mistyped
        return "'" + qMax(wert.date(), text::dateTime(1753, 1, 1)).toString("yyyyMMdd HH:mm:ss") + "'";
    if (const auto* zahl = std::get_if<double>(&wert.data())) // to the last digit
        return QString::number(*zahl, 'E', 16);
    return wert.isText() ? SQL_Text(wert, {}, "") : wert.isNull() ? "Null" : SQL_Zahl(wert);
}

class Umzug {
public:
    Umzug(Connection& alt, Connection& neu) : alt_(alt), neu_(neu) {
        for (const Tabelle& tabelle : Schema())
            alle_ += SQL_Anzahl(alt, tabelle.Name) + 1; // for its next key
    }

    void Tabelle_uebernehmen(const Tabelle& tabelle);

private:
    void Zeilen_uebernehmen(const Tabelle& tabelle, const QStringList& keys, const QStringList& anweisungen);
    QString Abgelehnte(const Tabelle& tabelle, const QStringList& keys);

    Connection &alt_, &neu_;
    qint64 alle_ = 0, fertige_ = 0; ///< rows
};

void Umzug::Tabelle_uebernehmen(const Tabelle& tabelle) {
    const QString name = "[" + tabelle.Name + "]", key = "[" + tabelle.Key + "]";
    QStringList felder;
    for (const Field& feld : neu_.columns(tabelle.Name))
        felder << "[" + feld.name + "]";
    const QString spalten = felder.join(u',');
    neu_.execute("Delete from " + name);
    // One row more takes the next key along: other rows may still name deleted ones by theirs.
    alt_.execute(QString("Insert into %1 ([%2]) values (Null)").arg(name, tabelle.Spalten[0].Name));
    const QString letzter = QString::number(alt_.lastKey());

    QString bisher;
    while (true) {
        Recordset zeilen(
            alt_,
            QString("Select top %1 %2 from %3%4 order by %5").arg(Portion).arg(spalten, name, bisher, key));
        QStringList keys, anweisungen;
        while (zeilen.next()) {
            QStringList werte;
            for (int i = 0; i < felder.size(); ++i)
                werte << SQL_Wert(zeilen[i]);
            keys << zeilen[tabelle.Key].text();
            // A statement for each: in a "union" the server would take a column that begins with Null for
            // numbers.
            anweisungen << SQL_mit_Key(neu_, tabelle.Name,
                                       "Insert into " + name + " (" + spalten + ") values ("
                                           + werte.join(u',') + ")");
        }
        if (keys.isEmpty())
            break;
        Zeilen_uebernehmen(tabelle, keys, anweisungen);
        bisher = " where " + key + ">" + keys.last();
    }
    neu_.execute("Delete from " + name + " where " + key + "=" + letzter);
    if (SQL_Anzahl(neu_, tabelle.Name) != SQL_Anzahl(alt_, tabelle.Name) - 1)
        throw Error("Die Tabelle " + tabelle.Name + " wurde nicht vollständig übernommen.");
}

void Umzug::Zeilen_uebernehmen(const Tabelle& tabelle, const QStringList& keys,
                               const QStringList& anweisungen) {
    showStep(QString("Die Daten werden übernommen: %1 % ...").arg(100 * fertige_ / alle_));
    fertige_ += keys.size();
    try {
        neu_.executeAll(anweisungen);
    } catch (const DataError& fehler) {
        if (fehler.number() != DataError::Refused && fehler.number() != DataError::Syntax)
            throw;
        throw Error(QString("%1 %2: %3").arg(tabelle.Name, Abgelehnte(tabelle, keys), fehler.text()));
    }
}

/// The first that is missing. After some errors the server has taken back all, and nobody can tell.
QString Umzug::Abgelehnte(const Tabelle& tabelle, const QStringList& keys) {
    try {
        for (const QString& key : keys)
            if (SQL_Anzahl(neu_, tabelle.Name, tabelle.Key + u'=' + key) == 0)
                return key;
    } catch (const DataError&) {
    }
    return keys.first() + " bis " + keys.last();
}

} // namespace

void Umziehen(const QString& datei, Connection& server) {
    const LongCommand lange(server);
    Transaction alles(server);
    if (!server.tables().isEmpty()) // a colleague was quicker
        return;

    Connection alt({.file = datei});
    alt.setTablePrefix(INI_Lesen("Allgemein", "JetPrefix"));
    alt.open();
    const Transaction ruhe(alt); // nobody stores there any more; what is written here is taken back
    alt.check();
    if (!Version_geeignet(alt) || !Spalten_vollstaendig(alt, Schema()))
        throw Error(QString("Die Datei \"%1\" ist auf einem anderen Stand als das Programm.\nÖffnen Sie das "
                            "Büro erst noch einmal mit ihr, also mit den Einstellungen von vorher.")
                        .arg(files::real(datei)));

    Arbeitsdatenbank_anlegen(server);
    Umzug umzug(alt, server);
    for (const Tabelle& tabelle : Schema())
        umzug.Tabelle_uebernehmen(tabelle);
    alles.commit();
    try {
        files::move(datei, files::join(files::folderOf(datei), "KMZ bis zum Umzug.MDB"));
    } catch (const Error& fehler) {
        alt.close();
        say("Alles ist übernommen.\n" + fehler.text()
            + "\nBitte tun Sie es selbst, damit niemand in ihr weiterarbeitet.");
    }
}
