#pragma once

#include "platform/print/PrintDocument.h"
#include "platform/print/PrintSteps.h"

/// Text broken into lines at a width. Places are counted from its top left corner.
struct TextLines {
    struct Line {
        double top;
        double bottom;
        int end; ///< position in the text where the next line begins
        bool onNewPage = false;
        bool withNext = false; ///< no page ends here: a paragraph leaves no single line behind, nor takes one
        QList<PrintStep> steps = {};
    };
    QList<Line> lines;

    double height() const { return lines.isEmpty() ? 0 : lines.last().bottom; }
};

/// Sets texts, which may be RTF, in the font and spacing of the settings.
struct Typesetter {
    const PrintSettings& settings;
    PrintPictures& pictures; ///< takes those that stand in texts

    TextLines lines(const QString& text, double width) const;
    TextLines lines(const RichText& text, double width) const;
    QList<double> widths(const QStringList& texts) const; ///< each on one line
};
