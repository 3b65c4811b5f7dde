#include "platform/forms/Controls.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Look.h"
#include "platform/text/Error.h"
#include "platform/text/Format.h"
#include "platform/text/Length.h"
#include "platform/text/Numbers.h"

#include <QClipboard>
#include <QKeyEvent>
#include <QPointer>
#include <QRegularExpression>
#include <QToolTip>
#include <QValidator>

/// A number gives up as many of its blanks as that takes, the last ones first. A note keeps them.
static QString shortened(QString number, qsizetype limit) {
    if (std::ranges::any_of(number, [](QChar c) { return c.isLetter(); }))
        return number;
    for (qsizetype blank; number.size() > limit && (blank = number.lastIndexOf(u' ')) >= 0;)
        number.remove(blank, 1);
    return number;
}

// Refuses or mends what the user types or pastes, never what code sets.
class TextBox::Typing : public QValidator {
public:
    explicit Typing(TextBox* box) : QValidator(box), box_(box) {
        connect(box, &QLineEdit::textChanged, this, [this](const QString& text) { before_ = text; });
    }

    State validate(QString& text, int& cursor) const override {
        // Setting the text in code clears the undo history before it asks; every edit by the user extends it.
        // What he brings back by undoing was good once.
        if (!box_->isUndoAvailable() || box_->isRedoAvailable())
            return Acceptable;
        // The new part ends at the cursor; what stands behind it was there before.
        const qsizetype front =
            qBound(qsizetype(0), before_.size() - text.size() + cursor, qsizetype(cursor));
        const auto same = std::mismatch(before_.begin(), before_.end(), text.begin(), text.begin() + front);
        qsizetype start = same.second - text.begin();
        if (start > 0 && text[start - 1].isHighSurrogate())
            --start;
        QString added = look::oneLine(text.mid(start, cursor - start));
        if (added.size() > 1)
            added = box_->pasting(added);
        const qsizetype others = text.size() - (cursor - start);
        const qsizetype room = qMax<qsizetype>(box_->limit_, before_.size()) - others;
        const bool tooLong = box_->limit_ > 0 && added.size() > room;
        if (tooLong && box_->yieldsBlanks_ && cursor == text.size()) {
            const QString whole = shortened(text.left(start) + added, box_->limit_);
            if (whole.size() <= box_->limit_ && whole != before_) {
                box_->mended_ = {whole, int(whole.size())};
                return Invalid;
            }
        }
        if (tooLong)
            added = text::cut(added, qMax<qsizetype>(0, room));
        const QString mended = text.left(start) + added + text.mid(cursor);
        if ((tooLong && mended == before_) || !box_->accepts(mended))
            return Invalid;
        if (tooLong)
            hintCut(box_, box_->limit_);
        if (mended == text)
            return Acceptable;
        box_->mended_ = {mended, int(start + added.size())};
        return Invalid;
    }

private:
    TextBox* box_;
    QString before_;
};

TextBox::TextBox(QWidget* parent) : QLineEdit(parent) {
    setValidator(new Typing(this));
    connect(this, &QLineEdit::textEdited, this, [this] {
        inside_ = true;
        Q_EMIT edited();
    });
    connect(this, &QLineEdit::textChanged, this, &TextBox::changed);
    connect(this, &QLineEdit::inputRejected, this, &TextBox::refuse);
}

/// Puts the mended text in as the user's, so that he can undo it. Qt has brought the old one back by now.
void TextBox::mend() {
    if (const auto mended = std::exchange(mended_, {})) {
        selectAll();
        insert(mended->first);
        setCursorPosition(mended->second);
    }
}

bool TextBox::event(QEvent* event) {
    const QPointer<TextBox> self(this); // the event may have been its last
    const bool done = QLineEdit::event(event);
    if (self)
        mend();
    return done;
}

void TextBox::refuse() {
    if (mended_) // a menu's command comes by no event of the box
        return void(QMetaObject::invokeMethod(this, &TextBox::mend, Qt::QueuedConnection));
    const bool full = limit_ > 0 && text().size() >= limit_;
    QToolTip::showText(mapToGlobal(rect().bottomLeft()),
                       full ? QString("Hier haben %1 Zeichen Platz.").arg(limit_) : expected(), this);
}

bool TextBox::accepts(const QString&) const {
    return true;
}

QString TextBox::pasting(const QString& text) const {
    return text;
}

bool TextBox::settle() {
    if (!std::exchange(inside_, false))
        return true;
    const QPointer<TextBox> self(this);
    const bool taken = leaving();
    Q_EMIT left();
    if (self)
        inside_ = false; // a message has brought him back, not to type
    return taken;
}

void TextBox::keyPressEvent(QKeyEvent* event) {
    if (isEnter(event)) {
        Q_EMIT entered();
        if (hasFocus() && staysAtEnter_)
            selectAll();
        else if (hasFocus())
            focusNextChild();
        return;
    }
    if (event->matches(QKeySequence::Paste) && QGuiApplication::clipboard()->text().isEmpty())
        return; // a picture takes nothing's place
    QLineEdit::keyPressEvent(event);
}

void TextBox::focusInEvent(QFocusEvent* event) {
    const bool reachedNow = !inside_ && movesFocus(event->reason());
    inside_ = true;
    if (reachedNow)
        reaching();
    QLineEdit::focusInEvent(event);
    if (reachedNow)
        Q_EMIT reached();
}

void TextBox::focusOutEvent(QFocusEvent* event) {
    QLineEdit::focusOutEvent(event);
    if (movesFocus(event->reason()))
        settle();
}

NumberBox::NumberBox(QWidget* parent) : TextBox(parent) {
    setAlignment(Qt::AlignRight);
    connect(this, &QLineEdit::textChanged, this, [this] {
        number_ = number();
        numberText_ = text();
    });
}

Range NumberBox::range() const {
    constexpr double largest = 1e9;
    Range range = range_ ? *range_ / form_.factor : Range{-largest, largest};
    range.whole |= form_.factor == 1 && !form_.format.contains(u'.'); // what it could not show
    return range;
}

std::optional<double> NumberBox::typed() const {
    if (emptyIsZero_ && text().trimmed().isEmpty())
        return 0;
    const std::optional<double> number = text::toNumber(text());
    return number && range().contains(*number) ? number : std::nullopt;
}

// Read from the text, for handlers of changed() and edited() run before number_ follows.
double NumberBox::number() const {
    return text() == numberText_ ? number_ : typed().value_or(before_);
}

static QString shown(double number, const NumberForm& form) {
    return text::format(number, form.format);
}

void NumberBox::setNumber(double number) {
    const bool marked = hasSelectedText() && window()->focusWidget() == this;
    number_ = before_ = number;
    numberText_ = shown(number, form_);
    setText(numberText_);
    if (marked) // what is typed next still replaces it
        selectAll();
}

qint64 NumberBox::stored() const {
    return text::toWhole(number() * form_.factor);
}

void NumberBox::showEvent(QShowEvent* event) {
    shownAnew_ |= !event->spontaneous();
    TextBox::showEvent(event);
}

void NumberBox::focusInEvent(QFocusEvent* event) {
    TextBox::focusInEvent(event);
    if (std::exchange(shownAnew_, false)) // the focus may come with the window, which is no reaching
        markAnew();
}

void NumberBox::keyPressEvent(QKeyEvent* event) {
    if ((isEnter(event) || isTab(event)) && restore())
        return;
    if (!isModified() && !event->text().isEmpty() && selectedText() != text())
        ungroup();
    untouched_ = false;
    TextBox::keyPressEvent(event);
}

/// The form's points are in the way of who corrects a part of the number: "1.23,50" is none.
void NumberBox::ungroup() {
    const auto place = [this](int grouped) { return grouped - int(text().left(grouped).count(u'.')); };
    const int start = place(hasSelectedText() ? selectionStart() : cursorPosition());
    const int marked = hasSelectedText() ? place(selectionEnd()) - start : 0;
    numberText_ = text().remove(u'.');
    setText(numberText_);
    setSelection(start, marked);
}

void NumberBox::mousePressEvent(QMouseEvent* event) {
    untouched_ |= !hasFocus(); // its window comes to the front only after this click
    TextBox::mousePressEvent(event);
    // What is typed after the first click is the new number: put into the old one, 12 could become 12.136,46.
    // The next click leads to a digit; a 0 has none worth correcting.
    if (std::exchange(untouched_, false) || (number() == 0 && !isModified()))
        selectAll();
}

/// Marks more than a word, such as the digits behind the comma. So does the third click.
void NumberBox::mouseDoubleClickEvent(QMouseEvent* event) {
    TextBox::mouseDoubleClickEvent(event);
    selectAll();
}

/// Whether they make a number is seen when all are there: one left out would make another number.
bool NumberBox::accepts(const QString& text) const {
    static const QRegularExpression other("[^-+0-9,. ]");
    return !text.contains(other);
}

/// Numbers are copied with what stands around them: "R000066", "50,00 EUR". Nothing else may go: in "−45,00"
/// it is the minus.
QString NumberBox::pasting(const QString& text) const {
    static const QRegularExpression letters("^\\pL+ ?(?=\\d)");
    return range().whole ? QString(text).remove(letters) : text::withoutCurrency(text).toString();
}

QString NumberBox::expected() const {
    return "Hier steht eine Zahl, zum Beispiel " + ::shown(1234.5, form_) + ".";
}

void NumberBox::reaching() {
    untouched_ = true;
    if (!text::isNumber(text()))
        setNumber(0);
    before_ = number();
}

/// Brings the old number back when what was typed is none, such as "255.97", or out of range.
bool NumberBox::restore() {
    const QString refused = text();
    if (!isModified() || isValid() || refused.trimmed().isEmpty())
        return false;
    setNumber(before_);
    guarded([&] {
        if (!text::isNumber(refused))
            throw Error(expected());
        text::numberWithin(refused, range());
    });
    markAnew();
    return true;
}

bool NumberBox::focusNextPrevChild(bool next) {
    return restore() || TextBox::focusNextPrevChild(next);
}

/// A typed amount shows as it is stored: 12,345 as 12,34, not 12,35.
double NumberBox::settled() const {
    return isModified() && form_.factor != 1 ? double(stored()) / form_.factor : number();
}

bool NumberBox::leaving() {
    if (restore())
        return false;
    setNumber(settled());
    if (window()->focusWidget() == this)
        markAnew();
    return true;
}

/// The number counts already, its text waits as it was typed.
void NumberBox::settleMeanwhile() {
    const QPointer<NumberBox> self(this);
    const QString typed = text();
    const int cursor = cursorPosition();
    const double counts = settled();
    const bool modified = isModified(), marked = hasSelectedText();
    if (!settle() || !self || marked || number() != counts) // its window has put another one in
        return;
    setText(typed);
    setModified(modified);
    setCursorPosition(cursor);
}

/// What is typed next replaces the number, also after a click into it.
void NumberBox::markAnew() {
    selectAll();
    untouched_ = true;
}

NumberLabel::NumberLabel(QWidget* parent) : Label({}, parent) {
    setAlignment(Qt::AlignRight | Qt::AlignVCenter);
}

void NumberLabel::setNumber(double number) {
    number_ = number;
    setText(shown(number, form_));
}

qint64 NumberLabel::stored() const {
    return text::toWhole(number_ * form_.factor);
}
