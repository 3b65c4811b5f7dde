/*
 * Times a list of articles shown through cGridTabelle, from the query to the painted grid, against
 * running the query alone. Both sides take their columns from one cFeldliste, so they ask for the
 * same fields. The flag sums changes nothing but the Subtotal of EK, which lets the two registered
 * measures be compared with each other.
 */
#include "Measure.h"
#include "gridframe/cGridTabelle.h"

#include <QTemporaryDir>

// A customer's view of 100,000 articles: with and without a row of sums, and the bare query.
static double showArticles(bool sums) {
    const QTemporaryDir folder;
    const QString path = folder.filePath("Artikel.MDB");
    Connection::createFile(path);
    // A database of its own, handed to the table below; oDatenbank isn't set here.
    cl_Datenbank database;
    database.cn.setAddress({.file = path});
    database.cn.open();
    database.cn.execute(
        "Create table Artikel (Artikel_id counter Constraint [PK_A] Primary Key, Matchcode text "
        "(30), Kurztext text (255), Einheit text (4), VK_Liste text (30), EK numeric (18,0))");
    Transaction transaction(database.cn);
    for (int i = 0; i < 100000; ++i)
        database.cn.execute(QString("Insert into Artikel (Matchcode,Kurztext,Einheit,VK_Liste,EK) values "
                                    "('PU-%1','Kreiselpumpe mit Motor %1','St','%1',%1)")
                                .arg(i));
    transaction.commit();

    const cFeldliste columns = {
        cFeld::Versteckt("ID", "A.Artikel_id"),
        {"Nummer", "A.Matchcode", "Art.-Nr."},
        {"Kurztext", "A.Kurztext", "Bezeichnung", 4000},
        {"Einheit", "A.Einheit", "ME", 600},
        {"VK", "A.VK_Liste", "Liste", 1200, "#,##0.00", 100},
        {.Feldname = "EK", .SQLTerm = "A.EK", .Formatstring = "#,##0.00", .Faktor = 100, .Subtotal = sums},
    };
    Grid grid;
    grid.resize(1400, 800);
    grid.show();
    cGridTabelle table(columns, database);
    // Matchcode is text, so PU-10 comes before PU-2. Both sides have to sort and don't just follow
    // the order of insertion.
    return bench::ratio(
        [&] {
            table.cShowGrid(&grid, "Artikel as A", {}, "A.Matchcode");
            grid.grab();
        },
        [&] { Recordset(database.cn, columns.SQL("from Artikel as A order by A.Matchcode")); }, 5);
}

static const bool added =
    bench::add("gridframe/show 100,000 articles : read them", 1.6, [] { return showArticles(false); })
    && bench::add("gridframe/the same with sums", 2.2, [] { return showArticles(true); });
