#include "platform/files/Files.h"

#include "Test.h"
#include "platform/files/Paths.h"
#include "platform/text/Error.h"

#include <csignal>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

class FilesTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init();
    void readsAndWritesInCodePages();
    void readsLines_data();
    void readsLines();
    void readsLinesAcrossBlocks();
    void keepsRightsAndLinks();
    void keepsTheOldFileOnFailure();
    void appearsOnlyWithCommit();
    void copiesMovesAndRemoves();
    void lists();
    void makesTemporaryFiles();

private:
    QString at(const QString& name) const { return folder_->filePath(name); }
    std::unique_ptr<QTemporaryDir> folder_;
};

void FilesTest::init() {
    folder_ = std::make_unique<QTemporaryDir>();
    files::setOffice(folder_->path());
}

void FilesTest::readsAndWritesInCodePages() {
    files::write("C:\\Größe.txt", "5 €\r\n");
    QCOMPARE(files::readBytes("C:\\GRÖßE.TXT"), "5 \x80\r\n");
}

void FilesTest::readsLines_data() {
    QTest::addColumn<QByteArray>("bytes");
    QTest::addColumn<QStringList>("lines");
    const auto row = [](const char* bytes, const QStringList& lines) {
        QTest::newRow(QByteArray(bytes).toPercentEncoding()) << QByteArray(bytes) << lines;
    };
    row("", {});
    row("a\r\n\r\nb\r\n", {"a", "", "b"});
    row("a\nb\rc", {"a", "b\rc"});
    row("a\r\n\n", {"a", ""});
    row("a\r\n\x1A", {"a"});
    row("a\x1A\nb\x1A", {"a\x1A", "b"});
    row("\xEF\xBB\xBF" // as spreadsheets write them
        "W\xC3\xA4rme\nK\xE4lte",
        {"Wärme", "Kälte"});
}

void FilesTest::readsLines() {
    QFETCH(QByteArray, bytes);
    files::writeBytes("C:\\x.txt", bytes);
    QStringList lines;
    for (files::LineReader reader("C:\\x.txt"); reader.next();)
        lines << reader.line();
    QTEST(lines, "lines");
}

void FilesTest::readsLinesAcrossBlocks() {
    const qsizetype block = 1 << 20;
    files::writeBytes("C:\\x.txt",
                      QByteArray(block - 1, 'a') + "\r\n" + QByteArray(2 * block, 'b') + "\r\nc");
    files::LineReader reader("C:\\x.txt");
    QVERIFY(reader.next());
    QCOMPARE(reader.line().size(), block - 1);
    QVERIFY(reader.next());
    QCOMPARE(reader.line(), QString(2 * block, u'b'));
    QVERIFY(reader.next());
    QCOMPARE(reader.line(), "c");
    QVERIFY(!reader.next());
}

void FilesTest::keepsRightsAndLinks() {
    files::write("C:\\real.ini", "old");
    QCOMPARE(::chmod(at("real.ini").toUtf8(), 0664), 0);
    [[maybe_unused]] const int onlyForRoot = ::chown(at("real.ini").toUtf8(), 7, 7);
    struct stat before = {}, now = {};
    QCOMPARE(::stat(at("real.ini").toUtf8(), &before), 0);
    QVERIFY(QFile::link(at("real.ini"), at("link.ini")));
    files::write("C:\\LINK.ini", "new");
    QVERIFY(QFileInfo(at("link.ini")).isSymLink());
    QCOMPARE(files::read("C:\\real.ini"), "new");
    QCOMPARE(::stat(at("real.ini").toUtf8(), &now), 0);
    QCOMPARE(now.st_mode & 07777, 0664u);
    QCOMPARE(now.st_uid, before.st_uid);
    QCOMPARE(now.st_gid, before.st_gid);

    const mode_t mask = ::umask(027);
    files::write("C:\\fresh.ini", "");
    ::umask(mask);
    QCOMPARE(::stat(at("fresh.ini").toUtf8(), &now), 0);
    QCOMPARE(now.st_mode & 07777, 0640u);
}

// A limit on the size of files stands for a full disk.
void FilesTest::keepsTheOldFileOnFailure() {
    files::write("C:\\x.ini", "old");
    rlimit before = {};
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit small = {100, before.rlim_max};
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &small);
    bool failed = false;
    try {
        files::writeBytes("C:\\x.ini", QByteArray(100'000, 'x'));
    } catch (const Error& error) {
        failed = error.text().contains("C:\\x.ini");
    }
    setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, handler);
    QVERIFY(failed);
    QCOMPARE(files::read("C:\\x.ini"), "old");
    QCOMPARE(QDir(folder_->path()).entryList(QDir::Files | QDir::Hidden), QStringList{"x.ini"});
}

void FilesTest::appearsOnlyWithCommit() {
    files::LineWriter(QString("C:\\x.txt")).write("lost");
    QVERIFY(!files::fileExists("C:\\x.txt"));
    files::LineWriter writer("C:\\x.txt", text::CodePage::Dos850);
    writer.write("Öl");
    writer.write("");
    writer.commit();
    QCOMPARE(files::readBytes("C:\\x.txt"), "\x99l\r\n\r\n");
}

void FilesTest::copiesMovesAndRemoves() {
    files::write("C:\\a.txt", "a");
    files::write("C:\\b.txt", "b");
    QVERIFY_THROWS_EXCEPTION(Error, files::move("C:\\a.txt", "C:\\b.txt"));
    files::copy("C:\\A.txt", "C:\\B.txt");
    QCOMPARE(files::read("C:\\b.txt"), "a");
    files::move("C:\\a.txt", "C:\\A.TXT");
    files::move("C:\\b.txt", "C:\\c.txt");
    QCOMPARE(files::list("C:\\", "*"), (QStringList{"A.TXT", "c.txt"}));
    files::remove("C:\\C.txt");
    QVERIFY(!files::fileExists("C:\\c.txt"));
    QVERIFY_THROWS_EXCEPTION(Error, files::remove("C:\\c.txt"));
    QVERIFY_THROWS_EXCEPTION(Error, files::copy("C:\\c.txt", "C:\\d.txt"));
    QVERIFY_THROWS_EXCEPTION(Error, files::read("C:\\c.txt"));
    QVERIFY_THROWS_EXCEPTION(Error, files::write("C:\\none\\d.txt", ""));
}

void FilesTest::lists() {
    files::makeFolder("C:\\Daten\\Neu.xml");
    for (const char* name : {"Öl.XML", "a.xml", "Zange.xml", "x[1]_.txt", "x1a.txt"})
        files::write(QString("C:\\Daten\\") + name, "");
    QCOMPARE(files::list("C:\\daten", "*.xml"), (QStringList{"a.xml", "Öl.XML", "Zange.xml"}));
    QCOMPARE(files::list("C:\\daten", "X[1]_.*"), QStringList{"x[1]_.txt"});
    QCOMPARE(files::list("C:\\daten", "*.*").size(), 5);
    QCOMPARE(files::list("C:\\none", "*"), QStringList());
}

void FilesTest::makesTemporaryFiles() {
    const QString first = files::temporaryFile("pdf"), second = files::temporaryFile("pdf");
    QVERIFY(first != second);
    QVERIFY(files::nameOf(first).startsWith('$') && first.endsWith(".pdf"));
    QCOMPARE(files::read(first), "");
    files::remove(first);
    files::remove(second);
}

REGISTER_TEST(FilesTest)
#include "FilesTest.moc"
