#include "platform/text/CodePages.h"

#include <QStringDecoder>

#include <array>
#include <vector>

namespace text {

namespace {

/// One code page both ways. Its lower half is ASCII; bytes without a character of their own stand for the
/// control character of the same number, so that every byte survives reading and writing.
struct Page {
    std::array<char16_t, 256> characters;
    std::vector<char> bytes = std::vector<char>(0x10000); ///< 0: the page lacks the character

    Page(int first, QStringView upper) {
        for (size_t i = 0; i < 256; ++i)
            characters[i] = char16_t(i);
        for (qsizetype i = 0; i < upper.size(); ++i)
            if (upper[i] != u'\0')
                characters[size_t(first + i)] = upper[i].unicode();
        for (size_t i = 0; i < 256; ++i)
            bytes[characters[i]] = char(i);
    }
};

const Page& page(CodePage wanted) {
    static const Page windows(0x80, QStringView(u"€\0‚ƒ„…†‡ˆ‰Š‹Œ\0Ž\0"
                                                u"\0‘’“”•–—˜™š›œ\0žŸ",
                                                32));
    static const Page dos(0x80, u"ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜø£Ø×ƒ"
                                u"áíóúñÑªº¿®¬½¼¡«»░▒▓│┤ÁÂÀ©╣║╗╝¢¥┐"
                                u"└┴┬├─┼ãÃ╚╔╩╦╠═╬¤ðÐÊËÈıÍÎÏ┘┌█▄¦Ì▀"
                                u"ÓßÔÒõÕµþÞÚÛÙýÝ¯´\u00AD±‗¾¶§÷¸°¨·¹³²■\u00A0");
    return wanted == CodePage::Dos850 ? dos : windows;
}

bool has(const Page& page, QChar c) {
    return c == u'\0' || page.bytes[c.unicode()] != 0;
}

} // namespace

QByteArray encode(QStringView text, CodePage wanted) {
    const Page& to = page(wanted);
    QByteArray result;
    result.reserve(text.size());
    for (const QChar c : text)
        if (!c.isLowSurrogate()) // one "?" for both halves
            result += has(to, c) ? to.bytes[c.unicode()] : '?';
    return result;
}

QString decode(QByteArrayView bytes, CodePage wanted) {
    const Page& from = page(wanted);
    QString result(bytes.size(), Qt::Uninitialized);
    std::transform(bytes.begin(), bytes.end(), result.begin(),
                   [&](char byte) { return from.characters[uchar(byte)]; });
    return result;
}

std::optional<QString> decodeUtf8(QByteArrayView bytes) {
    QStringDecoder utf8(QStringDecoder::Utf8, QStringDecoder::Flag::Stateless);
    QString text = utf8(bytes);
    return utf8.hasError() ? std::nullopt : std::optional(std::move(text));
}

bool fits(QStringView text, CodePage wanted) {
    const Page& to = page(wanted);
    return std::all_of(text.begin(), text.end(), [&](QChar c) { return has(to, c); });
}

} // namespace text
