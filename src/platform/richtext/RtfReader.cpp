#include "platform/richtext/RtfReader.h"

#include "platform/richtext/RtfBuilder.h"
#include "platform/richtext/RtfPictures.h"
#include "platform/richtext/RtfTables.h"
#include "platform/text/CodePages.h"

#include <QRegularExpression>
#include <QSet>

namespace {

/// What becomes of a group, by the word that it begins with.
enum class Group {
    Text,    ///< read like any other text
    Drop,    ///< means nothing without what the writer makes anew
    Keep,    ///< invisible, written again where it stood
    Picture, ///< one character of the text
    Shape,   ///< the same if it holds a picture, else kept
    Fonts,
    Colors,
    Link,
};

Group groupOf(QStringView word, bool starred) {
    using enum Group;
    static const QHash<QStringView, Group> groups{
        {u"fonttbl", Fonts},
        {u"colortbl", Colors},
        {u"fldinst", Link},
        {u"pict", Picture},
        {u"shppict", Picture},
        {u"object", Picture},
        {u"shp", Shape},
        {u"shpgrp", Shape},
        {u"do", Shape},
        {u"info", Keep},
        {u"header", Keep},
        {u"headerl", Keep},
        {u"headerr", Keep},
        {u"headerf", Keep},
        {u"footer", Keep},
        {u"footerl", Keep},
        {u"footerr", Keep},
        {u"footerf", Keep},
        {u"footnote", Keep},
        {u"xe", Keep},
        {u"tc", Keep},
        {u"nonshppict", Drop},
        {u"stylesheet", Drop},
        {u"generator", Drop},
        {u"latentstyles", Drop},
        {u"listtable", Drop},
        {u"listoverridetable", Drop},
        {u"rsidtbl", Drop},
        {u"themedata", Drop},
        {u"colorschememapping", Drop},
        {u"datastore", Drop},
        {u"xmlnstbl", Drop},
        {u"mmathPr", Drop},
        {u"wgrffmtfilter", Drop},
        {u"pnseclvl", Drop},
        {u"pn", Drop},
        {u"filetbl", Drop},
        {u"revtbl", Drop},
        {u"defchp", Drop},
        {u"defpap", Drop},
        {u"pgdsctbl", Drop},
        {u"nonesttables", Drop},
        {u"nesttableprops", Drop},
        {u"formfield", Drop},
        {u"datafield", Drop},
        {u"ud", Drop},
        {u"listpicture", Drop},
        {u"xmlopen", Drop},
        {u"xmlclose", Drop},
        {u"sp", Drop},
        {u"listtext", Text},
        {u"pntext", Text},
        {u"fldrslt", Text},
    };
    return groups.value(word, starred ? Keep : Text);
}

/// Words of the page setup, kept in front of the text.
bool isPageWord(QStringView word) {
    static const QSet<QStringView> words{u"paperw",  u"paperh",  u"margl",  u"margr",
                                         u"margt",   u"margb",   u"gutter", u"titlepg",
                                         u"headery", u"footery", u"deftab", u"landscape"};
    return words.contains(word);
}

char16_t characterOf(QStringView word) {
    static const QHash<QStringView, char16_t> characters{
        {u"tab", u'\t'},      {u"\t", u'\t'},        {u"line", 0x2028},    {u"lquote", u'‘'},
        {u"rquote", u'’'},    {u"ldblquote", u'“'},  {u"rdblquote", u'”'}, {u"bullet", u'•'},
        {u"endash", u'–'},    {u"emdash", u'—'},     {u"enspace", 0x2002}, {u"emspace", 0x2003},
        {u"qmspace", 0x2005}, {u"~", 0x00A0},        {u"-", 0x00AD},       {u"_", 0x2011},
        {u"zwj", 0x200D},     {u"zwnj", 0x200C},     {u"zwbo", 0x200B},    {u"ltrmark", 0x200E},
        {u"rtlmark", 0x200F}, {u"softline", 0x2028}, {u"lbr", 0x2028},     {u"nestcell", u'\t'},
        {u"nestrow", 0x2028},
    };
    return characters.value(word);
}

class Reader {
public:
    Reader(QStringView rtf, QTextDocument& document) : rtf_(rtf), tokens_(rtf), builder_(document, tables_) {}
    void read();

private:
    void openGroup(const RtfToken& token);
    void closeGroup();
    void beginGroup(const RtfToken& first);
    QStringView takeGroup();
    void field(QStringView instruction);

    void word(const RtfToken& word);
    bool tableWord(const RtfToken& word);

    /// The word as it stands in the text.
    QString source(const RtfToken& word) const {
        return rtf_.sliced(word.start, tokens_.position() - word.start).toString();
    }

    void text(const RtfToken& token);
    void unicode(int code);
    void decodeBytes();
    /// The format for ordinary characters: a symbol font does not have them.
    RtfFormat besideSymbols() const;
    int codePage() const { return rtfCodePage(groups_.last().charset, codePage_); }
    void add(QStringView characters) { builder_.text(characters, groups_.last()); }

    const QStringView rtf_;
    RtfTokens tokens_;
    const std::shared_ptr<RtfTables> tables_ = std::make_shared<RtfTables>();
    RtfBuilder builder_;
    int defaultFont_ = 0;
    int codePage_ = 1252;

    QList<RtfFormat> groups_;
    int groupsTooDeep_ = 0; ///< they share the format of the last one
    qsizetype groupStart_ = 0;
    bool groupBegins_ = false;
    bool starred_ = false;

    QByteArray bytes_; ///< they wait to be decoded together
    int standIns_ = 0; ///< characters to pass over behind \u

    QString rowDefinition_; ///< of the last table row: the words from \trowd to the last \cellx
    Kept row_;              ///< the same, shared by the rows that have it; Null while it changes
    QString rowWords_;      ///< those behind the last \cellx until now
    QList<int> cellEdges_;
};

void Reader::read() {
    groups_ << RtfFormat();
    groups_.last().resetCharacter(*tables_, 0);
    for (RtfToken token = tokens_.next(); token.kind != RtfToken::End; token = tokens_.next()) {
        if (token.kind == RtfToken::Close && groups_.size() == 2)
            break; // its formats are those of a last paragraph that has no end of its own
        const bool first = std::exchange(groupBegins_, false);
        if (token.kind != RtfToken::Byte && token.kind != RtfToken::Text)
            decodeBytes();
        switch (token.kind) {
        case RtfToken::Open:
            openGroup(token);
            break;
        case RtfToken::Close:
            closeGroup();
            break;
        case RtfToken::Word:
            if (first && token.text == u"*")
                groupBegins_ = starred_ = true;
            else if (first)
                beginGroup(token);
            else
                word(token);
            break;
        case RtfToken::Byte:
            if (standIns_ > 0)
                --standIns_;
            else
                bytes_ += char(token.number);
            break;
        case RtfToken::Text:
            text(token);
            break;
        case RtfToken::Binary:
        case RtfToken::End:
            break;
        }
        if (groups_.size() == 1)
            break; // what follows the text is none of it
    }
    decodeBytes();
    builder_.finish(groups_.last());
}

void Reader::openGroup(const RtfToken& token) {
    constexpr int deepest = 500;
    if (groups_.size() < deepest)
        groups_ << RtfFormat(groups_.last());
    else
        ++groupsTooDeep_;
    groupStart_ = token.start;
    groupBegins_ = true;
    starred_ = false;
    standIns_ = 0;
}

void Reader::closeGroup() {
    if (groupsTooDeep_ > 0)
        --groupsTooDeep_;
    else
        groups_.removeLast();
    standIns_ = 0;
}

/// The group that has just begun, whole; reading goes on behind it.
QStringView Reader::takeGroup() {
    tokens_.leaveGroup();
    closeGroup();
    return rtf_.sliced(groupStart_, tokens_.position() - groupStart_);
}

void Reader::beginGroup(const RtfToken& first) {
    const Group group = groupOf(first.text, starred_);
    if (group == Group::Text) {
        word(first);
        return;
    }
    QStringView rtf = takeGroup();
    if (group == Group::Fonts) {
        readFontTable(rtf, codePage_, *tables_);
        for (RtfFormat& outer : groups_)
            outer.resetCharacter(*tables_, defaultFont_);
    } else if (group == Group::Colors) {
        readColorTable(rtf, *tables_);
    } else if (group == Group::Link) {
        field(rtf);
    } else if (group == Group::Picture || (group == Group::Shape && holdsPicture(rtf))) {
        // The same picture may follow for readers that do not know this one.
        RtfTokens ahead = tokens_;
        if (ahead.next().kind == RtfToken::Open && ahead.next().text == u"nonshppict") {
            ahead.leaveGroup();
            tokens_ = ahead;
            rtf = rtf_.sliced(groupStart_, tokens_.position() - groupStart_);
        }
        builder_.object(showRtfPicture(rtf), rtf.toString(), groups_.last());
    } else if (group != Group::Drop) {
        builder_.invisible(rtf.toString());
    }
}

/// What the field around this instruction shows is a link, or a sign of a symbol font.
void Reader::field(QStringView instruction) {
    QString text;
    RtfTokens tokens(instruction);
    for (RtfToken token = tokens.next(); token.kind != RtfToken::End; token = tokens.next()) {
        if (token.kind == RtfToken::Text)
            text += token.text;
    }
    static const QRegularExpression address("^\\s*HYPERLINK\\s+\"([^\"]+)\"");
    const QString found = address.match(text).captured(1);
    if (!found.isEmpty())
        groups_.last().character.setAnchorHref(found);

    static const QRegularExpression symbol("^\\s*SYMBOL\\s+(\\d+)\\s+\\\\f\\s+\"([^\"]+)\"");
    const QRegularExpressionMatch sign = symbol.match(text);
    if (const char16_t known = plainSymbol(sign.captured(2), sign.captured(1).toInt())) {
        builder_.text(QStringView(&known, 1), besideSymbols());
        RtfTokens ahead = tokens_; // the result is the same sign or, from Word, empty
        if (ahead.next().kind == RtfToken::Open && ahead.next().text == u"fldrslt") {
            ahead.leaveGroup();
            tokens_ = ahead;
        }
    }
}

/// "\parText": a line end that parted the two was taken out of the file.
static bool isGluedParagraphEnd(const RtfToken& word) {
    return word.text.startsWith(u"par") && (word.text.size() > 3 || word.hasNumber) && word.text != u"pard"
           && word.text != u"pararsid" && word.text != u"partightenfactor";
}

void Reader::word(const RtfToken& word) {
    RtfFormat& format = groups_.last();
    if (const char16_t character = characterOf(word.text)) {
        if (standIns_ > 0)
            --standIns_;
        else
            builder_.text(QStringView(&character, 1), besideSymbols());
        return;
    }
    standIns_ = 0;
    if (isGluedParagraphEnd(word))
        tokens_.moveTo(word.start + qsizetype(std::size("\\par")) - 1);
    if (word.text == u"par" || word.text == u"sect" || isGluedParagraphEnd(word)) {
        if (format.inTable)
            add(u"\u2028");
        else
            builder_.endParagraph(format);
    } else if (word.text == u"page") {
        builder_.endPage(format);
    } else if (word.text == u"u") {
        unicode(word.number);
    } else if (word.text == u"deff") {
        defaultFont_ = word.number;
    } else if (word.text == u"ansicpg") {
        codePage_ = word.number > 0 ? word.number : 1252;
    } else if (word.text == u"mac") {
        codePage_ = 10000;
    } else if (word.text == u"pc") {
        codePage_ = 437;
    } else if (word.text == u"pca") {
        codePage_ = 850;
    } else if (isPageWord(word.text) && builder_.isEmpty()) {
        builder_.invisible(source(word));
    } else if (!tableWord(word) && !format.apply(word, *tables_, defaultFont_)) {
        rowWords_ += source(word);
    }
}

bool Reader::tableWord(const RtfToken& word) {
    if (word.text == u"trowd") {
        rowDefinition_.clear();
        row_.reset();
        rowWords_ = source(word);
        cellEdges_.clear();
    } else if (word.text == u"cellx") {
        constexpr int most = 64;
        const QString words = std::exchange(rowWords_, {}) + source(word);
        if (cellEdges_.size() == most)
            return true;
        rowDefinition_ += words;
        row_.reset();
        cellEdges_ << qBound(0, word.number, 31680);
    } else if (word.text == u"cell") {
        builder_.endCell(groups_.last());
    } else if (word.text == u"row") {
        if (!row_ && !rowDefinition_.isEmpty())
            row_ = std::make_shared<KeptRtf>(KeptRtf{rowDefinition_, tables_});
        builder_.endRow(row_, cellEdges_, groups_.last());
    } else {
        return false;
    }
    return true;
}

void Reader::text(const RtfToken& token) {
    const qsizetype passedOver = qMin<qsizetype>(standIns_, token.text.size());
    standIns_ -= int(passedOver);
    RtfToken rest = token;
    rest.text = token.text.sliced(passedOver);
    // The second half of a character may look like a letter.
    if (!bytes_.isEmpty() && hasDoubleBytes(codePage())) {
        bytes_ += rest.bytes();
        return;
    }
    decodeBytes();
    // Files are read as Windows-1252, whatever code page their text was written in.
    if (groups_.last().charset == symbolCharset || (codePage() != 1252 && text::fits(rest.text))) {
        bytes_ = rest.bytes();
        decodeBytes();
    } else {
        add(rest.text);
    }
}

void Reader::unicode(int code) {
    if (code < 0)
        code += 0x10000;
    if (groups_.last().charset == symbolCharset && code >= 0xF020 && code <= 0xF0FF) {
        bytes_ = QByteArray(1, char(code & 0xFF));
        decodeBytes();
    } else if (code > 0 && code <= 0x10FFFF) {
        const auto characters = QChar::fromUcs4(char32_t(code));
        add(QStringView(characters.begin(), characters.end()));
    }
    standIns_ = groups_.last().unicodeSkip;
}

void Reader::decodeBytes() {
    if (bytes_.isEmpty())
        return;
    const QByteArray bytes = std::exchange(bytes_, {});
    const RtfFormat& format = groups_.last();
    if (format.charset != symbolCharset) {
        add(decodeRtfBytes(bytes, codePage()));
        return;
    }
    const QString font = fontNameOf(format.character);
    for (const char byte : bytes) {
        const char16_t known = plainSymbol(font, uchar(byte));
        const char16_t character = known ? known : char16_t(0xF000 + uchar(byte));
        builder_.text(QStringView(&character, 1), known ? besideSymbols() : format);
    }
}

RtfFormat Reader::besideSymbols() const {
    RtfFormat format = groups_.last();
    if (format.charset == symbolCharset)
        format.character.setFontFamilies(QStringList{tables_->fonts.value(defaultFont_, {"Arial"}).name});
    return format;
}

} // namespace

void readRtf(QStringView rtf, QTextDocument& document) {
    Reader(rtf, document).read();
}
