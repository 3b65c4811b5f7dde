#include "evaluation/Nachkalkulation.h"

#include "../planning/Planungsbuero.h"

class NachkalkulationTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void reckonsWhatAnOrderEarns();
    void storesPricesBesideThoseOfColleagues();
};

/// Order 7 with all that orders can have, planned.
struct Kalkulationsbuero : Planungsbuero {
    Kalkulationsbuero() {
        arbeitsdatenbank.Stufe_Arbeitszeit = 50;
        artikel({"STD|50|4000||"});
        teil("KLT", "STD", 0.5); // planned hours are no material
        run("Update Vorgang_pos set Rabtyp='R' where Matchcode='P100'");
        position("FREI", 2.5, 333, 333, 400); // two free positions of one number
        position("FREI", 1, 1000, 1000, 500);
        position("P100", 1, 9900, 9900, 0, 2); // optional
        position("", 0, 0, 0, 0, 0);
        run("Update Vorgang set Nachlass_netto='3100'");
        run("Insert into Mitarbeiter (Signatur,Suchname) values ('AY','Aydemir')");
        Planung::uebernehmen(7);
    }
    static QString preise() { return rows("Select Matchcode,EK from STL_V_A where EK<>0 order by V_A_ID"); }
};

static QString Werte(const Ertrag& e) {
    return QString("%1 %2 %3 %4 %5")
        .arg(e.Liste)
        .arg(e.VK)
        .arg(e.Material)
        .arg(e.Arbeitszeit)
        .arg(e.Rohgewinn());
}

void NachkalkulationTest::reckonsWhatAnOrderEarns() {
    Kalkulationsbuero office;
    Nachkalkulation auftrag(7);
    // 2 x 500 + 4 x 15 + 2.5 x 3.33 + 10 - 31; 6 x 2.50 + 9 + 40 x 0.05 + 4 x 10 + 2.5 x 4 + 5
    QCOMPARE(Werte(auftrag.gesamt()), "118233 104733 8100 0 96633");
    auftrag.Arbeitszeiten.last().Stunden = 8;
    auftrag.Arbeitszeiten.last().Satz = 4550;
    auftrag.rechnen();
    QCOMPARE(Werte(auftrag.gesamt()), "118233 104733 8100 36400 60233");
    QCOMPARE(Werte(auftrag.rabattfaehig()), "110000 96900 8100 0 88800");
    QCOMPARE(Werte(auftrag.nicht_rabattfaehig()), "8233 7833 0 36400 -28567");

    QStringList material;
    for (const Nachkalkulation::Material& artikel : auftrag.Materialliste())
        material << QString("%1 %2").arg(auftrag.Teile[artikel.Zeile].Matchcode).arg(artikel.Menge);
    QCOMPARE(material.join('/'), "4711_001 6/4720_001 4/FREI 2.5/FREI 1/S5_001 40/WZ_0 1");
    QCOMPARE(auftrag.Kosten(0), 2600); // the package with all its parts
}

void NachkalkulationTest::storesPricesBesideThoseOfColleagues() {
    Kalkulationsbuero office;
    Nachkalkulation auftrag(7);
    office.run("Update Artikel set EK_Manuell=300 where Matchcode='4711_001'");
    office.run("Update Artikel set EK_Manuell=Null where Matchcode='WZ_0'");
    auftrag.EK_aktualisieren();
    QCOMPARE(auftrag.gesamt().Material, 7500);
    auftrag.Teile.EK_setzen(7, 410); // of one free position
    auftrag.EK_speichern();
    const QString gespeicherte = "4711_001|300/S5_001|5/STD|4000/4720_001|1000/FREI|410/FREI|500/";
    QCOMPARE(office.preise(), gespeicherte);
    QCOMPARE(office.number("Select count(*) from Vorgang_pos where EK_preis<>'0'"), 2); // as they were

    Planung(7).EK_aendern(2, 310); // by a colleague, who also needs more of something
    Planung(7).Menge_aendern(7, 8);
    auftrag.Teile.EK_setzen(1, 320);
    auftrag.Teile.EK_setzen(4, 6);
    QVERIFY_THROWS_EXCEPTION(Error, auftrag.EK_speichern());
    QCOMPARE(office.preise(), QString(gespeicherte).replace("300", "310"));
    QCOMPARE(auftrag.Teile[1].EK, std::optional<qint64>(310));
    auftrag.EK_speichern();
    QCOMPARE(office.preise(), QString(gespeicherte).replace("300", "310").replace("S5_001|5", "S5_001|6"));
    QCOMPARE(auftrag.gesamt().Material, 6 * 310 + 40 * 6 + 8 * 1000 + 1025 + 500);
}

REGISTER_TEST(NachkalkulationTest)
#include "NachkalkulationTest.moc"
