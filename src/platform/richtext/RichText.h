#pragma once

#include "platform/richtext/TextSelection.h"

#include <QTextDocument>

#include <memory>

/// Formatted text without a widget: read from RTF or plain text, changed by character positions, written as
/// RTF.
///
///     RichText letter = RichText::fromRtf(stored["Anschreiben"].text());
///     if (letter.plainText().trimmed().isEmpty()) ...
///     letter.select(0, 5); letter.setBold(true);
///     save(letter.rtf());
///
/// rtf() gives the text that was read, letter for letter, until something changes. Without a format of its
/// own text is Arial 10.
class RichText final : public TextSelection {
public:
    RichText();
    RichText(const RichText&);
    RichText(RichText&&) noexcept;
    RichText& operator=(RichText) noexcept;
    ~RichText();

    /// RTF of any writer; a text that does not begin with "{\rtf" is taken as plain.
    static RichText fromRtf(const QString& rtf);
    static RichText fromPlain(const QString& text);
    static bool isRtf(QStringView text);

    QString rtf() const override;

    /// For painting and measuring; laid out by its user on a clone.
    const QTextDocument& document() const;

private:
    friend class RichTextBox;
    struct State;

    QTextCursor cursor() const override;
    void setCursor(const QTextCursor& cursor) override;

    std::unique_ptr<State> state_;
};
