#pragma once

#include <QByteArray>
#include <QStringView>

/// One piece of RTF as it stands in the text.
struct RtfToken {
    enum Kind {
        End,
        Open,  ///< {
        Close, ///< }
        Word,  ///< \name with its number; symbols such as \~ are words of one character
        Byte,  ///< \'xx
        Text,
        Binary, ///< the data behind \bin, one character each
    };
    Kind kind = End;
    QStringView text; ///< the word's name, or the characters
    int number = 0;   ///< of a Word (its default when hasNumber is false) or a Byte
    bool hasNumber = false;
    qsizetype start = 0;

    /// The characters as the bytes that they were in the file.
    QByteArray bytes() const;
};

/// Cuts RTF into tokens, in linear time and without failing: what is no RTF comes as text.
class RtfTokens {
public:
    explicit RtfTokens(QStringView rtf) : rtf_(rtf) {}

    RtfToken next();
    /// Where the next token begins.
    qsizetype position() const { return position_; }
    void moveTo(qsizetype position) { position_ = position; }
    /// Goes on behind the end of the group that is open now; false when the text ended before it.
    bool leaveGroup();

private:
    RtfToken word();

    QStringView rtf_;
    qsizetype position_ = 0;
};
