#pragma once

#include "platform/richtext/RtfFormat.h"

#include <QTextCursor>
#include <QTextImageFormat>

/// Puts what the reader finds into a document. A paragraph, page or cell that has ended is followed by
/// another only when something comes.
class RtfBuilder {
public:
    RtfBuilder(QTextDocument& document, std::shared_ptr<const RtfTables> tables);

    void text(QStringView characters, const RtfFormat& format);
    /// A picture or another object, as one character.
    void object(const QTextImageFormat& shown, const QString& rtf, const RtfFormat& format);
    /// Something that is not shown but written again at this place.
    void invisible(const QString& rtf);
    bool isEmpty() const { return !anyContent_; }

    void endParagraph(const RtfFormat& format);
    void endPage(const RtfFormat& format);
    /// A table row becomes one paragraph, with tabs between its cells.
    void endCell(const RtfFormat& format);
    void endRow(const Kept& definition, QList<int> edges, const RtfFormat& format);

    void finish(const RtfFormat& format);

private:
    void startContent(const QTextCharFormat& format);
    void insertRun();
    void finishParagraph(const QTextBlockFormat& paragraph, const QTextCharFormat& character);
    Kept keep(const QString& rtf) const { return std::make_shared<KeptRtf>(KeptRtf{rtf, tables_}); }

    QTextCursor cursor_;
    const std::shared_ptr<const RtfTables> tables_;

    QString run_; ///< text of one format that waits to be inserted
    QTextCharFormat runFormat_;
    QString invisible_; ///< waits for the text behind it
    QString preamble_;
    QVariantList cells_; ///< the alignments of the cells that have ended in this row
    bool cellEnded_ = false;
    bool paragraphEnded_ = false;
    bool pageEnded_ = false;
    bool anyContent_ = false;
};
