#include "platform/richtext/Paste.h"

#include "platform/richtext/Formats.h"
#include "platform/richtext/RtfReader.h"
#include "platform/text/CodePages.h"

#include <QMimeData>
#include <QTextBlock>
#include <QTextList>
#include <QTextTable>

static const QStringList& rtfTypes() {
    static const QStringList types{"text/rtf", "application/rtf", "text/richtext"};
    return types;
}

namespace {

/// Fetches nothing that a page refers to.
class ClosedDocument : public QTextDocument {
protected:
    QVariant loadResource(int, const QUrl&) override { return QByteArray(); }
};

QTextDocumentFragment fromRtf(const QString& rtf) {
    QTextDocument text;
    readRtf(rtf, text);
    QTextCursor cursor(&text);
    for (QTextBlock block = text.begin(); block.isValid(); block = block.next()) {
        QList<QTextFragment> parts;
        for (auto part = block.begin(); !part.atEnd(); ++part)
            parts << part.fragment();
        for (const QTextFragment& part : parts) {
            QTextCharFormat format = part.charFormat();
            if (format.background().style() == Qt::NoBrush && !format.isAnchor())
                continue;
            format.clearBackground();
            format.clearProperty(QTextFormat::IsAnchor);
            format.clearProperty(QTextFormat::AnchorHref);
            cursor.setPosition(part.position());
            cursor.setPosition(part.position() + part.length(), QTextCursor::KeepAnchor);
            cursor.setCharFormat(format);
        }
    }
    return QTextDocumentFragment(&text);
}

/// Whether the next paragraph is the neighbouring cell of a table.
bool isBesideNext(const QTextBlock& block) {
    const QTextCursor here(block), next(block.next());
    const QTextTable* table = here.currentTable();
    return table && next.currentTable() == table && table->cellAt(here).row() == table->cellAt(next).row();
}

QTextDocumentFragment fromHtml(const QString& html, const QTextCharFormat& around) {
    ClosedDocument page;
    page.setHtml(html);
    QTextDocument text;
    QTextCursor cursor(&text);
    for (QTextBlock block = page.begin(); block.isValid(); block = block.next()) {
        QTextBlockFormat paragraph;
        paragraph.setAlignment(block.blockFormat().alignment());
        cursor.setBlockFormat(paragraph);
        if (const QTextList* list = block.textList()) {
            const bool counted = list->format().style() <= QTextListFormat::ListDecimal;
            cursor.insertText((counted ? list->itemText(block) : QString("•")) + u'\t', around);
        }
        for (auto part = block.begin(); !part.atEnd(); ++part) {
            const QTextCharFormat found = part.fragment().charFormat();
            QTextCharFormat format = around;
            format.setFontWeight(isBold(found) ? QFont::Bold : QFont::Normal);
            format.setFontItalic(found.fontItalic());
            format.setFontUnderline(found.fontUnderline() && !found.isAnchor());
            cursor.insertText(part.fragment().text().remove(QChar(QChar::ObjectReplacementCharacter)),
                              format);
        }
        const QTextBlock next = block.next();
        if (!next.isValid() || (next == page.lastBlock() && next.length() == 1))
            break; // a page that ends in a table has an empty paragraph behind it
        if (isBesideNext(block))
            cursor.insertText("\t", around);
        else
            cursor.insertBlock(QTextBlockFormat(), around);
    }
    return QTextDocumentFragment(&text);
}

} // namespace

QTextDocumentFragment pastedText(const QMimeData& source, const QTextCharFormat& around) {
    for (const QString& type : rtfTypes()) {
        if (const QString rtf = text::decode(source.data(type)); rtf.startsWith(u"{\\rtf"))
            return fromRtf(rtf);
    }
    if (source.hasHtml())
        return fromHtml(source.html(), around);
    QTextDocument text;
    QTextCursor(&text).insertText(source.text(), around);
    return QTextDocumentFragment(&text);
}

void offerRtf(QMimeData& data, const QString& rtf) {
    for (const QString& type : rtfTypes())
        data.setData(type, rtf.toLatin1());
}

bool holdsRtf(const QMimeData& data) {
    return std::any_of(rtfTypes().begin(), rtfTypes().end(),
                       [&](const QString& type) { return data.hasFormat(type); });
}
