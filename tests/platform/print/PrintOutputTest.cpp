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
    void guessesNeitherPrinterNorPaper();
    void beginsEachDocumentOnASheetOfItsOwn();
};

/// From now on the print system is whoever answers at this socket.
static int startServer() {
    const int server = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof place;
    auto* address = reinterpret_cast<sockaddr*>(&place);
    if (bind(server, address, size) != 0 || listen(server, 50) != 0
        || getsockname(server, address, &size) != 0)
        qFatal("no server");
    qputenv("CUPS_SERVER", "127.0.0.1:" + QByteArray::number(ntohs(place.sin_port)));
    return server;
}

/// Has these printers, none of them the default, with a driver that comes with American Letter and prints on
/// both sides.
static void answer(int server, const QByteArrayList& printers) {
    const auto attribute = [](char type, const QByteArray& name, const QByteArray& value) -> QByteArray {
        return type + QByteArray(1, '\0') + char(name.size()) + name + '\0' + char(value.size()) + value;
    };
    const QByteArray driver =
        "*PPD-Adobe: \"4.3\"\n*OpenUI *PageSize: PickOne\n*DefaultPageSize: Letter\n"
        "*PageSize Letter: \"\"\n*CloseUI: *PageSize\n*PaperDimension Letter: \"612 792\"\n"
        "*OpenUI *Duplex: PickOne\n*DefaultDuplex: DuplexNoTumble\n*Duplex None: \"\"\n"
        "*Duplex DuplexNoTumble: \"\"\n*CloseUI: *Duplex\n";
    const QByteArray done("\2\0\0\0\0\0\0\1", 8);
    QByteArray list = done;
    for (const QByteArray& printer : printers)
        list += '\4' + attribute(0x42, "printer-name", printer)
                + attribute(0x45, "printer-uri-supported", "ipp://" + qgetenv("CUPS_SERVER") + "/printers/A");
    const auto answerOne = [=](int client) {
        const auto say = [client](const QByteArray& text) {
            send(client, text.data(), size_t(text.size()), 0);
        };
        QByteArray head;
        for (char next = 0; !head.endsWith("\r\n\r\n") && recv(client, &next, 1, 0) == 1;)
            head += next;
        QByteArray text = driver;
        if (!head.startsWith("GET")) {
            say("HTTP/1.1 100 Continue\r\n\r\n");
            const QByteArray length = head.mid(head.indexOf("Content-Length: ") + 16);
            QByteArray question(length.left(length.indexOf('\r')).toInt(), '\0');
            recv(client, question.data(), size_t(question.size()), MSG_WAITALL);
            const bool forDefault = question.mid(2, 2) == "\x40\x01";
            text = (forDefault ? done : list) + '\3';
        }
        say("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " + QByteArray::number(text.size())
            + "\r\n\r\n" + text);
        close(client);
    };
    for (int client = 0; (client = accept(server, nullptr, nullptr)) >= 0;)
        std::thread(answerOne, client).detach(); // some connect long before they ask
}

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
    const int server = startServer(); // accepts questions and never answers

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
    qputenv("CUPS_SERVER", "/nowhere/cups.sock");
}

void PrintOutputTest::guessesNeitherPrinterNorPaper() {
    TestOffice office;
    const QTemporaryDir home;
    const QByteArray before = qgetenv("HOME");
    qputenv("HOME", home.path().toUtf8());
    PrintDocument document;
    document.start("Test");
    document.end();
    const auto refusal = [&](const QByteArrayList& printers) {
        std::thread(answer, startServer(), printers).detach();
        try {
            print(document);
        } catch (const Error& error) {
            return error.text().section(u'\r', 0, 0);
        }
        return QString();
    };
    // The only printer is asked, also when it is there twice, with other settings. This one takes nothing.
    QCOMPARE(refusal({"A", "A/Briefpapier"}), "Der Drucker „A“ nimmt das Dokument nicht an.");
    QCOMPARE(paperOf(), QPageSize(QPageSize::A4));
    office.dialogs.answer(Answer::No);
    QCOMPARE(refusal({"A", "B"}), "Es wurde nichts gedruckt.");
    QVERIFY(office.dialogs.asked().value(0).endsWith("Auf dem Drucker „A“ drucken ?"));
    QVERIFY(QDir(home.path()).mkdir(".cups"));
    files::writeBytes(home.filePath(".cups/lpoptions"), "Default B\n");
    office.dialogs.answer(Answer::No);
    QCOMPARE(refusal({"A"}), "Es wurde nichts gedruckt.");
    office.dialogs.answer(Answer::Yes);
    for (int time = 0; time < 2; ++time) // is asked once
        QCOMPARE(refusal({"A"}), "Der Drucker „A“ nimmt das Dokument nicht an.");
    qputenv("HOME", before);
    qputenv("CUPS_SERVER", "/nowhere/cups.sock");
}

void PrintOutputTest::beginsEachDocumentOnASheetOfItsOwn() {
    TestOffice office;
    const QTemporaryDir folder;
    const QString printer = folder.filePath("lp"), job = folder.filePath("job.pdf");
    files::writeBytes(printer, "#!/bin/sh\ncat >" + job.toUtf8());
    QVERIFY(QFile::setPermissions(printer, QFile::ReadOwner | QFile::ExeOwner));
    const QByteArray before = qgetenv("PATH");
    qputenv("PATH", folder.path().toUtf8() + ':' + before);
    std::thread(answer, startServer(), QByteArrayList{"A"}).detach();

    PrintDocument document;
    document.start("Rechnungen");
    document.text("A1");
    document.newSheet();
    document.text("B1");
    document.newPage();
    document.text("B2");
    document.newSheet();
    document.text("C1");
    document.end();
    const auto pages = [](const QString& file) {
        QProcess reader;
        reader.start("pdftotext", {file, "-"});
        reader.waitForFinished();
        return QString::fromUtf8(reader.readAll()).remove(u'\n').replace(u'\f', u'/');
    };
    print(document);
    QCOMPARE(pages(job), "A1//B1/B2/C1/");
    writePdf(document, job);
    QCOMPARE(pages(job), "A1/B1/B2/C1/");
    qputenv("PATH", before);
    qputenv("CUPS_SERVER", "/nowhere/cups.sock");
}

REGISTER_TEST(PrintOutputTest)
#include "PrintOutputTest.moc"
