#pragma once

#include <QTextCursor>

#include <functional>
#include <optional>

class RichText;

/// The selection in a formatted text and what can be done with it; the same for RichText and RichTextBox.
///
///     letter.select(0, 5);
///     letter.setBold(true);
///
/// Positions count each paragraph end and each picture as one character.
class TextSelection {
public:
    virtual QString rtf() const = 0;
    /// "\r" for each end of a line or paragraph, U+FFFC for each picture.
    QString plainText() const;
    int length() const;

    void select(int start, int length);
    int selectionStart() const;
    int selectionLength() const;
    QString selectedRtf() const;
    /// "" deletes; the new text takes the format in front of it. Nothing is selected afterwards, and the next
    /// text goes behind this one.
    void replaceSelection(const QString& plainText);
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

protected:
    ~TextSelection() = default;
    virtual QTextCursor cursor() const = 0;
    virtual void setCursor(const QTextCursor& cursor) = 0;

private:
    void merge(const QTextCharFormat& change);
};
