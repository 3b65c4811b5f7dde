#include "platform/richtext/RichText.h"

#include "Test.h"

class RichTextTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void countsEachLineEndAsOneCharacter();
    void selectsAndCuts();
    void tellsMixedFormats();
    void setsWhatIsTypedNext();
    void insertsFormattedText();
    void copiesAreIndependent();
};

static QString selectedText(const RichText& text) {
    return text.plainText().mid(text.selectionStart(), text.selectionLength());
}

void RichTextTest::countsEachLineEndAsOneCharacter() {
    RichText text = RichText::fromPlain("ab\r\nc\n\rd");
    QCOMPARE(text.plainText(), "ab\rc\r\rd");
    QCOMPARE(text.length(), 7);
    text.select(2, 2);
    QCOMPARE(selectedText(text), "\rc");
    text.select(5, 99);
    QCOMPARE(selectedText(text), "\rd");
}

// As long texts are cut to fit pages.
void RichTextTest::selectsAndCuts() {
    RichText text = RichText::fromRtf("{\\rtf1\\fs20 Eins \\b zwei\\b0\\par\\qr drei\\par}");
    text.select(0, 10);
    const RichText front = RichText::fromRtf(text.selectedRtf());
    text.replaceSelection("");
    QCOMPARE(front.plainText(), "Eins zwei\r");
    QCOMPARE(text.plainText(), "drei");
    QCOMPARE(text.alignment(), Qt::AlignRight);
    RichText bold = front;
    bold.select(5, 4);
    QCOMPARE(bold.bold(), true);
    bold.select(0, 0);
    QCOMPARE(selectedText(bold), "");
    QCOMPARE(RichText::fromRtf(bold.selectedRtf()).plainText(), "");
}

void RichTextTest::tellsMixedFormats() {
    RichText text = RichText::fromRtf("{\\rtf1\\fs20 abcd\\par\\qr ef}");
    text.select(1, 2);
    text.setBold(true);
    text.setFontName("Courier New");
    text.setFontSize(12.3);
    QCOMPARE(text.fontSize(), 12.25);
    text.setColor(qRgb(255, 0, 0));

    text.select(0, 7);
    QVERIFY(!text.bold() && !text.fontName() && !text.fontSize() && !text.color() && !text.alignment());
    QCOMPARE(text.italic(), false);
    text.select(1, 2);
    QVERIFY(text.bold() == true && text.fontName() == "Courier New" && text.color() == qRgb(255, 0, 0));
    text.select(3, 4);
    QVERIFY(text.bold() == false && text.fontName() == "Arial" && text.fontSize() == 10);
}

void RichTextTest::setsWhatIsTypedNext() {
    RichText text;
    text.setFontSize(12);
    text.select(0, 0);
    text.replaceSelection("a");
    text.setBold(true);
    text.select(text.length() + 1, 0); // the end, where it is already
    QCOMPARE(text.bold(), true);
    text.replaceSelection("b");
    text.replaceSelection("c");
    text.select(0, 1);
    QVERIFY(text.bold() == false && text.fontSize() == 12);
    text.select(1, 2);
    QVERIFY(text.bold() == true && selectedText(text) == "bc");
}

void RichTextTest::insertsFormattedText() {
    RichText text = RichText::fromPlain("Hallo !");
    text.select(6, 0);
    text.replaceSelection(RichText::fromRtf("{\\rtf1\\b Welt\\par\\qr x\\par}"));
    QCOMPARE(text.plainText(), "Hallo Welt\rx!");
    text.replaceSelection("?");
    QCOMPARE(text.plainText(), "Hallo Welt\rx?!");
    text.select(6, 4);
    QCOMPARE(text.bold(), true);
}

void RichTextTest::copiesAreIndependent() {
    const QString rtf = "{\\rtf1 a{\\*\\x y}}";
    const RichText original = RichText::fromRtf(rtf);
    RichText copy = original;
    copy.select(0, 1);
    copy.setItalic(true);
    QCOMPARE(original.rtf(), rtf);
    QVERIFY(copy.rtf().contains("\\i a"));
    RichText second = copy; // what was changed stays changed
    QCOMPARE(second.rtf(), copy.rtf());
    QCOMPARE(second.selectionLength(), 1);
    const RichText empty = RichText::fromRtf("{\\rtf1\\fs40\\qr\\par}"), copyOfEmpty = empty;
    QCOMPARE(copyOfEmpty.fontSize(), 20);
    QCOMPARE(copyOfEmpty.alignment(), Qt::AlignRight);
}

REGISTER_TEST(RichTextTest)
#include "RichTextTest.moc"
