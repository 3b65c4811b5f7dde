/*
 * Times opening the root node of the journal, painted, against reading the three tables that were
 * filled for it. The rows go in under one transaction before the journal is created, and the
 * journal is destroyed before the database it reads.
 */
#include "EmptyDatabase.h"
#include "Measure.h"
#include "gridframe/cl_flexgrid.h"
#include "journals/Journal.h"

// The whole invoice book with 50,000 invoices, half of them from orders and half of them paid.
static double openBook() {
    const EmptyDatabase database;
    Connection& cn = oDatenbank->cn;
    Transaction filling(cn);
    for (int i = 1; i <= 2000; ++i)
        cn.execute(QString("Insert into Adressen (Suchname,Nummer) values ('Lindt %1',%1)").arg(i));
    // From an order when i is odd, paid when i % 4 is 0 or 1, so the four combinations are equally
    // frequent: 1 has an order and is paid, 2 neither, 3 has an order and is open, 4 is paid
    // without one.
    for (int i = 1; i <= 50'000; ++i) {
        cn.execute(QString("Insert into Rechnung (Adressen_id,Nummer,Vorgangsart,Vorgang_id,Vorgangstyp_id,"
                           "VK_brutto,Brutto_offen,Datum_Rechnung) values (%1,%2,'Rechnung',%3,0,'11900',"
                           "'%4',#01/01/2026#)")
                       .arg(i % 2000 + 1)
                       .arg(i)
                       .arg(i % 2 * i)
                       .arg(i % 4 < 2 ? 0 : 11900));
        if (i % 4 < 2)
            cn.execute(QString("Insert into Zahlungen (Rechnung_id,Betrag) values (%1,'11900')").arg(i));
    }
    filling.commit();

    const TreeNode node{.key = "Rroot", .root = "Rroot"};
    Journal journal;
    journal.resize(1000, 700);
    journal.show();
    return bench::ratio(
        [&] {
            journal.Anzeigen_Journal(node);
            journal.grab();
        },
        [&] {
            for (const char* table : {"Rechnung", "Zahlungen", "Adressen"})
                Recordset(cn, QString("Select * from ") + table);
        },
        5);
}

static const bool added =
    bench::add("journals/open a book of 50,000 invoices : read its tables", 3, openBook);
