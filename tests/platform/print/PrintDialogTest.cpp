#include "platform/print/PrintDialog.h"

#include "Test.h"
#include "TestOffice.h"
#include "platform/files/Files.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"

class PrintDialogTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void printsChosenPagesIntoAFile();
    void refusesWhatIsNoPage();
};

/// What comes of the dialog when the user types these pages and presses a button after another.
static std::optional<PrintOrder> order(const QString& pages, const QStringList& buttons) {
    QTimer::singleShot(0, qApp, [=] {
        QWidget* dialog = QApplication::activeModalWidget();
        findControl<TextBox>(dialog, "pages")->setText(pages);
        for (const QString& button : buttons)
            findControl<QPushButton>(dialog, button)->click();
    });
    return askForPrinter("Preisliste 01.1", "C:\\");
}

void PrintDialogTest::printsChosenPagesIntoAFile() {
    TestOffice office;
    PrintDocument document;
    document.start("Test");
    for (int page = 1; page <= 6; ++page) {
        document.text("Seite " + QString::number(page));
        if (page < 6)
            document.newPage();
    }
    document.end();
    office.dialogs.answerPath("C:\\Liste.pdf");
    const auto chosen = order("2 - 3,5", {"print"});
    QVERIFY(chosen);
    print(document, *chosen);

    QProcess reader;
    reader.start("pdftotext", {office.folder() + "/Liste.pdf", "-"});
    QVERIFY2(reader.waitForFinished(), "pdftotext is missing");
    QCOMPARE(QString::fromUtf8(reader.readAll()).simplified(), "Seite 2 Seite 3 Seite 5");
}

void PrintDialogTest::refusesWhatIsNoPage() {
    TestOffice office;
    QVERIFY(!order("alles", {"print", "cancel"}));
    QCOMPARE(office.dialogs.asked().size(), 1);
}

REGISTER_TEST(PrintDialogTest)
#include "PrintDialogTest.moc"
