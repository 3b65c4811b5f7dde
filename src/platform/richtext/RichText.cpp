#include "platform/richtext/RichText.h"

#include "platform/forms/Twips.h"
#include "platform/richtext/Formats.h"
#include "platform/richtext/RichTextState.h"
#include "platform/richtext/RtfReader.h"
#include "platform/richtext/RtfWriter.h"

RichText::State::State() : document(std::make_unique<QTextDocument>()), selection(document.get()) {
    prepare();
    selection.setBlockCharFormat(standardFormat());
}

RichText::State::State(const QTextDocument& other, const QString& sourceOfOther)
    : document(other.clone()), selection(document.get()), source(sourceOfOther) {
    prepare();
    document->setModified(false);
}

void RichText::State::prepare() {
    document->setUndoRedoEnabled(false);
    document->setDocumentMargin(0);
    QTextOption option = document->defaultTextOption();
    option.setTabStopDistance(720 / twipsPerPixel);
    document->setDefaultTextOption(option);
    document->setDefaultFont(standardFormat().font());
}

RichText::RichText() : state_(std::make_unique<State>()) {}

RichText::RichText(const RichText& other)
    : state_(std::make_unique<State>(*other.state_->document, other.state_->unchangedSource())) {
    select(other.selectionStart(), other.selectionLength());
}

RichText::RichText(RichText&& other) noexcept : state_(std::move(other.state_)) {}

RichText& RichText::operator=(RichText other) noexcept {
    state_ = std::move(other.state_);
    return *this;
}

RichText::~RichText() = default;

bool RichText::isRtf(QStringView text) {
    return text.trimmed().startsWith(u"{\\rtf");
}

RichText RichText::fromRtf(const QString& rtf) {
    if (!isRtf(rtf))
        return fromPlain(rtf);
    RichText text;
    readRtf(QStringView(rtf).trimmed(), *text.state_->document);
    text.state_->selection.setPosition(0);
    text.state_->source = rtf;
    text.state_->document->setModified(false);
    return text;
}

RichText RichText::fromPlain(const QString& plain) {
    RichText text;
    text.state_->selection.insertText(plain, standardFormat());
    text.state_->selection.setPosition(0);
    return text;
}

QString RichText::rtf() const {
    const QString source = state_->unchangedSource();
    return source.isNull() ? writeRtf(*state_->document, 0, length()) : source;
}

const QTextDocument& RichText::document() const {
    return *state_->document;
}

QTextCursor RichText::cursor() const {
    return state_->selection;
}

void RichText::setCursor(const QTextCursor& cursor) {
    state_->selection = cursor;
}
