#include "platform/richtext/RtfBuilder.h"

#include "platform/forms/Twips.h"

#include <QTextBlock>
#include <QTextDocument>
#include <QTextFrame>

// The document marks frames, objects and paragraphs by characters of its own.
static bool isAllowed(char16_t c) {
    return (c >= 0x20 || c == u'\t') && c != QChar::ParagraphSeparator
           && c != QChar::ObjectReplacementCharacter && !(c >= 0xFDD0 && c <= 0xFDEF) && c < 0xFFFE;
}

RtfBuilder::RtfBuilder(QTextDocument& document, std::shared_ptr<const RtfTables> tables)
    : cursor_(&document), tables_(std::move(tables)) {
    cursor_.beginEditBlock();
}

void RtfBuilder::text(QStringView characters, const RtfFormat& format) {
    if (format.hidden || characters.isEmpty())
        return;
    startContent(format.character);
    if (runFormat_ != format.character) {
        insertRun();
        runFormat_ = format.character;
    }
    for (const QChar c : characters) {
        if (isAllowed(c.unicode()))
            run_ += c;
    }
}

void RtfBuilder::object(const QTextImageFormat& shown, const QString& rtf, const RtfFormat& format) {
    startContent(format.character);
    insertRun();
    runFormat_ = format.character;
    runFormat_.merge(shown);
    setKept(runFormat_, ObjectRtf, keep(rtf));
    run_ = QChar(QChar::ObjectReplacementCharacter);
    insertRun();
}

void RtfBuilder::invisible(const QString& rtf) {
    if (!anyContent_) {
        preamble_ += rtf;
        return;
    }
    insertRun();
    invisible_ += rtf;
}

void RtfBuilder::startContent(const QTextCharFormat& format) {
    if (!std::exchange(anyContent_, true))
        cursor_.setBlockCharFormat(format); // of what is typed when its text was deleted, as in those below
    if (paragraphEnded_) {
        cursor_.insertBlock(QTextBlockFormat(), format);
        paragraphEnded_ = false;
    }
    if (cellEnded_) {
        insertRun();
        cellEnded_ = false;
        runFormat_ = format;
        runFormat_.setProperty(CellEnd, true);
        run_ = QStringLiteral("\t");
        insertRun();
    }
}

void RtfBuilder::insertRun() {
    if (run_.isEmpty())
        return;
    if (!invisible_.isEmpty())
        setKept(runFormat_, RtfBefore, keep(std::exchange(invisible_, {})));
    cursor_.insertText(std::exchange(run_, {}), runFormat_);
    runFormat_ = {};
}

void RtfBuilder::endParagraph(const RtfFormat& format) {
    QTextBlockFormat paragraph = format.paragraph;
    QList<QTextOption::Tab> tabs = paragraph.tabPositions();
    for (QTextOption::Tab& tab : tabs)
        tab.position -= firstLineStart(paragraph);
    if (paragraph.textIndent() < 0) // the text behind a bullet begins where the next lines do
        tabs.prepend(QTextOption::Tab(-paragraph.textIndent(), QTextOption::LeftTab));
    paragraph.setTabPositions(tabs);
    finishParagraph(paragraph, format.character);
}

void RtfBuilder::finishParagraph(const QTextBlockFormat& paragraph, const QTextCharFormat& character) {
    startContent(character);
    insertRun();
    QTextBlockFormat complete = paragraph;
    if (std::exchange(pageEnded_, false))
        complete.setPageBreakPolicy(QTextFormat::PageBreak_AlwaysBefore);
    cursor_.setBlockFormat(complete);
    if (cursor_.block().length() == 1)
        cursor_.setBlockCharFormat(character);
    paragraphEnded_ = true;
}

void RtfBuilder::endPage(const RtfFormat& format) {
    if (anyContent_ && !paragraphEnded_)
        endParagraph(format);
    pageEnded_ = true;
}

void RtfBuilder::endCell(const RtfFormat& format) {
    startContent(format.character);
    cellEnded_ = true;
    cells_ << int(format.paragraph.alignment() & Qt::AlignHorizontal_Mask);
}

void RtfBuilder::endRow(const Kept& definition, QList<int> edges, const RtfFormat& format) {
    cellEnded_ = false;
    QTextBlockFormat row;
    if (!edges.isEmpty())
        edges.removeLast();
    QList<QTextOption::Tab> tabs;
    for (const int edge : edges)
        tabs << QTextOption::Tab(edge / twipsPerPixel, QTextOption::LeftTab);
    row.setTabPositions(tabs);
    if (definition) {
        setKept(row, RowRtf, definition);
        row.setProperty(CellAlignments, cells_);
    }
    cells_.clear();
    finishParagraph(row, format.character);
}

void RtfBuilder::finish(const RtfFormat& format) {
    if (!paragraphEnded_)
        endParagraph(format);
    if (!preamble_.isEmpty()) {
        QTextFrame* frame = cursor_.document()->rootFrame();
        QTextFrameFormat frameFormat = frame->frameFormat();
        setKept(frameFormat, PreambleRtf, keep(preamble_));
        frame->setFrameFormat(frameFormat);
    }
    cursor_.endEditBlock();
}
