#include "database/Schema.h"

#include "Test.h"
#include "platform/text/Error.h"

class SchemaTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void knowsAllAmounts();
    void tellsHowLongTextsMayBe();
    void tellsWhichNumbersGo();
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

void SchemaTest::tellsWhichNumbersGo() {
    const auto takes = [](const char* table, const char* column, double number) {
        return Zahlenbereich(table, column).contains(number);
    };
    QVERIFY(takes("AST_Rabattgruppe", "Prozent", 1) && !takes("AST_Rabattgruppe", "Prozent", 3.5));
    QVERIFY(takes("Rechnung", "MWST_Satz", 1900) && !takes("Rechnung", "MWST_Satz", -500));
    QVERIFY(takes("Vorgang_pos", "Menge_gesamt", -5) && !takes("Ast_A_A", "Menge", -5));
    QVERIFY(takes("Artikel", "EK", 99'999'999'999) && !takes("Artikel", "EK", 1e20));
    QVERIFY_THROWS_EXCEPTION(Error, Zahlenbereich("Artikel", "Artikel_id"));
    for (const Tabelle& table : Schema())
        for (const Spalte& column : table.Spalten)
            QVERIFY2(column.Bereich.whole == (column.Feldtyp_Code == "3"),
                     qPrintable(table.Name + u'.' + column.Name));
}

REGISTER_TEST(SchemaTest)
#include "SchemaTest.moc"
