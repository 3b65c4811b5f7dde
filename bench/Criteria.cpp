/*
 * Plays a user who gives all 50,000 services one value of a criterion, through the controls of the
 * real window. The value is chosen once before the measuring; a round then lists the services,
 * selects every row and presses the two buttons. The reference lists them, updates them by their
 * ids and lists them again.
 */
#include "EmptyDatabase.h"
#include "Measure.h"
#include "criteria/Partner_kriterien.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "shell/SQL_Text.h"

/// 50,000 services are listed, all ticked and told to be in use, against the queries that this takes.
static double classify() {
    const EmptyDatabase office;
    Arbeitsdatenbank_oeffnen();
    Connection& cn = oDatenbank->cn;
    Transaction filling(cn);
    // Starting at 100,000 keeps all numbers at six digits, so the order by Matchcode is also the
    // order of insertion.
    for (int i = 0; i < 50'000; ++i)
        cn.execute(QString("Insert into Artikel (Matchcode,Kurztext,Stufe) values ('AB%1','Rohr verlegen "
                           "%1',102)")
                       .arg(100'000 + i));
    filling.commit();

    const QString list = "Select Artikel_id,Matchcode,Kurztext,Stufe,Fremd_artikel from Artikel where "
                         "Stufe=102 order by Matchcode";
    // Put together once, so that building this long text is not charged to the reference.
    const QString ids = SQL_Liste(Ids_lesen(cn, list));
    const auto queries = [&] {
        Recordset(cn, list);
        cn.execute("Update Artikel set Auslauf_Artikel=0 where Artikel_id in (" + ids + ")");
        Recordset(cn, list);
    };

    auto* window = new Partner_kriterien;
    window->open();
    const auto press = [&](const char* name) { findControl<QAbstractButton>(window, name)->click(); };
    press("cmd1(8)");
    auto* values = findControl<Tree>(window, "tree_left");
    auto* articles = findControl<Tree>(window, "vtree");
    auto* grid = findControl<Grid>(window, "Listview_Artikel");
    values->setOpen("F.Auslauf_artikel", true);
    values->select("F.Auslauf_artikel.0");
    // Emitted by hand, so that whatever is connected to the click runs with the node just
    // selected.
    Q_EMIT values->clicked(values->selected(), Qt::LeftButton);
    const double ratio = bench::ratio(
        [&] {
            Q_EMIT articles->clicked(articles->node("L"), Qt::LeftButton);
            grid->selectAll();
            press("cmd3(0)");
            press("cmd1(9)");
        },
        queries, 5);
    window->unload();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    return ratio;
}

static const bool added = bench::add("criteria/classify 50,000 articles : its queries", 1.8, classify);
