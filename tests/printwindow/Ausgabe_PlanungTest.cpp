#include "printwindow/Ausgabe_Planung.h"

#include "PageTexts.h"
#include "Planungsbeispiel.h"
#include "printwindow/PDF_Name.h"
#include "printwindow/Planungsfelder.h"
#include "printwindow/Vorgang_VSPreview.h"

class Ausgabe_PlanungTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void printsEveryList_data();
    void printsEveryList();
    void tellsWhomAndWhatItIsFor_data();
    void tellsWhomAndWhatItIsFor();
    void leavesOutWhatIsNotNeeded();
    void deliversWhatHasNoParts();
    void packsAllArticlesOfAGroupTogether();
    void keepsHeadingsWithTheirParts();
    void keepsTheReceiptWithGoods();
    void keepsOrdersApart();
    void ordersAnArticleOnce();
    void refusesAJobWithoutOrders();
};

/// The texts of each page, joined by "|".
static QStringList Seiten(const Planungsauftrag& auftrag) {
    cl_PrintV druck("Standard");
    Ausgabe_Planung(druck, auftrag, Planungsfelder(auftrag));
    return pageTexts(druck);
}

/// Title and rows of each page, without the short texts and units: "Lieferschein: 1|P100|1.1|4711|3,00".
static QString Tabellen(const Planungsauftrag& auftrag) {
    static const QRegularExpression tabelle(
        R"(\|(Artikelliste|Stückliste|Lieferschein|Packliste[^|]*|Bestellangaben[^|]*)\|.*?Pos\|.*?\|(1\|.*?))"
        R"(\|(Seite:|Ware |Dem Lager|Gepackt))");
    static const QRegularExpression beiwerk(R"(\|(Text [^|]*|Stk))");
    QStringList tabellen;
    for (const QString& seite : Seiten(auftrag)) {
        const auto treffer = tabelle.match(seite);
        tabellen << treffer.captured(1) + ": " + treffer.captured(2).remove(beiwerk);
    }
    return tabellen.join(u'\n');
}

using enum Planungsliste;

void Ausgabe_PlanungTest::printsEveryList_data() {
    QTest::addColumn<Planungsauftrag>("auftrag");
    QTest::addColumn<QString>("erwartet");
    QTest::newRow("articles") << Planungsauftrag{Artikelliste, {7}}
                              << "Artikelliste: 1|4711|6,00|2|4720|4,00|3|S5|40,00|4|WZ_0|1,00";
    QTest::newRow("articles with suppliers")
        << Planungsauftrag{.Liste = Artikelliste, .ids = {7}, .mitLieferanten = true}
        << "Artikelliste: 1|4711|6,00|West|2|4720|4,00|West|3|S5|40,00|West|4|WZ_0|1,00";
    QTest::newRow("bill of materials") << Planungsauftrag{Stueckliste, {7}}
                                       << "Stückliste: 1|P100|1.1|4711|6,00|1.2|WZ_0|1,00|1.3|KLT|1|1.3.1|S5|"
                                          "40,00|2|4720|4,00|P1|Kleinteile";
    QTest::newRow("delivery note")
        << Planungsauftrag{Lieferschein, {7}, 1}
        << "Lieferschein: 1|P100|1.1|4711|3,00|1.2|WZ_0|1,00|2|4720|4,00|P1|Kleinteile\n"
           "Packliste - Lieferung (Kleinteile): 1|S5|20,00";
    QTest::newRow("outstanding") << Planungsauftrag{Lieferschein, {7}}
                                 << "Lieferschein: 1|P100|1.1|4711|3,00|P1|Kleinteile\n"
                                    "Packliste - Lager (Kleinteile): 1|S5|20,00";
    QTest::newRow("packing list") << Planungsauftrag{Packliste, {7}, 1}
                                  << "Packliste - Lieferung: 1|4711|3,00|2|4720|4,00|3|S5|20,00|4|WZ_0|1,00";
    QTest::newRow("order to a supplier")
        << Planungsauftrag{Bestellung, {7}, 1} << "Bestellangaben West: 1|4711|6,00|2|4720|4,00|3|S5|40,00";
    QTest::newRow("articles without supplier")
        << Planungsauftrag{Bestellung, {7}} << "Bestellangaben - Sonstige: 1|WZ_0|1,00";
}

void Ausgabe_PlanungTest::printsEveryList() {
    QFETCH(Planungsauftrag, auftrag);
    QFETCH(QString, erwartet);
    Planungsbeispiel buero;
    QCOMPARE(Tabellen(auftrag), erwartet);
}

void Ausgabe_PlanungTest::tellsWhomAndWhatItIsFor_data() {
    QTest::addColumn<Planungsauftrag>("auftrag");
    QTest::addColumn<QString>("vorhanden");
    QTest::addColumn<QString>("fehlend");
    QTest::newRow("order") << Planungsauftrag{Stueckliste, {7}} << "|Baustelle Lindt|"
                           << "|Lieferung|";
    QTest::newRow("delivery") << Planungsauftrag{Lieferschein, {7}, 1}
                              << "|Lieferung|Lieferdatum|1|05.04.2024|"
                              << "ausstehend";
    QTest::newRow("outstanding") << Planungsauftrag{Packliste, {7}} << "|Lieferung|ausstehend|Kundennummer|"
                                 << "|1|04.04";
    QTest::newRow("supplier") << Planungsauftrag{Bestellung, {7}, 1} << "|West|Girlitzweg 30|"
                              << "Baustelle Lindt";
    QTest::newRow("no supplier") << Planungsauftrag{Bestellung, {7}} << "|Kommission: Lindt|"
                                 << "Karin Ahlbeck";
}

void Ausgabe_PlanungTest::tellsWhomAndWhatItIsFor() {
    QFETCH(Planungsauftrag, auftrag);
    QFETCH(QString, vorhanden);
    QFETCH(QString, fehlend);
    Planungsbeispiel buero;
    const QString seite = Seiten(auftrag)[0];
    QVERIFY2(seite.contains(vorhanden) && !seite.contains(fehlend), qPrintable(seite));
}

void Ausgabe_PlanungTest::leavesOutWhatIsNotNeeded() {
    Planungsbeispiel buero;
    buero.run("Update STL_V_A set Menge_gesamt=0 where V_A_ID in (2,6)");
    QCOMPARE(Tabellen({Artikelliste, {7}}), "Artikelliste: 1|S5|40,00|2|WZ_0|1,00");
    QCOMPARE(Tabellen({Stueckliste, {7}}),
             "Stückliste: 1|P100|1.1|WZ_0|1,00|1.2|KLT|1|1.2.1|S5|40,00|P1|Kleinteile");
    QCOMPARE(Tabellen({.Liste = Artikelliste, .ids = {7}, .mitNullmengen = true}),
             "Artikelliste: 1|4711|0,00|2|4720|0,00|3|S5|40,00|4|WZ_0|1,00");
    QVERIFY(Tabellen({.Liste = Stueckliste, .ids = {7}, .mitNullmengen = true}).contains("|2|4720|0,00|"));
}

void Ausgabe_PlanungTest::deliversWhatHasNoParts() {
    Planungsbeispiel buero;
    const QString paket = "101", leistung = "102", sonderleistung = "9";
    buero.planen("10|0|1|3|SET|" + paket + "|1|Kleinteile"); // a position is no part of its group
    buero.planen("11|0|1|4|ANFAHRT|" + leistung + "|1|");
    buero.planen("12|0|1|5|PLANUNG|" + sonderleistung + "|1|");
    buero.planen("13|1|2|4|BEUTEL|" + paket + "|1|");
    buero.planen("14|4|3|2|DÜBEL|" + paket + "|8|");
    for (const char* zeile : {"30|1|0|10|2", "31|1|0|11|1", "32|1|0|12|0,5", "33|1|17|13|4", "34|1|20|14|8"})
        buero.liefern(QString(zeile).replace(u',', u'.'));
    QCOMPARE(Tabellen({Lieferschein, {7}, 1}),
             "Lieferschein: 1|P100|1.1|4711|3,00|1.2|WZ_0|1,00|1.4|BEUTEL|4,00|2|4720|4,00|3|SET|2,00|"
             "4|ANFAHRT|1,00|5|PLANUNG|0,50|P1|Kleinteile\n"
             "Packliste - Lieferung (Kleinteile): 1|DÜBEL|8,00|2|S5|20,00");
}

void Ausgabe_PlanungTest::packsAllArticlesOfAGroupTogether() {
    Planungsbeispiel buero;
    // A package in the group's package, and one without parts as the last position
    buero.planen("7|4|3|2|KLT2|101|2|kleinteile");
    buero.planen("8|7|4|1|S5_001|100|10|");
    buero.planen("9|7|4|2|D3_001|100|2|");
    buero.planen("10|0|1|3|P200|101|1|");
    for (const char* zeile : {"31|1|20|7|0", "32|1|31|8|5", "33|1|31|9|2", "34|1|0|10|0"})
        buero.liefern(zeile);
    buero.run("Update STL_V_A set LSGruppe='Klein''teile' where V_A_ID=4");
    buero.run("Update STL_V_A set LSGruppe='klein''teile' where V_A_ID=7");
    QCOMPARE(Tabellen({Lieferschein, {7}, 1}),
             "Lieferschein: 1|P100|1.1|4711|3,00|1.2|WZ_0|1,00|2|4720|4,00|P1|Klein'teile\n"
             "Packliste - Lieferung (Klein'teile): 1|D3|2,00|2|S5|25,00");
}

void Ausgabe_PlanungTest::keepsHeadingsWithTheirParts() {
    Planungsbeispiel buero;
    for (int kopf = 100; kopf < 200; kopf += 2) {
        buero.planen(QString("%1|0|1|%1|PAKET|101|1|").arg(kopf));
        buero.planen(QString("%1|%2|2|1|4711_001|100|1|").arg(kopf + 1).arg(kopf));
    }
    for (const char* weitere : {"", "90|0|1|90|S5_001|100|1|"}) { // the pages end half a pair later
        if (*weitere)
            buero.planen(weitere);
        const QStringList seiten = Seiten({Stueckliste, {7}});
        QVERIFY(seiten.size() > 2);
        for (const QString& seite : seiten)
            QVERIFY2(!seite.contains("|Text PAKET|Seite:"), qPrintable(seite));
    }
}

void Ausgabe_PlanungTest::keepsTheReceiptWithGoods() {
    Planungsbeispiel buero;
    for (int nn = 100; nn < 140; ++nn) { // more than a page, so that it ends at every height
        buero.planen(QString("%1|0|1|%1|4720_001|100|1|").arg(nn));
        buero.liefern(QString("%1|1|0|%1|1").arg(nn));
        for (const QString& seite : Seiten({Lieferschein, {7}, 1}))
            QVERIFY2(!seite.contains("Unterschrift") || seite.contains("|Text 4720_001|"), qPrintable(seite));
    }
}

void Ausgabe_PlanungTest::keepsOrdersApart() {
    Planungsbeispiel buero;
    buero.run("Insert into Vorgang (Vorgang_ID,Nummer,stufe,Datum_AB) values (8,8,120,#04/02/2024#)");
    buero.planen("41|0|1|1|4711_001|100|5|", 8);
    buero.liefern("42|1|0|41|5", 8);
    const Planungsauftrag beide{Lieferschein, {7, 8}, 1};
    QVERIFY(Tabellen(beide).endsWith(": 1|S5|20,00\nLieferschein: 1|4711|5,00"));
    const QStringList seiten = Seiten(beide);
    QVERIFY(seiten[1].contains("Seite: 2") && seiten[2].contains("Seite: 1"));
    QCOMPARE(PDF_Name(beide), "L_000008-1");
    QCOMPARE(PDF_Name({Packliste, {7}, 2}), "P_000007-2_Lindt");
    QCOMPARE(PDF_Name({Bestellung, {7}, 1}), "B_000007_West_Lindt");
    QCOMPARE(PDF_Name({Bestellung, {7}, 0}), "B_000007_Sonstige_Lindt");
}

void Ausgabe_PlanungTest::ordersAnArticleOnce() {
    Planungsbeispiel buero;
    buero.beziehen("WZ_0", "WZ", 0); // the office's own price file has the number 0
    QCOMPARE(Tabellen({Bestellung, {7}, 1}), "Bestellangaben West: 1|4711|6,00|2|4720|4,00|3|S5|40,00");
    QCOMPARE(Tabellen({Bestellung, {7}}), "Bestellangaben - Sonstige: 1|WZ_0|1,00");
    QCOMPARE(Planungslieferanten(7).allText(u"|", u"/"), "1|West/");

    buero.planen("10|0|1|3|4711_001|100|1.5|"); // beside those in the package
    QVERIFY(Tabellen({Bestellung, {7}, 1}).contains(" 1|4711|7,50|"));
    QVERIFY(Tabellen({Artikelliste, {7}}).contains(" 1|4711|7,50|"));
}

void Ausgabe_PlanungTest::refusesAJobWithoutOrders() {
    Planungsbeispiel buero;
    QPointer<Vorgang_VSPreview> fenster = new Vorgang_VSPreview;
    QVERIFY_THROWS_EXCEPTION(Error, fenster->Drucken_Planung({Artikelliste}));
    QTRY_VERIFY(!fenster);
}

REGISTER_TEST(Ausgabe_PlanungTest)
#include "Ausgabe_PlanungTest.moc"
