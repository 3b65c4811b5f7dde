/*
 * Times how the selector finds the pages that can still be chosen after ten answers and marks them
 * in the tree, against reading the articles of all pages. The same work is measured with answers
 * that occur in the data and with answers that don't. The tree is created and opened before the
 * clock starts, so building it isn't counted.
 */
#include "EmptyDatabase.h"
#include "Measure.h"
#include "articles/Artikelauswahl.h"
#include "database/Lesen.h"
#include "selector/Auswahlbedingung.h"

namespace {

constexpr int Questions = 10, Pages = 5'000, Articles = 100'000;

/// Ten questions with ten values each, which exclude articles and pages. Each article has three features.
void fillKnowledge() {
    Connection& cn = oDatenbank->cn;
    Transaction filling(cn);
    const auto add = [&](const char* into, std::initializer_list<int> values) {
        QStringList texts;
        for (const int value : values)
            texts << QString::number(value);
        cn.execute(QString("Insert into %1 values (%2)").arg(into, texts.join(u',')));
    };
    // Also the Struktur_id of the page, which relies on the empty table being numbered from 1.
    for (int i = 1; i <= Pages; ++i) {
        add("adp_Struktur (Reg,Kapitel,Seite)", {i % 20 + 1, i / 20 % 10 + 1, i / 200 + 1});
        // The last digit of a value is its question, so question 3 has the values 3, 13, 23 up to
        // 93.
        add("AST_Frage_Struktur (Frage_id,Value_id,Struktur_id)", {i % Questions, i % 100, i});
    }
    for (int i = 1; i <= Articles; ++i) {
        cn.execute(QString("Insert into Artikel (Matchcode,Kurztext,Stufe,VK_Liste) values "
                           "('HK%1','Heizkörper Typ 22, 60 x %1 cm',102,%1)")
                       .arg(i));
        add("adp_S_Item (Struktur_ID,Item_ID)", {i % Pages + 1, i});
        add("AST_Frage_A (Frage_id,Value_id,Artikel_id)", {i % Questions, i % 100, i});
        // Three neighbouring questions from 0 to 9, with values that follow the same pattern:
        // article 15 gets the questions 7, 8 and 9 with the values 27, 28 and 29.
        for (int question = i % 8; question < i % 8 + 3; ++question)
            add("AST_Merkmal_A (Frage_id,Value_id,Artikel_id)", {question, question + i / 7 % 3 * 10, i});
    }
    filling.commit();
}

/// With an answer to each question, whose values are `first` and those after it.
double markPages(int first) {
    const EmptyDatabase office;
    fillKnowledge();
    // With 0 as first, question 3 is answered with 3, which pages and articles have. With 1000 it
    // is answered with 1003, which none of them has.
    Auswahl auswahl{.Artikel = {1, 2, 3}};
    for (int question = 0; question < Questions; ++question)
        auswahl.Antworten << Antwort{question, first + question};
    Artikelauswahl tree({.ganz = true});
    tree.Wurzel({.key = "V"});
    tree.setOpen("V", true);
    return bench::ratio(
        [&] {
            const QList<qint64> pages =
                Ids_lesen(oDatenbank->cn,
                          "Select S.Struktur_ID from adp_Struktur as S where " + Seite_waehlbar(auswahl));
            tree.kennzeichnen(QSet<qint64>(pages.begin(), pages.end()));
        },
        [] {
            Recordset(oDatenbank->cn, "Select SI.Struktur_ID,A.Artikel_id,A.Matchcode,A.Kurztext,"
                                      "A.VK_Liste from adp_S_Item as SI inner join Artikel as A on "
                                      "A.Artikel_id=SI.Item_ID");
        },
        5);
}

// The second measure makes sure that an empty result isn't much dearer to find than a filled one;
// both have the same goal.
const bool added =
    bench::add("selector/mark 5,000 pages with 100,000 articles : read", 6.5, [] { return markPages(0); })
    && bench::add("selector/mark them when nothing is left : read", 6.5, [] { return markPages(1000); });

} // namespace
