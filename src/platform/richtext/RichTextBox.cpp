#include "platform/richtext/RichTextBox.h"

#include "platform/forms/Guard.h"
#include "platform/richtext/Formats.h"
#include "platform/richtext/Paste.h"
#include "platform/richtext/RichTextState.h"
#include "platform/richtext/RtfWriter.h"

#include <QKeyEvent>
#include <QMimeData>
#include <QPainter>
#include <QStyleOption>

struct RichTextBox::State {
    QString source; ///< what was set; it holds until the document is modified
    int userActs = 0;
};

/// Changes made while it lives are the user's.
class UserActs {
public:
    explicit UserActs(int& count) : count_(count) { ++count_; }
    ~UserActs() { --count_; }
    UserActs(const UserActs&) = delete;
    UserActs& operator=(const UserActs&) = delete;

private:
    int& count_;
};

RichTextBox::RichTextBox(QWidget* parent) : QTextEdit(parent), state_(std::make_unique<State>()) {
    setFont(standardFormat().font());
    setFrameStyle(QFrame::Box | QFrame::Plain);
    setLineWidth(2);
    on(this, &QTextEdit::textChanged, this, [this] {
        Q_EMIT changed();
        if (state_->userActs > 0)
            Q_EMIT edited();
    });
    connect(this, &QTextEdit::cursorPositionChanged, this, &RichTextBox::selectionMoved);
    connect(this, &QTextEdit::selectionChanged, this, &RichTextBox::selectionMoved);
    connect(this, &QTextEdit::currentCharFormatChanged, this, &RichTextBox::selectionMoved);
    setContent({});
}

RichTextBox::~RichTextBox() = default;

void RichTextBox::setContent(const RichText& text) {
    QTextDocument* document = text.document().clone(this);
    document->setDocumentMargin(0); // the copy takes its margin for the one it had
    document->setDocumentMargin(3);
    document->setModified(false);
    state_->source = text.state_->unchangedSource();
    setDocument(document);
    Q_EMIT selectionMoved();
}

RichText RichTextBox::content() const {
    RichText text;
    text.state_ =
        std::make_unique<RichText::State>(*document(), document()->isModified() ? QString() : state_->source);
    text.select(selectionStart(), selectionLength());
    return text;
}

QString RichTextBox::rtf() const {
    return state_->source.isNull() || document()->isModified() ? writeRtf(*document(), 0, length())
                                                               : state_->source;
}

int RichTextBox::lineCount() const {
    return countLines(*document());
}

void RichTextBox::keyPressEvent(QKeyEvent* event) {
    const UserActs acts(state_->userActs);
    if (!isReadOnly() && event->matches(QKeySequence::Bold))
        setBold(!bold().value_or(false));
    else if (!isReadOnly() && event->matches(QKeySequence::Italic))
        setItalic(!italic().value_or(false));
    else if (!isReadOnly() && event->matches(QKeySequence::Underline))
        setUnderline(!underline().value_or(false));
    else
        QTextEdit::keyPressEvent(event);
}

bool RichTextBox::event(QEvent* event) {
    switch (event->type()) {
    case QEvent::ShortcutOverride: // the box wants its format keys before any menu gets them
        if (const auto* key = static_cast<QKeyEvent*>(event); key->matches(QKeySequence::Bold)
                                                              || key->matches(QKeySequence::Italic)
                                                              || key->matches(QKeySequence::Underline)) {
            event->accept();
            return true;
        }
        break;
    case QEvent::Paint:
        paintFrame();
        return true;
    case QEvent::FocusIn:
    case QEvent::FocusOut:
        update();
        break;
    case QEvent::ReadOnlyChange:
        viewport()->setBackgroundRole(isReadOnly() ? QPalette::Window : QPalette::Base);
        break;
    default:
        break;
    }
    return QTextEdit::event(event);
}

// The frame of the text boxes for one line.
void RichTextBox::paintFrame() {
    QStyleOptionFrame option;
    option.initFrom(this);
    option.lineWidth = 1;
    option.state |= QStyle::State_Sunken;
    if (isReadOnly())
        option.state |= QStyle::State_ReadOnly;
    QPainter painter(this);
    style()->drawPrimitive(QStyle::PE_PanelLineEdit, &option, &painter, this);
}

void RichTextBox::inputMethodEvent(QInputMethodEvent* event) {
    const UserActs acts(state_->userActs);
    QTextEdit::inputMethodEvent(event);
}

void RichTextBox::mouseReleaseEvent(QMouseEvent* event) {
    const UserActs acts(state_->userActs); // the middle button pastes
    QTextEdit::mouseReleaseEvent(event);
}

void RichTextBox::dropEvent(QDropEvent* event) {
    const UserActs acts(state_->userActs);
    QTextEdit::dropEvent(event);
}

void RichTextBox::contextMenuEvent(QContextMenuEvent* event) {
    const UserActs acts(state_->userActs);
    QTextEdit::contextMenuEvent(event);
}

bool RichTextBox::canInsertFromMimeData(const QMimeData* source) const {
    return holdsRtf(*source) || source->hasHtml() || source->hasText();
}

void RichTextBox::insertFromMimeData(const QMimeData* source) {
    QTextCursor now = textCursor();
    now.insertFragment(pastedText(*source, now.charFormat()));
    setTextCursor(now);
    ensureCursorVisible();
}

QMimeData* RichTextBox::createMimeDataFromSelection() const {
    QMimeData* copied = QTextEdit::createMimeDataFromSelection();
    offerRtf(*copied, selectedRtf());
    return copied;
}
