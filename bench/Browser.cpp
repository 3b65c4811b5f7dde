/*
 * Spreads quotations, orders and invoices over 2,000 customers and times how the document tree
 * refreshes the one it has opened. The column is shown, loaded and opened at customer 1 before the
 * clock starts, so a round measures only auffrischen. The reference fetches about as many rows by
 * their keys.
 */
#include "EmptyDatabase.h"
#include "Measure.h"
#include "browser/Vorgangsbaum.h"

// One of 2,000 customers with 50,000 documents: quotations, orders, and an invoice for each order.
static double openCustomer() {
    const EmptyDatabase database;
    Connection& cn = oDatenbank->cn;
    Transaction filling(cn);
    for (int i = 0; i < 50'000; ++i) {
        const QString customer = QString::number(i / 3 % 2000 + 1), number = QString::number(i);
        // Three steps make a quotation, an order and its invoice, so each triple adds two rows to
        // Vorgang. The order of triple i / 3 therefore has the id i / 3 * 2 + 2: step 5 is the
        // invoice for id 4, which step 4 inserted.
        if (i % 3 < 2)
            cn.execute("Insert into Vorgang (Adressen_id,Nummer,Suchname,stufe) values (" + customer + ","
                       + number + ",'Lindt'," + (i % 3 == 0 ? "80)" : "100)"));
        else
            cn.execute("Insert into Rechnung (Adressen_id,Nummer,Vorgangsart,Vorgang_id,Vorgangstyp_id) "
                       "values ("
                       + customer + "," + number + ",'Rechnung'," + QString::number(i / 3 * 2 + 2) + ",0)");
    }
    filling.commit();

    // As many rows, found by their keys.
    const auto read = [&] {
        for (const char* documents :
             {"Vorgang_id,Nummer,Suchname,stufe,Datum_Überführung from Vorgang where Vorgang_id<=17",
              "Rechnung_id,Nummer,Vorgangsart,Vorgang_id,Lieferschein_id,Vorgangstyp_id from Rechnung where "
              "Rechnung_id<=8",
              "Mahnung_id,Nummer,Mahnungsart from Mahnung"})
            Recordset(cn, QString("select ") + documents);
    };
    Vorgangsstand stand;
    Vorgangsbaum column(stand);
    column.resize(300, 800);
    column.show();
    column.Laden_Vorgangsbaum();
    column.Anzeigen_Kundenknoten(1);
    return bench::ratio([&] { column.auffrischen(); }, read, 20);
}

static const bool added =
    bench::add("browser/open one customer among 50,000 documents : read", 4.5, openCustomer);
