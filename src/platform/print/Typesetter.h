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

/// Texts that were set lately: most are measured before they are printed, and lists repeat them.
class RecentTexts {
public:
    void clear() { texts_.clear(); }
    const TextLines& lines(const QString& text, double width, const PrintSettings& settings,
                           const std::function<TextLines()>& set);

private:
    /// All that the lines depend on.
    struct Key {
        QString text, font;
        double width, size, spacing;
        int style;
        QRgb color;
        bool operator==(const Key&) const = default;
        friend size_t qHash(const Key& key, size_t seed) {
            return qHashMulti(seed, key.text, key.font, key.width, key.size, key.spacing, key.style,
                              key.color);
        }
    };
    QCache<Key, TextLines> texts_{500};
};

/// Sets texts, which may be RTF, in the font and spacing of the settings.
struct Typesetter {
    const PrintSettings& settings;
    PrintPictures& pictures; ///< takes those that stand in texts
    RecentTexts& recent;

    TextLines lines(const QString& text, double width) const;
    TextLines lines(const RichText& text, double width) const;
    QList<double> widths(const QStringList& texts) const; ///< each on one line

private:
    TextLines setAnew(const QString& text, double width) const;
};
