#pragma once

#include <QFont>
#include <QTextDocument>

#include <memory>
#include <optional>

/// Formatted text without a widget: read from RTF or plain text, changed by character positions, written as
/// RTF.
///
///     RichText letter = RichText::fromRtf(stored["Anschreiben"].text());
///     if (letter.plainText().trimmed().isEmpty()) ...
///     letter.select(0, 5); letter.setBold(true);
///     save(letter.rtf());
///
/// plainText() ends each paragraph with one "\r", and positions count it as one character. rtf() gives the
/// text that was read, letter for letter, until something changes.
class RichText {
public:
    RichText();
    RichText(const RichText&);
    RichText& operator=(const RichText&);
    ~RichText();

    /// RTF of any writer; a text that does not begin with "{\rtf" is taken as plain.
    static RichText fromRtf(const QString& rtf);
    static RichText fromPlain(const QString& text);
    static bool isRtf(QStringView text);

    QString rtf() const;
    QString plainText() const;
    int length() const;

    /// The selection that the following members work on.
    void select(int start, int length);
    int selectionStart() const;
    int selectionLength() const;
    QString selectedText() const;
    QString selectedRtf() const;
    void
    replaceSelection(const QString& plainText); ///< "" deletes; the new text takes the format in front of it
    void replaceSelection(const RichText& text);

    /// Of the selection; empty where it is mixed. An empty selection tells and sets what will be typed there.
    std::optional<QString> fontName() const;
    std::optional<double> fontSize() const; ///< points, kept to the quarter
    std::optional<bool> bold() const;
    std::optional<bool> italic() const;
    std::optional<bool> underline() const;
    std::optional<QRgb> color() const;
    std::optional<Qt::Alignment> alignment() const;
    void setFontName(const QString& name);
    void setFontSize(double points);
    void setBold(bool on);
    void setItalic(bool on);
    void setUnderline(bool on);
    void setColor(QRgb color);
    void setAlignment(Qt::Alignment alignment);

    /// Lines when laid out at a width, wrapped ones counted.
    int lineCount(double widthTwips) const;
    /// For painting and measuring; laid out by its user on a clone.
    const QTextDocument& document() const;

private:
    friend class RichTextBox;
    struct State;
    std::unique_ptr<State> state_;
};
