/*
 * Reads and changes the selection through the cursor that the derived class hands out. Each change
 * is made on a copy of that cursor and has to go back through setCursor(), or the new position and
 * the format set for typing would be lost. The questions about character formats all run through
 * common(), and the setters all go through merge().
 */
#include "platform/richtext/TextSelection.h"

#include "platform/richtext/Formats.h"
#include "platform/richtext/RichText.h"
#include "platform/richtext/RtfWriter.h"

#include <QTextBlock>
#include <QTextDocumentFragment>

// Qt marks line and paragraph ends by characters of its own.
static QString withReturns(QString text) {
    // One character replaces one, so positions in the text stay those in the document.
    for (QChar& c : text) {
        if (c == QChar::ParagraphSeparator || c == QChar::LineSeparator)
            c = u'\r';
    }
    return text;
}

/// What all characters of the selection have in common.
template<class Get>
static auto common(const QTextCursor& cursor, Get get) -> std::optional<decltype(get(QTextCharFormat()))> {
    // Without a selection the cursor's own format counts, which is the one for the next typed
    // text.
    if (!cursor.hasSelection())
        return get(cursor.charFormat());
    std::optional<decltype(get(QTextCharFormat()))> found;
    const int from = cursor.selectionStart(), to = cursor.selectionEnd();
    for (QTextBlock block = cursor.document()->findBlock(from); block.isValid() && block.position() < to;
         block = block.next()) {
        for (auto part = block.begin(); !part.atEnd(); ++part) {
            const QTextFragment fragment = part.fragment();
            // Leaves out neighbours that only touch the selection: from 2 on, a fragment at 0 with
            // two characters ends too early.
            if (fragment.position() + fragment.length() <= from || fragment.position() >= to)
                continue;
            const auto value = get(fragment.charFormat());
            if (found && *found != value)
                return std::nullopt;
            found = value;
        }
    }
    // Nothing is found when the selection holds only the ends of empty paragraphs; then the
    // cursor's format answers.
    return found ? found : get(cursor.charFormat());
}

QString TextSelection::plainText() const {
    // Selecting happens on a copy, so the user's selection stays.
    QTextCursor all = cursor();
    all.select(QTextCursor::Document);
    return withReturns(all.selectedText());
}

int TextSelection::length() const {
    // characterCount() includes the final paragraph end, so an empty document has length 0.
    return cursor().document()->characterCount() - 1;
}

void TextSelection::select(int start, int length) {
    const int all = this->length();
    // Both values are brought into range: in a text of 10, start 8 with length 5 selects 8 to 10,
    // and negative values count as 0.
    const int from = qBound(0, start, all);
    const int to = from + qBound(0, length, all - from);
    // A cursor that is moved forgets the format set for typing, even when it stays where it was.
    if (from == selectionStart() && to - from == selectionLength())
        return;
    QTextCursor moved = cursor();
    moved.setPosition(from);
    moved.setPosition(to, QTextCursor::KeepAnchor);
    setCursor(moved);
}

int TextSelection::selectionStart() const {
    return cursor().selectionStart();
}

int TextSelection::selectionLength() const {
    const QTextCursor now = cursor();
    return now.selectionEnd() - now.selectionStart();
}

QString TextSelection::selectedRtf() const {
    const QTextCursor now = cursor();
    // The whole text is left to the derived class's rtf(); writeRtf() serves the parts.
    if (now.selectionStart() == 0 && now.selectionEnd() == length())
        return rtf();
    return writeRtf(*now.document(), now.selectionStart(), now.selectionEnd());
}

void TextSelection::replaceSelection(const QString& plainText) {
    QTextCursor now = cursor();
    now.insertText(plainText);
    setCursor(now);
}

void TextSelection::replaceSelection(const RichText& text) {
    // Inserting replaces what is selected and leaves the cursor behind the new text. The fragment
    // brings the formats of the other document along.
    QTextCursor now = cursor();
    now.insertFragment(QTextDocumentFragment(&text.document()));
    setCursor(now);
}

std::optional<QString> TextSelection::fontName() const {
    return common(cursor(), fontNameOf);
}

std::optional<double> TextSelection::fontSize() const {
    return common(cursor(), fontSizeOf);
}

std::optional<bool> TextSelection::bold() const {
    return common(cursor(), isBold);
}

std::optional<bool> TextSelection::italic() const {
    return common(cursor(), [](const QTextCharFormat& format) { return format.fontItalic(); });
}

std::optional<bool> TextSelection::underline() const {
    return common(cursor(), [](const QTextCharFormat& format) { return format.fontUnderline(); });
}

std::optional<QRgb> TextSelection::color() const {
    return common(cursor(), colorOf);
}

// Alignment belongs to paragraphs, so blocks are compared instead of fragments. A block that
// begins right at the selection's end does not count; an empty selection gives the alignment of
// its own block.
std::optional<Qt::Alignment> TextSelection::alignment() const {
    const QTextCursor now = cursor();
    const auto of = [](const QTextBlock& block) {
        return block.blockFormat().alignment() & Qt::AlignHorizontal_Mask;
    };
    QTextBlock block = now.document()->findBlock(now.selectionStart());
    const Qt::Alignment first = of(block);
    for (; block.isValid() && block.position() < now.selectionEnd(); block = block.next()) {
        if (of(block) != first)
            return std::nullopt;
    }
    return first;
}

// Only the properties set in `change` are replaced, so a selection with mixed formats keeps its
// other differences.
void TextSelection::merge(const QTextCharFormat& change) {
    QTextCursor now = cursor();
    now.mergeCharFormat(change);
    setCursor(now);
}

void TextSelection::setFontName(const QString& name) {
    QTextCharFormat change;
    change.setFontFamilies(QStringList{name});
    merge(change);
}

void TextSelection::setFontSize(double points) {
    QTextCharFormat change;
    // Rounds to quarter points and allows no less than one: 10.3 becomes 41 quarters, 10.25
    // points, and 0 becomes 0.25.
    change.setFontPointSize(qMax(1, qRound(points * 4)) / 4.0);
    merge(change);
}

void TextSelection::setBold(bool on) {
    QTextCharFormat change;
    change.setFontWeight(on ? QFont::Bold : QFont::Normal);
    merge(change);
}

void TextSelection::setItalic(bool on) {
    QTextCharFormat change;
    change.setFontItalic(on);
    merge(change);
}

void TextSelection::setUnderline(bool on) {
    QTextCharFormat change;
    change.setFontUnderline(on);
    merge(change);
}

void TextSelection::setColor(QRgb color) {
    QTextCharFormat change;
    // QColor drops the alpha of a QRgb, so the text colour is always opaque.
    change.setForeground(QColor(color));
    merge(change);
}
