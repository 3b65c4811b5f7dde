#include "Measure.h"
#include "database/Schema.h"
#include "documents/Cl_Vorgang.h"
#include "platform/files/Paths.h"

#include <QTemporaryDir>

#include <sqlite3.h>

namespace {

constexpr int positionen = 500;

struct Datenbank {
    QTemporaryDir ordner;

    Datenbank() {
        files::setOffice(ordner.path());
        Connection::createFile("C:\\KMZ.MDB");
        oDatenbank = std::make_unique<cl_Datenbank>();
        oDatenbank->Datenbank = "KMZ.MDB";
        oDatenbank->Ado_Login(false);
        oDatenbank->checkopen();
        Tabellen_pruefen(oDatenbank->cn, Schema());
    }
    ~Datenbank() { oDatenbank.reset(); }
};

/// With an order of 500 positions.
struct Buero : Datenbank {
    Grid grid;
    Cl_Vorgang auftrag{"Auftrag"};

    Buero() {
        auftrag.Laden(&grid);
        auftrag.id_Kunde = 1;
        auftrag.nummer = 1;
        for (int i = 1; i <= positionen; ++i) {
            const int zeile = grid.addRow();
            const std::pair<const char*, QString> zellen[] = {
                {"Postyp", i % 50 == 1 ? "0" : "1"},
                {"Menge", QString::number(i % 7)},
                {"Nummer", "PU-" + QString::number(i)},
                {"Kurztext", "Rohrbogen 90° verzinkt, mit Muffe"},
                {"Rabtyp", "R"},
                {"VK_Preis", QString::number(i) + ",25"},
                {"Liste", QString::number(i) + ",5"},
                {"A_id", QString::number(i)}};
            for (const auto& [spalte, text] : zellen)
                grid.setText(zeile, spalte, text);
        }
        auftrag.Positionen.Gridfertig();
        auftrag.speichern();
    }
};

/// The same rows written back one by one, each through a statement of its own.
void blosses_Speichern(sqlite3* datenbank, const QList<QByteArray>& anweisungen) {
    sqlite3_exec(datenbank, "begin immediate", nullptr, nullptr, nullptr);
    for (const QByteArray& anweisung : anweisungen)
        if (sqlite3_exec(datenbank, anweisung.constData(), nullptr, nullptr, nullptr) != SQLITE_OK)
            qFatal("%s", sqlite3_errmsg(datenbank));
    sqlite3_exec(datenbank, "commit", nullptr, nullptr, nullptr);
}

const bool speichern = bench::add("documents/saving 500 positions", 5, [] {
    Buero buero;
    sqlite3* datenbank = nullptr;
    sqlite3_open(qUtf8Printable(buero.ordner.filePath("KMZ.MDB")), &datenbank);
    QList<QByteArray> anweisungen;
    for (Recordset zeilen(oDatenbank->cn, "Select * from Vorgang_pos"); zeilen.next();) {
        QStringList werte;
        for (int i = 1; i < zeilen.fields().size(); ++i)
            werte << zeilen.fields()[i].name + "='" + zeilen[i].text() + u'\'';
        anweisungen << ("Update Vorgang_pos set " + werte.join(u',')
                        + " where Vorgang_Pos_ID=" + zeilen[0].text())
                           .toUtf8();
    }
    const double unseres = bench::time([&] { buero.auftrag.speichern(); }, 10);
    const double blosses = bench::time([&] { blosses_Speichern(datenbank, anweisungen); }, 10);
    sqlite3_close(datenbank);
    return unseres / blosses;
});

const bool laden = bench::add("documents/loading 500 positions", 3, [] {
    Buero buero;
    buero.grid.resize(1200, 800);
    buero.grid.show();
    const qint64 id = buero.auftrag.id_Vorgang;
    const QString abfrage =
        "Select * from Vorgang_pos where Vorgang_id=" + QString::number(id) + " order by nn";
    return bench::time([&] { Cl_Vorgang("Auftrag").Laden(&buero.grid, id); }, 50)
           / bench::time([&] { Recordset(oDatenbank->cn, abfrage); }, 50);
});

} // namespace
