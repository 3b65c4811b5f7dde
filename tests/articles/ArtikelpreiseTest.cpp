#include "articles/Artikelpreise.h"

#include "Test.h"
#include "WorkingOffice.h"

#include <QRandomGenerator>

class ArtikelpreiseTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void pricesTheWholeMaster();
    void pricesOneArticleAsAll();
    void keepsTypedPrices();
    void setsListPrices();
    void sellsPartsAtTheirListPrices_data();
    void sellsPartsAtTheirListPrices();
    void followsListPricesOfSeveralParts();
    void raisesServicesWithWages();
    void namesWhatHasNoPrice();
    void namesWhatKeepsAnOldPrice();
    void namesWhatStaysCheap();
    void pricesFromThePartsUp();
    void namesArticlesThatContainThemselves();
    void namesImpossibleDiscounts();
    void reckonsToTheCent();
    void keepsTheSamplesPrices();
};

static qint64 Artikel(const QString& matchcode, int stufe, double faktor) {
    WorkingOffice::run(QString("Insert into Artikel (Matchcode,Stufe,VK_Faktor,Aktualisierung_EK,"
                               "Aktualisierung_VK) values ('%1',%2,%3,1,1)")
                           .arg(matchcode)
                           .arg(stufe)
                           .arg(faktor));
    return oDatenbank->cn.lastKey();
}

static void Lieferant(qint64 artikel, const QString& ek, const QString& rgr) {
    WorkingOffice::run("Insert into ast_Datanorm (Artikel_id,Lieferant,EK,RGR) values ("
                       + QString::number(artikel) + ",1," + ek + "," + rgr + ")");
}

static void Teil(qint64 aus, qint64 teil, const char* menge) {
    WorkingOffice::run(QString("Insert into Ast_A_A (Artikel_id,Artikel_n_id,Menge) values (%1,%2,%3)")
                           .arg(aus)
                           .arg(teil)
                           .arg(menge));
}

static QString Preise(const QString& spalten = "EK,VK_Liste") {
    return WorkingOffice::rows("Select Matchcode," + spalten + " from Artikel order by Artikel_id");
}

/// Articles A, B, C, the package P of them and the service S.
struct Preisbuero : WorkingOffice {
    Preisbuero() {
        run("Insert into AST_Rabattgruppe (Liefer,RGR,Prozent) values (1,'G',0.5)");
        run("Insert into AST_Rabattgruppe (Liefer,RGR,Prozent) values (2,'G',0.9)");
        Lieferant(A, "1001", "'G'");
        Lieferant(B, "1003", "'G'");
        Lieferant(C, "300", "Null");
        Teil(P, A, "2");
        Teil(P, C, "1");
        Teil(S, P, "1");
        Teil(S, B, "3");
    }
    const qint64 A = Artikel("A", 100, 1), B = Artikel("B", 100, 1), C = Artikel("C", 100, 1),
                 P = Artikel("P", 101, 1.5), S = Artikel("S", 102, 1.5);
};

void ArtikelpreiseTest::pricesTheWholeMaster() {
    Preisbuero office;
    office.run("Update Artikel set VK_Faktor=Null where Matchcode='C'"); // counts as 1
    Berechnen_Preise();
    QCOMPARE(Preise(), "A|500|500/B|502|502/C|300|300/P|1300|1950/S|2806|4209/");
    Berechnen_Preise(); // sums anew, not on top
    QCOMPARE(Preise("EK_Manuell"), "A|500/B|502/C|300/P|1300/S|2806/");
}

void ArtikelpreiseTest::pricesOneArticleAsAll() {
    Preisbuero office;
    QCOMPARE(EK_der_Teile(office.S), 2806);             // sold before it was calculated
    Berechnen_Preise({.Artikel_ids = QList{office.S}}); // and what it consists of
    QCOMPARE(Preise(), "A|500|500/B|502|502/C|300|300/P|1300|1950/S|2806|4209/");
}

void ArtikelpreiseTest::keepsTypedPrices() {
    Preisbuero office;
    const qint64 hand = Artikel("H", 100, 2), leer = Artikel("L", 101, 2);
    office.run("Update Artikel set EK=60,EK_Manuell=70 where Matchcode in ('H','L')");
    office.run("Update Artikel set EK_Manuell=80,Aktualisierung_EK=0,Aktualisierung_VK=0,VK_Liste=9 "
               "where Matchcode='C'");
    Berechnen_Preise();
    const QString spalten = "EK,EK_Manuell,VK,VK_Liste,Aktualisierung_EK";
    QCOMPARE(Preise(spalten), "A|500|500|500|500|1/B|502|502|502|502|1/C||80|80|9|0/"
                              "P|1080|1080|1620|1620|1/S|2586|2586|3879|3879|1/"
                              "H|60|70|140|140|0/L|60|70|140|140|0/");
    // One part without a price leaves its package open; what was computed last stays in force.
    office.run("Update Artikel set EK_Manuell=Null where Matchcode='C'");
    Berechnen_Preise();
    QCOMPARE(office.rows("Select EK,EK_Manuell from Artikel where Matchcode='P'"), "|1080/");
    for (const qint64 id : {hand, leer})
        Berechnen_Preise({.Artikel_ids = QList{id}});
    QCOMPARE(office.rows("Select EK_Manuell from Artikel where Matchcode in ('H','L')"), "70/70/");
}

void ArtikelpreiseTest::setsListPrices() {
    Preisbuero office;
    Berechnen_Preise();
    const QString vorher = Preise("VK,VK_Liste,Aktualisierung_VK");
    Berechnen_Preise({.Artikel_ids = QList<qint64>()});
    QCOMPARE(Preise("VK,VK_Liste,Aktualisierung_VK"), vorher);
    Berechnen_Preise(
        {.Artikel_ids = QList<qint64>{office.B, office.C}, .LP_Faktor = 1.25, .LP_festhalten = true});
    QCOMPARE(Preise("VK,VK_Liste,Aktualisierung_VK"),
             "A|500|500|1/B|502|628|0/C|300|375|0/P|1950|1950|1/S|4209|4209|1/");

    // Nothing is known of what it costs.
    const qint64 eigener = Artikel("E", 100, 1);
    office.run("Update Artikel set VK_Liste=900 where Matchcode='E'");
    for (const std::optional<double> faktor : {std::optional<double>(), std::optional(1.25)}) {
        Berechnen_Preise({.Artikel_ids = QList{eigener}, .LP_Faktor = faktor});
        QCOMPARE(office.rows("Select VK_Liste from Artikel where Matchcode='E'"), "900/");
    }
}

void ArtikelpreiseTest::sellsPartsAtTheirListPrices_data() {
    QTest::addColumn<QString>("sql");
    QTest::addColumn<QString>("price");
    const QString artikel = "Update Artikel set %1 where Matchcode='E'",
                  leistung = "Update Artikel set %1 where Matchcode='L'",
                  lieferant = "Insert into ast_Datanorm (Artikel_id,EK) values (%1,10000)";
    const std::tuple<const char*, QString, const char*> faelle[] = {
        {"typed", artikel.arg("Auslauf_Artikel=0"), "15000"},
        {"without costs", artikel.arg("EK_Manuell=Null"), "15000"},
        {"calculated", artikel.arg("Aktualisierung_VK=1,VK_Faktor=1.5"), "15000"},
        {"without list price", artikel.arg("VK_Liste=0"), "10000"},
        {"without list price, by its factor", artikel.arg("VK_Liste=0,VK_Faktor=1.6"), "16000"},
        {"neither", artikel.arg("VK_Liste=Null,EK_Manuell=Null"), "900"},
        {"a supplier's", lieferant.arg(1), "15000"},
        {"without factor", leistung.arg("VK_Faktor=Null"), "15000"},
        {"with a factor", leistung.arg("VK_Faktor=3"), "30000"},
        {"price of its own", leistung.arg("Aktualisierung_VK=0"), "900"},
        {"costs of its own", leistung.arg("Aktualisierung_EK=0,EK_Manuell=7000"), "15000"},
        {"package", leistung.arg("Stufe=101"), "15000"},
        {"article", leistung.arg("Stufe=100"), "15000"},
        {"bought article", leistung.arg("Stufe=100") + ';' + lieferant.arg(2), "10000"},
        {"by the metre", "Update Ast_A_A set Menge=0.333", "4995"},
        {"without a quantity", "Update Ast_A_A set Menge=Null", "900"},
        {"with another part", "Insert into Ast_A_A (Artikel_id,Artikel_n_id,Menge) values (2,1,1)", "30000"},
    };
    for (const auto& [name, sql, price] : faelle)
        QTest::newRow(name) << sql << price;
}

void ArtikelpreiseTest::sellsPartsAtTheirListPrices() {
    QFETCH(QString, sql);
    QFETCH(QString, price);
    WorkingOffice office;
    const qint64 eigener = Artikel("E", 100, 1), leistung = Artikel("L", 102, 1);
    Teil(leistung, eigener, "1");
    office.run("Update Artikel set EK_Manuell=10000,VK_Liste=15000,Aktualisierung_EK=0,Aktualisierung_VK=0 "
               "where Matchcode='E'");
    office.run("Update Artikel set VK_Liste=900 where Matchcode='L'");
    for (const QString& schritt : sql.split(u';'))
        office.run(schritt);
    const QString verkauft = "Select VK_Liste from Artikel where Matchcode='L'";
    for (const qint64 id : {eigener, leistung})
        Berechnen_Preise({.Artikel_ids = QList{id}});
    QCOMPARE(office.rows(verkauft), price + u'/');
    office.run("Update Artikel set VK_Liste=900 where Matchcode='L'");
    Berechnen_Preise();
    QCOMPARE(office.rows(verkauft), price + u'/');
}

void ArtikelpreiseTest::followsListPricesOfSeveralParts() {
    WorkingOffice office;
    const qint64 tuer = Artikel("TUER_0", 100, 1), griff = Artikel("GRIFF_0", 100, 1),
                 leistung = Artikel("TUER", 102, 1), paket = Artikel("PAKET", 101, 1);
    office.run("Update Artikel set Aktualisierung_EK=0,Aktualisierung_VK=0,EK_Manuell=case Matchcode when "
               "'TUER_0' then 210000 else 2000 end,VK_Liste=case Matchcode when 'TUER_0' then 289000 else "
               "4500 end where Stufe=100");
    const auto verkauft = [&] {
        return office.rows("Select Matchcode,EK,VK_Liste from Artikel where Stufe>100 order by Artikel_id");
    };
    Berechnen_Preise(); // before they have any parts
    Teil(leistung, tuer, "1");
    Teil(paket, leistung, "2");
    QCOMPARE(EK_der_Teile(paket), 420000); // when it is sold before it was calculated
    QCOMPARE(Berechnen_Preise(), QStringList());
    QCOMPARE(verkauft(), "TUER|210000|289000/PAKET|420000|578000/");
    Teil(leistung, griff, "1"); // the door gets a handle
    QCOMPARE(Berechnen_Preise(), QStringList());
    QCOMPARE(verkauft(), "TUER|212000|293500/PAKET|424000|587000/");
    Teil(leistung, Artikel("BAND_0", 100, 1), "3"); // of which nothing is known yet
    QCOMPARE(Berechnen_Preise(),
             QStringList(
                 {"Ihren Preis behalten, weil ein Teil keinen hat: TUER.",
                  "Diese Teile haben keinen Einkaufspreis: BAND_0. Kostet es nichts, tragen Sie als EK/ME 0 "
                  "ein."}));
    QCOMPARE(verkauft(), "TUER||293500/PAKET|424000|587000/");
    office.run("Update Artikel set VK_Liste=1000 where Matchcode='BAND_0'");
    QCOMPARE(Berechnen_Preise(), QStringList());
    QCOMPARE(verkauft(), "TUER||296500/PAKET|424000|593000/");
}

void ArtikelpreiseTest::raisesServicesWithWages() {
    WorkingOffice office;
    const qint64 lohn = Artikel("LOHN", 50, 1), leistung = Artikel("MONTAGE", 102, 1);
    Teil(leistung, lohn, "1.5");
    for (const auto& [kosten, preis] : {std::pair("3800", "5700/"), {"3990", "5985/"}}) {
        office.run(
            QString("Update Artikel set Aktualisierung_EK=0,EK_Manuell=%1 where Stufe=50").arg(kosten));
        Berechnen_Preise({.Artikel_ids = QList{leistung}});
        QCOMPARE(office.rows("Select VK_Liste from Artikel where Stufe=102"), preis);
    }
    // Typed where its costs are to follow a supplier, and there is none.
    office.run("Update Artikel set Aktualisierung_EK=1,EK=3990,EK_Manuell=4200 where Stufe=50");
    Berechnen_Preise({.Artikel_ids = QList{leistung}});
    QCOMPARE(office.rows("Select VK_Liste from Artikel where Stufe=102"), "6300/");
    // One that is new, and was never calculated.
    Teil(leistung, Artikel("MEISTER", 50, 2), "1");
    office.run("Update Artikel set EK_Manuell=5000,VK_Liste=0 where Matchcode='MEISTER'");
    QCOMPARE(Berechnen_Preise({.Artikel_ids = QList{leistung}}), QStringList());
    QCOMPARE(office.rows("Select VK_Liste from Artikel where Stufe=102"), "16300/");
}

void ArtikelpreiseTest::namesWhatHasNoPrice() {
    Preisbuero office;
    QCOMPARE(Berechnen_Preise(), QStringList());
    const qint64 ohne = Artikel("O", 100, 1);
    Lieferant(ohne, "0", "Null"); // on request
    for (int i = 10; i < 22; ++i)
        Teil(Artikel(QString("L%1").arg(i), 102, 1), i == 10 ? office.C : ohne, "1");
    office.run("Update Artikel set Aktualisierung_VK=0,VK_Liste=Null where Matchcode in ('C','L10','S')");
    QCOMPARE(Berechnen_Preise(),
             QStringList(
                 {"Ihren Preis behalten, weil ein Teil keinen hat: L11, L12, L13, L14, L15, "
                  "L16, L17, L18, L19, L20 und 1 weitere.",
                  "Diese Teile haben keinen Einkaufspreis: O. Kostet es nichts, tragen Sie als EK/ME 0 ein.",
                  "Noch keinen Listenpreis haben: L10, S. Tragen Sie ihn unter „Preise“ ein oder stellen Sie "
                  "dort „VK autom.“ auf „ja“ und berechnen Sie noch einmal."}));
    QCOMPARE(Berechnen_Preise({.Artikel_ids = QList{office.S}}).size(), 1);

    // A part of a part that has a list price, but no costs.
    const qint64 eigener = Artikel("E", 100, 1), leistung = Artikel("L", 102, 1),
                 paket = Artikel("K", 101, 2);
    office.run("Update Artikel set Aktualisierung_VK=0,VK_Liste=900 where Matchcode='E'");
    Teil(leistung, eigener, "1");
    Teil(paket, leistung, "1");
    QCOMPARE(
        Berechnen_Preise({.Artikel_ids = QList{paket}}),
        QStringList(
            {"Ihren Preis behalten, weil ein Teil keinen hat: K.",
             "Diese Teile haben keinen Einkaufspreis: E. Kostet es nichts, tragen Sie als EK/ME 0 ein."}));
}

void ArtikelpreiseTest::namesWhatKeepsAnOldPrice() {
    Preisbuero office;
    Berechnen_Preise();
    QCOMPARE(Veraltete_mit({office.A, office.B, office.P}), QStringList());
    const auto berechnen = [&](const QList<qint64>& ids, std::optional<double> LP_Faktor = {}) {
        Berechnen_Preise({.Artikel_ids = ids, .LP_Faktor = LP_Faktor});
        return Veraltete_mit(ids).join(u'|').section(": ", 1);
    };
    office.run("Update ast_Datanorm set EK=2000 where Artikel_id=" + QString::number(office.A));
    QCOMPARE(berechnen({office.A}), "P.");
    QCOMPARE(berechnen({office.P}), "S.");
    QCOMPARE(berechnen({office.A}), "");

    // Parts that are sold for more, in what costs as much as they do.
    office.run("Update Artikel set VK_Faktor=1 where Stufe>100");
    Berechnen_Preise();
    QCOMPARE(berechnen({office.A}, 2), "P.");
    QCOMPARE(berechnen({office.A, office.P}, 2), "S.");
    office.run("Update Artikel set Aktualisierung_VK=0 where Matchcode='S'"); // as its price was typed
    QCOMPARE(berechnen({office.P}, 2), "");
    office.run("Update Artikel set VK=Null,VK_Liste=0 where Matchcode<>'S'"); // never calculated
    QCOMPARE(Veraltete_mit({office.A}).size(), 1);
}

void ArtikelpreiseTest::namesWhatStaysCheap() {
    Preisbuero office;
    Berechnen_Preise();
    const auto genannt = [](const QStringList& hinweise) { return hinweise.join(u'|').section(": ", 1, 1); };
    QVERIFY(Teurer_als_getippt(1).isEmpty());
    office.run("Update Artikel set Aktualisierung_EK=0,EK_Manuell=400 where Matchcode in ('A','C')");
    office.run("Update ast_Datanorm set EK=0 where Artikel_id=" + QString::number(office.C)); // on request
    QCOMPARE(Teurer_als_getippt(1).keys(), QStringList("A"));

    // By the hour, at night, and by what an hour took once.
    office.run("Update Artikel set VK_Faktor=1.5 where Matchcode='A'");
    const qint64 tags = Artikel("Tags", 102, 1.5), nachts = Artikel("Nachts", 102, 2.5),
                 einst = Artikel("Einst", 102, 1.2);
    for (const qint64 leistung : {tags, nachts, einst})
        Teil(leistung, office.A, "1");
    QCOMPARE(Mit_bisherigem_Faktor({office.A}, 2), QList({tags, einst}));
    QCOMPARE(Mit_bisherigem_Faktor({office.A}, 1.1), QList{tags});

    const auto billige = [&] {
        Berechnen_Preise();
        return genannt(Unter_Einkaufspreis());
    };
    office.run("Update Artikel set VK_Liste=1,Aktualisierung_VK=0 where Matchcode in ('A','P')");
    office.run("Update Artikel set VK_Faktor=0.5 where Matchcode='S'"); // as it is meant
    QVERIFY(billige().startsWith("P."));
    office.run("Update Artikel set VK_Faktor=1 where Matchcode='S'"); // costs what B does
    office.run("Update Artikel set VK_Liste=1,Aktualisierung_VK=0 where Matchcode='B'");
    QVERIFY(billige().startsWith("B, P."));
    office.run("Update Artikel set Auslauf_Artikel=1 where Matchcode='B'");
    QVERIFY(billige().startsWith("P."));
}

void ArtikelpreiseTest::pricesFromThePartsUp() {
    Preisbuero office;
    // What is made last is inside what was made first.
    const qint64 aussen = Artikel("aussen", 101, 1), mitte = Artikel("mitte", 102, 1),
                 innen = Artikel("innen", 9, 1);
    Teil(aussen, mitte, "2");
    Teil(mitte, innen, "3");
    Teil(innen, office.P, "1");
    QCOMPARE(Berechnen_Preise(), QStringList());
    QCOMPARE(Preise("EK"), "A|500/B|502/C|300/P|1300/S|2806/aussen|7800/mitte|3900/innen|1300/");

    // What holds them isn't asked for.
    office.run("Update ast_Datanorm set EK=400 where EK=300");
    Berechnen_Preise({.Artikel_ids = QList{mitte}});
    const QString neue = "A|500/B|502/C|400/P|1400/S|2806/aussen|7800/mitte|4200/innen|1400/";
    QCOMPARE(Preise("EK"), neue);
    office.run("Update ast_Datanorm set EK=500 where EK=400");
    Berechnen_Preise({.Artikel_ids = QList{mitte}, .LP_Faktor = 2});
    QCOMPARE(Preise("EK,VK_Liste"), "A|500|500/B|502|502/C|500|500/P|1500|2250/S|2806|4209/"
                                    "aussen|7800|11700/mitte|4500|9000/innen|1500|2250/");
}

void ArtikelpreiseTest::namesArticlesThatContainThemselves() {
    Preisbuero office;
    const qint64 K = Artikel("K", 101, 1), L = Artikel("L", 101, 1), oben = Artikel("oben", 101, 1);
    Teil(K, L, "2");
    Teil(L, K, "2");
    Teil(L, office.P, "1");
    Teil(oben, K, "3");
    office.run("Update Artikel set EK=7,EK_Manuell=7,VK=8,VK_Liste=9 where Matchcode in ('K','L')");
    const QStringList hinweise = {"„K“ enthält sich selbst und behält seine Preise.",
                                  "„L“ enthält sich selbst und behält seine Preise."};
    QCOMPARE(Berechnen_Preise(), hinweise);
    QCOMPARE(office.rows("Select Matchcode,EK,VK,VK_Liste from Artikel where Artikel_id>="
                         + QString::number(K) + " order by Artikel_id"),
             "K|7|8|9/L|7|8|9/oben|21|27|27/");
    QCOMPARE(Berechnen_Preise({.Artikel_ids = QList{oben}}), hinweise);
}

void ArtikelpreiseTest::namesImpossibleDiscounts() {
    Preisbuero office;
    office.run("Insert into ast_Lieferant (Lieferant,Firma) values (1,'West')");
    office.run("Insert into AST_Rabattgruppe (Liefer,RGR,Prozent) values (1,'frei',-2)"); // of no article
    Berechnen_Preise();
    office.run("Update ast_Datanorm set EK=400 where EK=300");
    for (const char* prozent : {"1", "35"}) {
        office.run(QString("Update AST_Rabattgruppe set Prozent=%1 where Liefer=1 and RGR='G'").arg(prozent));
        QCOMPARE(Berechnen_Preise(), QStringList{QString("Die Rabattgruppe „G“ (West) hat %100 % Rabatt. "
                                                         "Artikel, die ihre Preise behalten: 2.")
                                                     .replace("%1", prozent)});
    }
    Berechnen_Preise({.Artikel_ids = QList{office.A}});
    QCOMPARE(Preise(), "A|500|500/B|502|502/C|400|400/P|1400|2100/S|2906|4359/");
}

/// A quotient of whole numbers, rounded; halves up or to the even number.
static qint64 gerundet(qint64 zaehler, qint64 nenner, bool gerade) {
    const qint64 ganz = zaehler / nenner, doppelt = 2 * (zaehler % nenner);
    return ganz + (doppelt > nenner || (doppelt == nenner && (!gerade || ganz % 2 == 1)));
}

void ArtikelpreiseTest::reckonsToTheCent() {
    WorkingOffice office;
    QRandomGenerator zufall(31);
    const auto bis = [&](int hoechstens) { return 1 + zufall.bounded(hoechstens); };
    // Each holds what comes before it in this order, while their ids are in any.
    QList<qint64> reihe;
    for (int i = 0; i < 1200; ++i)
        reihe << i + 1;
    std::shuffle(reihe.begin(), reihe.end(), zufall);
    QList<qint64> EK, VK, Tiefe;
    QMap<qint64, QString> erwartet;
    Transaction alles(oDatenbank->cn);
    for (const qint64 id : reihe) {
        const int faktor = bis(3) == 1 ? 100 : bis(300), i = int(EK.size());
        office.run(QString("Insert into Artikel (Artikel_id,Matchcode,Stufe,VK_Faktor,Aktualisierung_EK,"
                           "Aktualisierung_VK) values (%1,'%1',%2,%3,1,1)")
                       .arg(id)
                       .arg(i < 200 ? 100 : 101 + i % 2)
                       .arg(faktor / 100.0));
        qint64 ek = 0, vk = 0, tiefe = 0;
        if (i < 200) {
            const int preis = bis(100000), prozent = bis(99);
            office.run(QString("Insert into AST_Rabattgruppe (Liefer,RGR,Prozent) values (1,'%1',%2)")
                           .arg(i)
                           .arg(prozent / 100.0));
            Lieferant(id, QString::number(preis), QString("'%1'").arg(i));
            ek = gerundet(preis * qint64(100 - prozent), 100, true);
        } else {
            for (int teile = bis(4); teile > 0; --teile) {
                int teil = zufall.bounded(i);
                while (Tiefe[teil] == 5)
                    teil = zufall.bounded(i);
                const int menge = bis(2500);
                Teil(id, reihe[teil], qPrintable(QString::number(menge / 1000.0)));
                ek += menge * EK[teil];
                vk += menge * VK[teil];
                tiefe = qMax(tiefe, Tiefe[teil] + 1);
            }
            ek = gerundet(ek, 1000, true);
        }
        EK << ek;
        VK << (i >= 200 && faktor == 100 ? gerundet(vk, 1000, false) : gerundet(ek * faktor, 100, false));
        Tiefe << tiefe;
        erwartet[id] =
            QString("%1|%2|%3").arg(id).arg(ek).arg(VK.last() != 0 ? QString::number(VK.last()) : "");
    }
    alles.commit();
    QCOMPARE(Berechnen_Preise(), QStringList());
    QCOMPARE(office.rows("Select Artikel_id,EK,VK_Liste from Artikel order by Artikel_id").split(u'/'),
             QStringList(erwartet.values()) << QString());
}

void ArtikelpreiseTest::keepsTheSamplesPrices() {
    WorkingOffice office(usualDialect(), true);
    const QString vorher = Preise("EK_Manuell,VK,VK_Liste");
    QCOMPARE(Berechnen_Preise(), QStringList());
    QCOMPARE(Preise("EK_Manuell,VK,VK_Liste"), vorher);
    // A package costs as much as its parts, which quotations list one by one.
    QCOMPARE(office.rows("Select P.Matchcode from Artikel as P where P.Stufe=101 and P.VK_Liste<>(Select "
                         "sum(AA.Menge*A.VK_Liste) from Ast_A_A as AA inner join Artikel as A on "
                         "A.Artikel_id=AA.Artikel_n_id where AA.Artikel_id=P.Artikel_id)"),
             "");
}

REGISTER_TEST(ArtikelpreiseTest)
#include "ArtikelpreiseTest.moc"
