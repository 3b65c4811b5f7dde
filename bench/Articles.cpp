/*
 * Measures the article tree, the calculation of prices and the search in a supplier's records,
 * each against SQL that reads or computes about as much. Every benchmark builds its own Office,
 * which creates the supplier's price database beside the main one and puts the global settings
 * back at its end. The tree and the prices share the 100,000 articles of fillArticles, while the
 * search makes its records in the supplier's database.
 */
#include "EmptyDatabase.h"
#include "Measure.h"
#include "articles/Artikelauswahl.h"
#include "articles/Artikelpreise.h"
#include "articles/Datanorm_eigenschaft.h"
#include "database/Arbeitsdatenbank.h"
#include "database/NeuesBuero.h"
#include "shell/Einstellungen.h"

namespace {

/// With the price database of supplier 7.
struct Office : EmptyDatabase {
    Office() {
        einstellungen.Pfad_Datenbank = "C:\\";
        Datenbank_anlegen("C:\\West.MDB", Schema_Datanorm());
        Arbeitsdatenbank_oeffnen();
        run("Insert into ast_Lieferant (Lieferant,DB_Name,DN_Datenbank) values (7,'West','West.MDB')");
    }
    // Runs before the base class is destroyed. The settings are global, so without this the next
    // benchmark would start with the path set here.
    ~Office() {
        oDNDatenbank.reset();
        einstellungen = {};
    }
    static void run(const QString& sql) { oDatenbank->cn.execute(sql); }
};

/// 100,000 articles: a third bought, each with its supplier's price, and services made of two of them.
void fillArticles() {
    Transaction filling(oDatenbank->cn);
    for (int i = 0; i < 100'000; ++i) {
        // Remainder 0 is bought, 1 and 2 are services. The counter starts at 1 in the empty table,
        // so the article of step i has the id i + 1. Steps 4 and 5 thus insert the services 5 and
        // 6, and both refer to i / 3 * 3 + 1 = 4, the bought article of step 3, with the quantity
        // 2.
        const bool bought = i % 3 == 0;
        // Both letters are B when i leaves 1 on division by 26 and by 17, that is by 442: 1, 443,
        // 885, 1327. Of these, 1 and 1327 are services whose number begins with 1, so the branch
        // BB1 opened by openLevels has rows.
        const QString number = QString::number(i),
                      letters = QString(QChar(u'A' + i % 26)) + QChar(u'A' + i % 17);
        Office::run(
            "Insert into Artikel (Matchcode,Kurztext,Stufe,VK_Faktor,Aktualisierung_EK,Aktualisierung_VK) "
            "values ('"
            + letters + number + (bought ? "_007',' Rohr 22 mm',100" : "','Rohr verlegen',102")
            + ",1.5,1,1)");
        if (bought)
            Office::run("Insert into ast_Datanorm (Artikel_id,Lieferant,EK,RGR) values ("
                        + QString::number(i + 1) + ",7,1000,'R1')");
        else
            Office::run("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge) values ("
                        + QString::number(i + 1) + ',' + QString::number(i / 3 * 3 + 1) + ",1,2)");
    }
    filling.commit();
}

double openLevels() {
    const Office office;
    fillArticles();
    const QString services = " from Artikel where Stufe=102 and Matchcode";
    Artikelauswahl tree({.Artikel = true});
    return bench::ratio(
        [&] {
            // Emptied and given its root again in each round, otherwise the nodes would already be
            // open and nothing would be read. A key is L followed by the beginning of the
            // Matchcode, and each node opened corresponds to one query of the reference.
            tree.clear();
            tree.Wurzel({.key = "L", .text = "Leistungen"});
            for (const char* node : {"L", "LBB", "LBB1"})
                tree.setOpen(node, true);
        },
        [&] {
            for (const QString& sql :
                 {"select distinct left(Matchcode,2)" + services + "<>'' order by 1",
                  "select distinct left(Matchcode,3)" + services + " like 'BB%' order by 1",
                  "select Artikel_id,Matchcode,Kurztext,Stufe" + services
                      + " like 'BB1%' order by Matchcode"})
                Recordset(oDatenbank->cn, sql);
        },
        5);
}

/// The whole master, beside the plainest statements that multiply and add up as much.
double priceArticles() {
    const Office office;
    fillArticles();
    return bench::ratio(
        [] { Berechnen_Preise(); },
        [] {
            // Bought articles come first, because the services add up the EK_Manuell of their
            // parts. A bought article has EK 1000 and factor 1.5, so its VK is 1500. A service
            // with two of them gets EK 2000 and VK 3000.
            Office::run("Update Artikel set EK=(Select max(DN.EK) from ast_Datanorm as DN where "
                        "DN.Artikel_id=Artikel.Artikel_id) where Stufe=100");
            // An Update computes its right-hand sides from the row as it was, so EK must have been
            // stored by the statement before.
            Office::run("Update Artikel set EK_Manuell=EK,VK=EK*VK_Faktor,VK_Liste=EK*VK_Faktor where "
                        "Stufe=100");
            Office::run("Update Artikel set EK=(Select sum(AA.Menge*A.EK_Manuell) from Ast_A_A as AA inner "
                        "join Artikel as A on A.Artikel_id=AA.Artikel_n_id where "
                        "AA.Artikel_id=Artikel.Artikel_id) where Stufe=102");
            Office::run("Update Artikel set EK_Manuell=EK,VK=EK*VK_Faktor,VK_Liste=EK*VK_Faktor where "
                        "Stufe=102");
        },
        5);
}

// `box` names the search field and `text` goes into it; `condition` is the SQL that finds the same
// records. Nothing in this function sets oDNDatenbank itself, so it is used only after the pane
// has shown supplier 7.
double searchRecords(const char* box, const char* text, const char* condition) {
    const Office office;
    Datanorm_eigenschaft pane(nullptr);
    pane.Sortiment_zeigen(7, "West");
    Connection& records = oDNDatenbank->cn;
    Transaction filling(records);
    for (int i = 0; i < 1000; ++i)
        records.execute(
            QString("Insert into DNA_Datanorm (KBN,Kurztext1,Kurztext2,Mengeneinheit,Rabattgruppe,"
                    "EK_Preis) values ('%1','Kreiselpumpe %1','mit Motor','St','R1',%1)")
                .arg(10'000 + i));
    // Each round copies all records so far with one more digit at the end: 1000 * 2^9 = 512,000.
    // The digits are added in rising order, so 10120 yields 101201, 101202, 1012012 and no number
    // twice. Ten of the first numbers begin with 1012, which makes 5,120 hits for either search.
    for (int doubled = 1; doubled <= 9; ++doubled)
        records.execute(
            QString("Insert into DNA_Datanorm (KBN,Kurztext1,Kurztext2,Mengeneinheit,Rabattgruppe,"
                    "EK_Preis) select KBN+'%1',Kurztext1,Kurztext2,Mengeneinheit,Rabattgruppe,"
                    "EK_Preis from DNA_Datanorm")
                .arg(doubled));
    filling.commit();

    const QString sql = QString("select dn_id,KBN,Kurztext1,Kurztext2,Mengeneinheit,Rabattgruppe,"
                                "Warenhauptgruppe,Warengruppe,EK_Preis from DNA_Datanorm where ")
                        + condition + " order by KBN";
    pane.findChild<TextBox*>(box)->setText(text);
    auto* search = pane.findChild<PictureButton*>("cmd_suche(0)");
    return bench::ratio(
        [&] {
            // The grab paints the pane, so the time includes showing the hits.
            search->click();
            pane.grab();
        },
        [&] { Recordset(oDNDatenbank->cn, sql); }, 5);
}

// Joined by &&, so each benchmark is registered only if the call before it returned true.
const bool added = bench::add("articles/open three levels of 100,000 articles : read", 1.8, openLevels)
                   && bench::add("articles/price 100,000 articles : plain statements", 3.5, priceArticles)
                   && bench::add("articles/find a number among 512,000 records : read", 1.8,
                                 [] { return searchRecords("tx_kbn", "1012", "KBN like '1012%'"); })
                   && bench::add("articles/find words among 512,000 records : read", 1.8, [] {
                          return searchRecords("tx_bez", "pumpe 1012",
                                               "(Kurztext1 like '%pumpe%' or Kurztext2 like '%pumpe%') and "
                                               "(Kurztext1 like '%1012%' or Kurztext2 like '%1012%')");
                      });

} // namespace
