#include "EmptyDatabase.h"
#include "Measure.h"
#include "database/Arbeitsdatenbank.h"
#include "evaluation/FRM_Auswertung.h"
#include "platform/grid/Grid.h"
#include "platform/text/Dates.h"

// Sales per article over 50,000 invoices with 500,000 positions.
static double salesPerArticle() {
    const EmptyDatabase database;
    Connection& cn = oDatenbank->cn;
    arbeitsdatenbank.Stufe_Leistung = 102;
    const QString today = oDatenbank->inSQL_Datetime(text::today(), {}, true);
    Transaction filling(cn);
    for (int i = 1; i <= 5000; ++i)
        cn.execute(QString("Insert into Artikel (Matchcode,Kurztext,Stufe,Einheit,VK_Liste) values "
                           "('PU-%1','Kreiselpumpe mit Motor %1',102,'St',1000)")
                       .arg(i));
    for (int i = 1; i <= 50'000; ++i) {
        cn.execute(QString("Insert into Rechnung (Adressen_id,Nummer,Vorgangsart,Vorgang_id,Vorgangstyp_id,"
                           "Vertreter_id,Datum_Rechnung) values (%1,%2,'Rechnung',%2,0,%3,%4)")
                       .arg(i % 2000 + 1)
                       .arg(i)
                       .arg(i % 5 + 1)
                       .arg(today));
        for (int nn = 1; nn <= 10; ++nn)
            cn.execute(QString("Insert into Rechnung_pos (Rechnung_id,nn,Postyp,Artikel_id,Menge_gesamt,"
                               "VK_preis) values (%1,%2,1,%3,2.5,'1999')")
                           .arg(i)
                           .arg(nn)
                           .arg((i * 7 + nn * 13) % 5000 + 1));
    }
    filling.commit();

    const Auswertung sales = Verkauf_auswerten(
        Artikelknoten{.art = Artikelknoten::Art::Nummern, .Stufe = 102},
        {.nach = Auswertungsfilter::nach_Rechnung, .von = text::today(), .bis = text::today()});
    const double reading = bench::time([&] {
        Recordset(cn, sales.Liste.SQL(sales.Quelle + sales.Ordnung));
        Recordset(cn, sales.Zusammenfassung.SQL(sales.Zusammenfassung_SQL()));
        Recordset(cn, sales.Summen.SQL(sales.Quelle));
    });
    const QPointer<FRM_Auswertung> window = new FRM_Auswertung;
    window->open();
    findControl<PictureButton>(window, "CMD_Tree", 1)->click();
    findControl<PictureButton>(window, "cmd2", 3)->click();
    auto* tree = findControl<Tree>(window, "tree_left");
    const double evaluating = bench::time([&] {
        Q_EMIT tree->chosen(tree->node("L"));
        window->grab();
    });
    if (findControl<Grid>(window, "fgrid")->rowCount() != 5000)
        return 1e9;
    delete window; // before its database
    return evaluating / reading;
}

static const bool added =
    bench::add("evaluation/sales per article in 500,000 positions : their queries", 1.5, salesPerArticle);
