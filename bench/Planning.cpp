/*
 * Times the planning of one order, once built anew and once with a single quantity changed. Buero
 * sets up an order whose 200 packages have 50 parts each, so 10,000 parts in total. For building
 * anew, the planning is made once, its rows are turned into insert statements, and the bare side
 * runs these directly through SQLite. The change is compared with reading the whole table STL_V_A.
 */
#include "EmptyDatabase.h"
#include "Measure.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Tabellen.h"
#include "planning/Planung.h"
#include "shell/SQL_Text.h"

#include <sqlite3.h>

namespace {

constexpr int pakete = 200, teile = 50;

/// With an order of 200 packages of 50 articles each.
struct Buero : EmptyDatabase {
    Buero() {
        arbeitsdatenbank.Stufe_Artikel = 100;
        Connection& cn = oDatenbank->cn;
        Transaction alles(cn);
        cn.execute("Insert into Vorgang (Vorgang_ID,stufe) values (1,100)");
        // Numbers 1 to 50 are the parts and 51 to 250 the packages, so the parts exist before a
        // package refers to them. Package 51 is a position of the order with quantity 2 and holds
        // part 1 once, part 2 twice, up to part 50 fifty times.
        for (int i = 1; i <= pakete + teile; ++i) {
            const bool paket = i > teile;
            cn.execute(QString("Insert into Artikel (Artikel_id,Matchcode,Kurztext,Stufe,EK_Manuell) values "
                               "(%1,'PU-%1','Rohrbogen 90° verzinkt, mit Muffe',%2,%1)")
                           .arg(i)
                           .arg(paket ? 101 : 100));
            if (!paket)
                continue;
            cn.execute(
                QString("Insert into Vorgang_pos (Vorgang_id,nn,Postyp,Artikel_id,Menge_gesamt) values "
                        "(1,%1,1,%1,2)")
                    .arg(i));
            for (int teil = 1; teil <= teile; ++teil)
                cn.execute(
                    QString("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge,hochrechnen) values "
                            "(%1,%2,%2,%2,1)")
                        .arg(i)
                        .arg(teil));
        }
        alles.commit();
    }

    // Runs before each timed run of either side, so that both insert into empty tables and rows
    // don't pile up from run to run.
    static void leeren() {
        for (const char* tabelle : {"STL_V_A", "STL_L_A"})
            oDatenbank->cn.execute(QString("Delete from ") + tabelle);
    }

    /// The rows of the planning as bare statements.
    static QList<QByteArray> anweisungen() {
        QList<QByteArray> anweisungen;
        for (const char* tabelle : {"STL_V_A", "STL_L_A"})
            for (Recordset zeilen(oDatenbank->cn, QString("Select * from ") + tabelle); zeilen.next();) {
                QStringList namen, werte;
                // Starts at 1 to leave out the first column, which the database then fills itself
                // when the rows are inserted again.
                for (int i = 1; i < zeilen.fields().size(); ++i) {
                    namen << zeilen.fields()[i].name;
                    werte << SQL_Text(zeilen[i]);
                }
                anweisungen << (QString("Insert into ") + tabelle + " (" + namen.join(u',') + ") values ("
                                + werte.join(u',') + ")")
                                   .toUtf8();
            }
        return anweisungen;
    }
    // Opens a second connection to the file that oDatenbank has open. SQLite lets one connection
    // write at a time, so oDatenbank must have no write transaction open here.
    void einfuegen(const QList<QByteArray>& zeilen) const {
        sqlite3* datenbank = nullptr;
        sqlite3_open(qUtf8Printable(ordner.filePath("KMZ.MDB")), &datenbank);
        // One transaction around all rows; otherwise each insert would be committed on its own and
        // the bare side would be much slower.
        sqlite3_exec(datenbank, "begin immediate", nullptr, nullptr, nullptr);
        for (const QByteArray& anweisung : zeilen)
            if (sqlite3_exec(datenbank, anweisung.constData(), nullptr, nullptr, nullptr) != SQLITE_OK)
                qFatal("%s", sqlite3_errmsg(datenbank));
        sqlite3_exec(datenbank, "commit", nullptr, nullptr, nullptr);
        sqlite3_close(datenbank);
    }
};

const bool aufloesen = bench::add("planning/taking apart 200 packages of 50", 2.2, [] {
    const Buero buero;
    // Needed before the measuring, as the statements are read from the rows it leaves.
    Planung::uebernehmen(1);
    const QList<QByteArray> zeilen = Buero::anweisungen();
    return bench::ratio([] { Planung::uebernehmen(1); }, [&] { buero.einfuegen(zeilen); }, 5, &Buero::leeren);
});

const bool aendern = bench::add("planning/changing one of 10000 rows", 8, [] {
    const Buero buero;
    Planung::uebernehmen(1);
    Planung planung(1);
    const qint64 zeile = planung.Liste()[1].id;
    // Raised before each use, so the runs set 2, 3 and so on up to 11 and none repeats the
    // quantity of the run before.
    double menge = 1;
    return bench::ratio([&] { planung.Menge_aendern(zeile, ++menge); },
                        [] { Recordset(oDatenbank->cn, "Select * from STL_V_A"); }, 10);
});

} // namespace
