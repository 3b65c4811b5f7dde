/*
 * Measures saving and loading an order of 500 positions. Buero creates the order and saves it
 * once, so both benchmarks start from stored rows. Saving is compared with one Update per row
 * through a bare SQLite handle on the same file, loading with a query that finds the same
 * positions by their keys.
 */
#include "EmptyDatabase.h"
#include "Measure.h"
#include "documents/Cl_Vorgang.h"

#include <sqlite3.h>

namespace {

constexpr int positionen = 500;

/// With an order of 500 positions.
struct Buero : EmptyDatabase {
    Cl_Vorgang auftrag{Beleg::Auftrag};

    Buero() {
        auftrag.Laden();
        auftrag.id_Kunde = 1;
        auftrag.nummer = 1;
        for (int i = 1; i <= positionen; ++i) {
            oDatenbank->cn.execute("Insert into Artikel (Matchcode) values ('PU-" + QString::number(i)
                                   + "')");
            // Positions 1, 51, 101 and so on are titles, ten in all. The place in the list counts
            // from 0, while the article's id counts from 1 like the counter of the table just
            // filled.
            auftrag.Positionen.einfuegen(i - 1, {.typ = i % 50 == 1 ? Postyp::Titel : Postyp::Position,
                                                 .Nummer = "PU-" + QString::number(i),
                                                 .Kurztext = "Rohrbogen 90° verzinkt, mit Muffe",
                                                 .Menge = double(i % 7),
                                                 .Rabtyp = "R",
                                                 .VK = i * 100 + 25,
                                                 .Liste = i * 100 + 50,
                                                 .Artikel_id = i});
        }
        auftrag.Positionen.Fertig();
        auftrag.speichern();
    }
};

/// The same rows written back one by one, each through a statement of its own.
void blosses_Speichern(sqlite3* datenbank, const QList<QByteArray>& anweisungen) {
    // Takes the write lock at the start rather than at the first Update. A statement that fails
    // ends the program, so a reference that wrote nothing can't pass as a fast one.
    sqlite3_exec(datenbank, "begin immediate", nullptr, nullptr, nullptr);
    for (const QByteArray& anweisung : anweisungen)
        if (sqlite3_exec(datenbank, anweisung.constData(), nullptr, nullptr, nullptr) != SQLITE_OK)
            qFatal("%s", sqlite3_errmsg(datenbank));
    sqlite3_exec(datenbank, "commit", nullptr, nullptr, nullptr);
}

const bool speichern = bench::add("documents/saving 500 positions", 0.75, [] {
    Buero buero;
    sqlite3* datenbank = nullptr;
    sqlite3_open(qUtf8Printable(buero.ordner.filePath("KMZ.MDB")), &datenbank);
    sqlite3_exec(datenbank, "pragma synchronous=extra", nullptr, nullptr, nullptr); // as safely as we do
    QList<QByteArray> anweisungen;
    // Each row becomes one Update that sets all columns but the first to the values they already
    // have, and finds the row by that first column, its key. Repeating it changes nothing, so all
    // rounds do equal work.
    for (Recordset zeilen(oDatenbank->cn, "Select * from Vorgang_pos"); zeilen.next();) {
        QStringList werte;
        for (int i = 1; i < zeilen.fields().size(); ++i)
            werte << zeilen.fields()[i].name + "='" + zeilen[i].text() + u'\'';
        anweisungen << ("Update Vorgang_pos set " + werte.join(u',')
                        + " where Vorgang_Pos_ID=" + zeilen[0].text())
                           .toUtf8();
    }
    const double ratio = bench::ratio([&] { buero.auftrag.speichern(); },
                                      [&] { blosses_Speichern(datenbank, anweisungen); }, 30);
    sqlite3_close(datenbank);
    return ratio;
});

const bool laden = bench::add("documents/loading 500 of 50,000 positions : read them", 2.5, [] {
    Buero buero;
    // Added after the order, whose positions therefore keep the keys 1 to 500. That is why the
    // reference can fetch them with Vorgang_Pos_ID<=500 and never touches the 50,000 others.
    Transaction andere(oDatenbank->cn);
    for (int i = 0; i < 50'000; ++i)
        oDatenbank->cn.execute("Insert into Vorgang_pos (Vorgang_id,nn) values (0,1)");
    andere.commit();
    return bench::ratio(
        [&] { Cl_Vorgang(Beleg::Auftrag).Laden(buero.auftrag.id_Vorgang); },
        [&] {
            Recordset(
                oDatenbank->cn,
                QString("Select * from Vorgang_pos where Vorgang_Pos_ID<=%1 order by nn").arg(positionen));
        },
        50);
});

} // namespace
