/*
 * Fills a new office in a temporary folder with customers, opens the customer window over it and
 * times choosing one group of its tree together with a rendering into an image. The reference runs
 * the query for the same names and renders the same window, so the painting counts on both sides.
 * The customers go in before the window opens.
 */
#include "Measure.h"
#include "addresses/Kunden_alle.h"
#include "database/NeuesBuero.h"
#include "platform/forms/Look.h"

#include <QTemporaryDir>

// A click on a name group of 50,000 customers: until its rows are seen, against the bare query and one
// repaint.
static double clickOnGroup() {
    look::apply(*qApp);
    const QTemporaryDir folder;
    Buero_anlegen(folder.path(), {SAMPLE "/every-office"});
    oDatenbank = std::make_unique<cl_Datenbank>();
    oDatenbank->Login_ini("Allgemein", false);
    oDatenbank->checkopen();
    Connection& cn = oDatenbank->cn;
    Transaction filling(cn);
    // The letters run from A to T, so each gets 2,500 customers. M is remainder 12: customers 12,
    // 32, 52 and so on become M12, M32, M52.
    for (int i = 1; i <= 50'000; ++i)
        cn.execute(
            QString("Insert into Adressen (Suchname,Nummer,Anschrift1,Anschrift2,Strasse,PLZ,Ort,Telefon1,"
                    "EMail) values ('%1%2',%2,'Firma','Kunde %2','Hauptstraße %2','50667','Köln',"
                    "'0221 %2','kunde%2@post.example')")
                .arg(QChar('A' + i % 20))
                .arg(i));
    filling.commit();

    auto* window = new Kunden_alle;
    window->open();
    auto* tree = findControl<Tree>(window, "tree_left");
    tree->setOpen("K", true);
    QImage screen(window->size(), QImage::Format_RGB32);
    const TreeNode group = tree->node("KM");
    const double ratio = bench::ratio(
        [&] {
            Q_EMIT tree->chosen(group);
            window->render(&screen);
        },
        [&] {
            Recordset(cn, "Select * from Adressen where Suchname like 'M%' order by Suchname");
            window->render(&screen);
        },
        10);
    window->unload();
    // No event loop runs here, so pending deletions are delivered by hand while the database still
    // exists.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    oDatenbank.reset();
    return ratio;
}

static const bool added = bench::add("addresses/click on a group : bare query", 1.8, clickOnGroup);
