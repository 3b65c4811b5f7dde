#include "articles/Bestandteile.h"

#include "Test.h"
#include "WorkingOffice.h"

class BestandteileTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void listsPartsWithTheirCosts();
};

void BestandteileTest::listsPartsWithTheirCosts() {
    WorkingOffice office;
    office.run("Insert into Artikel (Matchcode,Kurztext,Einheit,EK_Manuell) values ('R','Rohr','m',1234)");
    for (const char* zeile : {"7,1,2,2.5,1", "7,99,1,3,0", "8,1,1,1,1"})
        office.run(QString("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge,hochrechnen) values (%1)")
                       .arg(zeile));
    Grid grid;
    const auto tabelle = Bestandteile_zeigen(&grid, 7);
    QStringList zeilen;
    for (int zeile = 1; zeile <= grid.rowCount(); ++zeile) {
        QStringList zellen;
        for (const char* spalte : {"Menge", "Hochrechnen", "Anzahl", "Matchcode", "EK_Manuell", "EK_Summe"})
            zellen << grid.shown(zeile, spalte);
        zeilen << zellen.join(u'|');
    }
    QCOMPARE(zeilen, QStringList({"1,00||1,00|||30,85", "3,00|nein|3,00|||", "2,50|ja|2,50|R|12,34|30,85"}));
    QVERIFY(!grid.isEditable(3, grid.column("Menge")));

    Recordset teile = Bestandteile_lesen(7);
    QVERIFY(teile.next() && teile["A_ID"].isNull());
    QVERIFY(teile.next());
    QCOMPARE(teile["Bezeichnung"].text(), "Rohr");
}

REGISTER_TEST(BestandteileTest)
#include "BestandteileTest.moc"
