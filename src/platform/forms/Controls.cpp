#include "platform/forms/Controls.h"

#include "platform/forms/Dialogs.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Look.h"
#include "platform/text/Case.h"
#include "platform/text/Dates.h"
#include "platform/text/Error.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QKeyEvent>
#include <QMetaMethod>
#include <QStyleOption>
#include <QStylePainter>
#include <QTimer>
#include <QToolTip>
#include <QWheelEvent>

Label::Label(const QString& text, QWidget* parent) : QLabel(parent) {
    setTextFormat(Qt::PlainText);
    QLabel::setText(look::lines(text));
}

void Label::setText(const QString& text) {
    QLabel::setText(look::lines(text));
}

void Label::setShortens(bool shortens) {
    shortens_ = shortens;
    updateGeometry();
}

QSize Label::minimumSizeHint() const {
    const QSize whole = QLabel::minimumSizeHint();
    return shortens_ ? QSize(qMin(whole.width(), fontMetrics().averageCharWidth() * 4), whole.height())
                     : whole;
}

static bool isCut(const Label& label) {
    return label.fontMetrics().horizontalAdvance(label.text()) > label.contentsRect().width();
}

void Label::paintEvent(QPaintEvent* event) {
    if (!shortens_ || !isCut(*this))
        return QLabel::paintEvent(event);
    QPainter painter(this);
    const QString shown = fontMetrics().elidedText(text(), Qt::ElideRight, contentsRect().width());
    style()->drawItemText(&painter, contentsRect(), int(alignment()), palette(), isEnabled(), shown,
                          foregroundRole());
}

bool Label::event(QEvent* event) {
    if (event->type() == QEvent::ToolTip && shortens_ && isCut(*this)) {
        QToolTip::showText(static_cast<QHelpEvent*>(event)->globalPos(), text(), this);
        return true;
    }
    return QLabel::event(event);
}

// Clicks on a label that nobody listens to belong to what lies below it.
void Label::mousePressEvent(QMouseEvent* event) {
    pressed_ =
        event->button() == Qt::LeftButton && isSignalConnected(QMetaMethod::fromSignal(&Label::clicked));
    event->setAccepted(pressed_);
}

void Label::mouseReleaseEvent(QMouseEvent* event) {
    if (std::exchange(pressed_, false) && rect().contains(event->position().toPoint()))
        Q_EMIT clicked();
}

Label* hintLabel(const QString& text) {
    auto* label = new Label(text);
    label->setForegroundRole(QPalette::PlaceholderText);
    return label;
}

DateBox::DateBox(QWidget* parent) : QDateEdit(QDate::currentDate(), parent) {
    setDisplayFormat("dd.MM.yyyy");
    setCalendarPopup(true);
    setFocusPolicy(Qt::StrongFocus); // turning the wheel above it is no reaching
    lineEdit()->installEventFilter(this);
    today_.setInterval(1000);
    connect(&today_, &QTimer::timeout, this, [this] {
        const QDate day = text::today().date();
        if (typing() || date() == day || QApplication::activeModalWidget()) // a command waits for its answer
            return;
        const bool marked = lineEdit()->hasSelectedText();
        setDate(day);
        if (marked)
            selectAll();
    });
    connect(this, &QDateEdit::dateChanged, this, [this](QDate day) {
        follows_ = false;
        if (day != text::today().date()) // it is the user's
            today_.stop();
        Q_EMIT changed();
    });
}

QDateTime DateBox::value() const {
    return text::dateTime(typing() ? read(lineEdit()->text()).value_or(date()) : date());
}

void DateBox::setValue(const QDateTime& date) {
    follows_ = false;
    today_.stop();
    held_ = {};
    lineEdit()->blockSignals(false);
    setDate(date.date());
}

void DateBox::setToday() {
    follows_ = false;
    lineEdit()->blockSignals(false);
    held_ = {};
    today_.start();
    setDate(text::today().date());
}

void DateBox::holdToday() {
    if (!isToday())
        return;
    today_.stop();
    held_ = date();
}

void DateBox::releaseToday() {
    if (isHeld())
        setToday();
}

// While the user types, Qt hears nothing of it: it would mend each half of a date at once, into another one.
void DateBox::keyPressEvent(QKeyEvent* event) {
    untouched_ = false;
    if (isEnter(event)) {
        if (settle())
            focusNextChild();
        return;
    }
    if (isTab(event) && !settle())
        return;
    const bool sign = writes(event);
    const int key = event->key();
    const bool steps = key == Qt::Key_Up || key == Qt::Key_Down;
    if (isReadOnly() || steps || (!typing() && (key == Qt::Key_Left || key == Qt::Key_Right))) {
        if (settle())
            QDateEdit::keyPressEvent(event);
        return;
    }
    const QString before = lineEdit()->text();
    const bool began = !typing();
    lineEdit()->blockSignals(true);
    // A part that was clicked or reached by the arrows is typed anew. What follows it can be typed, too.
    if (began && sign && lineEdit()->selectedText() != before)
        lineEdit()->setSelection(3 * currentSectionIndex(), int(before.size()));
    lineEdit()->event(event);
    if (lineEdit()->text() != before)
        Q_EMIT changed();
    else if (began)
        lineEdit()->blockSignals(false);
}

QValidator::State DateBox::validate(QString& text, int& cursor) const {
    return typing() ? QValidator::Intermediate : QDateEdit::validate(text, cursor);
}

void DateBox::setBefore(DateBox* end) {
    end_ = end;
    connect(this, &DateBox::changed, end, [this, end] { end->setAfter([this] { return value().date(); }); });
}

std::optional<QDate> DateBox::read(const QString& typed) const {
    QDate month(date().year(), date().month(), 1);
    QDate year = text::yearAround(date());
    if (after_) {
        year = after_();
        month = follows_ ? year : qMax(month, year);
    } else if (end_) {
        year = text::yearUpToToday();
        const QDate shown(end_->date().year(), 1, 1); // from an older period he goes on in its year
        if (shown < year && text::typedDate(typed, month, shown) > date())
            year = shown;
    }
    const auto day = text::typedDate(typed, month, year);
    return day && *day >= minimumDate() ? day : std::nullopt;
}

bool DateBox::settle() {
    if (!typing())
        return true;
    const QString typed = lineEdit()->text();
    lineEdit()->blockSignals(false);
    const auto day = read(typed);
    today_.stop();
    follows_ &= !day;
    setDate(day.value_or(date()));
    if (!day) {
        say(QString("\"%1\" ist kein Datum.\nEs bleibt beim %2.").arg(typed, text()));
        markAll(); // the next try replaces it
    }
    return day.has_value();
}

void DateBox::focusInEvent(QFocusEvent* event) {
    if (typing())
        return QWidget::focusInEvent(event);
    QDateEdit::focusInEvent(event);
    markAll();
}

void DateBox::markAll() {
    selectAll();
    untouched_ = true;
}

void DateBox::focusOutEvent(QFocusEvent* event) {
    if (typing() && !movesFocus(event->reason()))
        return QWidget::focusOutEvent(event);
    settle();
    QDateEdit::focusOutEvent(event);
}

// Only the arrow takes clicks. Qt mistakes the frame for a button that steps.
void DateBox::mousePressEvent(QMouseEvent* event) {
    QStyleOptionComboBox option;
    option.initFrom(this);
    option.editable = true;
    if (style()->hitTestComplexControl(QStyle::CC_ComboBox, &option, event->position().toPoint(), this)
            == QStyle::SC_ComboBoxArrow
        && settle())
        QDateEdit::mousePressEvent(event);
}

/// The first click marks the whole date, also when the box was reached by a key: 29 typed for the year would
/// be 2029. A second one chooses a part.
bool DateBox::eventFilter(QObject* text, QEvent* event) {
    if (event->type() != QEvent::MouseButtonPress || !std::exchange(untouched_, false))
        return QDateEdit::eventFilter(text, event);
    text->event(event);
    selectAll(); // at once, as the next keys may be waiting already
    return true;
}

void DateBox::wheelEvent(QWheelEvent* event) {
    event->ignore();
}

bool DateBox::focusNextPrevChild(bool next) {
    return !settle() || QWidget::focusNextPrevChild(next);
}

void backTo(QWidget* box) {
    box->setFocus();
    if (auto* text = qobject_cast<QLineEdit*>(box))
        text->selectAll();
}

PictureButton::PictureButton(const QString& icon, const QString& tip, QWidget* parent) : QPushButton(parent) {
    setPicture(icon);
    setToolTip(tip);
    setAccessibleName(tip);
    setFlat(true);
    setAutoDefault(true); // Enter presses it
    setFocusPolicy(Qt::StrongFocus);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

void PictureButton::setPicture(const QString& icon) {
    setIcon(look::icon(icon));
}

QSize PictureButton::pictureSize() const {
    const int size = text().isEmpty() ? look::smallIconSize : look::iconSize;
    return {size, size};
}

QSize PictureButton::sizeHint() const {
    if (text().isEmpty())
        return {look::controlHeight + 2, look::controlHeight};
    const QSize caption = fontMetrics().size(Qt::TextShowMnemonic, text());
    return {qMax(caption.width() + 12, 48), pictureSize().height() + caption.height() + 10};
}

void PictureButton::paintEvent(QPaintEvent*) {
    QStylePainter painter(this);
    QStyleOptionButton option;
    initStyleOption(&option);
    painter.drawPrimitive(QStyle::PE_PanelButtonCommand, option); // the bevel shows no focus of a flat one
    QRect place({}, pictureSize());
    place.moveCenter(rect().center());
    if (!text().isEmpty()) {
        place.moveTop(4);
        painter.drawItemText(rect().adjusted(0, 0, 0, -3),
                             Qt::AlignHCenter | Qt::AlignBottom | Qt::TextShowMnemonic, palette(),
                             isEnabled(), text(), QPalette::ButtonText);
    }
    icon().paint(&painter, place, Qt::AlignCenter, isEnabled() ? QIcon::Normal : QIcon::Disabled,
                 isChecked() ? QIcon::On : QIcon::Off);
}

ComboBox::ComboBox(QWidget* parent) : QComboBox(parent) {
    setMaxVisibleItems(20);
    // The form keeps its shape whatever is loaded; the open list is as wide as its entries.
    setSizeAdjustPolicy(AdjustToMinimumContentsLengthWithIcon);
    setMinimumContentsLength(10);
    connect(this, &QComboBox::activated, this, &ComboBox::chosen);
}

void ComboBox::add(const QString& text, const QVariant& key) {
    const int now = currentIndex();
    addItem(text, key);
    setCurrentIndex(now); // the first entry is not chosen by itself
}

void ComboBox::choose(int index) {
    setCurrentIndex(index);
    Q_EMIT chosen(index);
}

void ComboBox::chooseText(const QString& text) {
    for (int i = 0; i < count(); ++i)
        if (text::same(itemText(i), text))
            return choose(i);
    throw Error("Der Eintrag '" + text + "' steht nicht in der Liste!");
}

bool ComboBox::chooseKey(const QVariant& key) {
    const int index = findData(key);
    if (index >= 0)
        choose(index);
    return index >= 0;
}

void ComboBox::showPopup() {
    const int wanted =
        view()->sizeHintForColumn(0) + style()->pixelMetric(QStyle::PM_ScrollBarExtent) + look::gap;
    view()->setMinimumWidth(qMin(wanted, 600));
    QComboBox::showPopup();
}

void ComboBox::wheelEvent(QWheelEvent* event) {
    event->ignore();
}

OptionButton::OptionButton(const QString& text, QWidget* parent) : QRadioButton(text, parent) {
    connect(this, &QRadioButton::clicked, this, &OptionButton::chosen);
}

void OptionButton::choose() {
    setChecked(true);
    Q_EMIT chosen();
}
