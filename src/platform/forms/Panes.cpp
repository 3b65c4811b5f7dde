#include "platform/forms/Panes.h"

#include "platform/forms/Controls.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Look.h"
#include "platform/forms/Twips.h"
#include "platform/text/Case.h"
#include "platform/text/Error.h"

#include <QApplication>
#include <QMouseEvent>
#include <QPainter>
#include <QResizeEvent>
#include <QTextEdit>
#include <QTimer>
#include <QVBoxLayout>

struct SidePane::Parts {
    QVBoxLayout* layout;
    QList<QWidget*> frames;
    QWidget* shown = nullptr;
};

SidePane::SidePane(const QString& name, QWidget* owner) : Window(name, owner), parts_(new Parts) {
    setWindowFlags(Qt::Tool | Qt::CustomizeWindowHint | Qt::WindowTitleHint | Qt::WindowCloseButtonHint);
    parts_->layout = new QVBoxLayout(this);
    parts_->layout->setContentsMargins(0, 0, 0, 0);
    parts_->layout->setSizeConstraint(QLayout::SetFixedSize);
}

SidePane::~SidePane() = default;

// "cmd3(1)" is element 1 of its array.
static int arrayIndex(const QString& name) {
    const qsizetype bracket = name.lastIndexOf(u'(');
    bool isNumber = false;
    const int index = name.endsWith(u')') && bracket > 0
                          ? name.mid(bracket + 1, name.size() - bracket - 2).toInt(&isNumber)
                          : -1;
    return isNumber ? index : -1;
}

void SidePane::addFrame(QWidget* frame) {
    parts_->layout->addWidget(frame);
    parts_->frames << frame;
    frame->hide();
    const auto buttons = frame->findChildren<QAbstractButton*>();
    for (QAbstractButton* button : buttons) {
        const auto pass = [this, button] { Q_EMIT execute(button, arrayIndex(button->objectName())); };
        if (auto* option = qobject_cast<OptionButton*>(button))
            on(option, &OptionButton::chosen, this, pass);
        else if (auto* check = qobject_cast<QCheckBox*>(button))
            on(check, &QCheckBox::toggled, this, pass);
        else
            on(button, &QAbstractButton::clicked, this, pass);
    }
}

QWidget* SidePane::frame(const QString& name) const {
    for (QWidget* frame : parts_->frames)
        if (text::same(frame->objectName(), name))
            return frame;
    return nullptr;
}

void SidePane::showFrame(const QString& name, bool sizable) {
    QWidget* wanted = frame(name);
    if (!wanted)
        throw Error("'" + name + "' fehlt in " + objectName());
    for (QWidget* frame : parts_->frames)
        frame->setVisible(frame == wanted);
    parts_->shown = wanted;
    // A fixed size outlives its layout's wish for it.
    parts_->layout->setSizeConstraint(sizable ? QLayout::SetDefaultConstraint : QLayout::SetFixedSize);
    if (sizable) {
        setMinimumSize(0, 0);
        setMaximumSize(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
        adjustSize();
    }
}

void SidePane::openFrame(const QString& name, bool sizable, bool visible) {
    if (!parts_->shown || frame(name) != parts_->shown) {
        showFrame(name, sizable);
        const auto* owner = qobject_cast<Window*>(parentWidget());
        const QPointF place = (owner ? owner->place().topLeft() : QPointF()) + QPointF(1000, 2000);
        move(toPixels(place.x()), toPixels(place.y()));
    }
    if (visible)
        open();
    else
        hide();
}

QWidget* SidePane::shownFrame() const {
    return parts_->shown;
}

void SidePane::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Escape)
        close();
    else
        Window::keyPressEvent(event);
}

namespace {
/// The place by which a panel is enlarged.
class Corner : public QWidget {
public:
    Corner(QWidget* panel, std::function<void(const QSize&)> enlarge)
        : QWidget(panel), enlarge_(std::move(enlarge)) {
        setCursor(Qt::SizeFDiagCursor);
        setToolTip("Größe ändern");
        resize(look::margin + look::gap / 2, look::margin + look::gap / 2);
    }

protected:
    void paintEvent(QPaintEvent*) override {
        QPainter painter(this);
        painter.setPen(palette().color(QPalette::Mid));
        for (int i = 3; i < width(); i += 4)
            painter.drawLine(width() - 2, i, i, height() - 2);
    }
    void mousePressEvent(QMouseEvent* event) override { held_ = event->position().toPoint(); }
    void mouseMoveEvent(QMouseEvent* event) override {
        const QPoint end = mapToParent(event->position().toPoint() - held_) + rect().bottomRight();
        enlarge_({end.x() + 1, end.y() + 1});
    }
    void mouseDoubleClickEvent(QMouseEvent*) override {}

private:
    const std::function<void(const QSize&)> enlarge_;
    QPoint held_;
};
} // namespace

FloatingPanel::FloatingPanel(QWidget* above) : QFrame(above), page_(new QWidget(this)) {
    setFrameShape(QFrame::StyledPanel);
    setAutoFillBackground(true);
    auto* cross = new QPushButton("×", this);
    cross->setFlat(true);
    cross->setFocusPolicy(Qt::NoFocus);
    cross->setToolTip("Schließen");
    cross->resize(22, 22);
    cross_ = cross;
    on(cross_, &QAbstractButton::clicked, this, &FloatingPanel::end);
    auto* layout = new QVBoxLayout(this);
    look::space(layout);
    layout->addWidget(new ScrollPage(page_, this));
    look::space(new QVBoxLayout(page_), false);
    corner_ = new Corner(this, [this](const QSize& size) {
        const QPoint room = parentWidget()->rect().bottomRight() - pos();
        enlarged_[frame_] = size.boundedTo({room.x(), room.y()}).expandedTo(this->layout()->sizeHint());
        fit();
    });
    above->installEventFilter(this);
    hide();
}

/// As large as the frame, or as the user has made it, but never larger than the window.
void FloatingPanel::fit() {
    const QSize room = parentWidget()->size();
    QSize wanted = enlarged_.value(frame_).expandedTo(sizeHint());
    if (wanted.height() > room.height())
        wanted.rwidth() += style()->pixelMetric(QStyle::PM_ScrollBarExtent);
    if (wanted.boundedTo(room) == size())
        return;
    resize(wanted.boundedTo(room));
    place(pos());
}

/// As near to the place as the whole panel can be seen.
void FloatingPanel::place(const QPoint& wanted) {
    const QSize free = parentWidget()->size() - size();
    move(qBound(0, wanted.x(), qMax(0, free.width())), qBound(0, wanted.y(), qMax(0, free.height())));
}

bool FloatingPanel::event(QEvent* event) {
    const bool done = QFrame::event(event);
    if (event->type() == QEvent::LayoutRequest && frame_)
        fit();
    return done;
}

void FloatingPanel::resizeEvent(QResizeEvent* event) {
    QFrame::resizeEvent(event);
    cross_->move(width() - cross_->width() - look::margin, look::margin);
    corner_->move(rect().bottomRight() - corner_->rect().bottomRight());
    cross_->raise();
    corner_->raise();
}

void FloatingPanel::end() {
    if (mayPutAway_ && !mayPutAway_())
        return;
    hide();
    ignoreClickAt({}); // the user knows that it is gone
}

void FloatingPanel::setVisible(bool visible) {
    QWidget* focus = window()->focusWidget();
    const bool inside = focus && isAncestorOf(focus);
    if (visible && !inside)
        before_ = focus;
    if (!visible && isVisible() && underMouse())
        ignoreSecondClick();
    if (visible != isVisible()) // many commands hide what isn't there
        ignoreClickAt(visible ? QRect() : QRect(cross_->mapToGlobal(QPoint()), cross_->size()));
    QFrame::setVisible(visible);
    if (!visible && inside && before_)
        before_->setFocus();
}

void FloatingPanel::show(QWidget* frame, const QPoint& where) {
    if (frame_ && frame_ != frame)
        frame_->hide();
    frame_ = frame;
    page_->layout()->addWidget(frame);
    frame->show();
    QFrame::show();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest); // tells what the frame needs
    fit();
    cross_->raise();
    corner_->raise();
    place(where);
    raise();
}

void FloatingPanel::keepReachable(const QPoint& place) {
    constexpr int grip = 40;
    const QSize room = parentWidget()->size();
    move(qBound(grip - width(), place.x(), qMax(0, room.width() - grip)),
         qBound(0, place.y(), qMax(0, room.height() - grip)));
}

void FloatingPanel::mousePressEvent(QMouseEvent* event) {
    held_ = event->position().toPoint();
    raise();
}

void FloatingPanel::mouseMoveEvent(QMouseEvent* event) {
    if (held_)
        keepReachable(mapToParent(event->position().toPoint()) - *held_);
}

void FloatingPanel::mouseReleaseEvent(QMouseEvent*) {
    held_.reset();
}

/// Of the window: its size, and Esc that nothing in it has a use for.
bool FloatingPanel::eventFilter(QObject*, QEvent* event) {
    if (event->type() == QEvent::Resize && isVisible())
        fit();
    const bool esc = event->type() == QEvent::KeyPress
                     && static_cast<QKeyEvent*>(event)->key() == Qt::Key_Escape && isVisible();
    if (esc)
        guarded([this] { end(); });
    return esc;
}

void FloatingPanel::mouseDoubleClickEvent(QMouseEvent*) {
    held_.reset();
    end();
}

ScrollPage::ScrollPage(QWidget* page, QWidget* parent) : QScrollArea(parent) {
    setFrameShape(NoFrame);
    setWidgetResizable(true);
    setFocusPolicy(Qt::NoFocus);
    const bool filled = page->autoFillBackground();
    setWidget(page);
    page->setAutoFillBackground(filled);
    viewport()->setAutoFillBackground(false);
    // Where the focus stays, not what it passes on its way.
    auto* seen = new QTimer(this);
    seen->setSingleShot(true);
    connect(qApp, &QApplication::focusChanged, seen, [seen](QWidget* before, QWidget* now) {
        if (auto* text = qobject_cast<QTextEdit*>(before))
            disconnect(text, nullptr, seen, nullptr);
        if (auto* text = qobject_cast<QTextEdit*>(now)) // its last lines while they are typed
            connect(text, &QTextEdit::textChanged, seen, qOverload<>(&QTimer::start));
        seen->start();
    });
    connect(seen, &QTimer::timeout, this, [this] {
        if (QWidget* focus = QApplication::focusWidget(); focus && widget()->isAncestorOf(focus))
            ensureWidgetVisible(focus, look::gap, look::gap);
    });
}

bool ScrollPage::event(QEvent* event) {
    if (event->type() == QEvent::LayoutRequest)
        updateGeometry(); // the page needs another size
    return QScrollArea::event(event);
}

QSize ScrollPage::minimumSizeHint() const {
    constexpr QSize least(200, 120);
    return widget()->minimumSizeHint().expandedTo(widget()->minimumSize()).boundedTo(least);
}

Splitter::Splitter(Qt::Orientation orientation, QWidget* parent) : QSplitter(orientation, parent) {
    setChildrenCollapsible(false);
    connect(this, &QSplitter::splitterMoved, this, [this] { remember(); });
}

void Splitter::setFractions(const QList<double>& fractions) {
    fractions_ = fractions;
    apply();
}

// The parts that show share the whole; a hidden one keeps its fraction for its return.
void Splitter::remember() {
    const QList<int> now = sizes();
    double room = 0, total = 0;
    fractions_.resize(now.size());
    for (int i = 0; i < now.size(); ++i)
        if (!widget(i)->isHidden()) {
            room += fractions_[i];
            total += now[i];
        }
    for (int i = 0; i < now.size() && total > 0; ++i)
        if (!widget(i)->isHidden())
            fractions_[i] = now[i] / total * room;
}

void Splitter::apply() {
    if (fractions_.size() != count())
        return;
    double room = 0;
    for (int i = 0; i < count(); ++i)
        room += widget(i)->isHidden() ? 0 : fractions_[i];
    const int length = orientation() == Qt::Horizontal ? width() : height();
    QList<int> wanted;
    for (int i = 0; i < count(); ++i)
        wanted << (room > 0 ? qRound(fractions_[i] / room * length) : 0);
    setSizes(wanted);
}

bool Splitter::event(QEvent* event) {
    const bool done = QSplitter::event(event);
    if (event->type() == QEvent::LayoutRequest)
        apply();
    return done;
}

void Splitter::resizeEvent(QResizeEvent* event) {
    QSplitter::resizeEvent(event);
    apply();
}
