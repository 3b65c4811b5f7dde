#include "Vorgangsbuero.h"

class cl_EPositionenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void laysOutEachKind();
    void numbersAndPricesRows();
    void insertsRows();
    void givesRights();
    void takesTypedNumbers();
    void reprices();
};

void cl_EPositionenTest::laysOutEachKind() {
    for (const Dialect dialect : bothDialects) {
        Vorgangsbuero buero(dialect);
        cl_EPositionen positionen;
        const std::pair<const char*, const char*> Arten[] = {
            {"ANGEBOT", "Pos.|Titel|Anz.|Leist.-Nr.|Leistung|Rab.|E-Preis|G-Preis|Liste|EK"},
            {"Auftrag", "Pos.|Titel|Anz.|Leist.-Nr.|Leistung|Rab.|E-Preis|G-Preis|Liste|EK"},
            {"Rechnung", "Pos.|Titel|Anz.|Leist.-Nr.|Leistung|Rab.|E-Preis|G-Preis"},
            {"Mahnung", "MSt.|Re.-Nr.|Rechnung|Re.-Betrag|Re.-Dat.|Dat.-Fällig|Betrag Offen|Betrag fällig"},
            {"provision",
             "Pos.|Titel|Vorg.-Nr.|Vorgang|Vorg.-Dat.|VK Ges.|prov.Betrag LP|prov.Betrag VK|Prov. "
             "Netto"},
        };
        for (const auto& [art, titel] : Arten) {
            positionen.Laden(&buero.grid, art, 0);
            QStringList gezeigte;
            for (int spalte = 1; spalte < buero.grid.columnCount(); ++spalte)
                if (!buero.grid.isColumnHidden(spalte))
                    gezeigte << buero.grid.text(0, spalte);
            QCOMPARE(gezeigte.join(u'|'), titel);
            QCOMPARE(buero.grid.rowCount(), 0);
            QVERIFY(positionen.Leer());
            QCOMPARE(positionen.Col("EK_Preis"), QByteArrayView(art).startsWith('A') ? 12 : 0);
        }
        QVERIFY_THROWS_EXCEPTION(Error, positionen.Laden(&buero.grid, "Lieferschein", 0));
    }
}

void cl_EPositionenTest::numbersAndPricesRows() {
    Vorgangsbuero buero;
    cl_EPositionen positionen;
    positionen.Laden(&buero.grid, "Angebot", 0);
    buero.eingeben(positionen, {"0|Heizung|TITEL 1", "2|X|vor allen|1|9", "1|PU-100|Pumpe|2|120",
                                "2|PU-200|Bessere|2|150", "2|PU-50|Kleinere|1|100", "0|Bad|TITEL 2",
                                "1|R|Rohr|0,5|0,25"});
    QCOMPARE(buero.zeilen({"Pos", "VK", "VK_Preis", "Gesamt"}),
             "|||/Opt.||0|0/1|12000|120|240/Opt.||30|60/Opt.||-20|-20/|||/2|25|0,25|0,125/");
    QCOMPARE(buero.zeilen({"Titel", "Nummer"}).left(18), "TITEL 1|Heizung/|X");
    QCOMPARE(positionen.Summe("gesamt").Wert(), 240.125);
}

void cl_EPositionenTest::insertsRows() {
    Vorgangsbuero buero;
    Grid& grid = buero.grid;
    cl_EPositionen positionen;
    positionen.Laden(&grid, "Angebot", 0);
    positionen.Einfügezeile();
    QCOMPARE(grid.currentRow(), 1);
    QVERIFY(positionen.Leer());
    grid.clearRows();
    buero.eingeben(positionen, {"1|A|a|1|1", "1|B|b|1|1", "1|C|c|1|1"});
    QVERIFY(!positionen.Leer());

    grid.setCurrent(2);
    positionen.Einfügezeile();
    QCOMPARE(buero.zeilen({"Nummer"}), "A/B//C/");
    QCOMPARE(grid.currentRow(), 3);
    QCOMPARE(grid.currentColumn(), positionen.Col("Menge"));

    grid.setCurrent(0);
    positionen.Einfügezeile();
    QCOMPARE(grid.currentRow(), 5);

    // As the window marks the heading after a click on it.
    Q_EMIT grid.cellClicked(0, 4);
    QCOMPARE(grid.currentRow(), 0);
    grid.setBackColor(0, -1, grid.selectionColor());
    positionen.Einfügezeile();
    positionen.Einfügezeile();
    QCOMPARE(buero.zeilen({"Nummer"}), "//A/B//C//");
    QCOMPARE(grid.currentRow(), 2);
}

void cl_EPositionenTest::givesRights() {
    Vorgangsbuero buero;
    cl_EPositionen positionen;
    const auto offen = [&](int zeile) {
        QStringList spalten;
        for (int spalte = 0; spalte < buero.grid.columnCount(); ++spalte)
            if (buero.grid.isEditable(zeile, spalte))
                spalten << buero.grid.columns()[spalte].key;
        return spalten.join(u' ');
    };
    positionen.Laden(&buero.grid, "Auftrag", 0);
    buero.eingeben(positionen, {"0|Heizung|T", "1||frei|1|1", "1|PU|mit Artikel|1|1"});
    positionen.Einfügezeile();
    buero.grid.setText(3, "A_id", "17");
    positionen.Fertig(3);
    QCOMPARE(offen(1), "Titel Nummer");
    QCOMPARE(offen(2), "Menge Nummer Kurztext Rabtyp VK_Preis Liste EK_PREIS");
    QCOMPARE(offen(3), "Menge Nummer Rabtyp VK_Preis Liste EK_PREIS");
    QCOMPARE(offen(4), "Titel Menge Nummer Kurztext");
    QCOMPARE(buero.grid.textColor(1, 4), qRgb(0, 0, 255));

    buero.grid.setText(1, "Postyp", "1"); // a title that becomes a position
    positionen.Fertig(1);
    QCOMPARE(offen(1), offen(2));
    QCOMPARE(buero.grid.textColor(1, 4), buero.grid.textColor(2, 4));

    positionen.Laden(&buero.grid, "Mahnung", 0);
    positionen.Einfügezeile();
    QCOMPARE(offen(1), "Mahnstufe Nummer Kurztext VK1 VK2");
}

void cl_EPositionenTest::takesTypedNumbers() {
    Vorgangsbuero buero;
    Grid& grid = buero.grid;
    cl_EPositionen positionen;
    positionen.Laden(&grid, "Angebot", 0);
    buero.eingeben(positionen, {"1|PU|Pumpe|2|10"});
    grid.show();
    grid.activateWindow();
    const auto tippen = [&](const char* spalte, const char* text) {
        grid.edit(1, grid.column(spalte));
        QTest::keyClicks(qApp->focusWidget(), text);
        return grid.finishEdit();
    };
    QVERIFY(QTest::qWaitForWindowActive(&grid));
    // A purchase price leaves the selling price alone.
    QVERIFY(tippen("EK_PREIS", "7,5"));
    QCOMPARE(buero.zeilen({"EK_PREIS", "VK", "VK_Preis"}), "7,5|1000|10/");
    QVERIFY(!tippen("EK_PREIS", "7x"));
    grid.setFocus();
    QVERIFY(tippen("VK_Preis", "12,345"));
    positionen.Preis_übernehmen(1);
    QCOMPARE(buero.zeilen({"VK", "VK_Preis", "Gesamt"}), "1234|12,34|24,68/");
}

void cl_EPositionenTest::reprices() {
    Vorgangsbuero buero;
    cl_EPositionen positionen;
    positionen.Laden(&buero.grid, "Rechnung", 0);
    buero.eingeben(positionen, {"0|Heizung|T", "1|A|a|3|10", "2|B|b|1|99", "1|C|c|4|10", "1|F|f|2|5"});
    buero.grid.setText(5, "Rabtyp", "F");
    buero.grid.setText(5, "FPreis", "5");

    QCOMPARE(positionen.PosRabatt("Liste", 90).Wert(), 73.0);
    QCOMPARE(buero.zeilen({"VK", "VK_Preis", "Gesamt"}), "||/900|9|27/|89|89/900|9|36/500|5|10/");
    QCOMPARE(positionen.Festpreis(Betrag::Wert(110), "Liste").Wert(), 110.0);
    QCOMPARE(buero.zeilen({"VK"}), "/1428//1429/500/");

    QCOMPARE(positionen.Summe("Gesamt", "R").Wert(), 100.0);
    QCOMPARE(positionen.Summe("Liste").Wert(), 80.0);
    QCOMPARE(positionen.Summe("VK_Preis").Wert(), 33.57);
    QCOMPARE(positionen.Summe("EK_Preis").Wert(), 0.0);
    QCOMPARE(positionen.Summe("Pos").Wert(), 0.0);
    QCOMPARE(positionen.Summe_VKMin().Wert(), 52.0);
    QCOMPARE(positionen.Festpreis(Betrag::Wert(110), "EK_Preis").Wert(), 0.0);

    positionen.Laden(&buero.grid, "Mahnung", 0);
    positionen.Einfügezeile();
    buero.grid.setText(1, "VK2", "1.234,5"); // typed without a look-up
    positionen.Fertig();
    QCOMPARE(positionen.Summe("VK2", "R").Wert(), 1234.5);
}

REGISTER_TEST(cl_EPositionenTest)
#include "cl_EPositionenTest.moc"
