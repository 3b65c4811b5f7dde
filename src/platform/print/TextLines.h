#pragma once

#include "platform/print/PrintDocument.h"
#include "platform/print/PrintSteps.h"

/// Text broken into lines at a width. Places are counted from its top left corner.
struct TextLines {
    struct Line {
        double top;
        double bottom;
        int end; ///< position in the text where the next line begins
        QList<PrintStep> steps;
    };
    QList<Line> lines;

    double height() const { return lines.isEmpty() ? 0 : lines.last().bottom; }
};

/// Lays out a text, which may be RTF, in the font and spacing of the settings.
TextLines layText(const QString& text, const PrintSettings& settings, double width);
TextLines layText(const RichText& text, const PrintSettings& settings, double width);
