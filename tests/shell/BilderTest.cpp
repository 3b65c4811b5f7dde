/*
 * Measures the aspect ratio of JPEG files built byte by byte or written by Qt, and fits a picture
 * of a given ratio into a box. A ratio of 0 means unknown and links the two: the measuring returns
 * it, and the fitting then uses the whole box.
 */
#include "shell/Bilder.h"

#include "Test.h"
#include "TestOffice.h"
#include "platform/files/Files.h"

#include <QBuffer>
#include <QImageWriter>

class BilderTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void misstJpegs_data();
    void misstJpegs();
    void passtEin_data();
    void passtEin();
};

void BilderTest::misstJpegs_data() {
    QTest::addColumn<QByteArray>("datei");
    QTest::addColumn<double>("verhaeltnis");
    QTest::addColumn<QString>("meldung");
    // The segment length 4 counts its own two bytes and xy. The explicit size is needed because
    // the literal contains a zero byte.
    const QByteArray app0 = "\xFF\xE0" + QByteArray("\x00\x04xy", 4);
    // Length 11, precision 8, then height before width: 0x01E0 is 480 and 0x0280 is 640.
    const QByteArray masse("\x00\x0B\x08\x01\xE0\x02\x80", 7); // 640 x 480
    QTest::newRow("baseline") << "\xFF\xD8" + app0 + "\xFF\xC0" + masse << 640.0 / 480 << "";
    QTest::newRow("progressive") << "\xFF\xD8" + app0 + app0 + "\xFF\xC2" + masse << 640.0 / 480 << "";
    QBuffer kamera; // that was held upright
    QImageWriter schreiber(&kamera, "JPG");
    // The pixels stay 64 by 32 and the turn is stored as orientation, so the ratio seen is 32 / 64
    // = 0.5.
    schreiber.setTransformation(QImageIOHandler::TransformationRotate90);
    schreiber.write(QImage(64, 32, QImage::Format_RGB32));
    QTest::newRow("upright photo") << kamera.data() << 0.5 << "";
    QTest::newRow("lossless") << "\xFF\xD8\xFF\xC3" + masse << 0.0 << "";
    // The data ends in the middle of the height. That gives 0 without a message; the message is
    // for files that do not begin as a JPEG.
    QTest::newRow("cut off") << "\xFF\xD8\xFF\xC0" + masse.left(4) << 0.0 << "";
    QTest::newRow("png") << QByteArray("\x89PNG") << 0.0 << "Kein korrektes JPEG-Format C:\\bild.jpg";
}

void BilderTest::misstJpegs() {
    TestOffice office;
    QFETCH(QByteArray, datei);
    files::writeBytes("C:\\bild.jpg", datei);
    QTEST(JPEG_Seitenverhaeltnis("C:\\bild.jpg"), "verhaeltnis");
    QTEST(office.dialogs.asked().join(u'|'), "meldung");
}

void BilderTest::passtEin_data() {
    QTest::addColumn<double>("verhaeltnis");
    QTest::addColumn<QRectF>("kasten");
    QTest::addColumn<QRectF>("bild");
    // The height limits: 2.0 * 1000 = 2000 wide, centred at 100 + (4000 - 2000) / 2 = 1100.
    QTest::newRow("as high as the box")
        << 2.0 << QRectF(100, 200, 4000, 1000) << QRectF(1100, 200, 2000, 1000);
    QTest::newRow("narrow") << 0.5 << QRectF(100, 200, 4000, 1000) << QRectF(1850, 200, 500, 1000);
    // Here the width limits: 1000 / 2.0 = 500 high, leaving 250 above and below.
    QTest::newRow("as wide as the box") << 2.0 << QRectF(0, 0, 1000, 1000) << QRectF(0, 250, 1000, 500);
    QTest::newRow("unknown") << 0.0 << QRectF(1, 2, 3, 4) << QRectF(1, 2, 3, 4);
}

void BilderTest::passtEin() {
    QFETCH(double, verhaeltnis);
    QFETCH(QRectF, kasten);
    QTEST(Bild_einpassen(verhaeltnis, kasten), "bild");
}

REGISTER_TEST(BilderTest)
#include "BilderTest.moc"
