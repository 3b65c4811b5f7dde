#include "platform/print/PrintPreview.h"

#include "platform/forms/Twips.h"

#include <QMouseEvent>
#include <QScrollBar>

namespace {

constexpr int border = 16; // pixels of grey around the page
constexpr int shadow = 6;
constexpr double smallestZoom = 10;
constexpr double largestZoom = 800;

enum class Fit { Page, Width, None };

} // namespace

struct PrintPreview::State {
    std::shared_ptr<const PrintDocument> document;
    int page = 0;
    double zoom = 100;
    Fit fit = Fit::Page;
    QRectF mark;
    int wheel = 0; ///< degrees that did not yet make a page or a zoom step

    double scale() const { return zoom / 100 / twipsPerPixel; }
    int pages() const { return document ? document->pageCount() : 0; }
    QSize paper() const {
        return page == 0
                   ? QSize()
                   : QSize(qRound(document->pageWidth() * scale()), qRound(document->pageHeight() * scale()));
    }
};

PrintPreview::PrintPreview(QWidget* parent) : QAbstractScrollArea(parent), state_(std::make_unique<State>()) {
    viewport()->setMouseTracking(true);
    setFocusPolicy(Qt::StrongFocus);
}
PrintPreview::~PrintPreview() = default;

void PrintPreview::setDocument(std::shared_ptr<const PrintDocument> document) {
    state_->document = std::move(document);
    state_->page = 0;
    refresh();
}

void PrintPreview::refresh() {
    const int before = state_->page;
    state_->page = qBound(qMin(1, state_->pages()), state_->page, state_->pages());
    arrange();
    if (state_->page != before)
        Q_EMIT pageChanged(state_->page);
}

/// Fits zoom, scroll bars and picture to the window.
void PrintPreview::arrange() {
    if (state_->fit != Fit::None && state_->page > 0) {
        // Measured as if there were no scroll bars, so that they cannot come and go in turn.
        const QSize room = maximumViewportSize() - QSize(2 * border, 2 * border);
        const int barWidth = state_->fit == Fit::Width ? verticalScrollBar()->sizeHint().width() : 0;
        const double width = (room.width() - barWidth) / state_->document->pageWidth();
        const double height = room.height() / state_->document->pageHeight();
        const double scale = state_->fit == Fit::Width ? width : qMin(width, height);
        changeZoom(scale * twipsPerPixel * 100);
    }
    const QSize all = state_->paper() + QSize(2 * border, 2 * border);
    QSize room = maximumViewportSize();
    const int bar = verticalScrollBar()->sizeHint().width();
    bool high = all.height() > room.height();
    const bool wide = all.width() > room.width() - (high ? bar : 0);
    high |= wide && all.height() > room.height() - bar;
    room -= QSize(high ? bar : 0, wide ? bar : 0);
    const auto setRange = [](QScrollBar* scrollBar, int whole, int visible) {
        scrollBar->setRange(0, qMax(0, whole - visible));
        scrollBar->setPageStep(visible);
        scrollBar->setSingleStep(40);
    };
    setRange(horizontalScrollBar(), all.width(), room.width());
    setRange(verticalScrollBar(), all.height(), room.height());
    viewport()->update();
}

void PrintPreview::changeZoom(double percent) {
    const double zoom = qBound(smallestZoom, percent, largestZoom);
    if (zoom == state_->zoom)
        return;
    state_->zoom = zoom;
    Q_EMIT zoomChanged(zoom);
}

int PrintPreview::page() const {
    return state_->page;
}

int PrintPreview::pageCount() const {
    return state_->pages();
}

void PrintPreview::setPage(int page) {
    page = qBound(qMin(1, state_->pages()), page, state_->pages());
    if (page == state_->page)
        return;
    state_->page = page;
    verticalScrollBar()->setValue(0);
    viewport()->update();
    Q_EMIT pageChanged(page);
}

double PrintPreview::zoom() const {
    return state_->zoom;
}

void PrintPreview::setZoom(double percent) {
    zoomAt(percent, viewport()->rect().center());
}

/// What stands under `fixed` stays there.
void PrintPreview::zoomAt(double percent, const QPoint& fixed) {
    const QPointF point = toPage(fixed);
    state_->fit = Fit::None;
    changeZoom(percent);
    arrange();
    const QPoint now = fromPage(point);
    horizontalScrollBar()->setValue(horizontalScrollBar()->value() + now.x() - fixed.x());
    verticalScrollBar()->setValue(verticalScrollBar()->value() + now.y() - fixed.y());
}

void PrintPreview::fitPage() {
    state_->fit = Fit::Page;
    arrange();
}

void PrintPreview::fitWidth() {
    state_->fit = Fit::Width;
    arrange();
}

/// The top left corner of the page in the viewport.
QPoint PrintPreview::corner() const {
    const QSize room = viewport()->size();
    const QSize paper = state_->paper();
    const auto place = [](int space, int page, int scrolled) {
        return qMax(border, (space - page) / 2) - scrolled;
    };
    return {place(room.width(), paper.width(), horizontalScrollBar()->value()),
            place(room.height(), paper.height(), verticalScrollBar()->value())};
}

QPointF PrintPreview::toPage(const QPoint& position) const {
    return QPointF(position - corner()) / state_->scale();
}

QPoint PrintPreview::fromPage(const QPointF& twips) const {
    return (twips * state_->scale()).toPoint() + corner();
}

void PrintPreview::setMark(const QRectF& twips) {
    state_->mark = twips;
    viewport()->update();
}

void PrintPreview::paintEvent(QPaintEvent* event) {
    QPainter painter(viewport());
    painter.setClipRect(event->rect());
    painter.fillRect(event->rect(), QColor(0xD4, 0xD7, 0xDB));
    if (state_->page == 0)
        return;
    const QRect paper(corner(), state_->paper());
    painter.setBrush(Qt::NoBrush);
    for (int i = 1; i <= shadow; ++i) {
        painter.setPen(QColor(0, 0, 0, 60 / i));
        painter.drawRoundedRect(paper.adjusted(1 - i, 2 - i, i - 2, i), i, i);
    }
    painter.fillRect(paper, Qt::white);

    painter.save();
    painter.setClipRect(paper, Qt::IntersectClip);
    painter.translate(paper.topLeft());
    painter.scale(state_->scale(), state_->scale());
    state_->document->paintPage(painter, state_->page);
    painter.restore();

    if (!state_->mark.isEmpty()) {
        painter.setPen(QPen(palette().color(QPalette::Highlight), 2));
        painter.setBrush(Qt::NoBrush);
        painter.drawRect(QRect(fromPage(state_->mark.topLeft()), fromPage(state_->mark.bottomRight())));
    }
}

void PrintPreview::resizeEvent(QResizeEvent* event) {
    QAbstractScrollArea::resizeEvent(event);
    arrange();
}

void PrintPreview::mousePressEvent(QMouseEvent* event) {
    Q_EMIT pagePressed(toPage(event->position().toPoint()), event->button());
}
void PrintPreview::mouseMoveEvent(QMouseEvent* event) {
    Q_EMIT pageMoved(toPage(event->position().toPoint()));
}
void PrintPreview::mouseReleaseEvent(QMouseEvent* event) {
    Q_EMIT pageReleased(toPage(event->position().toPoint()), event->button());
}

void PrintPreview::wheelEvent(QWheelEvent* event) {
    constexpr int notch = 120;
    const int turned = event->angleDelta().y();
    event->accept();
    if (event->modifiers() & Qt::ControlModifier) {
        zoomAt(state_->zoom * std::pow(1.15, double(turned) / notch), event->position().toPoint());
        return;
    }
    if (turned == 0 || event->modifiers() & (Qt::ShiftModifier | Qt::AltModifier)) {
        QAbstractScrollArea::wheelEvent(event);
        return;
    }
    const QScrollBar* bar = verticalScrollBar();
    const bool atEnd = turned < 0 ? bar->value() == bar->maximum() : bar->value() == bar->minimum();
    if (!atEnd) {
        state_->wheel = 0;
        QAbstractScrollArea::wheelEvent(event);
        return;
    }
    state_->wheel += turned; // touch pads send many small turns
    if (qAbs(state_->wheel) >= notch) {
        turnPage(state_->wheel < 0 ? 1 : -1);
        state_->wheel = 0;
    }
}

/// To the beginning of the next page or to the end of the one before, as if all stood on one long strip.
void PrintPreview::turnPage(int direction) {
    const int before = state_->page;
    setPage(before + direction);
    if (state_->page < before)
        verticalScrollBar()->setValue(verticalScrollBar()->maximum());
}

void PrintPreview::keyPressEvent(QKeyEvent* event) {
    QScrollBar* bar = verticalScrollBar();
    if (event->key() == Qt::Key_PageDown && bar->value() == bar->maximum())
        turnPage(1);
    else if (event->key() == Qt::Key_PageUp && bar->value() == bar->minimum())
        turnPage(-1);
    else if (event->key() == Qt::Key_Home) {
        setPage(1);
        bar->setValue(bar->minimum());
    } else if (event->key() == Qt::Key_End) {
        setPage(pageCount());
        bar->setValue(bar->maximum());
    } else {
        QAbstractScrollArea::keyPressEvent(event);
    }
}
