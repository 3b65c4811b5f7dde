#include "platform/forms/Controls.h"

#include "platform/forms/Look.h"
#include "platform/text/Case.h"
#include "platform/text/Error.h"

#include <QCalendarWidget>
#include <QKeyEvent>
#include <QWheelEvent>

Label::Label(const QString& text, QWidget* parent) : QLabel(parent) {
    setTextFormat(Qt::PlainText);
    QLabel::setText(text);
}

void Label::setText(const QString& text) {
    if (text == this->text())
        return;
    QLabel::setText(text);
    Q_EMIT changed();
}

void Label::mousePressEvent(QMouseEvent* event) {
    pressed_ = event->button() == Qt::LeftButton;
    if (!pressed_)
        QLabel::mousePressEvent(event);
}

void Label::mouseReleaseEvent(QMouseEvent* event) {
    if (std::exchange(pressed_, false) && rect().contains(event->position().toPoint()))
        Q_EMIT clicked();
}

void Label::mouseDoubleClickEvent(QMouseEvent* event) {
    if (event->button() == Qt::LeftButton)
        Q_EMIT doubleClicked();
}

DateBox::DateBox(QWidget* parent) : QDateEdit(QDate::currentDate(), parent) {
    setDisplayFormat("dd.MM.yyyy");
    setCalendarPopup(true);
    // Half a typed year is no date yet.
    setKeyboardTracking(false);
    connect(this, &QDateEdit::dateChanged, this, &DateBox::changed);
}

QDateTime DateBox::value() const {
    return {date(), QTime(0, 0), Qt::UTC};
}

void DateBox::setValue(const QDateTime& date) {
    setDate(date.date());
}

void DateBox::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) {
        interpretText();
        focusNextChild();
        return;
    }
    QDateEdit::keyPressEvent(event);
}

void DateBox::wheelEvent(QWheelEvent* event) {
    event->ignore();
}

PictureButton::PictureButton(const QString& icon, const QString& tip, QWidget* parent) : QPushButton(parent) {
    setIcon(look::icon(icon));
    setIconSize({look::iconSize, look::iconSize});
    setToolTip(tip);
    setAccessibleName(tip);
    setFocusPolicy(Qt::StrongFocus);
    setAutoDefault(true); // Enter presses it
}

ComboBox::ComboBox(QWidget* parent) : QComboBox(parent) {
    setMaxVisibleItems(20);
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
