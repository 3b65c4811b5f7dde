/*
 * Runs every consistency test over 100,000 linked articles and compares that with reading the five
 * tables in full. The data contains faults on purpose, so the tests have something to find. Only
 * the search of each test is called.
 */
#include "EmptyDatabase.h"
#include "Measure.h"
#include "database/Arbeitsdatenbank.h"
#include "dbtools/Konsistenz.h"

namespace {

void run(const QString& sql) {
    oDatenbank->cn.execute(sql);
}

/// Everybody has a supplier, a part, a text and a place in the price list. One in a hundred is doubled, with
/// all that belongs to it.
void fillArticles(int count) {
    Transaction filling(oDatenbank->cn);
    run("Insert into adp_Struktur (Register) values ('01.1.1')");
    for (int i = 1; i <= count; ++i) {
        // Every hundredth article repeats the one before it. Article 200 is also called WT199, and
        // its supplier, text and place are entered for 199, which thus has two of each while 200
        // has none. In Ast_A_A, 199 contains both 199 and 200. Among 100,000 articles this happens
        // 1,000 times.
        const QString id = QString::number(i), number = QString::number(i % 100 == 0 ? i - 1 : i);
        run("Insert into Artikel (Matchcode,Kurztext,Stufe) values ('WT" + number
            + "','Waschtisch Liva',100)");
        run("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN) values (" + number + ",1,'WT" + id + "')");
        run("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge) values (" + number + ',' + id + ",1,1)");
        run("Insert into adp_S_Itemtext (Struktur_ID,Item_ID,Nametext) values (0," + number
            + ",'Abbildung')");
        run("Insert into adp_S_Item (Struktur_ID,Item_ID,nn) values (1," + number + ",1)");
    }
    filling.commit();
}

double check() {
    const EmptyDatabase office;
    Arbeitsdatenbank_oeffnen();
    fillArticles(100'000);
    return bench::ratio(
        [] {
            for (const Konsistenztest& test : Konsistenztests())
                test.suchen();
        },
        [] {
            for (const char* table : {"Artikel", "ast_Datanorm", "Ast_A_A", "adp_S_Itemtext", "adp_S_Item"})
                Recordset(oDatenbank->cn, QString("Select * from ") + table);
        },
        5);
}

const bool added = bench::add("dbtools/check 100,000 articles : read them", 1.2, check);

} // namespace
