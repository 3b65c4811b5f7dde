/*
 * Fills grids and trees from a small database and compares their contents as text. The article and
 * page filters are run through a table of cases against the data of Wissen() alone; the other two
 * tests add Fragen() on top. Several expected strings depend on ids and nn running in opposite
 * directions, so changing an insert there can change the order of lists and branches.
 */
#include "selectoradmin/Wissenslisten.h"

#include "../selector/Wissen.h"
#include "GridText.h"
#include "Test.h"
#include "TreeText.h"
#include "selectoradmin/Wissenszweige.h"

class WissenslistenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void triesAnswersOut();
    void listsWhatIsKnown();
    void listsNodes();
};

// A list that does not show itself yields "refused", which keeps it apart from a list that is
// shown but empty and yields "".
static QString gelistet(const Wissensliste& liste, const QStringList& spalten = {"matchcode"}) {
    Grid grid;
    const auto tabelle = liste.zeigen(&grid);
    return tabelle ? gridText(grid, spalten) : "refused";
}

void WissenslistenTest::triesAnswersOut() {
    WorkingOffice office;
    Wissen();
    // The condition restricts the list to articles 1 to 4, so other articles in the data cannot
    // appear in the results.
    const auto artikel = [](Antwortmodus modus, const Auswahl& auswahl) {
        return gelistet(Wissensliste_Artikel("A.Artikel_id in (1,2,3,4)", modus, auswahl));
    };
    const auto seiten = [](Antwortmodus modus, const Auswahl& auswahl) {
        return WorkingOffice::rows("Select Nametext from adp_Struktur as S where "
                                   + Seiten_nach_Antworten(modus, auswahl) + " order by S.Seite");
    };
    using enum Antwortmodus;
    // For the articles, uebrig and ausgeschlossen together always give A to D. The pages do not
    // split that way: with answer 21 the page eins stands in both lists. The last case excludes A
    // by a service alone, without any answer.
    struct {
        Auswahl auswahl;
        const char *uebrig, *ausgeschlossen, *seiten, *andere_seiten;
    } const faelle[] = {
        {{}, "A/B/C/D/", "", "eins/zwei/", ""},
        {{.Antworten = {{1, 11}}}, "B/C/D/", "A/", "eins/zwei/", ""},
        {{.Antworten = {{2, 21}}}, "A/B/D/", "C/", "eins/", "eins/zwei/"},
        {{.Antworten = {{3, 31}}}, "A/B/C/", "D/", "zwei/", "eins/"}, // C stands on both pages
        {{.Leistungen = {7}}, "B/C/D/", "A/", "eins/zwei/", ""},
    };
    for (const auto& fall : faelle) {
        // This mode ignores the selection, so the result is the same in every case.
        QCOMPARE(artikel(Alle, fall.auswahl), "A/B/C/D/");
        QCOMPARE(artikel(Uebrige, fall.auswahl), fall.uebrig);
        QCOMPARE(artikel(Ausgeschlossene, fall.auswahl), fall.ausgeschlossen);
        QCOMPARE(seiten(Uebrige, fall.auswahl), fall.seiten);
        QCOMPARE(seiten(Ausgeschlossene, fall.auswahl), fall.andere_seiten);
    }
}

/// Question 1 "Womit?" with the answers 1 to 3 and the follow-up 2.
static void Fragen() {
    // Gas is inserted first with nn 2 and Strom second with nn 1, so a list in id order would show
    // Gas before Strom. The questions are crossed in the same way.
    for (const char* satz :
         {"AST_Frage (Frage,nn) values ('Womit?',2)", "AST_Frage (Frage,nn) values ('Wo?',1)",
          "AST_Frage_Frage (Frage_id,Frage_n_id) values (1,2)",
          "AST_Frage_Value (Frage_id,nn,Wert) values (1,2,'Gas')",
          "AST_Frage_Value (Frage_id,nn,Wert) values (1,1,'Strom')",
          "AST_Frage_A (Frage_id,Value_id,Artikel_id) values (1,1,3)",
          "AST_Frage_Struktur (Frage_id,Value_id,Struktur_id) values (1,2,2)",
          "Ast_Zubehör_A (Artikel_id,Artikel_n_id,nn,Menge,Gruppe_n_id) values (1,2,1,1.5,2)"})
        WorkingOffice::run("Insert into " + QString(satz));
}

void WissenslistenTest::listsWhatIsKnown() {
    WorkingOffice office;
    Wissen();
    Fragen();
    QCOMPARE(gelistet(Wissensliste_Antworten(1), {"V_ID", "ID", "Antwort"}), "1|2|Strom/1|1|Gas/");
    // Gas excludes article 3 directly, Strom excludes page 2; the article's list brings both
    // together.
    QCOMPARE(gelistet(Wissensliste_Ausschluss(3), {"ID", "Frage", "Antwort"}),
             "2|Womit?|Strom/1|Womit?|Gas/");
    QCOMPARE(gelistet(Wissensliste_Ausschluss(4), {"Antwort"}), "");
    // The pair 9 and 99 matches nothing and is left out, without the list being refused.
    QCOMPARE(gelistet(Wissensliste_Antwortvektor({{1, 2}, {9, 99}}), {"Frage", "Antwort"}), "Womit?|Strom/");
    QCOMPARE(gelistet(Wissensliste_Leistungen("B"), {"ID", "Leistung"}), "2|B/");
    // The stored 1.5 is shown with a decimal comma.
    QCOMPARE(gelistet(Wissensliste_Zubehoer(1), {"A_ID", "nn", "Menge", "Gruppe"}), "2|1|1,5|2/");
    // Page eins has no excluding answer and still gets a row, with empty fields.
    QCOMPARE(gelistet(Wissensliste_Seiten("S.Seite<3", true), {"Bezeichnung", "Antwort", "F_ID"}),
             "eins||/zwei|Strom|2/");
}

void WissenslistenTest::listsNodes() {
    WorkingOffice office;
    Wissen();
    Fragen();
    Tree baum;
    // The node must exist before it gets a loader, and the loader must be set before the node is
    // opened, since opening it is what brings in the children compared here.
    const auto wurzel = [&](const char* key, const Tree::Loader& zweig) {
        baum.add({.key = key, .openable = true});
        baum.setLoader(key, zweig);
        baum.setOpen(key, true);
        return treeText(baum, key);
    };
    QCOMPARE(wurzel(Gruppenwurzel, Gruppenzweig), "AG1.1:Bäume+|AG1.2:Hölzer+");
    // The children of a group are read after it has been opened; its key is the prefix of theirs.
    baum.setOpen("AG1.2", true);
    QCOMPARE(treeText(baum, "AG1.2"), "AG1.2.6:F - Fichte|AG1.2.7:G - Ginkgo");
    QCOMPARE(wurzel(Merkmalswurzel, Merkmalszweig), "MG1.1:Womit?|MG1.2:Wo?");
    QCOMPARE(treeText(baum, "MG1.1"), "MG1.1.2:Strom|MG1.1.1:Gas");
    // Question 2 is not at the root because it follows question 1. The key carries the id, the
    // text the nn: F.1 is shown as 2.
    QCOMPARE(wurzel(Fragenwurzel, Fragenzweig), "F.1:2 - Womit?");
    QCOMPARE(treeText(baum, "F.1"), "F.1.2:1 - Wo?");
}

REGISTER_TEST(WissenslistenTest)
#include "WissenslistenTest.moc"
