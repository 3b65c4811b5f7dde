/*
 * Turns a range of a QTextDocument into RTF by walking its blocks and their fragments once and
 * writing only what changes. The body is written first and numbers the fonts and colours it meets;
 * the header with their tables is built last and put in front. RTF pieces that the formats carry,
 * such as row definitions and objects, are copied token by token with their references translated
 * to the new numbers. The character look, paragraph format, row definition and link last written
 * are remembered, so the order of the calls decides what may be left out.
 */
#include "platform/richtext/RtfWriter.h"

#include "platform/forms/Twips.h"
#include "platform/richtext/Formats.h"
#include "platform/richtext/RtfFormat.h"
#include "platform/richtext/RtfOutput.h"

#include <QSet>
#include <QTextBlock>
#include <QTextDocument>
#include <QTextFrame>

namespace {

QStringView alignmentWord(Qt::Alignment alignment) {
    return alignment & Qt::AlignRight     ? u"qr"
           : alignment & Qt::AlignHCenter ? u"qc"
           : alignment & Qt::AlignJustify ? u"qj"
                                          : u"ql";
}

/// The character formats that RTF keeps in force until they are changed.
struct Look {
    // No font has this number, so the first look() always writes \f.
    int font = -1;
    int quarters = 0; ///< size in quarter points
    bool bold = false;
    bool italic = false;
    bool underline = false;
    bool strikeOut = false;
    int color = 0;
    int background = 0;
    QTextCharFormat::VerticalAlignment raised = QTextCharFormat::AlignNormal;
    QFont::Capitalization capitals = QFont::MixedCase;
};

// Serves for one write(), since its tables, output and remembered state carry on. The document is
// held by reference and must outlive the writer.
class Writer {
public:
    Writer(const QTextDocument& document, int from, int to) : document_(document), from_(from), to_(to) {}
    QString write();

private:
    void paragraph(const QTextBlock& block);
    void paragraphFormat(const QTextBlockFormat& format, bool tableRow);
    void run(const QTextFragment& fragment, bool tableRow);
    void look(const QTextCharFormat& format);
    void link(const QString& address);
    void nextCell();
    void keep(const Kept& piece);
    bool keepReference(const RtfToken& word, const RtfTables& tables);
    int fontNumber(const RtfFont& font);
    int colorNumber(QRgb color);
    QByteArray header() const;

    const QTextDocument& document_;
    const int from_, to_;
    RtfOutput out_;
    QList<RtfFont> fonts_;
    QList<QRgb> colors_;
    Look look_, lookBeforeLink_;
    QString link_;
    QByteArray paragraphFormat_;
    Kept row_; ///< the definition in force
    // What is left of the current row's alignments; the front one belongs to the next cell.
    QVariantList cellAlignments_;
    QSet<const KeptRtf*> written_;
};

QString Writer::write() {
    // The final paragraph end counts as a character but lies outside the range: five letters have
    // a characterCount() of 6 and are whole with `to` at 5.
    const bool whole = from_ == 0 && to_ == document_.characterCount() - 1;
    if (whole)
        keep(kept(document_.rootFrame()->frameFormat(), PreambleRtf));
    // With <= a block that starts right at the end is written too, so an empty document, where
    // both ends are 0, still gets its paragraph.
    for (QTextBlock block = document_.findBlock(from_); block.isValid() && block.position() <= to_;
         block = block.next())
        paragraph(block);
    // header() can run only now that the body has filled the tables; the brace closes the group
    // that it leaves open.
    return QString::fromLatin1(header() + out_.rtf() + "}\r\n");
}

QByteArray Writer::header() const {
    RtfOutput out;
    out.open();
    out.word(u"rtf", 1);
    out.word(u"ansi");
    out.word(u"ansicpg", 1252);
    out.word(u"deff", 0);
    out.open();
    out.word(u"fonttbl");
    for (int number = 0; number < fonts_.size(); ++number) {
        out.open();
        out.word(u"f", number);
        out.word(u"fnil");
        out.word(u"fcharset", fonts_[number].charset);
        // A semicolon ends the entry, so the name must not hold one.
        out.text(QString(fonts_[number].name).remove(u';'));
        out.text(u";");
        out.close();
    }
    out.close();
    if (!colors_.isEmpty()) {
        out.open();
        out.word(u"colortbl");
        // The empty first entry is colour 0, which is why colorNumber() counts from 1.
        out.text(u";");
        for (const QRgb color : colors_) {
            out.word(u"red", qRed(color));
            out.word(u"green", qGreen(color));
            out.word(u"blue", qBlue(color));
            out.text(u";");
        }
        out.close();
    }
    return out.rtf() + "\r\n";
}

// The number is the place in fonts_, and header() writes the table in that order, so entries may
// be appended but not moved.
int Writer::fontNumber(const RtfFont& font) {
    const qsizetype number = fonts_.indexOf(font);
    if (number >= 0)
        return int(number);
    fonts_ << font;
    return int(fonts_.size()) - 1;
}

// 0 is the automatic colour, black.
int Writer::colorNumber(QRgb color) {
    if (color == qRgb(0, 0, 0))
        return 0;
    const qsizetype number = colors_.indexOf(color);
    if (number >= 0)
        return int(number) + 1;
    colors_ << color;
    return int(colors_.size());
}

void Writer::paragraph(const QTextBlock& block) {
    // A row is written as one while it has the cells that it was defined with.
    const Kept row = kept(block.blockFormat(), RowRtf);
    cellAlignments_ = block.blockFormat().property(CellAlignments).toList();
    // Tabs stand between cells, so three alignments need two marked tabs. The match also ensures
    // that takeFirst() finds an entry each time: once in paragraphFormat() and once per
    // nextCell().
    qsizetype cells = 1;
    for (auto part = block.begin(); row && !part.atEnd(); ++part) {
        if (part.fragment().charFormat().hasProperty(CellEnd))
            cells += part.fragment().text().count(u'\t');
    }
    // A row that lies only partly in the range becomes an ordinary paragraph. Its paragraph end
    // may lie at to_, just outside.
    const bool tableRow = row && cells == cellAlignments_.size() && block.position() >= from_
                          && block.position() + block.length() - 1 <= to_;
    if (tableRow) {
        if (std::exchange(row_, row) != row)
            keep(row);
        // nextCell() changes the alignment without noting it here, so the remembered text no
        // longer tells what is in force.
        paragraphFormat_.clear(); // each row says everything anew
    }
    paragraphFormat(block.blockFormat(), tableRow);
    // An empty block has no fragments, so run() would never write its font and size.
    if (block.length() == 1)
        look(block.charFormat());
    for (auto part = block.begin(); !part.atEnd(); ++part)
        run(part.fragment(), tableRow);
    // The link's groups must close before the words that end the cell or paragraph.
    link({});
    if (tableRow)
        out_.word(u"cell");
    out_.word(tableRow ? u"row" : u"par");
    out_.endLine();
}

// Builds the whole format apart and writes it only if it differs from the last one. It starts with
// \pard, which resets everything, so zero lengths and left alignment can be left out.
void Writer::paragraphFormat(const QTextBlockFormat& format, bool tableRow) {
    RtfOutput out;
    out.word(u"pard");
    const auto length = [&](QStringView word, double pixels) {
        if (const int twips = qRound(toTwips(pixels)))
            out.word(word, twips);
    };
    if (tableRow)
        out.word(u"intbl");
    const Qt::Alignment alignment =
        tableRow ? Qt::Alignment(cellAlignments_.takeFirst().toInt()) : format.alignment();
    if (alignmentWord(alignment) != u"ql")
        out.word(alignmentWord(alignment));
    length(u"li", format.leftMargin());
    length(u"ri", format.rightMargin());
    length(u"fi", format.textIndent());
    length(u"sb", format.topMargin());
    length(u"sa", format.bottomMargin());
    if (format.lineHeightType() == QTextBlockFormat::ProportionalHeight) {
        // RTF counts in 240ths of a line, Qt in percent: 150 becomes 360.
        out.word(u"sl", qRound(format.lineHeight() * 2.4));
        out.word(u"slmult", 1);
    } else if (format.lineHeightType() == QTextBlockFormat::MinimumHeight) {
        // Without \slmult a positive \sl is a minimum height and a negative one an exact height.
        length(u"sl", format.lineHeight());
    } else if (format.lineHeightType() == QTextBlockFormat::FixedHeight) {
        length(u"sl", -format.lineHeight());
    }
    if (format.pageBreakPolicy() & QTextFormat::PageBreak_AlwaysBefore)
        out.word(u"pagebb");
    for (const QTextOption::Tab& tab : tableRow ? QList<QTextOption::Tab>() : format.tabPositions()) {
        // With a text indent of -20 the stop at 20 is left out, since a hanging indent brings its
        // own.
        if (tab.position == -format.textIndent())
            continue; // goes without saying
        if (tab.type != QTextOption::LeftTab)
            out.word(tab.type == QTextOption::RightTab    ? u"tqr"
                     : tab.type == QTextOption::CenterTab ? u"tqc"
                                                          : u"tqdec");
        length(u"tx", tab.position + firstLineStart(format));
    }
    if (out.rtf() != paragraphFormat_)
        out_.add(out.rtf());
    paragraphFormat_ = out.rtf();
}

void Writer::run(const QTextFragment& fragment, bool tableRow) {
    // Clips the fragment to the range: with from_ at 5, a fragment at 3 starts with its third
    // character.
    const int start = qMax(from_, fragment.position());
    const int end = qMin(to_, fragment.position() + fragment.length());
    if (start >= end)
        return;
    const QTextCharFormat format = fragment.charFormat();
    const QString text = fragment.text().mid(start - fragment.position(), end - start);

    // Comes before link(), so that the piece stands in front of a link that begins here and not
    // inside it.
    if (const Kept before = kept(format, RtfBefore); before && !written_.contains(before.get())) {
        written_ << before.get();
        keep(before);
    }
    link(format.anchorHref());
    // Comes after link(), because the format belongs inside the group that link() may open.
    look(format);
    const Kept object = kept(format, ObjectRtf);
    const bool cellEnds = tableRow && format.hasProperty(CellEnd);
    if (!object && !cellEnds) {
        out_.text(text);
        return;
    }
    for (const QChar& c : text) {
        if (c == QChar::ObjectReplacementCharacter)
            keep(object);
        else if (c == u'\t' && cellEnds)
            nextCell();
        else
            out_.text(QStringView(&c, 1));
    }
}

// Left is written too, unlike in paragraphFormat(): no \pard comes between, so the alignment of
// the cell before would carry on.
void Writer::nextCell() {
    out_.word(u"cell");
    out_.word(alignmentWord(Qt::Alignment(cellAlignments_.takeFirst().toInt())));
}

void Writer::look(const QTextCharFormat& format) {
    Look next;
    next.font = fontNumber({fontNameOf(format)});
    next.quarters = qRound(fontSizeOf(format) * 4);
    next.bold = isBold(format);
    next.italic = format.fontItalic();
    next.underline = format.fontUnderline();
    next.strikeOut = format.fontStrikeOut();
    next.color = colorNumber(colorOf(format));
    if (format.background().style() != Qt::NoBrush)
        next.background = colorNumber(format.background().color().rgb());
    next.raised = format.verticalAlignment();
    next.capitals = format.fontCapitalization();

    const auto toggle = [&](bool Look::*part, QStringView word) {
        if (next.*part && !(look_.*part))
            out_.word(word);
        else if (!(next.*part) && look_.*part)
            out_.word(word, 0);
    };
    if (next.font != look_.font)
        out_.word(u"f", next.font);
    if (next.quarters != look_.quarters) {
        // \fs counts half points: 11.25 points are 45 quarters, written as \fs22 and the extra
        // word for the odd quarter.
        out_.word(u"fs", next.quarters / 2);
        if (next.quarters % 2)
            out_.word(quarterWord, 1);
    }
    toggle(&Look::bold, u"b");
    toggle(&Look::italic, u"i");
    toggle(&Look::underline, u"ul");
    toggle(&Look::strikeOut, u"strike");
    if (next.color != look_.color)
        out_.word(u"cf", next.color);
    if (next.background != look_.background)
        out_.word(u"highlight", next.background);
    if (next.raised != look_.raised)
        out_.word(next.raised == QTextCharFormat::AlignSuperScript ? u"super"
                  : next.raised == QTextCharFormat::AlignSubScript ? u"sub"
                                                                   : u"nosupersub");
    if (next.capitals != look_.capitals) {
        // The word to switch off is the one that was on, so the old look decides.
        if (next.capitals == QFont::MixedCase)
            out_.word(look_.capitals == QFont::SmallCaps ? u"scaps" : u"caps", 0);
        else
            out_.word(next.capitals == QFont::SmallCaps ? u"scaps" : u"caps");
    }
    look_ = next;
}

/// Text from here on is a link to the address; "" ends it.
void Writer::link(const QString& address) {
    if (address == link_)
        return;
    // Closes \fldrslt and the \field around it. RTF then returns to the character format from
    // before the group, and look_ has to follow.
    if (!link_.isEmpty()) {
        out_.close();
        out_.close();
        look_ = lookBeforeLink_;
    }
    link_ = address;
    if (address.isEmpty())
        return;
    // Saved after an older link has been closed and before the new groups open, so it is the look
    // that their end brings back.
    lookBeforeLink_ = look_;
    out_.open();
    out_.word(u"field");
    out_.open();
    out_.word(u"*");
    out_.word(u"fldinst");
    out_.text("HYPERLINK \"" + address + "\"");
    out_.close();
    out_.open();
    out_.word(u"fldrslt");
}

/// Writes a piece as it was read, but with our numbers and with its groups closed.
void Writer::keep(const Kept& piece) {
    if (!piece)
        return;
    // Counts only the piece's own groups: a closing brace without a partner is dropped, as it
    // would end a group of ours.
    int depth = 0;
    bool named = false; // behind \* stands the name of the group, whatever else the word may mean
    RtfTokens tokens(piece->rtf);
    for (RtfToken token = tokens.next(); token.kind != RtfToken::End; token = tokens.next()) {
        if (token.kind == RtfToken::Open) {
            out_.open();
            ++depth;
        } else if (token.kind == RtfToken::Close && depth > 0) {
            out_.close();
            --depth;
        } else if (token.kind == RtfToken::Text) {
            out_.text(token.text);
        } else if (token.kind == RtfToken::Byte) {
            out_.byte(token.number);
        } else if (token.kind == RtfToken::Binary) {
            // The output is ASCII, so binary data becomes hex digits: the bytes 1 and 255 give
            // 01ff.
            out_.text(QString::fromLatin1(token.bytes().toHex()));
        } else if (token.kind == RtfToken::Word && (named || !keepReference(token, *piece->tables))) {
            // keepReference() has already written or dropped the words it answers true for.
            // Testing `named` first keeps it from being called for a group's name.
            if (token.hasNumber)
                out_.word(token.text, token.number);
            else
                out_.word(token.text);
        }
        named = token.kind == RtfToken::Word && token.text == u"*";
    }
    for (; depth > 0; --depth)
        out_.close();
}

/// Writes a word that refers to a font or colour with our number for it, and leaves out one that refers to a
/// style, since those are gone; false for all others.
bool Writer::keepReference(const RtfToken& word, const RtfTables& tables) {
    static const QSet<QStringView> colorWords{u"cf",      u"cb",      u"highlight", u"chcbpat", u"chcfpat",
                                              u"clcbpat", u"clcfpat", u"cbpat",     u"cfpat",   u"brdrcf",
                                              u"trcbpat", u"trcfpat", u"ulc"};
    static const QSet<QStringView> styleWords{u"s", u"cs", u"ts", u"ds", u"ls"};
    if (word.text == u"f" || word.text == u"af") {
        // A number missing from the piece's own table gives an empty name, and the word is
        // dropped.
        const RtfFont font = tables.fonts.value(word.number);
        if (!font.name.isEmpty())
            out_.word(word.text, fontNumber(font));
        return true;
    }
    if (colorWords.contains(word.text)) {
        const auto color = tables.colors.value(word.number);
        // If red is 3 in the piece's table and the first colour met here, \cf3 becomes \cf1; an
        // unknown number becomes 0.
        out_.word(word.text, color ? colorNumber(*color) : 0);
        return true;
    }
    return styleWords.contains(word.text);
}

} // namespace

QString writeRtf(const QTextDocument& document, int from, int to) {
    return Writer(document, from, to).write();
}
