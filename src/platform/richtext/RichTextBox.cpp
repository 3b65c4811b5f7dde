#include "platform/richtext/RichTextBox.h"

#include "platform/forms/Keys.h"
#include "platform/richtext/Formats.h"
#include "platform/richtext/Paste.h"
#include "platform/richtext/RichTextState.h"
#include "platform/richtext/RtfWriter.h"

#include <QAbstractTextDocumentLayout>
#include <QKeyEvent>
#include <QMimeData>
#include <QPainter>
#include <QStyleOption>
#include <QTextBlock>

RichTextBox::RichTextBox(QWidget* parent) : QTextEdit(parent) {
    setFont(standardFormat().font());
    setFrameStyle(QFrame::Box | QFrame::Plain);
    setLineWidth(2);
    connect(this, &QTextEdit::textChanged, this, &RichTextBox::changed);
    connect(this, &QTextEdit::cursorPositionChanged, this, &RichTextBox::selectionMoved);
    connect(this, &QTextEdit::selectionChanged, this, &RichTextBox::selectionMoved);
    connect(this, &QTextEdit::currentCharFormatChanged, this, &RichTextBox::selectionMoved);
    setContent({});
}

void RichTextBox::setContent(const RichText& text) {
    QTextDocument* document = text.document().clone(this);
    document->setDocumentMargin(0); // the copy takes its margin for the one it had
    document->setDocumentMargin(3);
    document->clearUndoRedoStacks();
    document->setModified(false);
    source_ = text.state_->unchangedSource();
    this->document()->deleteLater(); // or it would stay as long as the box does
    setDocument(document);
    setTextCursor(QTextCursor(document)); // the one that it makes has a format of its own
    Q_EMIT selectionMoved();
}

RichText RichTextBox::content() const {
    RichText text;
    text.state_ =
        std::make_unique<RichText::State>(*document(), document()->isModified() ? QString() : source_);
    text.select(selectionStart(), selectionLength());
    return text;
}

QString RichTextBox::rtf() const {
    return source_.isNull() || document()->isModified() ? writeRtf(*document(), 0, length()) : source_;
}

int RichTextBox::lineCount() const {
    int lines = 0;
    document()->documentLayout()->documentSize(); // lays out what is not yet
    for (QTextBlock block = document()->begin(); block.isValid(); block = block.next())
        lines += block.layout()->lineCount();
    return lines;
}

void RichTextBox::keyPressEvent(QKeyEvent* event) {
    if (!isReadOnly() && event->matches(QKeySequence::Bold))
        setBold(!bold().value_or(false));
    else if (!isReadOnly() && event->matches(QKeySequence::Italic))
        setItalic(!italic().value_or(false));
    else if (!isReadOnly() && event->matches(QKeySequence::Underline))
        setUnderline(!underline().value_or(false));
    else if (!isReadOnly() && event->keyCombination() == (Qt::CTRL | Qt::Key_Y)) // Qt: on Windows alone
        redo();
    else if (!isReadOnly() && event->matches(QKeySequence::InsertParagraphSeparator)
             && !kept(textCursor().blockFormat(), RowRtf)) {
        event->accept();
        beginParagraph();
    } else {
        if (!isReadOnly() && writes(event))
            keepLastEnd();
        QTextEdit::keyPressEvent(event);
    }
}

/// QTextEdit leaves out the first blank line, and goes on behind each in its own font: the way out of a
/// table, but not what a letter wants.
void RichTextBox::beginParagraph() {
    QTextCursor now = textCursor();
    QTextBlockFormat next = now.blockFormat();
    next.clearProperty(QTextFormat::PageBreakPolicy); // or each line would have a page of its own
    now.insertBlock(next);
    setTextCursor(now); // it knows the column that "up" and "down" keep to
}

/// A third click marks a paragraph with its end, to be moved or deleted as a whole. What is typed there
/// leaves the end: the next paragraph would join it.
void RichTextBox::keepLastEnd() {
    QTextCursor marked = textCursor();
    const int start = marked.selectionStart(), end = marked.selectionEnd();
    if (start == end || end == length() || document()->findBlock(start).position() != start
        || document()->findBlock(end).position() != end)
        return;
    marked.setPosition(start);
    marked.setPosition(end - 1, QTextCursor::KeepAnchor);
    setTextCursor(marked);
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

bool RichTextBox::canInsertFromMimeData(const QMimeData* source) const {
    return holdsRtf(*source) || source->hasHtml() || source->hasText();
}

void RichTextBox::insertFromMimeData(const QMimeData* source) {
    const QTextCursor marked = textCursor();
    keepLastEnd();
    const QTextDocumentFragment text = pastedText(*source, textCursor().charFormat());
    QTextCursor now = text.toPlainText().endsWith(u'\n') ? marked : textCursor(); // it brings its own end
    now.insertFragment(text);
    setTextCursor(now);
    ensureCursorVisible();
}

QMimeData* RichTextBox::createMimeDataFromSelection() const {
    QMimeData* copied = QTextEdit::createMimeDataFromSelection();
    copied->text(); // before it is first read, it names none of the kinds that are added
    offerRtf(*copied, selectedRtf());
    return copied;
}
