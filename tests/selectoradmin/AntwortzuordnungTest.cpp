/*
 * Assigns answers, pages, features and services to articles and compares the table rows that
 * result. Each test constructs its own WorkingOffice and then calls Wissen(), because the expected
 * strings rely on row ids counted from 1. Zeilen() reads a table back sorted, with | between
 * columns and / after each row, so the order of insertion plays no part.
 */
#include "selectoradmin/Antwortzuordnung.h"

#include "Test.h"
#include "WorkingOffice.h"

class AntwortzuordnungTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void excludesArticlesAndPages();
    void givesFeatures();
    void letsServicesMakeArticlesNeedless();
    void emptiesTables();
};

/// Question 1 with the answers 1 to 3; articles and pages 1 and 2.
static void Wissen() {
    // The last answer, D, gets Value_id 4 under question 2, so a 4 in an expected row would mean
    // that a call had reached beyond question 1.
    for (const char* satz :
         {"AST_Frage (Frage) values ('Womit?')", "AST_Frage_Value (Frage_id,Wert) values (1,'A')",
          "AST_Frage_Value (Frage_id,Wert) values (1,'B')", "AST_Frage_Value (Frage_id,Wert) values (1,'C')",
          "AST_Frage_Value (Frage_id,Wert) values (2,'D')", "Artikel (Matchcode) values ('X')",
          "Artikel (Matchcode) values ('Y')", "adp_Struktur (Reg) values ('01')",
          "adp_Struktur (Reg) values ('02')"})
        WorkingOffice::run("Insert into " + QString(satz));
}

static QString Zeilen(const QString& tabelle, const QString& spalte) {
    return WorkingOffice::rows("Select " + spalte + ",Value_id from " + tabelle + " order by 1,2");
}

void AntwortzuordnungTest::excludesArticlesAndPages() {
    WorkingOffice office;
    Wissen();
    using enum Ausschluss;
    const Antwort B{1, 2};
    for (const auto& [tabelle, spalte, zuordnen, entfernen] :
         {std::tuple("AST_Frage_A", "Artikel_id", &Zuordnen_Antwort, &Entfernen_Artikelausschluss),
          {"AST_Frage_Struktur", "Struktur_id", &Zuordnen_Seiten, &Entfernen_Seitenzuordnung}}) {
        // Article or page 99 does not exist and is skipped without an error, and assigning 2 again
        // adds no second row.
        zuordnen(B, diese_Antwort, {1, 2, 99});
        zuordnen(B, diese_Antwort, {2});
        QCOMPARE(Zeilen(tabelle, spalte), "1|2/2|2/");
        zuordnen({1, 1}, diese_Antwort, {1});
        // Turns the exclusion of 1 round: its row for answer 2 goes, answer 3 is added, and answer
        // 1, already there, is not doubled.
        zuordnen(B, andere_Antworten, {1});
        QCOMPARE(Zeilen(tabelle, spalte), "1|1/1|3/2|2/");
        // The first list holds answer ids. Answer 2 has no row for 1 any more, which is no error,
        // and 2|2 stays because 2 is not named.
        entfernen({3, 2}, {1});
        QCOMPARE(Zeilen(tabelle, spalte), "1|1/2|2/");
        // Answer 7 is not in the table, so the call throws and must leave the rows as they were.
        QVERIFY_THROWS_EXCEPTION(Error, zuordnen({1, 7}, andere_Antworten, {1}));
        QCOMPARE(Zeilen(tabelle, spalte), "1|1/2|2/");
    }
}

void AntwortzuordnungTest::givesFeatures() {
    WorkingOffice office;
    Wissen();
    for (const qint64 wert : {1, 2, 2})
        Zuordnen_Merkmal({1, wert}, {1, 2});
    QCOMPARE(Zeilen("AST_Merkmal_A", "Artikel_id"), "1|1/1|2/2|1/2|2/");
    Entfernen_Merkmal({1, 2}, {1});
    // Without an answer the whole question is meant, so article 2 loses both features; the call
    // before took just answer 2 from article 1.
    Entfernen_Merkmal({1}, {2});
    QCOMPARE(Zeilen("AST_Merkmal_A", "Artikel_id"), "1|1/");
    // Article 1 has feature A, which rules out the other answers of question 1. D is not listed,
    // since the article has no feature for question 2.
    QCOMPARE(office.rows("Select FV.Wert from AST_Frage_Value as FV where " + Ausschluss_durch_Merkmal(1)),
             "B/C/");
}

void AntwortzuordnungTest::letsServicesMakeArticlesNeedless() {
    WorkingOffice office;
    Wissen();
    Zuordnen_Leistung(1, {2});
    Zuordnen_Leistung(1, {2});
    QCOMPARE(office.rows("Select Artikel_id,Artikel_n_id from AST_Leistung_A"), "1|2/");
    QVERIFY_THROWS_EXCEPTION(Error, Zuordnen_Leistung(99, {2}));
}

void AntwortzuordnungTest::emptiesTables() {
    WorkingOffice office;
    Wissen();
    Zuordnen_Merkmal({1, 1}, {1});
    Zuordnen_Antwort({1, 1}, Ausschluss::diese_Antwort, {1});
    // An empty selection must not be taken for all tables: the feature row is still there at the
    // end.
    Loeschen_Zuordnung({});
    Loeschen_Zuordnung({Zuordnungsarten()[0]});
    QCOMPARE(Zeilen("AST_Merkmal_A", "Artikel_id"), "1|1/");
    QCOMPARE(office.rows("Select FV.Wert from AST_Frage_Value as FV where " + Ausschluss_durch_Merkmal(1)),
             "B/C/");
    QCOMPARE(Zeilen("AST_Frage_A", "Artikel_id"), "");
}

REGISTER_TEST(AntwortzuordnungTest)
#include "AntwortzuordnungTest.moc"
