#include "selector/Auswahlbedingung.h"

#include "Test.h"
#include "Wissen.h"

class AuswahlbedingungTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void leavesArticles();
    void leavesPages();
};

void AuswahlbedingungTest::leavesArticles() {
    WorkingOffice office;
    Wissen();
    const std::tuple<const char*, Auswahl, const char*> cases[] = {
        {"nothing said", {}, "A|B|C|D|E|F|G|"},
        {"excluded by itself", {.Antworten = {{1, 11}}}, "B|C|D|E|F|G|"},
        {"nothing excluded", {.Antworten = {{1, 12}}}, "A|B|C|D|E|F|G|"},
        {"another feature", {.Antworten = {{2, 21}}}, "A|B|D|E|F|G|"},
        {"the other one", {.Antworten = {{2, 22}}}, "A|C|D|E|F|G|"},
        {"no such feature", {.Antworten = {{2, 0}}}, "A|E|F|G|"},
        {"all its pages", {.Antworten = {{3, 31}}}, "A|B|C|E|F|G|"},
        {"several answers", {.Antworten = {{1, 11}, {2, 21}, {3, 31}}}, "B|E|F|G|"},
        {"in the quotation", {.Artikel = {1}}, "B|C|D|E|F|G|"},
        {"with its alternatives", {.Artikel = {5}}, "A|B|C|D|G|"},
        {"with what it makes needless", {.Artikel = {7}}, "B|C|D|E|F|"},
        {"a service by itself", {.Leistungen = {7}}, "B|C|D|E|F|G|"},
    };
    for (const auto& [name, auswahl, left] : cases) {
        Recordset rest(oDatenbank->cn, "Select A.Matchcode from Artikel as A where not "
                                           + Artikel_ausgeschlossen(auswahl) + " order by A.Matchcode");
        QVERIFY2(rest.allText(u"", u"|") == left, name);
    }
}

void AuswahlbedingungTest::leavesPages() {
    WorkingOffice office;
    Wissen();
    const auto left = [](const Auswahl& auswahl) {
        return Recordset(oDatenbank->cn, "Select S.Nametext from adp_Struktur as S where "
                                             + Seite_waehlbar(auswahl) + " order by S.Struktur_ID")
            .allText(u"", u"|");
    };
    QCOMPARE(left({}), "eins|zwei|");
    QCOMPARE(left({.Antworten = {{3, 31}}}), "zwei|"); // though article C is on both
    QCOMPARE(left({.Antworten = {{2, 21}}}), "eins|"); // article C is all that there is
}

REGISTER_TEST(AuswahlbedingungTest)
#include "AuswahlbedingungTest.moc"
