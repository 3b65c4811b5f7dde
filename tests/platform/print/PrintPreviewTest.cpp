#include "platform/print/PrintPreview.h"

#include "Test.h"

#include <QScrollBar>

class PrintPreviewTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void followsTheRecording();
    void wheelLeadsThroughThePages();
    void zoomsAroundThePointer();
};

static std::shared_ptr<PrintDocument> threePages() {
    auto document = std::make_shared<PrintDocument>();
    document->start("Test");
    document->newPage();
    document->newPage();
    document->end();
    return document;
}

static void turnWheel(PrintPreview& preview, int steps, Qt::KeyboardModifiers modifiers = {}) {
    const QPoint place(200, 150);
    QWheelEvent event(place, preview.viewport()->mapToGlobal(place), {}, {0, steps * 120}, Qt::NoButton,
                      modifiers, Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(preview.viewport(), &event);
}

void PrintPreviewTest::followsTheRecording() {
    PrintPreview preview;
    const auto document = std::make_shared<PrintDocument>();
    preview.setDocument(document);
    QCOMPARE(preview.page(), 0);
    QSignalSpy pages(&preview, &PrintPreview::pageChanged);
    document->onNewPage([&] { preview.refresh(); });
    document->start("Test");
    document->newPage();
    document->end();
    QCOMPARE(preview.page(), 1);
    preview.setPage(7);
    QCOMPARE(preview.page(), 2);
    document->start("Test"); // one page again
    document->end();
    QCOMPARE(preview.page(), 1);
    QCOMPARE(pages.size(), 3);
}

void PrintPreviewTest::wheelLeadsThroughThePages() {
    PrintPreview preview;
    preview.resize(600, 500);
    preview.setDocument(threePages());
    preview.show();
    preview.fitWidth();
    const QScrollBar* bar = preview.verticalScrollBar();
    QVERIFY(bar->maximum() > 100);
    int turns = 0;
    for (; preview.page() == 1 && turns < 100; ++turns)
        turnWheel(preview, -1);
    QVERIFY(turns > 2);
    QCOMPARE(preview.page(), 2);
    QCOMPARE(bar->value(), 0);
    turnWheel(preview, 1);
    QCOMPARE(preview.page(), 1);
    QCOMPARE(bar->value(), bar->maximum());
    QTest::keyClick(&preview, Qt::Key_Home);
    QCOMPARE(bar->value(), 0);
    QTest::keyClick(&preview, Qt::Key_End);
    QVERIFY(preview.page() == 3 && bar->value() == bar->maximum());

    preview.setPage(1);
    preview.fitPage();
    QCOMPARE(bar->maximum(), 0);
    turnWheel(preview, -1);
    QCOMPARE(preview.page(), 2);
}

void PrintPreviewTest::zoomsAroundThePointer() {
    PrintPreview preview;
    preview.resize(600, 500);
    preview.setDocument(threePages());
    preview.show();
    preview.setZoom(150);
    const QPointF before = preview.toPage({200, 150});
    turnWheel(preview, 2, Qt::ControlModifier);
    QVERIFY(preview.zoom() > 180);
    QVERIFY((preview.toPage({200, 150}) - before).manhattanLength() < 30);
    const QPointF point(5000, 4000);
    QVERIFY((preview.toPage(preview.fromPage(point)) - point).manhattanLength() < 15);
    QCOMPARE(preview.page(), 1);
}

REGISTER_TEST(PrintPreviewTest)
#include "PrintPreviewTest.moc"
