#include "platform/richtext/RichTextBox.h"

#include "Test.h"

#include <QClipboard>
#include <QMimeData>

class RichTextBoxTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void tellsChanges();
    void keysSetTheFormat();
    void typesInTheFormatOfTheText();
    void replacesAParagraphAlone();
    void undoesFormatsAndKeepsWhatWasSet();
    void letsGoOfTheTextBefore();
    void pastesWhatSuitsALetter();
    void keepsPicturesOverCopyAndPaste();
};

void RichTextBoxTest::tellsChanges() {
    RichTextBox box;
    QSignalSpy changed(&box, &RichTextBox::changed);
    box.setRtf("{\\rtf1 abc}");
    QVERIFY(!changed.isEmpty());
    changed.clear();
    box.select(0, 1);
    box.setBold(true);
    QVERIFY(!changed.isEmpty());
    changed.clear();
    QTest::keyClicks(&box, "x");
    QCOMPARE(changed.size(), 1);
    QTest::keyClick(&box, Qt::Key_Right);
    QCOMPARE(changed.size(), 1);
}

void RichTextBoxTest::keysSetTheFormat() {
    RichTextBox box;
    QSignalSpy moved(&box, &RichTextBox::selectionMoved);
    QTest::keyClick(&box, Qt::Key_B, Qt::ControlModifier);
    QCOMPARE(box.bold(), true);
    QVERIFY(!moved.isEmpty());
    QTest::keyClicks(&box, "ab");
    QTest::keyClick(&box, Qt::Key_A, Qt::ControlModifier);
    QTest::keyClick(&box, Qt::Key_U, Qt::ControlModifier);
    QTest::keyClick(&box, Qt::Key_I, Qt::ControlModifier);
    QTest::keyClick(&box, Qt::Key_B, Qt::ControlModifier);
    QVERIFY(box.bold() == false && box.italic() == true && box.underline() == true);
    box.setReadOnly(true);
    QTest::keyClick(&box, Qt::Key_B, Qt::ControlModifier);
    QCOMPARE(box.bold(), false);
}

void RichTextBoxTest::typesInTheFormatOfTheText() {
    RichTextBox box;
    box.setRtf("{\\rtf1\\fs16 Firma}");
    QTest::keyClick(&box, Qt::Key_End);
    for (int i = 0; i < 2; ++i)
        QTest::keyClick(&box, Qt::Key_Return);
    QTest::keyClicks(&box, "x");
    QCOMPARE(box.toPlainText(), "Firma\n\nx");
    QCOMPARE(box.fontSize(), 8);
    QTest::keyClick(&box, Qt::Key_Return);
    QTest::keyClick(&box, Qt::Key_Up);
    QCOMPARE(box.textCursor().positionInBlock(), 0);

    box.setRtf("{\\rtf1 a\\page b}");
    QTest::keyClick(&box, Qt::Key_End, Qt::ControlModifier);
    QTest::keyClick(&box, Qt::Key_Return);
    QCOMPARE(box.rtf().count("\\pagebb"), 1);
    QVERIFY(!box.textCursor().blockFormat().pageBreakPolicy());

    box.setRtf("{\\rtf1\\fs16 Firma\\par Ort}");
    QTest::keyClicks(&box, "x");
    QCOMPARE(box.fontSize(), 8);
    box.select(0, 6);
    QTest::keyClick(&box, Qt::Key_Delete);
    QTest::keyClicks(&box, "x");
    QCOMPARE(box.fontSize(), 8);
}

void RichTextBoxTest::replacesAParagraphAlone() {
    RichTextBox box;
    box.setRtf("{\\rtf1{\\b Waschtisch}\\par aus Keramik}");
    box.show();
    const QPoint title(20, 10);
    QTest::mouseDClick(box.viewport(), Qt::LeftButton, {}, title);
    QTest::mouseClick(box.viewport(), Qt::LeftButton, {}, title);
    QTest::keyClicks(&box, "Becken");
    QCOMPARE(box.toPlainText(), "Becken\naus Keramik");
    QCOMPARE(box.bold(), true);
    QTest::keyClick(&box, Qt::Key_Z, Qt::ControlModifier);
    QCOMPARE(box.toPlainText(), "Waschtisch\naus Keramik");
    QTest::keyClick(&box, Qt::Key_Y, Qt::ControlModifier);
    QCOMPARE(box.toPlainText(), "Becken\naus Keramik");
    QTest::qWait(QApplication::doubleClickInterval());
    QTest::mouseDClick(box.viewport(), Qt::LeftButton, {}, title);
    QTest::mouseClick(box.viewport(), Qt::LeftButton, {}, title);
    box.cut();
    QCOMPARE(box.toPlainText(), "aus Keramik");
    box.paste();
    QCOMPARE(box.toPlainText(), "Becken\naus Keramik");
    QApplication::clipboard()->setText("Liva");
    box.moveCursor(QTextCursor::Start);
    box.moveCursor(QTextCursor::Down, QTextCursor::KeepAnchor);
    box.paste();
    QCOMPARE(box.toPlainText(), "Liva\naus Keramik");
    QCOMPARE(box.bold(), true);
}

void RichTextBoxTest::undoesFormatsAndKeepsWhatWasSet() {
    const QString rtf = "{\\rtf1\\ansi Text {\\*\\unknown x}}";
    RichTextBox box;
    box.setRtf(rtf);
    QCOMPARE(box.rtf(), rtf);
    QCOMPARE(box.content().rtf(), rtf);
    box.select(0, 4);
    box.setBold(true);
    QTest::keyClicks(&box, "y");
    QVERIFY(box.rtf() != rtf);
    QVERIFY(box.content().rtf() != rtf);
    box.undo();
    box.undo();
    QCOMPARE(box.rtf(), rtf);
    QVERIFY(!box.document()->isUndoAvailable()); // the text that was set is where undoing ends
}

void RichTextBoxTest::letsGoOfTheTextBefore() {
    RichTextBox box;
    const QPointer<QTextDocument> before = box.document();
    box.setRtf("{\\rtf1 abc}");
    QTRY_VERIFY(!before);
}

void RichTextBoxTest::pastesWhatSuitsALetter() {
    RichTextBox box;
    box.setFontSize(14);
    auto* page = new QMimeData;
    page->setHtml("<p style='background:red;font-family:Papyrus;font-size:40px;color:red'>a <b>b</b>"
                  "<img src='file:///etc/hostname'><a href='http://example.com'>c</a></p><ul><li>d</li></ul>"
                  "<table><tr><td>1</td><td>2</td></tr><tr><td>3</td><td>4</td></tr></table>");
    QApplication::clipboard()->setMimeData(page);
    QSignalSpy changed(&box, &RichTextBox::changed);
    QTest::keyClick(&box, Qt::Key_V, Qt::ControlModifier);
    QCOMPARE(changed.size(), 1);
    QCOMPARE(box.plain(), "a bc\r•\td\r1\t2\r3\t4");
    box.selectAll();
    QVERIFY(box.fontName() == "Arial" && box.fontSize() == 14 && box.color() == qRgb(0, 0, 0));
    QVERIFY(!box.bold());
    QVERIFY(!box.rtf().contains("highlight") && !box.rtf().contains("HYPERLINK"));
}

void RichTextBoxTest::keepsPicturesOverCopyAndPaste() {
    const QString picture = "{\\pict\\wmetafile8\\picwgoal300\\pichgoal300 0102}";
    RichTextBox box;
    box.setRtf("{\\rtf1 a" + picture + "\\i b}");
    box.selectAll();
    box.copy();
    RichTextBox other;
    other.paste();
    QCOMPARE(other.plain(), "a\uFFFCb");
    QVERIFY(other.rtf().contains(picture));
    other.select(2, 1);
    QCOMPARE(other.italic(), true);
}

REGISTER_TEST(RichTextBoxTest)
#include "RichTextBoxTest.moc"
