#include "platform/richtext/RtfTables.h"

#include "platform/richtext/RtfTokens.h"
#include "platform/text/CodePages.h"

#include <QStringDecoder>

int rtfCodePage(int charset, int otherwise) {
    static const QHash<int, int> pages{
        {77, 10000}, {128, 932},  {129, 949},  {134, 936},  {136, 950}, {161, 1253}, {162, 1254}, {163, 1258},
        {177, 1255}, {178, 1256}, {186, 1257}, {204, 1251}, {222, 874}, {238, 1250}, {254, 437},  {255, 850}};
    return pages.value(charset, otherwise);
}

QString decodeRtfBytes(QByteArrayView bytes, int page) {
    if (page == 850)
        return text::decode(bytes, text::CodePage::Dos850);
    if (page != 1252) {
        const QByteArray name = page == 10000   ? "macintosh"
                                : page == 437   ? "IBM437"
                                : page == 65001 ? "UTF-8"
                                                : "windows-" + QByteArray::number(page);
        QStringDecoder decoder(name.constData());
        if (decoder.isValid())
            return decoder.decode(bytes);
    }
    return text::decode(bytes);
}

bool hasDoubleBytes(int codePage) {
    return codePage == 932 || codePage == 936 || codePage == 949 || codePage == 950;
}

char16_t plainSymbol(QStringView font, int code) {
    // clang-format off
    static constexpr char16_t symbol[] =
        u" !∀#∃%&∋()∗+,−./0123456789:;<=>?≅ΑΒΧΔΕΦΓΗΙϑΚΛΜΝΟΠΘΡΣΤΥςΩΞΨΖ[∴]⊥_‾αβχδεφγηιϕκλμνοπθρστυϖωξψζ{|}∼"
        u"€ϒ′≤⁄∞ƒ♣♦♥♠↔←↑→↓°±″≥×∝∂•÷≠≡≈…⏐⎯↵ℵℑℜ℘⊗⊕∅∩∪⊃⊇⊄⊂⊆∈∉∠∇®©™∏√⋅¬∧∨⇔⇐⇑⇒⇓◊〈®©™∑";
    // clang-format on
    static_assert(std::size(symbol) == 95 + 0xE5 - 0x9F + 1);
    static const QHash<int, char16_t> wingdings{
        {0x20, u' '}, {0x6C, u'●'}, {0x6E, u'■'}, {0x6F, u'□'}, {0x71, u'❑'}, {0x75, u'◆'},
        {0x76, u'❖'}, {0x9F, u'•'}, {0xA7, u'▪'}, {0xA8, u'□'}, {0xD8, u'➢'}, {0xE0, u'→'},
        {0xE8, u'➔'}, {0xF0, u'⇨'}, {0xFB, u'✗'}, {0xFC, u'✓'}, {0xFD, u'☒'}, {0xFE, u'☑'}};
    if (font == u"Wingdings")
        return wingdings.value(code);
    if (font != u"Symbol")
        return 0;
    if (code >= 0x20 && code < 0x7F)
        return symbol[code - 0x20];
    return code >= 0xA0 && code <= 0xE5 ? symbol[95 + code - 0xA0] : 0;
}

// "Arial CE" is Arial with another charset.
static QString withoutScript(QString name) {
    for (const char* script :
         {" CE", " Cyr", " Greek", " Tur", " Baltic", " (Hebrew)", " (Arabic)", " (Vietnamese)"}) {
        if (name.endsWith(QLatin1String(script)))
            name.chop(qsizetype(qstrlen(script)));
    }
    return name;
}

void readFontTable(QStringView group, int codePage, RtfTables& tables) {
    RtfTokens tokens(group);
    int number = 0;
    RtfFont font;
    int standIns = 0; // behind \u
    const auto add = [&] {
        const QString name = withoutScript(font.name.remove(u';').trimmed());
        if (!name.isEmpty())
            tables.fonts.insert(number, {name, font.charset});
        font = {};
    };
    for (RtfToken token = tokens.next(); token.kind != RtfToken::End; token = tokens.next()) {
        if (token.kind == RtfToken::Word) {
            if (token.text == u"f")
                number = token.number;
            else if (token.text == u"fcharset")
                font.charset = token.number;
            else if (token.text == u"u")
                font.name += QChar(char16_t(token.number)), standIns = 1;
            else if (token.text == u"*") // other names, measures
                tokens.leaveGroup();
        } else if (token.kind == RtfToken::Byte && standIns-- <= 0) {
            font.name +=
                decodeRtfBytes(QByteArray(1, char(token.number)), rtfCodePage(font.charset, codePage));
        } else if (token.kind == RtfToken::Text) {
            font.name += token.text.sliced(standIns > 0 ? 1 : 0);
            standIns = 0;
            if (token.text.endsWith(u';'))
                add();
        }
    }
    add();
}

void readColorTable(QStringView group, RtfTables& tables) {
    RtfTokens tokens(group);
    int red = 0, green = 0, blue = 0;
    bool any = false;
    for (RtfToken token = tokens.next(); token.kind != RtfToken::End; token = tokens.next()) {
        const int part = qBound(0, token.number, 255);
        if (token.text == u"red")
            red = part, any = true;
        else if (token.text == u"green")
            green = part, any = true;
        else if (token.text == u"blue")
            blue = part, any = true;
        for (qsizetype end = token.kind == RtfToken::Text ? token.text.count(u';') : 0; end > 0; --end) {
            tables.colors << (any ? std::optional(qRgb(red, green, blue)) : std::nullopt);
            red = green = blue = 0;
            any = false;
        }
    }
}
