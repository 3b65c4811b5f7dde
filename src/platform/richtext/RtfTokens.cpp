#include "platform/richtext/RtfTokens.h"

#include "platform/text/CodePages.h"

static bool isLetter(QChar c) {
    return (c >= u'a' && c <= u'z') || (c >= u'A' && c <= u'Z');
}

static bool isDigit(QChar c) {
    return c >= u'0' && c <= u'9';
}

static int hexDigit(QChar c) {
    if (isDigit(c))
        return c.unicode() - u'0';
    const char16_t lower = c.unicode() | 0x20;
    return lower >= u'a' && lower <= u'f' ? lower - u'a' + 10 : -1;
}

QByteArray RtfToken::bytes() const {
    QByteArray result = text.toLatin1();
    for (qsizetype i = 0; i < text.size(); ++i) {
        if (text[i].unicode() > 0xFF)
            result[i] = text::encode(text.sliced(i, 1)).at(0);
    }
    return result;
}

RtfToken RtfTokens::next() {
    while (position_ < rtf_.size() && (rtf_[position_] == u'\r' || rtf_[position_] == u'\n'))
        ++position_;
    RtfToken token;
    token.start = position_;
    if (position_ == rtf_.size())
        return token;
    switch (rtf_[position_].unicode()) {
    case u'{':
        token.kind = RtfToken::Open;
        ++position_;
        return token;
    case u'}':
        token.kind = RtfToken::Close;
        ++position_;
        return token;
    case u'\\':
        return word();
    default:
        break;
    }
    static constexpr QStringView special = u"\\{}\r\n";
    while (position_ < rtf_.size() && !special.contains(rtf_[position_]))
        ++position_;
    token.kind = RtfToken::Text;
    token.text = rtf_.sliced(token.start, position_ - token.start);
    return token;
}

// From the backslash on.
RtfToken RtfTokens::word() {
    RtfToken token;
    token.start = position_++;
    if (position_ == rtf_.size())
        return token;
    token.kind = RtfToken::Word;
    const QChar first = rtf_[position_];
    if (!isLetter(first)) {
        token.text = rtf_.sliced(position_++, 1);
        if (first == u'\\' || first == u'{' || first == u'}') {
            token.kind = RtfToken::Text;
        } else if (first == u'\r' || first == u'\n') {
            token.text = u"par";
        } else if (first == u'\'') {
            token.kind = RtfToken::Byte;
            for (int digit = 0; digit < 2 && position_ < rtf_.size() && hexDigit(rtf_[position_]) >= 0;
                 ++digit)
                token.number = token.number * 16 + hexDigit(rtf_[position_++]);
        }
        return token;
    }
    const qsizetype name = position_;
    while (position_ < rtf_.size() && isLetter(rtf_[position_]))
        ++position_;
    token.text = rtf_.sliced(name, position_ - name);

    const bool negative =
        position_ + 1 < rtf_.size() && rtf_[position_] == u'-' && isDigit(rtf_[position_ + 1]);
    if (negative)
        ++position_;
    for (; position_ < rtf_.size() && isDigit(rtf_[position_]); ++position_) {
        token.hasNumber = true;
        if (token.number < 100'000'000)
            token.number = token.number * 10 + (rtf_[position_].unicode() - u'0');
    }
    if (negative)
        token.number = -token.number;
    if (position_ < rtf_.size() && rtf_[position_] == u' ')
        ++position_;

    if (token.text == u"bin") {
        token.kind = RtfToken::Binary;
        const qsizetype length = qMin(qsizetype(qMax(0, token.number)), rtf_.size() - position_);
        token.text = rtf_.sliced(position_, length);
        position_ += length;
    }
    return token;
}

bool RtfTokens::leaveGroup() {
    for (int depth = 1; depth > 0;) {
        const RtfToken::Kind kind = next().kind;
        if (kind == RtfToken::End)
            return false;
        depth += kind == RtfToken::Open ? 1 : kind == RtfToken::Close ? -1 : 0;
    }
    return true;
}
