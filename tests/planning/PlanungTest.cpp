#include "Planungsbuero.h"
#include "platform/text/Dates.h"

/// The bill of materials and the deliveries in the database, without a window.
class PlanungTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void takesAnOrderApartAndDeliversAPart();
};

void PlanungTest::takesAnOrderApartAndDeliversAPart() {
    Planungsbuero office;
    QCOMPARE(Planung::uebernehmen(7), QStringList());
    QCOMPARE(office.rows("Select V_id,V_Ebene,nn,Matchcode,stufe,Menge,hochrechnen,Menge_gesamt,VK_liste,VK,"
                         "EK,LSGruppe from STL_V_A order by V_A_ID"),
             "0|1|1|P100|101|2|1|2|55000|50000|0|/"
             "1|2|1|4711_001|100|3|1|6|0|0|250|/"
             "1|2|2|WZ_0|100|1|0|1|0|0|900|/"
             "1|2|3|KLT|101|1|1|2|0|0|0|Kleinteile/"
             "4|3|1|S5_001|100|20|1|40|0|0|5|/"
             "0|1|2|4720_001|100|4|1|4|1600|1500|1000|/");
    QCOMPARE(office.rows("Select stufe from Vorgang where not Datum_Überführung is Null"), "120/");
    QCOMPARE(office.lieferung(0), "1||P100|0||/2|P100|4711_001|6||/2|P100|WZ_0|1||/2|P100|KLT|0||/"
                                  "3|KLT|S5_001|40||/1||4720_001|4||/");

    Planung planung(7);
    QList<double> mengen(6);
    Liefermenge_eintragen(planung.Liste(), 0, 1, mengen);
    Liefermenge_eintragen(planung.Liste(), 5, 9, mengen);
    QCOMPARE(mengen, QList<double>({0, 3, 1, 0, 20, 4}));
    QCOMPARE(planung.liefern(mengen, text::dateTime(2024, 4, 5)), 1);
    QCOMPARE(office.lieferung(1),
             "1||P100|0||05.04.2024/2|P100|4711_001|3|3|05.04.2024/2|P100|WZ_0|1|1|05.04.2024/"
             "2|P100|KLT|0||05.04.2024/3|KLT|S5_001|20|20|05.04.2024/1||4720_001|4|4|05.04.2024/");
    QCOMPARE(office.lieferung(0), "1||P100|0||/2|P100|4711_001|3||/2|P100|KLT|0||/3|KLT|S5_001|20||/");
    QCOMPARE(office.stueckliste(), "1|1|P100|2|2|/2|1|4711_001|3|6|3/2|2|WZ_0|1|1|1/2|3|KLT|1|2|/"
                                   "3|1|S5_001|20|40|20/1|2|4720_001|4|4|4/");
}

REGISTER_TEST(PlanungTest)
#include "PlanungTest.moc"
