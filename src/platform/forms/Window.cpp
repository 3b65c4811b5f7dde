#include "platform/forms/Window.h"

#include "platform/forms/Controls.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Panes.h"
#include "platform/forms/Targets.h"
#include "platform/forms/Twips.h"
#include "platform/text/Case.h"

#include <QApplication>
#include <QBoxLayout>
#include <QCloseEvent>
#include <QEventLoop>
#include <QPointer>
#include <QScopedValueRollback>
#include <QScreen>
#include <QTimer>
#include <QWindow>

struct Window::State {
    QRectF place;   // as it was set, in twips,
    QRect onScreen; // and where that put the window
    QSize wanted;   // by its contents, when nobody has set another
    QEventLoop* modal = nullptr;
    bool asking = false;
    bool unloaded = false;
    int agreed = 0; // at which agreement
};

// That of the last askAll(). Its windows bear this number, and the next input ends it.
static int agreement = 1;

namespace {
/// Whoever types or clicks again may make something new to ask about.
class AgreementEnds : public QObject {
public:
    using QObject::QObject;
    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() == QEvent::KeyPress || event->type() == QEvent::MouseButtonPress) {
            ++agreement;
            deleteLater();
        }
        return false;
    }
};
} // namespace

// The window of this program that the user works in, whatever box or other program lies above it now.
static QPointer<Window>& currentWindow() {
    static QPointer<Window> window;
    return window;
}

Window* Window::current() {
    Window* window = currentWindow();
    return window && window->isVisible() ? window : nullptr;
}

static Window* deciding = nullptr;
Window* Window::closing() {
    return deciding;
}

Window::Window(const QString& name, QWidget* owner)
    : QWidget(owner, Qt::Window), state_(std::make_unique<State>()) {
    setObjectName(name);
    setAttribute(Qt::WA_QuitOnClose, !owner);
}

Window::~Window() {
    guard_detail::silence(this, false);
    if (state_->modal)
        state_->modal->quit();
}

void Window::showAbove(const QWidget* other) {
    if (!isVisible())
        fitToScreen(); // once Qt has made the native window, its place no longer counts with the frame
    if (!parentWidget() && other && other != this) {
        winId();
        windowHandle()->setTransientParent(other->windowHandle());
    }
    QWidget::setVisible(true); // is fitted already
}

void Window::open() {
    setWindowState(windowState() & ~Qt::WindowMinimized);
    // A modal window leaves usable what is opened from it, such as a print preview.
    showAbove(qobject_cast<Window*>(QApplication::activeModalWidget()));
    raise();
    activateWindow();
    windowOpened(this);
}

void Window::openModal() {
    const QPointer<Window> self(this);
    const UsersTurn turn;
    hide();
    setWindowModality(Qt::ApplicationModal);
    setAttribute(Qt::WA_QuitOnClose, false); // one that is asked before the first window opens ends nothing
    showAbove(QApplication::activeWindow());
    activateWindow();
    QEventLoop loop;
    state_->modal = &loop;
    loop.exec();
    if (self) {
        state_->modal = nullptr;
        setWindowModality(Qt::NonModal);
    }
}

bool Window::agrees(bool byUser) {
    if (state_->unloaded || state_->agreed == agreement)
        return true;
    if (state_->asking)
        return false;
    state_->asking = true;
    const QScopedValueRollback decides(deciding, this);
    // What was typed last is stored by leaving its field.
    const bool settled = settleEntry(focusWidget());
    const QPointer<QWidget> focus = isActiveWindow() ? focusWidget() : nullptr;
    if (focus)
        focus->clearFocus();
    Closing answer = Closing::Stay;
    if (settled)
        guarded([&] { answer = mayClose(); });
    state_->asking = false;
    if (answer != Closing::Close && focus)
        focus->setFocus();
    if (answer == Closing::Hide && byUser) {
        hide();
        return false;
    }
    if (answer == Closing::Stay)
        return false;
    const auto owned = ownedWindows();
    return std::all_of(owned.begin(), owned.end(), [](Window* window) { return window->agrees(false); });
}

bool Window::askAll(const Window* last) {
    QList<QPointer<Window>> windows;
    for (QWidget* widget : QApplication::topLevelWidgets())
        if (auto* window = qobject_cast<Window*>(widget); window && window != last && !window->parentWidget())
            windows << window;
    for (const auto& window : std::as_const(windows))
        if (window && !window->agrees(false))
            return false;
    for (const auto& window : std::as_const(windows))
        if (window)
            window->state_->agreed = agreement;
    qApp->installEventFilter(new AgreementEnds(qApp));
    return true;
}

void Window::finish() {
    if (state_->unloaded)
        return;
    const auto owned = ownedWindows();
    for (Window* window : owned)
        window->finish();
    guarded([this] { unloading(); });
    state_->unloaded = true;
    guard_detail::silence(this, true);
    close(); // tells Qt, which ends the program with its last window
    hide();
    deleteLater();
}

QList<Window*> Window::ownedWindows() const {
    QList<Window*> windows;
    const auto all = findChildren<Window*>();
    for (Window* window : all)
        if (window->parentWidget() && window->parentWidget()->window() == this)
            windows << window;
    return windows;
}

bool Window::unload() {
    if (!agrees(false))
        return false;
    finish();
    return true;
}

void Window::closeEvent(QCloseEvent* event) {
    const bool closes = agrees(true);
    if (closes)
        finish();
    event->setAccepted(closes);
}

void Window::becomeCurrent() {
    if (QApplication::activeWindow() != this || currentWindow() == this)
        return;
    if (repainting()) {
        QTimer::singleShot(1, this, [this] { becomeCurrent(); });
        return;
    }
    const QPointer<Window> before = std::exchange(currentWindow(), this);
    rememberTargets(this);
    if (before && !before->state_->unloaded) {
        if (auto* box = qobject_cast<TextBox*>(before->focusWidget())) // open cells and dates go on later
            box->settleMeanwhile();
        guarded([&] { before->deactivated(); });
    }
    if (!state_->unloaded)
        guarded([this] { activated(); });
}

void Window::keyPressEvent(QKeyEvent* event) {
    QWidget* focus = focusWidget();
    if (event->key() == Qt::Key_Escape && isModal())
        close();
    else if (isTab(event) && event->modifiers() & Qt::ControlModifier)
        focusNextPrevChild(event->key() == Qt::Key_Tab && !(event->modifiers() & Qt::ShiftModifier));
    else if (!isEnter(event))
        QWidget::keyPressEvent(event);
    else if (auto* button = qobject_cast<QPushButton*>(focus))
        button->click();
    else if (qobject_cast<QAbstractButton*>(focus) || qobject_cast<QComboBox*>(focus))
        focusNextChild();
}

void Window::setVisible(bool visible) {
    if (visible && !isVisible())
        fitToScreen();
    QWidget::setVisible(visible);
}

/// They are known once the window has been shown; until then, those of common desktops.
static QSize titleAndBorders(const QWidget& window) {
    return window.frameGeometry() == window.geometry() ? QSize(8, 36)
                                                       : window.frameGeometry().size() - window.size();
}

/// Qt's own way leaves a third of the screen free.
static void takeWantedSize(QWidget& window) {
    window.adjustSize();
    window.resize(window.size().expandedTo(window.sizeHint()));
}

/// The last resort on small screens: windows scroll their pages themselves, so that their buttons stay.
void Window::scrollWhatIsTooLarge() {
    QLayout* contents = layout();
    if (!contents)
        return;
    const QSize room = screen()->availableSize() - titleAndBorders(*this);
    if (contents->totalMinimumSize().boundedTo(room) == contents->totalMinimumSize())
        return;
    QWidget* focus = focusWidget(); // which it would lose with its place
    QWidget* menu = contents->menuBar();
    contents->setMenuBar(nullptr);
    auto* page = new QWidget(this);
    page->setLayout(contents);
    auto* all = new QVBoxLayout(this);
    all->setContentsMargins({});
    all->setMenuBar(menu);
    auto* scrolled = new ScrollPage(page, this);
    scrolled->lower(); // below panels that lie above the contents
    all->addWidget(scrolled);
    if (focus)
        focus->setFocus();
    setMinimumSize(0, 0); // of a window that had a fixed size
    setMaximumSize(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
    if (isVisible())
        resize(size().boundedTo(room));
}

void Window::fitToScreen() {
    if (windowState() & (Qt::WindowMaximized | Qt::WindowFullScreen))
        return;
    // Fonts that come with the look may ask for more room; a window that grows later loses its place.
    for (QWidget* part : findChildren<QWidget*>())
        part->ensurePolished();
    scrollWhatIsTooLarge();
    const bool asWanted = !testAttribute(Qt::WA_Resized) || size() == state_->wanted;
    if (asWanted) {
        takeWantedSize(*this);
    } else if (layout()) {
        layout()->activate(); // knows what the contents need at least
    }
    const QScreen* shown = QGuiApplication::screenAt(geometry().center());
    const QRect whole = (shown ? shown : QGuiApplication::primaryScreen())->availableGeometry();
    const QSize room = whole.size() - titleAndBorders(*this);
    if (const bool wide = width() > room.width(), high = height() > room.height(); wide || high) {
        const int scrollBar = style()->pixelMetric(QStyle::PM_ScrollBarExtent);
        resize((size() + QSize(high ? scrollBar : 0, wide ? scrollBar : 0)).boundedTo(room));
    }
    if (asWanted)
        state_->wanted = size();
    const QPoint free = whole.topLeft() + QPoint(room.width() - width(), room.height() - height());
    const QPoint fitting(qMax(whole.x(), qMin(x(), free.x())), qMax(whole.y(), qMin(y(), free.y())));
    if (testAttribute(Qt::WA_Moved) && fitting != pos()) // else the desktop finds a place
        move(fitting);
}

bool Window::event(QEvent* event) {
    if (event->type() == QEvent::LayoutRequest && isVisible())
        scrollWhatIsTooLarge(); // more commands have come, for instance
    const bool done = QWidget::event(event);
    if (event->type() == QEvent::WindowActivate)
        becomeCurrent();
    else if (event->type() == QEvent::Hide && !event->spontaneous() && state_->modal)
        state_->modal->quit();
    return done;
}

QRectF Window::place() const {
    QRect now(pos(), size());
    if (isMaximized() || isMinimized() || isFullScreen())
        now = normalGeometry().translated(pos() - geometry().topLeft());
    if (now == state_->onScreen)
        return state_->place;
    return {toTwips(now.x()), toTwips(now.y()), toTwips(now.width()), toTwips(now.height())};
}

void Window::setPlace(const QRectF& twips) {
    move(toPixels(twips.x()), toPixels(twips.y()));
    resize(toPixels(twips.width()), toPixels(twips.height()));
    state_->place = twips;
    state_->onScreen = QRect(pos(), size());
}

void Window::centre() {
    if (!isVisible() && !testAttribute(Qt::WA_Resized)) {
        takeWantedSize(*this);
        state_->wanted = size();
    }
    const QSize free = QGuiApplication::primaryScreen()->size() - frameGeometry().size();
    move(QGuiApplication::primaryScreen()->geometry().topLeft()
         + QPoint(free.width() / 2, free.height() / 2));
}

QWidget* findControl(const QWidget* root, const QString& name, int index) {
    const QString wanted = index < 0 ? name : QStringLiteral("%1(%2)").arg(name).arg(index);
    // Level by level, so that the nearest wins; owned windows have controls of their own.
    QList<const QObject*> level{root};
    while (!level.isEmpty()) {
        QList<const QObject*> below;
        for (const QObject* object : level)
            for (QObject* child : object->children()) {
                if (!child->isWidgetType() || static_cast<QWidget*>(child)->isWindow())
                    continue;
                if (text::same(child->objectName(), wanted))
                    return static_cast<QWidget*>(child);
                below << child;
            }
        level = below;
    }
    return nullptr;
}
