#include "platform/print/PrintOutput.h"

#include "Test.h"
#include "TestOffice.h"
#include "platform/files/Files.h"
#include "platform/forms/Window.h"
#include "platform/print/PrintDialog.h"
#include "platform/text/Error.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

class PrintOutputTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void writesSearchableText();
    void keepsARepeatedPictureOnce();
    void withoutPrinterThePageIsA4AndPrintingFails();
    void waitsForNoSilentServer();
};

void PrintOutputTest::writesSearchableText() {
    const QTemporaryDir folder;
    const QString path = folder.filePath("Angebot.pdf");
    files::writeBytes(path, "alt");
    PrintDocument document;
    document.start("Angebot für Müller");
    document.settings.bold = true;
    document.text("Größe 3-fach, 1.234,56 €");
    document.newPage();
    document.text("Seite zwei");
    document.end();
    writePdf(document, path);
    QVERIFY(files::readBytes(path).startsWith("%PDF"));

    QProcess reader;
    reader.start("pdftotext", {"-layout", path, "-"});
    QVERIFY2(reader.waitForFinished(), "pdftotext is missing");
    const QStringList pages = QString::fromUtf8(reader.readAll()).split(u'\f');
    QCOMPARE(pages.value(0).trimmed(), "Größe 3-fach, 1.234,56 €");
    QCOMPARE(pages.value(1).trimmed(), "Seite zwei");
}

void PrintOutputTest::keepsARepeatedPictureOnce() {
    const QTemporaryDir folder;
    const auto sizeOf = [&](int pages) {
        PrintDocument document;
        document.onNewPage([&] {
            QImage logo(400, 200, QImage::Format_RGB32); // read anew for each page
            quint32 noise = 1;
            for (int i = 0; i < logo.width() * logo.height(); ++i)
                logo.setPixel(i % 400, i / 400, noise = noise * 1664525 + 1013904223);
            document.picture(logo, {1000, 1000, 2000, 1000});
        });
        document.start("Test");
        while (document.pageCount() < pages)
            document.newPage();
        document.end();
        writePdf(document, folder.filePath("Bild.pdf"));
        return files::readBytes(folder.filePath("Bild.pdf")).size();
    };
    const qsizetype one = sizeOf(1);
    QVERIFY(one > 50'000);
    QVERIFY(sizeOf(20) < one * 1.2);
}

void PrintOutputTest::withoutPrinterThePageIsA4AndPrintingFails() {
    QCOMPARE(printerNames(), QStringList());
    QCOMPARE(defaultPrinter(), "");
    PrintDocument document(paperOf("Büro"));
    QCOMPARE(document.pageWidth(), 11906);
    QCOMPARE(document.pageHeight(), 16838);
    document.start("Test");
    document.end();
    QVERIFY_THROWS_EXCEPTION(Error, print(document));
    try {
        print(document, {.printer = "Büro"});
        QFAIL("no error");
    } catch (const Error& error) {
        QVERIFY(error.text().contains("Büro")); // nothing goes to another one
    }
}

void PrintOutputTest::waitsForNoSilentServer() {
    TestOffice office;
    // It accepts questions and never answers.
    const int server = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof place;
    QCOMPARE(bind(server, reinterpret_cast<sockaddr*>(&place), size), 0);
    QCOMPARE(listen(server, 50), 0);
    QCOMPARE(getsockname(server, reinterpret_cast<sockaddr*>(&place), &size), 0);
    qputenv("CUPS_SERVER", "127.0.0.1:" + QByteArray::number(ntohs(place.sin_port)));

    QCOMPARE(paperOf(), QPageSize(QPageSize::A4));
    const QStringList told = office.dialogs.asked();
    QVERIFY(told.size() == 1 && told[0].contains("A4"));
    QElapsedTimer timer;
    timer.start();
    QCOMPARE(paperOf("Büro"), QPageSize(QPageSize::A4));
    QVERIFY(timer.elapsed() < 1000);
    QCOMPARE(office.dialogs.asked(), QStringList());

    // A print waits for the question that hangs, here until it fails. So it is offered, too.
    QTimer::singleShot(0, qApp,
                       [] { findControl<QPushButton>(QApplication::activeModalWidget(), "print")->click(); });
    const std::optional<PrintOrder> order = askForPrinter("Test", "C:\\");
    QVERIFY(order);
    PrintDocument document;
    document.start("Test");
    document.end();
    std::thread([server] {
        std::this_thread::sleep_for(std::chrono::milliseconds(500));
        close(server);
    }).detach();
    try {
        print(document, *order);
        QFAIL("no error");
    } catch (const Error& error) {
        QVERIFY2(error.text().startsWith("Es ist kein Drucker eingerichtet."), qPrintable(error.text()));
    }
    qunsetenv("CUPS_SERVER");
}

REGISTER_TEST(PrintOutputTest)
#include "PrintOutputTest.moc"
