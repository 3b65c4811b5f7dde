#pragma once

#include "platform/richtext/RichText.h"

#include <QTextEdit>

/// The text box control for formatted text. content() is what it holds; the selection's format is read and
/// set through members named as those of RichText.
///
/// changed() comes for every change, also one made in code; edited() only for the user's.
class RichTextBox : public QTextEdit {
    Q_OBJECT
public:
    explicit RichTextBox(QWidget* parent = nullptr);
    ~RichTextBox() override;

    void setContent(const RichText& text);
    RichText content() const;
    void setRtf(const QString& rtf) { setContent(RichText::fromRtf(rtf)); }
    QString rtf() const { return content().rtf(); }
    QString plain() const { return content().plainText(); }

    std::optional<QString> fontName() const;
    std::optional<double> fontSize() const;
    std::optional<bool> bold() const;
    std::optional<bool> italic() const;
    std::optional<bool> underline() const;
    std::optional<QRgb> color() const;
    void setFontName(const QString& name);
    void setFontSize(double points);
    void setBold(bool on);
    void setItalic(bool on);
    void setUnderline(bool on);
    void setColor(QRgb color);

    int lineCount() const; ///< as shown now, wrapped lines counted

Q_SIGNALS:
    void changed();
    void edited();
    void selectionMoved();

private:
    struct State;
    std::unique_ptr<State> state_;
};
