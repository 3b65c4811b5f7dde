#include "platform/print/PreviewWindow.h"

#include "Test.h"
#include "TestOffice.h"
#include "platform/print/PrintPreview.h"
#include "platform/text/Error.h"

class PreviewWindowTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void turnsPages();
    void keysTurnPagesAfterAClick();
    void printsNothingUnfinished();
    void printsTheNextPageAfterALongWait();
};

class Job : public PreviewWindow {
public:
    Job() : PreviewWindow("Job", "Test") {}
    ~Job() override { hide(); }

    QList<int> printedPages;

    void run(int pages, bool fails = false, const PrintOrder& order = {}) {
        const auto document = std::make_shared<PrintDocument>();
        document->onNewPage([this] { pageBegun(); });
        PreviewWindow::run(document, order, [&] {
            document->start("Test");
            while (document->pageCount() < pages)
                document->newPage();
            if (fails)
                throw Error("Der Vorgang fehlt");
            document->end();
        });
    }
    void click(int button) const { findControl<QPushButton>(this, "cmd1", button)->click(); }
    bool canPrint() const { return findControl(this, "cmd1", 0)->isEnabled() && document(); }
    /// "2/3": the page shown, and how many there are.
    QString place() const {
        return findControl<TextBox>(this, "tx_snum")->text() + "/"
               + findControl<Label>(this, "Label2")->text();
    }

private:
    void printed(int from, int /*to*/) override {
        printedPages << from;
        QTest::qSleep(1000);
    }
};

void PreviewWindowTest::turnsPages() {
    Job job;
    job.run(3);
    QVERIFY(QTest::qWaitForWindowActive(&job));
    QCOMPARE(job.place(), "1/3");
    for (int i = 0; i < 3; ++i)
        job.click(3);
    QCOMPARE(job.place(), "3/3");
    job.click(2);
    QCOMPARE(job.place(), "2/3");

    auto* number = findControl<TextBox>(&job, "tx_snum");
    const std::pair<const char*, const char*> typed[] = {{"1", "1/3"}, {"12", "3/3"}, {"x", "3/3"}};
    for (const auto& [text, place] : typed) {
        number->setFocus(Qt::TabFocusReason);
        QTest::keyClicks(number, text);
        QTest::keyClick(number, Qt::Key_Return);
        QCOMPARE(job.place(), place);
    }
    job.run(2);
    QCOMPARE(job.place(), "1/2");
}

void PreviewWindowTest::keysTurnPagesAfterAClick() {
    TestOffice office;
    Job job;
    job.run(4, false, {.file = "C:\\Seite.pdf"});
    QVERIFY(QTest::qWaitForWindowActive(&job));
    const auto press = [&](Qt::Key key) {
        QTest::keyClick(qApp->focusWidget(), key);
        return job.place();
    };
    findControl(&job, "tx_snum")->setFocus();
    QTest::mouseClick(findControl(&job, "cmd1", 1), Qt::LeftButton);
    press(Qt::Key_Return);
    QCOMPARE(job.printedPages, QList<int>{1});
    QCOMPARE(press(Qt::Key_PageDown), "2/4");
}

void PreviewWindowTest::printsNothingUnfinished() {
    Job job;
    QVERIFY_THROWS_EXCEPTION(Error, job.run(2, true));
    QCOMPARE(job.place(), "1/2");
    QVERIFY(!job.canPrint());
    job.run(1);
    QVERIFY(job.canPrint());
}

/// Clicks that came meanwhile are for other pages, too.
void PreviewWindowTest::printsTheNextPageAfterALongWait() {
    TestOffice office;
    Job job;
    job.run(2, false, {.file = "C:\\Seite.pdf"});
    job.click(1);
    job.click(3);
    job.click(1);
    QCOMPARE(job.printedPages, (QList<int>{1, 2}));
}

REGISTER_TEST(PreviewWindowTest)
#include "PreviewWindowTest.moc"
