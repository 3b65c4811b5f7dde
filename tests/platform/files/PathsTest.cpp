#include "platform/files/Paths.h"

#include "Test.h"

class PathsTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init();
    void cleanup();
    void findsRealFiles_data();
    void findsRealFiles();
    void seesChangesAtOnce();
    void writesPathTexts();
    void cutsAndJoins();

private:
    QString at(const QString& name) const { return folder_->filePath(name); }
    std::unique_ptr<QTemporaryDir> folder_;
};

void PathsTest::init() {
    folder_ = std::make_unique<QTemporaryDir>();
    QDir(folder_->path()).mkpath("office/Bausteine/Öfen");
    QDir(folder_->path()).mkpath("prices");
    for (const char* name :
         {"office/Bausteine/Öfen/Rohr.JPG", "office/a.txt", "office/A.TXT", "prices/New.xml"})
        QVERIFY(QFile(at(name)).open(QIODevice::WriteOnly));
    files::setOffice(at("office"));
    files::mapDrive(u'p', at("prices"));
}

void PathsTest::cleanup() {
    files::mapDrive(u'P', "");
    folder_.reset();
}

void PathsTest::findsRealFiles_data() {
    QTest::addColumn<QString>("path");
    QTest::addColumn<QString>("found");
    const auto row = [](const char* path, const char* found) {
        QTest::newRow(path) << QString(path) << QString(found);
    };
    row("C:\\Bausteine\\Öfen\\Rohr.JPG", "office/Bausteine/Öfen/Rohr.JPG");
    row("d:\\BAUSTEINE\\öfen/rohr.jpg", "office/Bausteine/Öfen/Rohr.JPG");
    row("bausteine\\", "office/Bausteine/");
    row("C:\\bausteine\\Neu\\Bild.png", "office/Bausteine/Neu/Bild.png");
    row("C:\\a.txt", "office/a.txt"); // exact letters win
    row("C:\\A.TXT", "office/A.TXT");
    row("P:\\new.XML", "prices/New.xml");
    row("C:\\", "office/");
    row("C:", "office");
    row("C:\\Bausteine\\..\\a.txt", "office/a.txt");
    row("..\\..\\prices\\New.xml", "office/prices/New.xml"); // nothing lies above a drive
}

void PathsTest::findsRealFiles() {
    QFETCH(QString, path);
    QFETCH(QString, found);
    QCOMPARE(files::real(path), at(found));
    QCOMPARE(files::real(files::real(path)), at(found));
}

void PathsTest::seesChangesAtOnce() {
    QCOMPARE(files::real("C:\\LOGO.png"), at("office/LOGO.png"));
    QVERIFY(QFile(at("office/logo.PNG")).open(QIODevice::WriteOnly));
    QCOMPARE(files::real("C:\\LOGO.png"), at("office/logo.PNG"));
    QVERIFY(QFile::rename(at("office/logo.PNG"), at("office/Logo.png")));
    QCOMPARE(files::real("C:\\LOGO.png"), at("office/Logo.png"));
}

void PathsTest::writesPathTexts() {
    QCOMPARE(files::pathText(at("office/Bausteine/x.jpg")), "C:\\Bausteine\\x.jpg");
    QCOMPARE(files::pathText(at("office")), "C:\\");
    QCOMPARE(files::pathText(at("prices/New.xml")), "P:\\New.xml");
    const QString elsewhere = files::pathText(at("officer/x.jpg"));
    QCOMPARE(elsewhere, at("officer/x.jpg").replace('/', '\\'));
    QCOMPARE(files::real(elsewhere), at("officer/x.jpg"));
    files::mapDrive(u'C', at("prices"));
    QCOMPARE(files::pathText(at("office/a.txt")), "D:\\a.txt");
    files::mapDrive(u'C', "");
}

void PathsTest::cutsAndJoins() {
    QCOMPARE(files::join("C:", "Daten"), "C:\\Daten");
    QCOMPARE(files::join("C:\\", "\\Daten"), "C:\\Daten");
    QCOMPARE(files::join("C:\\", "Daten"), "C:\\Daten");
    QCOMPARE(files::join("C:\\Daten/Texte", "a.rtf"), "C:\\Daten\\Texte\\a.rtf");
    QCOMPARE(files::join("/srv/office", "Texte\\a.rtf"), "/srv/office/Texte/a.rtf");
    QCOMPARE(files::nameOf("C:\\a/b\\Rohr.1.jpg"), "Rohr.1.jpg");
    QCOMPARE(files::folderOf("C:\\a/b\\Rohr.jpg"), "C:\\a/b\\");
    QCOMPARE(files::folderOf("Rohr.jpg"), "");
    QCOMPARE(files::suffixOf("C:\\a.b\\Rohr"), "");
    QVERIFY(files::isAbsolute("c:\\x") && files::isAbsolute("/x") && !files::isAbsolute("x\\y"));
}

REGISTER_TEST(PathsTest)
#include "PathsTest.moc"
