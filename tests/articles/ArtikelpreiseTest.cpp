#include "articles/Artikelpreise.h"

#include "Test.h"
#include "WorkingOffice.h"

class ArtikelpreiseTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void pricesTheWholeMaster();
    void pricesOneArticle();
    void keepsTypedPrices();
    void setsListPrices();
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
    Berechnen_Preise({.Stufe = 100});
    QCOMPARE(Preise(), "A|500|500/B|502|502/C|300|300/P|1300|1950/S|2806|4209/");
    Berechnen_Preise({.Stufe = 100}); // sums anew, not on top
    QCOMPARE(Preise("EK_Manuell"), "A|500/B|502/C|300/P|1300/S|2806/");
}

void ArtikelpreiseTest::pricesOneArticle() {
    Preisbuero office;
    for (const qint64 id : {office.C, office.A, office.B, office.P, office.S})
        Preise_aktualisieren(id);
    QCOMPARE(Preise(), "A|500,5|500,5/B|501,5|501,5/C|300|300/P|1301|1951,5/S|2805,5|4208,25/");
}

void ArtikelpreiseTest::keepsTypedPrices() {
    Preisbuero office;
    const qint64 hand = Artikel("H", 100, 2), leer = Artikel("L", 101, 2);
    office.run("Update Artikel set EK_Manuell=70 where Matchcode in ('H','L')");
    office.run("Update Artikel set EK_Manuell=80,Aktualisierung_EK=0,Aktualisierung_VK=0,VK_Liste=9 "
               "where Matchcode='C'");
    Berechnen_Preise({.Stufe = 100});
    const QString spalten = "EK,EK_Manuell,VK,VK_Liste,Aktualisierung_EK";
    QCOMPARE(Preise(spalten), "A|500|500|500|500|1/B|502|502|502|502|1/C||80|80|9|0/"
                              "P|1080|1080|1620|1620|1/S|2586|2586|3879|3879|1/"
                              "H||70|140|140|0/L||70|140|140|0/");
    // One part without a price leaves its package open; what was computed last stays in force.
    office.run("Update Artikel set EK_Manuell=Null where Matchcode='C'");
    Berechnen_Preise({.Stufe = 101});
    QCOMPARE(office.rows("Select EK,EK_Manuell from Artikel where Matchcode='P'"), "|1080/");
    for (const qint64 id : {hand, leer})
        Preise_aktualisieren(id);
    QCOMPARE(office.rows("Select EK_Manuell from Artikel where Matchcode in ('H','L')"), "70/70/");
}

void ArtikelpreiseTest::setsListPrices() {
    Preisbuero office;
    Berechnen_Preise({.Stufe = 100});
    const QString vorher = Preise("VK,VK_Liste,Aktualisierung_VK");
    Berechnen_Preise({.Stufe = 100, .Artikel_ids = QList<qint64>()});
    QCOMPARE(Preise("VK,VK_Liste,Aktualisierung_VK"), vorher);
    Berechnen_Preise({.Stufe = 100,
                      .Artikel_ids = QList<qint64>{office.B, office.C, office.P},
                      .LP_Faktor = 1.25,
                      .LP_festhalten = true});
    QCOMPARE(Preise("VK,VK_Liste,Aktualisierung_VK"),
             "A|500|500|1/B|502|627,5|0/C|300|375|0/P|1950|1950|1/S|4209|4209|1/");
}

REGISTER_TEST(ArtikelpreiseTest)
#include "ArtikelpreiseTest.moc"
