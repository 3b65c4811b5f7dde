#include "Vorgangsfenster.h"

#include "platform/richtext/RichTextBox.h"
#include "platform/text/Dates.h"

class Vorgang_editTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void initTestCase() { text::fixNow(text::dateTime(2026, 3, 2, 9, 30)); }
    void cleanupTestCase() { text::fixNow({}); }
    void goesFromQuotationToCreditNote();
};

void Vorgang_editTest::goesFromQuotationToCreditNote() {
    for (const Dialect dialect : bothDialects) {
        Vorgangsfenster buero(dialect);
        const qint64 kunden = buero.number("Select count(*) from Adressen");

        // A quotation for a new customer.
        QCOMPARE(buero.befehle(), "1");
        buero.tippen({"Hans Meier", "", "", "Am Markt 5", "D", "50667", "Köln"});
        QCOMPARE(buero.feld<TextBox>("TX_Suchname")->text(), "Meier,H");
        QCOMPARE(buero.befehle(), "1"); // nothing to save without positions
        buero.positionen({"", "2", "WT150", "1,5", "", "Anfahrt", "45,55"});
        QCOMPARE(buero.befehle(), "1 5");
        buero.druecken("cmd_f10");
        buero.feld<OptionButton>("opt_preis", 1)->choose();
        buero.tippen({"1,75"});
        buero.druecken("cmd3", 1);
        buero.feld<RichTextBox>("RichTextBoxN")->setFocus();
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_X);
        // 2 x 114,36 + 1,5 x 45,55 = 297,045; less 1,75 % = 5,20
        QCOMPARE(buero.text("lbl_BruttoGesamt"), "347,30");
        buero.druecken("cmd1", 5);
        QCOMPARE(buero.befehle(), "1 7 15");
        QCOMPARE(buero.number("Select count(*) from Adressen"), kunden + 1);
        QCOMPARE(buero.rows("Select V.Nummer,V.stufe,V.Suchname,A.Anschrift1,V.lOrt,V.VK_Preis,V.Nachlass_"
                            "netto,V.VK_mwst,V.VK_brutto,V.Rabatt_prozent from Vorgang as V,Adressen as A "
                            "where V.Adressen_id=A.Adressen_id"),
                 "1|80|Meier,H|Hans Meier|Köln|29704|520|5545|34730|1/");
        buero.fenster->unload();
    }
}

REGISTER_TEST(Vorgang_editTest)
#include "Vorgang_editTest.moc"
