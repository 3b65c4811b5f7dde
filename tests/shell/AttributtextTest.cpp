/*
 * Converts texts with backslash commands to RTF and back, and requires the same string again.
 * Further tests cover pictures, the closing line end, plain reading and unknown commands.
 */
#include "shell/Attributtext.h"

#include "Test.h"

class AttributtextTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void schreibtUndLiest_data() {
        QTest::addColumn<QString>("text");
        // Decimal codes for carriage return and line feed, each closed by a blank. Even an empty
        // text comes back with one such line end.
        const QString ende = "\\013 \\010 ";
        QTest::newRow("leer") << ende;
        QTest::newRow("zwei Zeilen, Leerzeile") << "a" + ende + ende + "b" + ende;
        QTest::newRow("fett in der Mitte") << "a\\b b\\b0 c" + ende;
        QTest::newRow("kursiv am Ende") << "a\\i \\u b\\u0 \\i0 " + ende;
        // Sizes are relative steps, so 3 up and 3 down return to the start.
        QTest::newRow("größer und zurück") << "a\\F3 b\\F-3 c" + ende;
        QTest::newRow("rot, blau") << "\\cFF a\\cFF0000 b" + ende;
        // A backslash begins a command and is therefore written as its code, 92.
        QTest::newRow("Pfad") << "C:\\092 Daten neu" + ende;
    }
    void schreibtUndLiest() {
        QFETCH(QString, text);
        QCOMPARE(RTF_to_Attributtext(Attributtext_to_RTF(text)), text);
    }

    void laesstBilderWeg() {
        const RichText text = RichText::fromRtf("{\\rtf1\\fs20 a{\\pict\\pngblip 00}b}");
        QCOMPARE(RTF_to_Attributtext(text), "ab\\013 \\010 ");
    }

    void liestSchluss() {
        // With true the last line end is dropped, with false it stays; a carriage return without
        // line feed counts as one too.
        QCOMPARE(Attributtext_to_RTF("x\\013 \\010 ", true).plainText(), "x");
        QCOMPARE(Attributtext_to_RTF("x\\013 \\010 ", false).plainText(), "x\r");
        QCOMPARE(Attributtext_to_RTF("x\\013 ", false).plainText(), "x\r");
    }

    void liestTexteOhneFormat() {
        QCOMPARE(Attributtext_ohne_Format("x\\013 \\010 5 €\\092 \\013 \\010 "), "x\n5 €\\");
        // Any formatting makes the plain reading give up instead of losing the bold.
        QCOMPARE(Attributtext_ohne_Format("x\\b y\\b0 "), std::nullopt);
    }

    void uebergehtUnbekanntes() {
        // Unknown words, a colour without digits, an excessive step and code 999 vanish with their
        // closing blank. Code 65 gives A, and 128 gives € as in Windows-1252.
        QCOMPARE(Attributtext_to_RTF("a\\Daten b\\Fenster \\c \\F-99 \\999 \\065 c\\128 ", false).plainText(),
                 "abAc€");
    }
};

REGISTER_TEST(AttributtextTest)
#include "AttributtextTest.moc"
