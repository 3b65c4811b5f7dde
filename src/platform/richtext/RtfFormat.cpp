#include "platform/richtext/RtfFormat.h"

#include "platform/forms/Twips.h"

namespace {

struct Context {
    RtfFormat& format;
    const RtfTables& tables;
    const int number; // 0 for a word without one
    const bool hasNumber;
    /// Switches: \b is on, \b0 off.
    bool on() const { return !hasNumber || number != 0; }
};
using Action = void (*)(const Context&);

double pixels(int twips) {
    return qBound(-31680, twips, 31680) / twipsPerPixel; // 22 inches, the most that any page has
}

std::optional<QRgb> color(const Context& word) {
    return word.tables.colors.value(word.number);
}

void setBackground(const Context& word) {
    if (const auto rgb = color(word))
        word.format.character.setBackground(QColor(*rgb));
    else
        word.format.character.clearBackground();
}

template<Qt::AlignmentFlag alignment>
void align(const Context& word) {
    word.format.paragraph.setAlignment(alignment);
}

template<QTextCharFormat::VerticalAlignment alignment>
void raise(const Context& word) {
    word.format.character.setVerticalAlignment(word.on() ? alignment : QTextCharFormat::AlignNormal);
}

void underline(const Context& word) {
    word.format.character.setFontUnderline(word.on());
}

// The type stands in front of the place: \tqr\tx9000.
template<QTextOption::TabType type>
void setTabType(const Context& word) {
    word.format.nextTab = type;
}

void addTab(const Context& word) {
    QList<QTextOption::Tab> tabs = word.format.paragraph.tabPositions();
    if (word.number > 0 && tabs.size() < 64)
        tabs << QTextOption::Tab(pixels(word.number), word.format.nextTab);
    word.format.paragraph.setTabPositions(tabs);
    word.format.nextTab = QTextOption::LeftTab;
}

// \sl: above 0 at least, below 0 exactly so many twips; with \slmult1 so many 240ths of a line.
void setLineSpacing(const Context& word) {
    if (word.number == 0)
        word.format.paragraph.setLineHeight(0, QTextBlockFormat::SingleHeight);
    else
        word.format.paragraph.setLineHeight(qAbs(pixels(word.number)), word.number > 0
                                                                           ? QTextBlockFormat::MinimumHeight
                                                                           : QTextBlockFormat::FixedHeight);
}

void multiplyLineSpacing(const Context& word) {
    QTextBlockFormat& paragraph = word.format.paragraph;
    if (word.on() && paragraph.lineHeightType() == QTextBlockFormat::MinimumHeight)
        paragraph.setLineHeight(paragraph.lineHeight() * twipsPerPixel / 2.4,
                                QTextBlockFormat::ProportionalHeight);
}

const QHash<QStringView, Action>& actions() {
    static const QHash<QStringView, Action> all{
        {u"b",
         [](const Context& w) { w.format.character.setFontWeight(w.on() ? QFont::Bold : QFont::Normal); }},
        {u"i", [](const Context& w) { w.format.character.setFontItalic(w.on()); }},
        {u"ul", underline},
        {u"uld", underline},
        {u"uldash", underline},
        {u"uldb", underline},
        {u"ulth", underline},
        {u"ulw", underline},
        {u"ulwave", underline},
        {u"ulnone", [](const Context& w) { w.format.character.setFontUnderline(false); }},
        {u"strike", [](const Context& w) { w.format.character.setFontStrikeOut(w.on()); }},
        {u"super", raise<QTextCharFormat::AlignSuperScript>},
        {u"sub", raise<QTextCharFormat::AlignSubScript>},
        {u"nosupersub",
         [](const Context& w) { w.format.character.setVerticalAlignment(QTextCharFormat::AlignNormal); }},
        {u"caps",
         [](const Context& w) {
             w.format.character.setFontCapitalization(w.on() ? QFont::AllUppercase : QFont::MixedCase);
         }},
        {u"scaps",
         [](const Context& w) {
             w.format.character.setFontCapitalization(w.on() ? QFont::SmallCaps : QFont::MixedCase);
         }},
        {u"v", [](const Context& w) { w.format.hidden = w.on(); }},
        {u"fs",
         [](const Context& w) {
             w.format.character.setFontPointSize(w.hasNumber ? qBound(1, w.number, 3276) / 2.0 : 12);
         }},
        {quarterWord,
         [](const Context& w) {
             const double points = w.format.character.fontPointSize();
             if (w.number == 1 && points * 2 == qRound(points * 2))
                 w.format.character.setFontPointSize(points + 0.25);
         }},
        {u"cf",
         [](const Context& w) {
             if (const auto rgb = color(w))
                 w.format.character.setForeground(QColor(*rgb));
             else
                 w.format.character.clearForeground();
         }},
        {u"cb", setBackground},
        {u"chcbpat", setBackground},
        {u"highlight", setBackground},
        {u"uc", [](const Context& w) { w.format.unicodeSkip = w.hasNumber ? qBound(0, w.number, 16) : 1; }},

        {u"pard",
         [](const Context& w) {
             w.format.paragraph = QTextBlockFormat();
             w.format.inTable = false;
         }},
        {u"intbl", [](const Context& w) { w.format.inTable = true; }},
        {u"ql", align<Qt::AlignLeft>},
        {u"qr", align<Qt::AlignRight>},
        {u"qc", align<Qt::AlignHCenter>},
        {u"qj", align<Qt::AlignJustify>},
        {u"li", [](const Context& w) { w.format.paragraph.setLeftMargin(pixels(w.number)); }},
        {u"ri", [](const Context& w) { w.format.paragraph.setRightMargin(pixels(w.number)); }},
        {u"fi", [](const Context& w) { w.format.paragraph.setTextIndent(pixels(w.number)); }},
        {u"sb", [](const Context& w) { w.format.paragraph.setTopMargin(pixels(w.number)); }},
        {u"sa", [](const Context& w) { w.format.paragraph.setBottomMargin(pixels(w.number)); }},
        {u"sl", setLineSpacing},
        {u"slmult", multiplyLineSpacing},
        {u"pagebb",
         [](const Context& w) {
             w.format.paragraph.setPageBreakPolicy(QTextFormat::PageBreak_AlwaysBefore);
         }},
        {u"tql", setTabType<QTextOption::LeftTab>},
        {u"tqr", setTabType<QTextOption::RightTab>},
        {u"tqc", setTabType<QTextOption::CenterTab>},
        {u"tqdec", setTabType<QTextOption::DelimiterTab>},
        {u"tx", addTab},
    };
    return all;
}

} // namespace

bool RtfFormat::apply(const RtfToken& word, const RtfTables& tables, int defaultFont) {
    if (word.text == u"f") {
        setFont(tables, word.number);
        return true;
    }
    if (word.text == u"plain") {
        resetCharacter(tables, defaultFont);
        return true;
    }
    const Action action = actions().value(word.text);
    if (action)
        action({*this, tables, word.number, word.hasNumber});
    return action;
}

void RtfFormat::resetCharacter(const RtfTables& tables, int defaultFont) {
    character = standardFormat();
    character.setFontPointSize(12);
    hidden = false;
    setFont(tables, defaultFont);
}

void RtfFormat::setFont(const RtfTables& tables, int number) {
    const auto font = tables.fonts.constFind(number);
    if (font == tables.fonts.cend())
        return;
    charset = font->charset;
    character.setFontFamilies(QStringList{font->name});
}
