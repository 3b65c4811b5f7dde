/*
 * Sets plain or RTF text in lines at a given width and records what is to be drawn: letters,
 * backgrounds, underlines and pictures. A string is first looked up among the recent texts; only
 * when it is not there does setAnew split it, or pass RTF on to the overload for rich text, which
 * by itself keeps nothing. Both ways end in setLines and append, which stacks paragraph below
 * paragraph. Recorded pictures are numbers in `pictures`, so lines kept in `recent` make sense
 * only together with the collection they were set with.
 */
#include "platform/print/Typesetter.h"

#include "platform/forms/Look.h"
#include "platform/forms/Twips.h"
#include "platform/text/Numbers.h"

#include <QTextBlock>
#include <QTextLayout>
#include <QUrl>
#include <QtEndian>

// Everything is laid out on a device of 1440 dots an inch: a font of 10 points is 200 dots high there, and
// one dot is one twip.

namespace {

/// Characters of one format.
struct Fragment {
    // Counted within the paragraph; `end` is the first character after it.
    int start;
    int end;
    QTextCharFormat format;
    // Settled when the fragment is made, with the settings' colour where the text names none.
    QRgb color;
    int picture = -1; ///< the one character stands for this
    // In twips. It stays invalid, with a height of -1, for letters.
    QSizeF size = {};
};

struct Paragraph {
    int position; ///< in the whole text
    QString text;
    QFont font;
    // Its margins and tabs are still in the document's unit and pass through toTwips where they
    // are used.
    QTextBlockFormat format = {};
    QList<Fragment> fragments = {};
};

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

QTextCharFormat inDots(QTextCharFormat format) {
    if (format.hasProperty(QTextFormat::FontPointSize)) {
        format.setProperty(QTextFormat::FontPixelSize, dots(format.fontPointSize()));
        format.clearProperty(QTextFormat::FontPointSize);
    }
    format.setFontHintingPreference(QFont::PreferVerticalHinting);
    return format;
}

/// Glyphs of a part of a line, their places counted from `place`.
QList<QGlyphRun> glyphsOf(const QTextLine& line, int from, int to, const QPointF& place) {
    QList<QGlyphRun> glyphs = line.glyphRuns(from, to - from);
    for (QGlyphRun& run : glyphs) {
        QList<QPointF> positions = run.positions();
        for (QPointF& position : positions)
            position -= place;
        run.setPositions(positions);
    }
    return glyphs;
}

// The offset from the base line, where up is negative: at 200 dots a superscript rises by 66.7 and
// a subscript sinks by 25.
QPointF raised(const QTextCharFormat& format) {
    const double size = format.intProperty(QTextFormat::FontPixelSize);
    if (format.verticalAlignment() == QTextCharFormat::AlignSuperScript)
        return {0, -size / 3};
    return {0, format.verticalAlignment() == QTextCharFormat::AlignSubScript ? size / 8 : 0};
}

/// What the font wants to stay free between its lines.
double gapOf(const QRawFont& font) {
    // The line gap is a signed 16 bit number at byte 8 of this table, most significant byte first,
    // so 10 bytes are needed. A font without the table counts as having no gap.
    const QByteArray heights = font.fontTable("hhea");
    if (heights.size() < 10)
        return 0;
    // The table counts in units of the em: 67 of 2048 units at 200 dots are 6.543, which becomes
    // 6.546875 in steps of 1/64.
    const double gap = qFromBigEndian<qint16>(heights.constData() + 8) * font.pixelSize() / font.unitsPerEm();
    return std::round(gap * 64) / 64; // as exactly as Qt counts
}

/// With that gap, which newer versions of Qt leave out: a document has the same pages at each desk.
double naturalHeight(const QTextLine& line, const QFont& font) {
    // The line's height contains its leading only because append calls setLeadingIncluded before
    // it comes here.
    if (line.leading() > 0)
        return line.height();
    const QList<QGlyphRun> glyphs = line.glyphRuns();
    double above = line.ascent();
    // Letters that the font lacks come from other fonts, so the highest run decides. An ascent of
    // 181 with a gap of 6.5 and a descent of 42.4 gives 229.9, rounded up to 230.
    for (const QGlyphRun& run : glyphs)
        above = qMax(above, run.rawFont().ascent() + gapOf(run.rawFont()));
    if (glyphs.isEmpty())
        above += gapOf(QRawFont::fromFont(font));
    return std::ceil(above + line.descent());
}

// Records the characters `from` up to `to` of one fragment. The background stands ahead of the
// letters in the list and their lines behind them, so that drawing in this order covers no letter.
void appendSteps(QList<PrintStep>& steps, const QTextLine& line, const Paragraph& paragraph,
                 const Fragment& fragment, int from, int to) {
    // The line's beginning is known without a look at its letters.
    const double left = from == line.textStart() ? line.naturalTextRect().left() : line.cursorToX(from);
    const QPointF place(left, line.y() + line.ascent());
    // A picture stands on the base line. The letter that holds its place is not recorded, as this
    // returns before the text.
    if (fragment.picture >= 0) {
        steps << PictureStep{{place - QPointF(0, fragment.size.height()), fragment.size}, fragment.picture};
        return;
    }
    if (fragment.format.background().style() != Qt::NoBrush) {
        const QRectF behind(place.x(), line.y(), line.cursorToX(to) - place.x(),
                            naturalHeight(line, paragraph.font));
        steps << RectangleStep{behind, Qt::NoPen, fragment.format.background()};
    }
    // The places are taken without the raise, which is added to the step's own place below; adding
    // it here as well would raise the letters twice.
    const QList<QGlyphRun> glyphs = glyphsOf(line, from, to, place);
    if (glyphs.isEmpty())
        return;
    steps << TextStep{place + raised(fragment.format), paragraph.text.mid(from, to - from), fragment.color,
                      glyphs};

    const QRawFont font = glyphs.first().rawFont();
    // Flat ends stop exactly at the fragment's edges instead of reaching over them by half the
    // pen's width.
    const QPen pen(QColor(fragment.color), font.lineThickness(), Qt::SolidLine, Qt::FlatCap);
    const auto draw = [&](double y) { steps << LineStep{{place.x(), y, line.cursorToX(to), y}, pen}; };
    // Measured from the base line of the line, not from raised letters, so an underline runs
    // straight through a superscript.
    if (fragment.format.fontUnderline())
        draw(place.y() + font.underlinePosition());
    if (fragment.format.fontStrikeOut())
        draw(place.y() - font.xHeight() / 2);
}

QList<PrintStep> stepsOf(const QTextLine& line, const Paragraph& paragraph) {
    QList<PrintStep> steps;
    const int start = line.textStart();
    int end = start + line.textLength();
    // Backgrounds and underlines end with the last visible character; the blanks behind it still
    // count in the line's `end`.
    while (end > start && paragraph.text[end - 1].isSpace())
        --end;
    for (const Fragment& fragment : paragraph.fragments) {
        const int from = qMax(start, fragment.start);
        const int to = qMin(end, fragment.end);
        if (from < to)
            appendSteps(steps, line, paragraph, fragment, from, to);
    }
    return steps;
}

/// How far the pictures of a line reach above its letters.
double picturesAbove(const QTextLine& line, const Paragraph& paragraph) {
    double above = 0;
    for (const Fragment& fragment : paragraph.fragments) {
        // A picture 600 high on a line with an ascent of 180 reaches 420 above it. Letters have an
        // invalid size and come out below 0, so they change nothing.
        if (fragment.start >= line.textStart() && fragment.start < line.textStart() + line.textLength())
            above = qMax(above, fragment.size.height() - line.ascent());
    }
    return above;
}

// The paragraph's own rule comes first, then the spacing of the settings, which stretches fixed
// heights too: 230 at 150 percent is 345, and at a spacing of 120 it is 414. A spacing of 0 or
// less counts as 100.
double lineHeight(double natural, const QTextBlockFormat& format, double spacing) {
    double height = natural;
    if (format.lineHeightType() == QTextBlockFormat::ProportionalHeight)
        height *= format.lineHeight() / 100;
    else if (format.lineHeightType() == QTextBlockFormat::FixedHeight)
        height = toTwips(format.lineHeight());
    else if (format.lineHeightType() == QTextBlockFormat::MinimumHeight)
        height = qMax(height, toTwips(format.lineHeight()));
    return std::round(height * (spacing > 0 ? spacing : 100) / 100); // callers reckon in whole twips
}

QTextOption optionOf(const Paragraph& paragraph, double width) {
    QTextOption option(paragraph.format.alignment());
    option.setUseDesignMetrics(true);
    // Half an inch, for tabs behind the last stop that the paragraph sets.
    option.setTabStopDistance(720);
    QList<QTextOption::Tab> tabs = paragraph.format.tabPositions();
    for (QTextOption::Tab& tab : tabs)
        tab.position = toTwips(tab.position);
    option.setTabs(tabs);
    // Some texts may rather reach beyond their column: numbers, which nobody could read in pieces, and what
    // stands in a column that only keeps a distance.
    const bool whole = width < paragraph.font.pixelSize() || text::isNumber(paragraph.text);
    option.setWrapMode(whole ? QTextOption::NoWrap : QTextOption::WrapAtWordBoundaryOrAnywhere);
    return option;
}

void append(TextLines& all, const Paragraph& paragraph, double spacing, double width) {
    const QTextBlockFormat& format = paragraph.format;
    QTextLayout layout(paragraph.text, paragraph.font);
    layout.setCacheEnabled(true); // its letters are looked at again below
    layout.setTextOption(optionOf(paragraph, width));
    QList<QTextLayout::FormatRange> formats;
    for (const Fragment& fragment : paragraph.fragments) {
        // An empty format would say nothing: plain text without underline is set in the
        // paragraph's font alone.
        if (!fragment.format.isEmpty())
            formats.append({fragment.start, fragment.end - fragment.start, fragment.format});
    }
    layout.setFormats(formats);

    // Earlier paragraphs have their lines in the same list, so line `i` of this layout is found at
    // `first + i`.
    const qsizetype first = all.lines.size();
    double top = all.height() + toTwips(format.topMargin());
    double behindBullet = 0; // where the lines below it begin, too
    layout.beginLayout();
    for (QTextLine line = layout.createLine(); line.isValid(); line = layout.createLine()) {
        const double left =
            toTwips(format.leftMargin() + (line.textStart() == 0 ? format.textIndent() : 0)) + behindBullet;
        // The width breaks the line, so the measurements below need it first. It is kept at 1 or
        // more in case the margins take up the whole column.
        line.setLineWidth(qMax(1.0, width - left - toTwips(format.rightMargin())));
        // Lines below a bullet begin under the text, not under the bullet. This must be measured
        // before setPosition, while the line still stands at 0: with a margin of 300 and a bullet
        // 120 wide they begin at 420, but later the margin would count twice.
        if (line.textStart() == 0 && format.textIndent() == 0 && paragraph.text.startsWith(u"• "))
            behindBullet = line.cursorToX(2);
        line.setLeadingIncluded(true);
        const double above = picturesAbove(line, paragraph);
        const double natural = naturalHeight(line, paragraph.font);
        const double height = lineHeight(natural, format, spacing);
        // Pictures push the letters down by what they need above them. The rest of the spacing is
        // halved: a natural height of 230 in a height of 276 moves them by 23. With a fixed height
        // that is too small the letters reach out evenly on both sides.
        line.setPosition({left, top + above + (height - natural) / 2});
        // Whole twips here keep fractions of tops and picture heights from adding up down the
        // text.
        const double bottom = std::round(top + above + height);
        all.lines.append({top, bottom, paragraph.position + line.textStart() + line.textLength()});
        top = bottom;
    }
    layout.endLayout();
    for (int i = 0; i < layout.lineCount(); ++i)
        all.lines[first + i].steps = stepsOf(layout.lineAt(i), paragraph);
    // Marks the first line and the last but one. Of four lines, only the second may end a page;
    // two or three lines stay together, as each but the last is marked.
    if (layout.lineCount() > 1)
        all.lines[first].withNext = all.lines[all.lines.size() - 2].withNext = true;
    all.lines[first].onNewPage = format.pageBreakPolicy() & QTextFormat::PageBreak_AlwaysBefore;
    // The space below belongs to the last line and so counts in height(), on which the next
    // paragraph builds.
    all.lines.last().bottom += toTwips(format.bottomMargin());
    // One more for the line end, so that this is the position of the next paragraph.
    all.lines.last().end = paragraph.position + int(paragraph.text.size()) + 1;
}

TextLines setLines(QList<Paragraph> paragraphs, double spacing, double width) {
    // "a\n" is one line, "a\n\n" two. A text that is empty altogether keeps its paragraph and with
    // it the height of a line.
    if (paragraphs.size() > 1 && paragraphs.last().text.isEmpty())
        paragraphs.removeLast(); // a line end at the very end opens no further line
    TextLines lines;
    for (const Paragraph& paragraph : paragraphs)
        append(lines, paragraph, spacing, width);
    return lines;
}

// The document may hold a picture as the bytes of a file or already decoded. If it has none under
// this name, the result is a null image.
QImage pictureOf(const QTextDocument& document, const QTextImageFormat& format) {
    const QVariant data = document.resource(QTextDocument::ImageResource, QUrl(format.name()));
    return data.typeId() == QMetaType::QByteArray ? QImage::fromData(data.toByteArray())
                                                  : data.value<QImage>();
}

} // namespace

// The reference points into the cache and holds only until a later insertion or clear() drops the
// entry; Typesetter::lines therefore returns a copy.
const TextLines& RecentTexts::lines(const QString& text, double width, const PrintSettings& settings,
                                    const std::function<TextLines()>& set) {
    // One bit for each switch and the alignment above them, where its flags have room: bold,
    // underlined and left aligned is 1 + 4 + 8 = 13. A setting that changes the lines must go into
    // the key, or lines of the old look would be found again.
    const int style =
        settings.bold | settings.italic << 1 | settings.underline << 2 | int(settings.alignment) << 3;
    const Key key{text,  settings.fontName, width, settings.fontSize, settings.lineSpacing,
                  style, settings.textColor};
    if (const TextLines* known = texts_.object(key))
        return *known;
    auto* lines = new TextLines(set());
    texts_.insert(key, lines);
    return *lines;
}

TextLines Typesetter::lines(const QString& text, double width) const {
    return recent.lines(text, width, settings, [&] { return setAnew(text, width); });
}

TextLines Typesetter::setAnew(const QString& text, double width) const {
    // The result is kept under the RTF string itself, so a repeated one is not parsed again.
    // Alignment and underline of the settings do not apply to it.
    if (RichText::isRtf(text))
        return lines(RichText::fromRtf(text), width);
    const QFont font = fontOf(settings);
    QTextBlockFormat format;
    format.setAlignment(settings.alignment);
    QTextCharFormat characters;
    // Set only when wanted: with underlining switched off the format stays empty and append leaves
    // it out.
    if (settings.underline)
        characters.setFontUnderline(true);

    QList<Paragraph> paragraphs;
    int position = 0;
    for (const QString& line : look::lines(text).split(u'\n')) {
        const int length = int(line.size());
        paragraphs.append({position, line, font, format, {{0, length, characters, settings.textColor}}});
        position += length + 1;
    }
    return setLines(paragraphs, settings.lineSpacing, width);
}

TextLines Typesetter::lines(const RichText& text, double width) const {
    const QFont font = fontOf(settings);
    QList<Paragraph> paragraphs;
    for (QTextBlock block = text.document().begin(); block.isValid(); block = block.next()) {
        // What the block says about its font wins, and the settings fill in the rest.
        const QFont ownFont = inDots(block.charFormat()).font().resolve(font); // counts in empty paragraphs
        Paragraph paragraph{block.position(), block.text(), ownFont, block.blockFormat()};
        for (auto part = block.begin(); !part.atEnd(); ++part) {
            const int start = part.fragment().position() - block.position();
            const QTextCharFormat format = inDots(part.fragment().charFormat());
            const QBrush brush = format.foreground();
            Fragment fragment{start, start + part.fragment().length(), format,
                              brush.style() == Qt::NoBrush ? settings.textColor : brush.color().rgb()};
            if (format.isImageFormat()) {
                // A letter keeps the picture's place in the line.
                const QTextImageFormat image = format.toImageFormat();
                fragment.size = {toTwips(image.width()), toTwips(image.height())};
                // The size is given along with the picture and must be known by now, since it
                // decides how finely the picture is kept.
                fragment.picture = pictures.add(pictureOf(text.document(), image), fragment.size);
                // Without the old format the letter is set in `ownFont`, the one it is measured
                // with in the next line.
                fragment.format = QTextCharFormat();
                const double letter = QFontMetricsF(ownFont).horizontalAdvance(u'x');
                fragment.format.setFontLetterSpacingType(QFont::AbsoluteSpacing);
                // Letter spacing widens the letter to the picture: at a width of 1500 and a letter
                // of 100 it is 1400. Lines then break around the picture as around any letter.
                fragment.format.setFontLetterSpacing(fragment.size.width() - letter);
                paragraph.text.replace(start, 1, u'x');
            }
            paragraph.fragments << fragment;
        }
        paragraphs << paragraph;
    }
    return setLines(paragraphs, settings.lineSpacing, width);
}

// Measures the strings as they stand, without looking for RTF or line ends. Rounding up, as from
// 1203.2 to 1204, keeps a column of this width from being a fraction too narrow for its text.
QList<double> Typesetter::widths(const QStringList& texts) const {
    const QFontMetricsF metrics(fontOf(settings));
    QList<double> widths;
    for (const QString& text : texts)
        widths << std::ceil(metrics.horizontalAdvance(text));
    return widths;
}
