#pragma once

#include <QByteArray>
#include <QStringView>

/// Puts RTF together: pure ASCII, with blanks only where a word must end, and line ends only where they mean
/// nothing.
class RtfOutput {
public:
    void open();
    void close();
    void word(QStringView name);
    void word(QStringView name, int number);
    void byte(int code);
    void text(QStringView text);
    void endLine();
    /// What another output has written.
    void add(const QByteArray& rtf);

    const QByteArray& rtf() const { return rtf_; }

private:
    QByteArray rtf_;
    bool inWord_ = false;
    bool lineEnds_ = false;
    void breakLine();
};
