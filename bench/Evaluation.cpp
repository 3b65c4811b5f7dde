/*
 * Fills an empty database with ten years of orders and invoices, then times how long the
 * evaluation window takes to show one list, as a ratio to plainly reading the rows. Two measures
 * are registered before main starts, but their lambdas build an Office when they are run. Each
 * presses the window's buttons first and then calls evaluate, which chooses a node of the tree,
 * paints the window and compares. The data is reached through the global oDatenbank, so one Office
 * can live at a time.
 */
#include "EmptyDatabase.h"
#include "Measure.h"
#include "database/Arbeitsdatenbank.h"
#include "evaluation/FRM_Auswertung.h"
#include "platform/grid/Grid.h"
#include "platform/text/Dates.h"

namespace {

constexpr int years = 10, articles = 20'000;

/// Orders and invoices of ten years with 500,000 positions. What each order needed was delivered by one of
/// two suppliers.
struct Office : EmptyDatabase {
    QPointer<FRM_Auswertung> window;

    Office() {
        arbeitsdatenbank.Stufe_Artikel = 100;
        arbeitsdatenbank.Stufe_Leistung = 102;
        Transaction filling(oDatenbank->cn);
        for (int supplier = 1; supplier <= 2; ++supplier)
            run("Insert into ast_Lieferant (Lieferant,Firma) values (%1,'Nordlicht %1')", supplier);
        for (int i = 1; i <= articles; ++i) {
            run("Insert into Artikel (Matchcode,Kurztext,Stufe,Einheit,VK_Liste,EK_Manuell) values "
                "('PU-%1','Kreiselpumpe mit Motor %1',%2,'St',1000,800)",
                i, i % 2 == 0 ? 100 : 102);
            if (i % 2 == 0)
                run("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN) values (%1,%2,'%1')", i,
                    i % 4 / 2 + 1);
        }
        // The inserts give no keys. The rows below use i as Vorgang_id and Rechnung_id, which
        // relies on empty tables being numbered from 1 in the order of insertion.
        for (int i = 1; i <= 50'000; ++i) {
            // In C++ the remainder of a negative number is negative or 0, so the days run from
            // today back to 3,649 days ago: order 1 is of yesterday, order 3,650 of today.
            const QString day =
                oDatenbank->inSQL_Datetime(text::today().addDays(-i % (365 * years)), {}, true);
            run("Insert into Vorgang (Nummer,stufe,Datum_AB) values (%1,100," + day + ")", i);
            run("Insert into Rechnung (Nummer,Vorgangsart,Vorgang_id,Vorgangstyp_id,Vertreter_id,"
                "Datum_Rechnung) values (%1,'Rechnung',%1,0,%2,"
                    + day + ")",
                i, i % 5 + 1);
            for (int nn = 1; nn <= 10; ++nn)
                run("Insert into Rechnung_pos (Rechnung_id,nn,Postyp,Artikel_id,Menge_gesamt,VK_preis) "
                    "values "
                    "(%1,%2,1,%3,2.5,'1999')",
                    i, nn, (i * 7 + nn * 13) % articles + 1);
            run("Insert into STL_V_A (Vorgang_id,Artikel_n_id,EK) values (%1,%2,800)", i, part(i));
            run("Insert into STL_L_A (Vorgang_id,V_id,Artikel_id,Menge_geliefert_temp) values (%1,%1,%2,3)",
                i, part(i));
        }
        filling.commit();
        window = new FRM_Auswertung;
        window->open();
        // 364 days ago, which together with today makes 365 days and about a tenth of the
        // invoices.
        findControl<DateBox>(window, "DTPicker1", 0)->setValue(text::today().addDays(1 - 365));
    }
    ~Office() { delete window; } // before its database

    // An even number from 2 to 20,000, since the even articles are the ones with a supplier: order
    // 1 gets article 4 of supplier 1, order 2 article 6 of supplier 2, order 10,000 article 2.
    static int part(int i) { return i * 2 % articles + 2; }
    template<class... Numbers>
    static void run(const QString& sql, Numbers... numbers) {
        oDatenbank->cn.execute(sql.arg(QString::number(numbers)...));
    }
    void press(const char* name, int index) const {
        findControl<PictureButton>(window, name, index)->click();
    }
    /// Until the list of the last year is seen, against reading the rows of all.
    double evaluate(const QString& node, const QString& columns, const QString& table) const {
        auto* tree = findControl<Tree>(window, "tree_left");
        const double ratio = bench::ratio(
            [&] {
                Q_EMIT tree->chosen(tree->node(node));
                window->grab();
            },
            [&] { Recordset(oDatenbank->cn, "Select " + columns + " from " + table); }, 5);
        // An empty list would be quick and pass the goal, so it ends the run instead.
        if (findControl<Grid>(window, "fgrid")->rowCount() == 0)
            qFatal("Nothing is listed");
        return ratio;
    }
};

const bool sales = bench::add("evaluation/a year's sales in 500,000 positions : read them", 1.8, [] {
    const Office office;
    office.press("CMD_Tree", 1);
    office.press("cmd2", 3);
    return office.evaluate("L", "Rechnung_id,Artikel_id,Menge_gesamt,VK_preis", "Rechnung_pos");
});

const bool purchases =
    bench::add("evaluation/what a supplier delivered for 50,000 orders : read it", 1.8, [] {
        const Office office;
        office.press("CMD_Tree", 3);
        findControl<Tree>(office.window, "tree_left")->setOpen("root_lieferanten", true);
        return office.evaluate("root_lieferanten.1", "*", "STL_L_A");
    });

} // namespace
