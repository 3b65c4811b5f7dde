/*
 * Breaks plain or RTF text into lines at a given width and records them as text steps whose glyphs
 * already have their places. Both layText functions only collect paragraphs, one from split
 * strings and the settings, the other from the blocks of a document. layOut then hands them in
 * order to append, which stacks their lines below what the result already holds, so the order of
 * paragraphs is the order on paper. Paragraph positions count from the beginning of the whole
 * text, fragments from the beginning of their paragraph.
 */
#include "platform/print/TextLines.h"

#include "platform/forms/Twips.h"

#include <QTextBlock>
#include <QTextLayout>

// Everything is laid out on a device of 1440 dots an inch: a font of 10 points is 200 dots high there, and
// one dot is one twip.

namespace {

// A stretch of one look, from `start` up to but not including `end`.
struct Fragment {
    int start;
    int end;
    QRgb color;
    bool underline;
};

struct Paragraph {
    int position = 0; ///< in the whole text
    QString text;
    QFont font;
    QList<QTextLayout::FormatRange> formats = {};
    QList<Fragment> fragments = {};
    Qt::Alignment alignment = Qt::AlignLeft;
    double left = 0;
    double right = 0;
    double firstLine = 0;
    double above = 0;
    double below = 0;
    QList<QTextOption::Tab> tabs = {};
};

// QFont refuses a pixel size of 0 or less, so tiny sizes end at 1. A size of 8.25 points becomes
// 165 dots.
int dots(double points) {
    return qMax(1, qRound(points * twipsPerPoint));
}

QFont fontOf(const PrintSettings& settings) {
    QFont font(settings.fontName);
    font.setPixelSize(dots(settings.fontSize));
    font.setBold(settings.bold);
    font.setItalic(settings.italic);
    font.setHintingPreference(QFont::PreferVerticalHinting);
    return font;
}

TextStep cut(const QTextLine& line, const QString& text, const Fragment& fragment, int from, int to) {
    const QPointF place(line.cursorToX(from), line.y() + line.ascent());
    TextStep step{place,
                  line.cursorToX(to) - place.x(),
                  text.mid(from, to - from),
                  fragment.color,
                  fragment.underline,
                  line.glyphRuns(from, to - from)};
    // The layout gives places from its own corner. Counted from `place` they stay right when the
    // step is moved: with `place` at (500, 300), a glyph at (620, 300) gets (120, 0).
    for (QGlyphRun& run : step.glyphs) {
        QList<QPointF> positions = run.positions();
        for (QPointF& position : positions)
            position -= place;
        run.setPositions(positions);
    }
    return step;
}

QList<PrintStep> stepsOf(const QTextLine& line, const Paragraph& paragraph) {
    QList<PrintStep> steps;
    const int start = line.textStart();
    int end = start + line.textLength();
    // Blanks at the end of a line get no step, so no underline runs on behind the last word. They
    // still count in the line's `end`.
    while (end > start && paragraph.text[end - 1].isSpace())
        --end;
    for (const Fragment& fragment : paragraph.fragments) {
        // The part that line and fragment share: a line over 10 to 25 and a fragment over 20 to 40
        // give 20 to 25. Without overlap `from` is not below `to`, and nothing is cut.
        const int from = qMax(start, fragment.start);
        const int to = qMin(end, fragment.end);
        // Blanks alone show nothing unless they are underlined.
        if (from < to
            && (fragment.underline || !QStringView(paragraph.text).mid(from, to - from).trimmed().isEmpty()))
            steps << cut(line, paragraph.text, fragment, from, to);
    }
    return steps;
}

void append(TextLines& lines, const Paragraph& paragraph, double lineSpacing, double width) {
    QTextLayout layout(paragraph.text, paragraph.font);
    layout.setFormats(paragraph.formats);
    QTextOption option(paragraph.alignment);
    option.setUseDesignMetrics(true);
    option.setTabStopDistance(720);
    option.setTabs(paragraph.tabs);
    // No letter fits into a column that only keeps a distance: what stands there may reach beyond it.
    const bool narrow = width < paragraph.font.pixelSize();
    option.setWrapMode(narrow ? QTextOption::ManualWrap : QTextOption::WrapAtWordBoundaryOrAnywhere);
    layout.setTextOption(option);

    double top = lines.height() + paragraph.above;
    layout.beginLayout();
    for (QTextLine line = layout.createLine(); line.isValid(); line = layout.createLine()) {
        const double left = paragraph.left + (line.textStart() == 0 ? paragraph.firstLine : 0);
        // Setting the width is what breaks the line, so it comes before its height is asked for
        // and before the next line is created. Margins wider than the column would make it
        // negative, hence at least 1.
        line.setLineWidth(qMax(1.0, width - left - paragraph.right));
        line.setLeadingIncluded(true);
        const double height = qRound(line.height() * lineSpacing / 100);
        line.setPosition({left, top + (height - line.height()) / 2});
        top += height;
    }
    layout.endLayout();

    // This second pass must add up the same rounded heights as the first, or the tops and bottoms
    // would not fit the places that the lines were given there.
    top = lines.height() + paragraph.above;
    for (int i = 0; i < layout.lineCount(); ++i) {
        const QTextLine line = layout.lineAt(i);
        const double bottom = top + qRound(line.height() * lineSpacing / 100);
        lines.lines.append({top, bottom, paragraph.position + line.textStart() + line.textLength(),
                            stepsOf(line, paragraph)});
        top = bottom;
    }
    // There is a last line even for an empty paragraph, since a layout always yields a first line.
    // The space below adds to the next paragraph's space above: 100 and 60 leave 160 free.
    lines.lines.last().bottom += paragraph.below;
    // The line end counts as one character. For "ab\ncd" the first paragraph ends at 3, where the
    // second begins.
    lines.lines.last().end = paragraph.position + int(paragraph.text.size()) + 1;
}

TextLines layOut(QList<Paragraph> paragraphs, const PrintSettings& settings, double width) {
    // "a\n" gives one line and "a\n\n" two. An empty text keeps its only paragraph and so has the
    // height of a line.
    if (paragraphs.size() > 1 && paragraphs.last().text.isEmpty())
        paragraphs.removeLast(); // a line end at the very end opens no further line
    TextLines lines;
    for (const Paragraph& paragraph : paragraphs)
        append(lines, paragraph, settings.lineSpacing, width);
    return lines;
}

Paragraph paragraphOf(const QTextBlock& block, const PrintSettings& settings) {
    Paragraph paragraph{block.position(), block.text(), fontOf(settings)};
    const QTextBlockFormat format = block.blockFormat();
    paragraph.alignment = format.alignment();
    paragraph.left = toTwips(format.leftMargin());
    paragraph.right = toTwips(format.rightMargin());
    paragraph.firstLine = toTwips(format.textIndent());
    paragraph.above = toTwips(format.topMargin());
    paragraph.below = toTwips(format.bottomMargin());
    paragraph.tabs = format.tabPositions();
    for (QTextOption::Tab& tab : paragraph.tabs)
        tab.position = toTwips(tab.position);

    // A point size would be converted with the resolution of the device, so it is replaced by
    // dots. A format without a size gets none here and takes that of the paragraph's font.
    const auto inDots = [](QTextCharFormat characters) {
        if (characters.hasProperty(QTextFormat::FontPointSize)) {
            characters.setProperty(QTextFormat::FontPixelSize, dots(characters.fontPointSize()));
            characters.clearProperty(QTextFormat::FontPointSize);
        }
        characters.setFontHintingPreference(QFont::PreferVerticalHinting);
        return characters;
    };
    paragraph.font = inDots(block.charFormat()).font().resolve(paragraph.font); // of an empty paragraph
    for (auto fragment = block.begin(); !fragment.atEnd(); ++fragment) {
        const QTextCharFormat characters = fragment.fragment().charFormat();
        const int start = fragment.fragment().position() - block.position();
        const int length = fragment.fragment().length();
        paragraph.formats.append({start, length, inDots(characters)});
        const QBrush brush = characters.foreground();
        paragraph.fragments.append({start, start + length,
                                    brush.style() == Qt::NoBrush ? settings.textColor : brush.color().rgb(),
                                    characters.fontUnderline()});
    }
    return paragraph;
}

} // namespace

TextLines layText(const QString& text, const PrintSettings& settings, double width) {
    // RTF brings its own alignment and underlining; those of the settings count for plain text
    // only.
    if (RichText::isRtf(text))
        return layText(RichText::fromRtf(text), settings, width);
    const QFont font = fontOf(settings);
    QString lineEnds = text;
    // The pairs go first, otherwise "\r\n" would become two line ends. Positions count in the text
    // after this change.
    lineEnds.replace("\r\n", "\n").replace(u'\r', u'\n');
    QList<Paragraph> paragraphs;
    int position = 0;
    for (const QString& line : lineEnds.split(u'\n')) {
        const int length = int(line.size());
        paragraphs.append({position, line, font});
        paragraphs.last().fragments.append({0, length, settings.textColor, settings.underline});
        paragraphs.last().alignment = settings.alignment;
        position += length + 1;
    }
    return layOut(paragraphs, settings, width);
}

TextLines layText(const RichText& text, const PrintSettings& settings, double width) {
    QList<Paragraph> paragraphs;
    for (QTextBlock block = text.document().begin(); block.isValid(); block = block.next())
        paragraphs.append(paragraphOf(block, settings));
    return layOut(paragraphs, settings, width);
}
