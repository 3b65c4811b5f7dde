#include "platform/files/Pictures.h"

#include "Test.h"
#include "TestOffice.h"

#include <QImageWriter>

#include <sys/stat.h>

class PicturesTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void readsPicturesOfAnySize();
    void turnsPhotosUpright();
    void keepsTwoColoursWhenShrunk();
    void refusesWhatIsNoPlainFile();
};

void PicturesTest::readsPicturesOfAnySize() {
    const TestOffice office;
    QImage photo(8000, 5000, QImage::Format_RGB32);
    photo.fill(Qt::darkGreen);
    QVERIFY(photo.save(office.folder() + "/photo.jpg"));
    const QImage read = files::readPicture("C:\\PHOTO.JPG");
    QCOMPARE(read.size(), QSize(5000, 3125));
    QVERIFY(qAbs(qGreen(read.pixel(9, 9)) - 128) < 3);
}

void PicturesTest::turnsPhotosUpright() {
    const TestOffice office;
    QImageWriter camera(office.folder() + "/photo.jpg");
    camera.setTransformation(QImageIOHandler::TransformationRotate90);
    QVERIFY(camera.write(QImage(80, 50, QImage::Format_RGB32)));
    QCOMPARE(files::readPicture("C:\\photo.jpg").size(), QSize(50, 80));
}

void PicturesTest::keepsTwoColoursWhenShrunk() {
    const TestOffice office;
    QImage stamp(80, 50, QImage::Format_Mono);
    stamp.setColorTable({0xFFFFA500, 0xFFFFFFFF});
    stamp.fill(0);
    QVERIFY(stamp.save(office.folder() + "/stamp.png"));
    const QImage small =
        files::readPicture("C:\\stamp.png").scaled(8, 5, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    QCOMPARE(small.pixel(4, 2), 0xFFFFA500);
}

void PicturesTest::refusesWhatIsNoPlainFile() {
    const TestOffice office;
    QCOMPARE(mkfifo(QFile::encodeName(office.folder() + "/pipe.jpg").constData(), 0600), 0);
    for (const char* path : {"C:\\pipe.jpg", "C:\\", "C:\\missing.jpg", "/dev/zero", ""})
        QVERIFY2(files::readPicture(path).isNull(), path);
}

REGISTER_TEST(PicturesTest)
#include "PicturesTest.moc"
