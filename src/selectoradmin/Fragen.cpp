/*
 * Loads, saves and deletes questions together with their answers and the questions that follow
 * them. A Fragensatz carries a question from Laden_Frage() to the caller and back to
 * Speichern_Frage(), where an id of 0 stands for a new question or answer. Saving writes the
 * question first, because answers and links need its id, then removes and writes answers, then
 * adjusts the links. The helpers open no transaction of their own: they rely on that of
 * Speichern_Frage() or Loeschen_Frage(), so that an error at the end undoes the steps before it.
 */
#include "selectoradmin/Fragen.h"

#include "database/Lesen.h"
#include "database/cl_Datenbank.h"
#include "shell/Eingabefehler.h"
#include "shell/SQL_Text.h"

#include <QSet>

// With nn 3 and the text "Bauart" this gives "3 Bauart". The query must supply both columns.
static QString Listentext(const Recordset& frage) {
    return frage["nn"].text() + u' ' + frage["Frage"].text();
}

Fragensatz Laden_Frage(qint64 Frage_id) {
    Fragensatz frage{.Frage_id = Frage_id};
    if (Frage_id == 0) {
        // The number after the highest so far, 8 after 7. Without questions max(nn) is Null, read
        // as 0, and the first gets 1. Nothing is reserved: the question exists only once it is
        // saved.
        frage.nn = Recordset(oDatenbank->cn, "Select max(nn) from AST_Frage").value(0, 0).wholeOr(0) + 1;
        return frage;
    }
    Recordset satz(oDatenbank->cn, "Select * from AST_Frage where Frage_id=" + SQL_Zahl(Frage_id));
    if (!satz.next())
        throw Error("Die Frage ist nicht mehr vorhanden.");
    frage.Text = satz["Frage"].text();
    frage.nn = satz["nn"].wholeOr(0);
    frage.px = satz["px"].wholeOr(0);
    frage.py = satz["py"].wholeOr(0);
    frage.TipBreite = satz["TipBreite"].wholeOr(300);
    frage.TipStyle = satz["TipStyle"].wholeOr(0);
    frage.AntwortArt = int(satz["AntwortArt"].wholeOr(0));
    frage.AntwortStyle = int(satz["AntwortStyle"].wholeOr(0));
    frage.TipTitel = satz["TipTitel"].text();
    frage.TipText = satz["TipText"].text();
    // The id as second key keeps answers with equal nn in a fixed order.
    for (Recordset werte(oDatenbank->cn, "Select Frage_Value_id,nn,Wert from AST_Frage_Value where Frage_id="
                                             + SQL_Zahl(Frage_id) + " order by nn,Frage_Value_id");
         werte.next();)
        frage.Antworten << Fragensatz::Antwortwert{werte[0].whole(), werte[1].wholeOr(0), werte[2].text()};
    return frage;
}

// Offers the questions that could follow this one, with a mark at those that already do. Left out
// are the question itself and any that has followers of its own or follows another question. With
// links 1-2 and 3-4, question 1 is offered 2, marked, and an unlinked 5, but neither 3 nor 4; its
// own link to 2 does not count against 2.
QList<Folgefrage> Folgefragenliste(qint64 Frage_id) {
    const QString id = SQL_Zahl(Frage_id);
    const QList<qint64> folgende =
        Ids_lesen(oDatenbank->cn, "Select Frage_n_id from AST_Frage_Frage where Frage_id=" + id);
    QList<Folgefrage> fragen;
    for (Recordset zeilen(oDatenbank->cn,
                          "Select F.nn,F.Frage,F.Frage_id from AST_Frage as F where F.Frage_id<>" + id
                              + " and not exists (Select * from AST_Frage_Frage as FF where (FF.Frage_id="
                                "F.Frage_id or FF.Frage_n_id=F.Frage_id) and FF.Frage_id<>"
                              + id + ") order by F.nn,F.Frage_id");
         zeilen.next();)
        fragen << Folgefrage{zeilen["Frage_id"].whole(), Listentext(zeilen),
                             folgende.contains(zeilen["Frage_id"].whole())};
    return fragen;
}

namespace {

void Antworten_loeschen(const QList<qint64>& Value_ids) {
    for (const QString& liste : SQL_Listen(Value_ids)) {
        // What refers to an answer goes before the answer itself, so that no assignment is left
        // with a Value_id that nobody has.
        for (const char* tabelle : {"AST_Merkmal_A", "AST_Frage_Struktur", "AST_Frage_A"})
            oDatenbank->cn.execute("Delete from " + QString(tabelle) + " where Value_id in (" + liste + ')');
        oDatenbank->cn.execute("Delete from AST_Frage_Value where Frage_Value_id in (" + liste + ')');
    }
}

void Antworten_speichern(const QString& Frage_id, const QList<Fragensatz::Antwortwert>& werte) {
    for (const Fragensatz::Antwortwert& wert : werte) {
        // An empty text is neither inserted nor written over an existing answer, which keeps its
        // old one. Answers are removed through entfernte_Antworten instead.
        if (wert.Text.isEmpty())
            continue;
        const QString nn = SQL_Zahl(wert.nn), text = SQL_Text(wert.Text);
        if (wert.Value_id == 0)
            oDatenbank->cn.execute("Insert into AST_Frage_Value (Frage_id,nn,Wert) values (" + Frage_id + u','
                                   + nn + u',' + text + ')');
        else if (oDatenbank->cn.execute("Update AST_Frage_Value set nn=" + nn + ",Wert=" + text
                                        + " where Frage_Value_id=" + SQL_Zahl(wert.Value_id))
                 == 0)
            throw Error("Die Antwort '" + wert.Text + "' wurde inzwischen gelöscht.");
    }
}

/// Links to questions that the list does not offer stay as they are: nobody has seen them.
void Folgefragen_speichern(qint64 Frage_id, const QList<qint64>& gewuenschte) {
    // Starts with all wanted ids; the loop strikes out those it meets. Say 2 and 5 are wanted, and
    // the list offers 2 and 6 as following and 5 as not: 2 stays untouched, 5 is inserted, 6 is
    // deleted.
    QSet<qint64> offen(gewuenschte.begin(), gewuenschte.end());
    for (const Folgefrage& frage : Folgefragenliste(Frage_id)) {
        // remove() tells whether the id was wanted and strikes it out in the same step.
        const bool soll = offen.remove(frage.Frage_id);
        if (soll == frage.folgt)
            continue;
        const QString beide = SQL_Zahl(Frage_id) + u',' + SQL_Zahl(frage.Frage_id);
        oDatenbank->cn.execute(soll ? "Insert into AST_Frage_Frage (Frage_id,Frage_n_id) values (" + beide
                                          + ')'
                                    : "Delete from AST_Frage_Frage where Frage_id=" + SQL_Zahl(Frage_id)
                                          + " and Frage_n_id=" + SQL_Zahl(frage.Frage_id));
    }
    // The list was read afresh just now, so an id left over is no longer on offer. The error ends
    // the transaction of Speichern_Frage() without a commit.
    if (!offen.isEmpty())
        throw Error(
            "Eine der untergeordneten Fragen gehört inzwischen zu einer anderen oder wurde gelöscht.");
}

} // namespace

qint64 Speichern_Frage(const Fragensatz& frage) {
    if (frage.Text.trimmed().isEmpty())
        throw Eingabefehler("Frage", "Bitte die Frage angeben!");
    // One list for both statements, so that Insert and Update cannot drift apart. The values go
    // into the SQL as they stand, so each must already be in its SQL form.
    const QList<std::pair<const char*, QString>> spalten = {
        {"Frage", SQL_Text(frage.Text)},
        {"px", SQL_Zahl(frage.px)},
        {"py", SQL_Zahl(frage.py)},
        {"Spalte", "0"},
        {"nn", SQL_Zahl(frage.nn)},
        {"AntwortArt", SQL_Zahl(frage.AntwortArt)},
        {"AntwortStyle", SQL_Zahl(frage.AntwortStyle)},
        {"TipBreite", SQL_Zahl(frage.TipBreite)},
        {"TipStyle", "0"},
        {"TipTitel", SQL_Text(frage.TipTitel)},
        {"TipText", SQL_Text(frage.TipText)},
    };
    QStringList namen, werte, beides;
    for (const auto& [name, wert] : spalten) {
        namen << name;
        werte << wert;
        // The brackets matter: name is a plain char pointer, and name + '=' would move the pointer
        // instead of joining text. For nn 3 this gives "nn=3".
        beides << name + ('=' + wert);
    }

    Connection& cn = oDatenbank->cn;
    Transaction alles(cn);
    qint64 id = frage.Frage_id;
    if (id == 0) {
        cn.execute("Insert into AST_Frage (" + namen.join(u',') + ") values (" + werte.join(u',') + ')');
        // Read before the answers are inserted, as they get keys of their own.
        id = cn.lastKey();
    } else if (cn.execute("Update AST_Frage set " + beides.join(u',') + " where Frage_id=" + SQL_Zahl(id))
               == 0) {
        throw Error("Die Frage ist nicht mehr vorhanden.");
    }
    Antworten_loeschen(frage.entfernte_Antworten);
    Antworten_speichern(SQL_Zahl(id), frage.Antworten);
    // For a new question too this needs the id just given, since the links are compared and
    // written under it.
    Folgefragen_speichern(id, frage.Folgefragen);
    alles.commit();
    return id;
}

void Loeschen_Frage(qint64 Frage_id) {
    const QString id = SQL_Zahl(Frage_id);
    Connection& cn = oDatenbank->cn;
    Transaction alles(cn);
    // Clears by Value_id what hangs on the answers; the loop below then clears by Frage_id what is
    // left under the question, and the question itself last.
    Antworten_loeschen(Ids_lesen(cn, "Select Frage_Value_id from AST_Frage_Value where Frage_id=" + id));
    for (const char* tabelle :
         {"AST_Merkmal_A", "AST_Frage_Struktur", "AST_Frage_A", "AST_Frage_Frage", "AST_Frage"})
        cn.execute("Delete from " + QString(tabelle) + " where Frage_id=" + id);
    // The loop has removed the links to questions that follow this one; here go those in which it
    // follows another. The linked questions themselves stay.
    cn.execute("Delete from AST_Frage_Frage where Frage_n_id=" + id);
    alles.commit();
}

QList<qint64> Vorhandene_Antworten(const QList<Antwort>& antworten) {
    QList<qint64> werte;
    for (const Antwort& antwort : antworten)
        werte << antwort.Value_id;
    // Without answers there is nothing to ask, and "in ()" would not be valid SQL. Otherwise the
    // result has the ids that still exist, in no promised order.
    return werte.isEmpty() ? werte
                           : Ids_lesen(oDatenbank->cn, "Select Frage_Value_id from AST_Frage_Value where "
                                                       "Frage_Value_id in ("
                                                           + SQL_Liste(werte) + ')');
}
