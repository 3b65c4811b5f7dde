#include "positionpanel/frm_Kalkulation.h"

#include "../lineitems/Blattbuero.h"

#include <QTabWidget>

class frm_KalkulationTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void comparesPrices();
    void pricesMaterialByItsCost();
    void countsHours();
    void pricesAnew();
};

namespace {

/// Material for 600,00 and work for 400,00.
struct Kalkulationsbuero : Blattbuero {
    Kalkulationsbuero() : rahmen(stand, &fenster) {
        fenster.layout()->addWidget(&rahmen);
        rahmen.show();
        vorgang().Positionen.einfuegen(0, {.typ = Postyp::Position,
                                           .Menge = 2,
                                           .Rabtyp = "R",
                                           .VK = 30'000,
                                           .Liste = 37'500,
                                           .EK = 20'000});
        vorgang().Positionen.einfuegen(1, {.typ = Postyp::Position,
                                           .Menge = 1,
                                           .Rabtyp = "M",
                                           .VK = 40'000,
                                           .Liste = 75'000,
                                           .EK = 40'000});
        summen->Berechnen_Summen();
        rahmen.Laden();
    }
    frm_Kalkulation rahmen;

    /// Sales, then difference and percentage to purchase and list.
    QString gruppe(int i) const {
        QStringList texte;
        for (const char* name :
             {"tx_VKSumme", "tx_EKDifferenz", "TX_EKProzent", "tx_LPDifferenz", "TX_LPProzent"})
            texte << findControl<NumberBox>(&rahmen, name, i)->text();
        return texte.join(u'|');
    }
};

} // namespace

void frm_KalkulationTest::comparesPrices() {
    Kalkulationsbuero buero;
    QCOMPARE(buero.gruppe(0), "1.000,00|200,00|25,0|-500,00|-33,3");
    QCOMPARE(buero.gruppe(1), "600,00|200,00|50,0|-150,00|-20,0");
    QCOMPARE(buero.gruppe(2), "400,00|0,00|0,0|-350,00|-46,7");

    buero.vorgang().Nachlass_geben(10'000); // comes off the material
    buero.summen->Berechnen_Summen();
    QCOMPARE(buero.gruppe(0), "900,00|100,00|12,5|-600,00|-40,0");
    QCOMPARE(buero.gruppe(2), "400,00|0,00|0,0|-350,00|-46,7");

    auto* summe = findControl<NumberBox>(&buero.rahmen, "tx_VKSumme", 0); // what if
    summe->setFocus();
    summe->selectAll();
    QTest::keyClicks(summe, "1200");
    QCOMPARE(buero.gruppe(0), "1200|400,00|50,0|-300,00|-20,0");
    QCOMPARE(buero.gruppe(2).section(u'|', 0, 0), "700,00");
    buero.vorgang().Preisvorgabe_aufheben();
    Q_EMIT buero.stand.Positionen_geaendert();
    QCOMPARE(buero.gruppe(0), "1.000,00|200,00|25,0|-500,00|-33,3");

    buero.vorgang().Positionen[0].EK = buero.vorgang().Positionen[1].EK = 0;
    Q_EMIT buero.stand.Positionen_geaendert();
    QCOMPARE(buero.gruppe(0), "1.000,00|1.000,00|0,0|-500,00|-33,3");
    QCOMPARE(findControl<Label>(&buero.rahmen, "lb_ohne_EK")->text(), "Ohne EK: 1.000,00");
}

void frm_KalkulationTest::pricesMaterialByItsCost() {
    Kalkulationsbuero buero;
    buero.vorgang().Nachlass_geben(10'000);
    buero.summen->Berechnen_Summen();
    findControl<QTabWidget>(&buero.rahmen, "Tab_Kpreise")->setCurrentIndex(1);
    auto* prozent = findControl<NumberBox>(&buero.rahmen, "TX_EKProzent", 1);
    prozent->setFocus();
    prozent->selectAll();
    QTest::keyClicks(prozent, "12,5");
    buero.vorgang().Positionen[0].Menge = 3; // what was typed holds until it is used
    Q_EMIT buero.stand.Positionen_geaendert();
    auto* setzen = findControl<QPushButton>(&buero.rahmen, "CMD_EKSetzen");
    setzen->click();
    QCOMPARE(buero.vorgang().Positionen[0].VK, 22'500);
    QCOMPARE(buero.vorgang().Netto_SQL_VALUE, 107'500);
    QCOMPARE(buero.vorgang().Nachlass_netto_SQL_Value, 0);
    QCOMPARE(buero.vorgang().Vorgabe(), Preisvorgabe::Festpreis);

    buero.vorgang().Positionen[0].EK = 0;
    Q_EMIT buero.stand.Positionen_geaendert();
    setzen->click();
    QCOMPARE(buero.dialogs.asked().size(), 1);
    QCOMPARE(buero.vorgang().Netto_SQL_VALUE, 107'500);

    // Nobody knows what a free position costs.
    buero.vorgang().Positionen[0].EK = 20'000;
    buero.vorgang().Positionen.einfuegen(
        2, {.typ = Postyp::Position, .Menge = 1, .Rabtyp = "R", .VK = 50'000, .Liste = 50'000});
    Q_EMIT buero.stand.Positionen_geaendert();
    findControl<NumberBox>(&buero.rahmen, "TX_EKProzent", 1)->setNumber(25);
    setzen->click();
    QCOMPARE(buero.vorgang().Netto_SQL_VALUE, 75'000 + 40'000 + 50'000);
}

void frm_KalkulationTest::countsHours() {
    Kalkulationsbuero buero;
    buero.neu(Beleg::Angebot);
    buero.grid()->setFocus();
    buero.tippen({"", "2", "MS-WT", "3", "MS-WT", "1", "WT150", "1", "MS-WT"});
    buero.vorgang().Positionen[3].typ = Postyp::Option; // only offered
    findControl<QTabWidget>(&buero.rahmen, "Tab_Kpreise")->setCurrentIndex(3);
    QCOMPARE(gridText(*findControl<Grid>(&buero.rahmen, "VSFlexGrid1"), {"Anzahl", "Einheit", "Matchcode"}),
             "0|Std|LOHN-AZ_0/0|Std|LOHN-ME_0/7,5|Std|LOHN-MO_0/");

    // also in the services that a package holds, and those that are sold by themselves
    buero.neu(Beleg::Angebot);
    buero.grid()->setFocus();
    buero.tippen({"", "2", "PK-WC", "8", "LOHN-MO_0"});
    findControl<QTabWidget>(&buero.rahmen, "Tab_Kpreise")->setCurrentIndex(0);
    findControl<QTabWidget>(&buero.rahmen, "Tab_Kpreise")->setCurrentIndex(3);
    QCOMPARE(gridText(*findControl<Grid>(&buero.rahmen, "VSFlexGrid1"), {"Anzahl"}), "0/0/14,5/");
}

void frm_KalkulationTest::pricesAnew() {
    Kalkulationsbuero buero;
    buero.neu(Beleg::Angebot);
    buero.grid()->setFocus();
    buero.tippen({"", "2", "WT150", "1", "WT155", "1", "XY", "Bogen", "7"});
    cl_EPositionen& positionen = buero.vorgang().Positionen;
    positionen[0].Langposition = true;
    positionen[0].Langtext = "bleibt";
    positionen[1].typ = Postyp::Option;
    buero.run("Update Artikel set VK_Liste=20000,EK_Manuell=9000,Kurztext='Neu' where Matchcode='WT150'");
    buero.run("Update Artikel set VK_Liste=30000,Rabatt='F' where Matchcode='WT155'");
    buero.run("Update Artikel set Matchcode='WT151' where Matchcode='WT150'");
    buero.run("Update Artikel set Matchcode='WT150' where Matchcode='WC110'"); // another article
    buero.feld<ComboBox>("Combo1")->chooseText("10 %");
    findControl<QPushButton>(&buero.rahmen, "CMD_Preisaktualisierung")->click();

    QString zeilen;
    for (const Position& p : positionen)
        zeilen += QString("%1 %2 %3 %4 %5|").arg(int(p.typ)).arg(p.Menge).arg(p.VK).arg(p.Liste).arg(p.EK);
    QCOMPARE(zeilen, "1 2 18000 20000 9000|2 1 30000 30000 7998|1 1 630 700 0|-1 0 0 0 0|");
    QCOMPARE(positionen[0].Nummer + positionen[0].Kurztext + positionen[0].Langtext, "WT151Neubleibt");
    QCOMPARE(buero.vorgang().Netto_SQL_VALUE, 36'630);

    // What no article prices costs what was typed, and no share of a fixed price.
    buero.run("Update Artikel set VK_Liste=Null where Matchcode='WT151'");
    positionen[0].Liste = 0;
    buero.vorgang().Festpreis_geben(50'000);
    findControl<QPushButton>(&buero.rahmen, "CMD_Preisaktualisierung")->click();
    QCOMPARE(QString("%1 %2").arg(positionen[0].VK).arg(positionen[2].VK), "18000 700");
}

REGISTER_TEST(frm_KalkulationTest)
#include "frm_KalkulationTest.moc"
