#include "database/Schema.h"

#include "Test.h"
#include "platform/text/Error.h"

class SchemaTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void knowsAllAmounts();
    void tellsHowLongTextsMayBe();
};

/// Amounts look like other short texts. A new column of this size is marked as money or joins this list.
void SchemaTest::knowsAllAmounts() {
    const QStringList others = {"Hauptname", "Vorname",   "Telefon1",    "Telefon2", "Mobil",
                                "Fax",       "MWST_Satz", "Pos",         "Titel",    "Rabtyp",
                                "Nummer",    "Matchcode", "Bezeichnung", "Tabelle"};
    QStringList wrong;
    for (const Tabelle& table : Schema())
        for (const Spalte& column : table.Spalten)
            if (column.Feldtyp_Code == "200 (30)" && column.Geld == others.contains(column.Name))
                wrong << table.Name + u'.' + column.Name;
    QCOMPARE(wrong, QStringList());
    QVERIFY(Schemaspalte("Artikel", "EK").Geld);
    QVERIFY(!Schemaspalte("Artikel", "VK_Faktor").Geld);
}

void SchemaTest::tellsHowLongTextsMayBe() {
    QCOMPARE(Textlaenge("ADRESSEN", "plz"), 16);
    QCOMPARE(Textlaenge("Vorgang_pos", "Langtext"), 0);
    QCOMPARE(Textlaenge("AST_Frage", "AntwortStyle"), 0); // a number
    QVERIFY_THROWS_EXCEPTION(Error, Textlaenge("Adressen", "Augenfarbe"));
}

REGISTER_TEST(SchemaTest)
#include "SchemaTest.moc"
