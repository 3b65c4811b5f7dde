#include "platform/forms/Look.h"

#include "Test.h"

#include <QToolTip>
#include <QWindow>

class LookTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void picturesLookAlikeOnFinerScreens();
    void aMinusIsNoCross();
    void wordsFontsGrowNoWider();
    void toolTipsLeaveClicksToWhatTheyCover();
};

/// Mean difference of the parts of their colours, 0 to 255.
static double difference(const QImage& a, const QImage& b) {
    double sum = 0;
    for (int y = 0; y < a.height(); ++y)
        for (int x = 0; x < a.width(); ++x)
            for (const int shift : {0, 8, 16, 24})
                sum += std::abs(int(a.pixel(x, y) >> shift & 255) - int(b.pixel(x, y) >> shift & 255));
    return sum / (4 * a.width() * a.height());
}

void LookTest::picturesLookAlikeOnFinerScreens() {
    for (const char* name : {"folder-book", "go-home", "package-x-generic", "system-users", "document-save"})
        for (const int size : {look::smallIconSize, look::iconSize}) {
            const QIcon icon = look::icon(name);
            const QImage coarse = icon.pixmap({size, size}, 1.0).toImage();
            for (const double scale : {1.25, 1.5, 2.0}) {
                const QPixmap fine = icon.pixmap({size, size}, scale);
                QCOMPARE(fine.width(), qRound(size * scale));
                const double other =
                    difference(coarse, fine.toImage().scaled(coarse.size(), Qt::IgnoreAspectRatio,
                                                             Qt::SmoothTransformation));
                QVERIFY2(other < 30,
                         qPrintable(QString("%1 %2 %3: %4").arg(name).arg(size).arg(scale).arg(other)));
            }
        }
    QTest::ignoreMessage(QtWarningMsg, "No picture named no-such-picture");
    QVERIFY(look::icon("no-such-picture").isNull());
}

void LookTest::aMinusIsNoCross() {
    const QImage minus = look::icon("list-remove").pixmap({16, 16}, 1.0).toImage();
    for (int x = 0; x < 16; ++x)
        QCOMPARE(qAlpha(minus.pixel(x, 4)), 0); // above its line
}

void LookTest::wordsFontsGrowNoWider() {
    const auto width = [](const char* font) {
        return QFontMetricsF(QFont(font, 11)).horizontalAdvance("Angebot");
    };
    for (const char* font : {"Aptos", "Aptos Display", "Calibri", "Calibri Light"})
        QVERIFY(width(font) <= width("Liberation Sans"));
}

void LookTest::toolTipsLeaveClicksToWhatTheyCover() {
    QWidget window;
    window.show();
    QVERIFY(QTest::qWaitForWindowActive(&window)); // which hides them
    QToolTip::showText({}, "Strg+S", &window);
    const auto tip = [] {
        const auto alle = QApplication::topLevelWidgets();
        return *std::ranges::find(alle, "qtooltip_label", &QObject::objectName);
    };
    QTRY_VERIFY(tip()->windowHandle()->flags() & Qt::WindowTransparentForInput);
    QToolTip::hideText();
}

REGISTER_TEST(LookTest)
#include "LookTest.moc"
