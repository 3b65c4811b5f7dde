#include "Artikelbuero.h"
#include "Test.h"
#include "articleupkeep/Artikelset.h"
#include "articleupkeep/Korrekturliste.h"
#include "platform/files/Files.h"

class NummernTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void readsAndWritesFiles();
    void renumbersWithSalesArticle();
    void runsChainsFromTheirEnd();
    void keepsNumbersOfServicesUnique();
    void appliesArticleSets();
    void forgetsMarksOfEarlierSets();
};

void NummernTest::readsAndWritesFiles() {
    Artikelbuero office;
    QList<qint64> gezeigte;
    for (const char* KBN : {"4711", "4712", "4713"})
        gezeigte << office.Liefervon(1, KBN);
    files::write("C:\\k.txt",
                 "A;X;4711;5711\r\nA;L;4712;Z\r\nA;X;4713;;5713\r\nA;X;99;100\r\na;X;1;2\r\nB;X;1;2\r\n"
                 "A;Y;1;2\r\nA;X;1;\r\nA;X;1\r\nA\r\n\r\n");
    Korrekturliste liste;
    liste.Laden_Korrekturfile(1, "C:\\k.txt");
    QStringList neue;
    for (const char* KBN : {"4711", "4712", "4713", "99", "1"})
        neue << liste.NKBN(1, KBN);
    QCOMPARE(neue.join(u'|'), "5711|----|5713|100|");
    QCOMPARE(liste.NKBN(2, "4711"), "");

    liste.eintragen(1, "4713", ""); // taken back
    liste.Speichern_Korrekturfile(1, "C:\\neu.txt", gezeigte);
    QCOMPARE(files::read("C:\\neu.txt"), "A;X;4711;5711\r\nA;L;4712\r\n");
    QVERIFY(!Meldung([&] { liste.Laden_Korrekturfile(1, "C:\\fehlt.txt"); }).isEmpty());
}

void NummernTest::renumbersWithSalesArticle() {
    Artikelbuero office;
    const qint64 artikel = office.Liefervon(1, "4711"), verkauft = office.Artikel("4711", 102);
    office.Liefervon(2, "4711");
    office.Teil(verkauft, artikel);
    const qint64 eigener = office.Liefervon(1, "88");
    office.run("Update Artikel set Matchcode='Hahn' where Artikel_id=" + office.zahl(eigener));
    office.Liefervon(1, "Rohr");

    Korrekturliste liste;
    liste.eintragen(1, "ROHR", "R2"); // as a file may write it
    liste.eintragen(1, "4711", "4712");
    liste.eintragen(1, "88", "89");
    liste.eintragen(2, "4711", "----");
    QVERIFY(liste.ausfuehren(1).Meldung().startsWith("Unter den neuen Nummern stehen noch die Preise"));
    QCOMPARE(office.Nummern(), "4711_002/4712/4712_001/Hahn/R2_001/");
    QCOMPARE(office.rows("Select KBN from ast_Datanorm order by KBN"), "4711/4712/89/R2/");
    QCOMPARE(liste.ausfuehren(2).Meldung(), "1 Artikel wurden gelöscht.\r0 Artikel wurden Auslauf-Artikel.");
    QCOMPARE(office.Nummern(), "4712/4712_001/Hahn/R2_001/");
}

void NummernTest::runsChainsFromTheirEnd() {
    Artikelbuero office;
    for (const char* KBN : {"A1", "A2", "B1", "B2", "C1", "C2", "D1", "D2", "e"})
        office.Liefervon(1, KBN);
    Korrekturliste liste;
    for (const auto& [alte, neue] : QList<std::pair<QString, QString>>{{"A1", "A2"},
                                                                       {"A2", "A3"},
                                                                       {"B1", "B2"}, // stays taken
                                                                       {"C1", "C2"},
                                                                       {"C2", "C1"}, // in a circle
                                                                       {"D1", "D2"},
                                                                       {"D2", "----"},
                                                                       {"e", "E"}})
        liste.eintragen(1, alte, neue);
    const Wechselergebnis ergebnis = liste.ausfuehren(1);
    QCOMPARE(ergebnis.Vergeben.join(u'/'), "B1 -> B2/C2 -> C1/C1 -> C2");
    QVERIFY(ergebnis.Meldung().endsWith("\rC1 -> C2"));
    QCOMPARE(office.Nummern(), "A2_001/A3_001/B1_001/B2_001/C1_001/C2_001/D2_001/E_001/");
    QCOMPARE(liste.NKBN(1, "B1"), "");
}

void NummernTest::keepsNumbersOfServicesUnique() {
    const QString meldung = "Diese Nummern wurden nicht geändert, weil die neue noch vergeben ist:\r"
                            "Leistung 4711 -> 4712";
    for (const bool aus_Set : {false, true}) {
        Artikelbuero office;
        const qint64 artikel = office.Liefervon(1, "4711");
        office.Teil(office.Artikel("4711", 102), artikel);
        office.Artikel("4712", 102); // sells another supplier's
        Korrekturliste liste;
        liste.eintragen(1, "4711", "4712");
        const QList<Setzeile> zeilen{
            {.Artikel_id = artikel, .KBN = "4711", .Upd = "geänd.", .NArtN = "4712"}};
        const Wechselergebnis ergebnis = aus_Set ? Ausfuehren_Update(zeilen, 1) : liste.ausfuehren(1);
        QVERIFY(ergebnis.Meldung().endsWith(meldung));
        QCOMPARE(office.Nummern(), "4711/4712/4712_001/");
    }
}

void NummernTest::appliesArticleSets() {
    Artikelbuero office;
    files::write("C:\\set.txt", "alt;;neu;;;;;;\r\n"     // the heading
                                "a;;B;;Rohr's;;;;XY\r\n" // changed, and B after it
                                "b;;C;;;;;;\r\n"         //
                                "weg;;;;;;;;\r\n"        // given up
                                "doppelt;;D1;;;;;;\r\n"  //
                                "doppelt;;D2;;;;;;\r\n"  //
                                "x;;NEU;Stamm;;;;;\r\n"  // known by its new number already
                                "kurz;;K;;;;;\r\n");
    Einlesen_Hinterlegungsfile("C:\\set.txt");
    QCOMPARE(office.number("Select count(*) from AST_UPDATE"), 6);
    QList<Setzeile> zeilen;
    for (const char* KBN : {"A", "B", "weg", "doppelt", "neu", "kurz"})
        zeilen << Setzeile{.Artikel_id = office.Liefervon(2, KBN), .KBN = KBN};
    office.Artikel("A", 102);
    Abgleich_Update(zeilen);
    QStringList marken;
    for (const Setzeile& zeile : std::as_const(zeilen))
        marken << zeile.Upd + u'|' + zeile.NArtN + u'|' + zeile.Koli;
    // B is old number of one line and new number of another.
    QCOMPARE(marken.join(u'/'), "geänd.|B|/!!! alt||/entf.||/!!! geänd.|D1|/alt||Stamm/||");

    zeilen[1].Upd = "geänd.";
    zeilen[1].NArtN = "C";
    zeilen[5].Koli = "Stamm"; // another one's already
    const Wechselergebnis ergebnis = Ausfuehren_Update(zeilen, 2);
    QCOMPARE(ergebnis.Loeschung->geloescht, 1);
    QCOMPARE(ergebnis.Vergeben, QStringList("kurz -> Stamm"));
    QCOMPARE(office.Nummern(), "B/B_002/C_002/D1_002/kurz_002/Stamm_002/");
    QCOMPARE(office.rows("Select KBN from ast_Datanorm order by Datanorm_id"), "B/C/D1/neu/kurz/");
}

void NummernTest::forgetsMarksOfEarlierSets() {
    Artikelbuero office;
    QList<Setzeile> zeilen = {{.Artikel_id = 1, .KBN = "A", .Upd = "entf.", .NArtN = "B"},
                              {.Artikel_id = 2, .KBN = "B", .Koli = "typed"}};
    Abgleich_Update(zeilen);
    QCOMPARE(zeilen[0].Upd + zeilen[0].NArtN + zeilen[1].Koli, "typed");
}

REGISTER_TEST(NummernTest)
#include "NummernTest.moc"
