#include "Planungsbuero.h"
#include "documents/Vorgangsablauf.h"
#include "platform/text/Dates.h"

#include <random>

/// The bill of materials and the deliveries in the database, without a window.
class PlanungTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void takesAnOrderApartAndDeliversAPart();
    void takesWhatCounts();
    void leavesOutWhatContainsItself();
    void followsEveryChange();
    void replacesAndRemoves();
    void neverPlansLessThanWasDelivered();
    void deliversAllAndTakesItBack();
    void keepsCountThroughAnyChanges();
    void noticesColleagues();
    void goesWithItsOrder();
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
    Liefermengen mengen;
    Liefermenge_eintragen(planung.Liste(), 0, 1, mengen);
    Liefermenge_eintragen(planung.Liste(), 5, 9, mengen);
    QCOMPARE(mengen, Liefermengen({{2, 3}, {3, 1}, {5, 20}, {6, 4}}));
    QCOMPARE(planung.liefern(mengen, text::dateTime(2024, 4, 5)), 1);
    QCOMPARE(office.lieferung(1),
             "1||P100|0||05.04.2024/2|P100|4711_001|3|3|05.04.2024/2|P100|WZ_0|1|1|05.04.2024/"
             "2|P100|KLT|0||05.04.2024/3|KLT|S5_001|20|20|05.04.2024/1||4720_001|4|4|05.04.2024/");
    QCOMPARE(office.lieferung(0), "1||P100|0||/2|P100|4711_001|3||/2|P100|KLT|0||/3|KLT|S5_001|20||/");
    QCOMPARE(office.stueckliste(), "1|1|P100|2|2|/2|1|4711_001|3|6|3/2|2|WZ_0|1|1|1/2|3|KLT|1|2|/"
                                   "3|1|S5_001|20|40|20/1|2|4720_001|4|4|4/");
}

void PlanungTest::takesWhatCounts() {
    Planungsbuero office;
    arbeitsdatenbank.Stufe_Arbeitszeit = 50; // hours are no goods
    office.artikel({"STD|50|4000|Montage|"});
    office.teil("KLT", "STD", 0.5);
    office.teil("4720_001", "S5_001", 2); // bought whole all the same
    office.position("", 1, 900, 900, 400);
    office.position("S5_001", 1, 10, 10, 7); // its price holds for all of them
    office.position("P100", 1, 1, 1, 0, 2);  // optional
    office.position("Titel", 0, 0, 0, 0, 0);
    Planung::uebernehmen(7);
    QCOMPARE(office.rows("Select V_Ebene,Matchcode,stufe,EK,Menge_geliefert,LSGruppe from STL_V_A where "
                         "V_A_ID>3 order by V_A_ID"),
             "2|KLT|101|0||Kleinteile/3|S5_001|100|7|0|/3|STD|50|4000||Montage/1|4720_001|100|1000|0|/"
             "1||100|400|0|/1|S5_001|100|7|0|/");
    QCOMPARE(office.rows("Select Matchcode from STL_V_A where Artikel_id is Null and Artikel_n_id is Null"),
             "/");
    QCOMPARE(office.number("Select count(*) from STL_L_A where V_id in (Select V_A_ID from STL_V_A where "
                           "stufe=50)"),
             0);

    // What was planned stays, whatever has become of the order.
    const QString vorher = office.stueckliste();
    office.run("Delete from Vorgang_pos");
    QCOMPARE(Planung::uebernehmen(7), QStringList());
    QCOMPARE(office.stueckliste(), vorher);
    office.run("Delete from STL_V_A");
    QVERIFY_THROWS_EXCEPTION(Error, Planung::uebernehmen(7));
}

void PlanungTest::leavesOutWhatContainsItself() {
    Planungsbuero office;
    office.teil("KLT", "P100", 1);
    QCOMPARE(Planung::uebernehmen(7), QStringList("P100"));
    QCOMPARE(office.number("Select count(*) from STL_V_A"), 6);
    Planung planung(7);
    QCOMPARE(planung.einfuegen(4, {office.id("P100"), office.id("WZ_0")}, 2), QStringList("P100"));
    QCOMPARE(planung.Liste()[5].Matchcode, QString("WZ_0"));
    QCOMPARE(planung.Liste()[5].Menge_gesamt, 4.0);
}

void PlanungTest::followsEveryChange() {
    Planungsbuero office;
    Planung::uebernehmen(7);
    Planung planung(7);
    planung.Menge_aendern(1, 0.1);
    QCOMPARE(office.stueckliste(), "1|1|P100|0,1|0,1|/2|1|4711_001|3|0,3|0/2|2|WZ_0|1|1|0/2|3|KLT|1|0,1|/"
                                   "3|1|S5_001|20|2|0/1|2|4720_001|4|4|0/");
    planung.Menge_aendern(1, 0); // nothing below it is needed, not even the tool for all
    QCOMPARE(office.lieferung(0), "1||4720_001|4||/");
    planung.Menge_aendern(1, 2);
    planung.hochrechnen_aendern(2, false);
    QCOMPARE(planung.Liste()[1].Menge_gesamt, 3.0);

    planung.einfuegen(0, {office.id("S5_001")}, 1);
    planung.EK_aendern(5, 8);
    QCOMPARE(office.rows("Select EK from STL_V_A where Matchcode='S5_001'"), "8/8/");
    planung.einfuegen(0, {office.id("S5_001")}, 1); // at the price that is planned
    QCOMPARE(planung.Liste().last().EK, std::optional<qint64>(8));

    office.artikel({"DUE|101|0|Schrauben|"});
    office.teil("DUE", "S5_001", 2);
    planung.einfuegen(4, {office.id("DUE")}, 1);
    QCOMPARE(planung.Liste()[5].LSGruppe, QString("Kleinteile")); // that of the package above
    planung.Gruppe_aendern(4, "");
    QCOMPARE(office.rows("Select distinct LSGruppe from STL_V_A"), "/");
    planung.Gruppe_aendern(1, "Keller"); // a position's group is its own
    QCOMPARE(office.rows("Select Matchcode from STL_V_A where LSGruppe='Keller'"), "P100/");
}

void PlanungTest::replacesAndRemoves() {
    Planungsbuero office;
    Planung::uebernehmen(7);
    Planung planung(7);
    planung.ersetzen(6, {office.id("KLT"), office.id("WZ_0")}, 9);
    QCOMPARE(office.rows("Select nn,Matchcode,Menge,VK,VK_liste from STL_V_A where V_Ebene=1 order by nn"),
             "1|P100|2|50000|55000/2|KLT|4|1500|1600/3|WZ_0|9|0|0/");
    office.teil("WZ_0", "KLT", 1);
    office.run("Update Artikel set EK_Manuell=7 where Matchcode='S5_001'"); // changes no plan
    planung.entfernen(5); // the last part: the package is bought as it is
    QCOMPARE(office.rows("Select nn,EK,Menge_geliefert from STL_V_A where Matchcode='KLT' and V_Ebene=2"),
             "3|0|0/");
    planung.entfernen(1);
    QCOMPARE(office.stueckliste(), "1|1|KLT|4|4|/2|1|S5_001|20|80|0/1|2|WZ_0|9|9|0/");
    QCOMPARE(office.lieferung(0), "1||KLT|0||/2|KLT|S5_001|80||/1||WZ_0|9||/");
}

void PlanungTest::neverPlansLessThanWasDelivered() {
    Planungsbuero office;
    Planung::uebernehmen(7);
    Planung planung(7);
    planung.liefern({{6, 3}}, text::today());
    const QString vorher = office.stueckliste();
    for (const auto& aenderung : std::initializer_list<std::function<void()>>{
             [&] { planung.Menge_aendern(6, 2.9); }, [&] { planung.entfernen(6); },
             [&] { planung.ersetzen(6, {office.id("WZ_0")}, 1); },
             [&] { planung.einfuegen(6, {office.id("WZ_0")}, 1); }}) {
        try {
            aenderung();
            QFAIL("stored");
        } catch (const Error& fehler) {
            QCOMPARE(fehler.text(), "Es wurde bereits mehr geliefert!");
        }
        QCOMPARE(office.stueckliste(), vorher);
    }
    planung.Menge_aendern(6, 3);
}

void PlanungTest::deliversAllAndTakesItBack() {
    Planungsbuero office;
    Planung::uebernehmen(7);
    Planung planung(7);
    QVERIFY_THROWS_EXCEPTION(Error, planung.liefern({}, text::today()));
    planung.liefern({{2, 1}}, text::today());
    QCOMPARE(planung.liefern(offene_Mengen(planung.Liste()), text::today()), 2);
    QVERIFY(!planung.steht_aus());
    QCOMPARE(office.lieferung(0), "");
    QCOMPARE(planung.Lieferungen().keys(), QList<int>({1, 2}));
    planung.Lieferung_entfernen(2);
    QCOMPARE(office.lieferung(0), "1||P100|0||/2|P100|4711_001|5||/2|P100|WZ_0|1||/2|P100|KLT|0||/"
                                  "3|KLT|S5_001|40||/1||4720_001|4||/");
}

/// Reads the stored planning and reckons it anew; names the first row that is wrong.
static QString Fehler(const QHash<qint64, qint64>& preise) {
    struct Zeile {
        qint64 ebene, stufe;
        double gesamt;
        QString gruppe;
        int teile = 0;
    };
    QMap<qint64, Zeile> zeilen{{0, {0, 101, 1, {}}}};
    Recordset rs(oDatenbank->cn, "Select V_A_ID,V_id,V_Ebene,nn,Artikel_n_id,stufe,EK,Menge,hochrechnen,"
                                 "Menge_gesamt,Menge_geliefert,LSGruppe from STL_V_A order by V_Ebene,nn");
    while (rs.next()) {
        const qint64 id = rs[0].whole(), oben = rs[1].whole();
        const QString hier = QString("row %1: ").arg(id);
        if (!zeilen.contains(oben))
            return hier + "below nothing";
        Zeile& darueber = zeilen[oben];
        const double menge = rs[7].number() * (rs[8].whole() == 1 ? darueber.gesamt : 1);
        const double gesamt = rs[9].number();
        if (qAbs(gesamt - (darueber.gesamt == 0 ? 0 : menge)) > 1e-6)
            return hier + "quantity";
        if (rs[2].whole() != darueber.ebene + 1 || rs[3].whole() != ++darueber.teile || darueber.stufe == 100)
            return hier + "place";
        zeilen[id] = {rs[2].whole(), rs[5].whole(), gesamt, rs[11].text()};
        const bool teile =
            Planungsbuero::number("Select count(*) from STL_V_A where V_id=" + QString::number(id)) > 0;
        if (rs[6].whole() != (teile ? 0 : preise.value(rs[4].whole())))
            return hier + "price";
        const QString& gruppe = zeilen[id].gruppe;
        if ((rs[5].whole() == 100 && !gruppe.isEmpty())
            || (teile && darueber.ebene > 1 && !darueber.gruppe.isEmpty() && gruppe != darueber.gruppe))
            return hier + "group";
        const auto summe = [id](const char* welche) {
            Recordset lieferung(oDatenbank->cn, "Select sum(Menge) from STL_L_A where V_id="
                                                    + QString::number(id) + " and Liefer_id" + welche);
            return lieferung.next() ? lieferung[0].numberOr(0) : 0;
        };
        if (teile != rs[10].isNull() || qAbs(rs[10].numberOr(0) - summe(">0")) > 1e-6
            || (!teile && qAbs(summe(">=0") - gesamt) > 1e-6))
            return hier + "delivered";
    }
    // Every row of a delivery stands once in it, below the one that it belongs to.
    return Planungsbuero::rows(
               "Select L.L_A_ID from (STL_L_A as L left join STL_L_A as O on O.L_A_ID=L.L_id) "
               "left join STL_V_A as V on V.V_A_ID=L.V_id where V.V_A_ID is Null or "
               "(V.V_id>0 and (O.L_A_ID is Null or O.V_id<>V.V_id or O.Liefer_id<>L.Liefer_id))")
           + Planungsbuero::rows("Select V_id from STL_L_A group by V_id,Liefer_id having count(*)>1");
}

void PlanungTest::keepsCountThroughAnyChanges() {
    Planungsbuero office;
    office.artikel({"DUE|101|77|Schrauben|", "BAD|102|0||"});
    office.teil("DUE", "S5_001", 2.5);
    office.teil("KLT", "DUE", 0.3);
    office.teil("BAD", "P100", 2);
    office.teil("BAD", "WZ_0", 1, 0);
    Planung::uebernehmen(7);
    Planung planung(7);
    QList<qint64> artikel;
    QHash<qint64, qint64> preise;
    const QHash<qint64, qint64> jetzige = [&] {
        QHash<qint64, qint64> alle;
        for (Recordset rs(oDatenbank->cn, "Select Artikel_id,EK_Manuell from Artikel"); rs.next();)
            alle[rs[0].whole()] = rs[1].whole();
        return alle;
    }();
    artikel = jetzige.keys();
    std::sort(artikel.begin(), artikel.end());
    preise = jetzige;

    std::mt19937 zufall(15);
    const auto bis = [&zufall](qsizetype n) { return int(zufall() % quint32(n)); };
    QMap<int, bool> gelungen; // by kind of change
    for (int schritt = 0; schritt < 150; ++schritt) {
        const int zeile = planung.Liste().isEmpty() ? -1 : bis(planung.Liste().size());
        const qint64 diese = planung.Liste().value(zeile).id;
        const int was = zeile < 0 ? 0 : bis(planung.Liste().size() > 60 ? 8 : 11);
        const double menge = bis(400) / 100.0;
        const QList<qint64> neue{artikel[bis(artikel.size())], artikel[bis(artikel.size())]};
        const QString vorher = office.stueckliste() + office.lieferung(0);
        try {
            switch (was) {
            case 1:
                planung.Menge_aendern(diese, menge);
                break;
            case 2:
                planung.hochrechnen_aendern(diese, bis(2) == 0);
                break;
            case 3:
                planung.entfernen(diese);
                break;
            case 4:
                planung.Gruppe_aendern(diese, QStringList{"", "Keller", "Dach"}[bis(3)]);
                break;
            case 5: {
                Liefermengen mengen;
                Liefermenge_eintragen(planung.Liste(), zeile, menge, mengen);
                planung.liefern(mengen, text::today());
                break;
            }
            case 6:
            case 7:
                if (!planung.Lieferungen().isEmpty())
                    planung.Lieferung_entfernen(
                        planung.Lieferungen().keys()[bis(planung.Lieferungen().size())]);
                break;
            case 8:
                planung.ersetzen(diese, neue, menge);
                break;
            case 9:
                if (!planung.Liste().hat_Teile(zeile)) {
                    const qint64 preis = bis(999);
                    planung.EK_aendern(diese, preis);
                    preise[planung.Liste()[zeile].Artikel_id] = preis;
                }
                break;
            default:
                planung.einfuegen(planung.Liste().value(zeile).Stufe > 100 ? diese : 0, neue, menge);
            }
            gelungen[was] = true;
        } catch (const Error&) {
            QCOMPARE(office.stueckliste() + office.lieferung(0), vorher);
        }
        // What is planned no more costs what the article master says.
        QSet<qint64> geplante;
        for (int i = 0; i < planung.Liste().size(); ++i)
            if (!planung.Liste().hat_Teile(i))
                geplante << planung.Liste()[i].Artikel_id;
        for (const qint64 id : artikel)
            if (!geplante.contains(id))
                preise[id] = jetzige[id];
        const QString fehler = Fehler(preise);
        QVERIFY2(fehler.isEmpty(), qPrintable(QString("step %1 (%2): ").arg(schritt).arg(was) + fehler));
    }
    QCOMPARE(gelungen.keys(), QList<int>({0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10}));

    // The rest can be delivered, and all of it comes back.
    planung.liefern(offene_Mengen(planung.Liste()), text::today());
    QVERIFY(!planung.steht_aus());
    while (!planung.Lieferungen().isEmpty())
        planung.Lieferung_entfernen(planung.Lieferungen().firstKey());
    QCOMPARE(office.number("Select count(*) from STL_V_A where Menge_geliefert>0"), 0);
    QCOMPARE(Fehler(preise), "");
}

void PlanungTest::noticesColleagues() {
    Planungsbuero office;
    Planung::uebernehmen(7);
    Planung meine(7), seine(7);
    seine.Menge_aendern(6, 5);
    seine.liefern({{5, 1}}, text::today());
    meine.Menge_aendern(1, 3); // another row: both count
    QCOMPARE(meine.Liste()[5].Menge, 5.0);

    const Planung alte = meine;
    seine.neu_lesen();
    seine.Menge_aendern(1, 4);
    seine.entfernen(6);
    const QString vorher = office.stueckliste();
    for (const auto& aenderung : std::initializer_list<std::function<void()>>{
             [&] { meine.Menge_aendern(1, 7); }, [&] { meine.entfernen(1); },
             [&] {
                 meine.liefern({{2, 1}}, text::today());
             },
             [&] { meine.einfuegen(6, {office.id("KLT")}, 1); }, [&] { meine.EK_aendern(6, 1); }}) {
        meine = alte;
        try {
            aenderung();
            QFAIL("stored");
        } catch (const Error& fehler) {
            QCOMPARE(fehler.text(), "Die Planung wurde inzwischen geändert.");
        }
        QCOMPARE(office.stueckliste(), vorher);
    }
}

void PlanungTest::goesWithItsOrder() {
    Planungsbuero office;
    Planung::uebernehmen(7);
    Planung planung(7);
    QCOMPARE(Vorgaenge_loeschen(Beleg::Auftrag, {7}), QList<qint64>{7});
    QCOMPARE(office.number("Select count(*) from STL_V_A") + office.number("Select count(*) from STL_L_A"),
             0);
    QVERIFY_THROWS_EXCEPTION(Error, planung.Menge_aendern(1, 1));
}

REGISTER_TEST(PlanungTest)
#include "PlanungTest.moc"
