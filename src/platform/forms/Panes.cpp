#include "platform/forms/Panes.h"

#include "platform/forms/Controls.h"
#include "platform/forms/Look.h"
#include "platform/forms/Twips.h"
#include "platform/text/Case.h"
#include "platform/text/Error.h"

#include <QMouseEvent>
#include <QResizeEvent>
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

void SidePane::openFrame(const QString& name, const QPointF& place, bool sizable, bool visible) {
    if (!parts_->shown || frame(name) != parts_->shown) {
        showFrame(name, sizable);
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
        hide();
    else
        Window::keyPressEvent(event);
}

FloatingPanel::FloatingPanel(QWidget* above) : QFrame(above) {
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
    layout->setSizeConstraint(QLayout::SetFixedSize);
    hide();
}

void FloatingPanel::end() {
    if (mayPutAway_ && !mayPutAway_())
        return;
    hide();
    Q_EMIT putAway();
}

void FloatingPanel::setVisible(bool visible) {
    QWidget* focus = window()->focusWidget();
    const bool inside = focus && isAncestorOf(focus);
    if (visible && !inside)
        before_ = focus;
    QFrame::setVisible(visible);
    if (!visible && inside && before_)
        before_->setFocus();
}

void FloatingPanel::show(QWidget* frame, const QPoint& place) {
    if (frame_ && frame_ != frame)
        frame_->hide();
    frame_ = frame;
    layout()->addWidget(frame);
    frame->show();
    QFrame::show();
    adjustSize();
    cross_->move(width() - cross_->width() - look::margin, look::margin);
    cross_->raise();
    // As near to the place as the whole panel can be seen.
    const QSize free = parentWidget()->size() - size();
    keepReachable({qMax(0, qMin(place.x(), free.width())), qMax(0, qMin(place.y(), free.height()))});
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

void FloatingPanel::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Escape)
        end();
    else
        QFrame::keyPressEvent(event);
}

void FloatingPanel::mouseDoubleClickEvent(QMouseEvent*) {
    held_.reset();
    end();
}

Splitter::Splitter(Qt::Orientation orientation, QWidget* parent) : QSplitter(orientation, parent) {
    setChildrenCollapsible(false);
    connect(this, &QSplitter::splitterMoved, this, [this] { remember(); });
}

void Splitter::setFractions(const QList<double>& fractions) {
    fractions_ = fractions;
    apply();
}

QList<double> Splitter::fractions() const {
    return fractions_;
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
