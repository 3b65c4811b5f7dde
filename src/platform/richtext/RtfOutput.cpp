#include "platform/richtext/RtfOutput.h"

#include "platform/text/CodePages.h"

void RtfOutput::breakLine() {
    if (lineEnds_)
        rtf_ += "\r\n";
    lineEnds_ = false;
}

void RtfOutput::open() {
    breakLine();
    rtf_ += '{';
    inWord_ = false;
}

void RtfOutput::close() {
    breakLine();
    rtf_ += '}';
    inWord_ = false;
}

void RtfOutput::word(QStringView name) {
    breakLine();
    rtf_ += '\\' + name.toLatin1();
    inWord_ = name.back().isLetter();
}

void RtfOutput::word(QStringView name, int number) {
    word(name);
    rtf_ += QByteArray::number(number);
}

void RtfOutput::byte(int code) {
    breakLine();
    rtf_ += "\\'" + QByteArray::number(code | 0x100, 16).last(2);
    inWord_ = false;
}

void RtfOutput::text(QStringView text) {
    for (const QChar c : text) {
        const char16_t code = c.unicode();
        if (code == u'\\' || code == u'{' || code == u'}') {
            word(QStringView(&c, 1));
        } else if (code >= 0x20 && code < 0x7F) {
            // The blank also keeps the line end from being the only thing that ends the word.
            if (inWord_ && (lineEnds_ || c == u' ' || c == u'-' || c.isLetterOrNumber()))
                rtf_ += ' ';
            breakLine();
            rtf_ += char(code);
            inWord_ = false;
        } else if (code == u'\t') {
            word(u"tab");
        } else if (code == QChar::LineSeparator) {
            word(u"line");
        } else if (code == QChar::Nbsp) {
            word(u"~");
        } else if (code == QChar::SoftHyphen) {
            word(u"-");
        } else if (code == 0x2011) {
            word(u"_");
        } else if (code >= 0x7F && text::fits(QStringView(&c, 1))) {
            byte(uchar(text::encode(QStringView(&c, 1)).at(0)));
        } else if (code >= 0x7F) {
            word(u"u", qint16(code));
            rtf_ += '?';
            inWord_ = false;
        }
    }
}

void RtfOutput::endLine() {
    lineEnds_ = true;
}

void RtfOutput::add(const QByteArray& rtf) {
    breakLine();
    rtf_ += rtf;
    inWord_ = true;
}
