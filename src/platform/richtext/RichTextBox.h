#pragma once

#include "platform/richtext/RichText.h"

#include <QTextEdit>

/// The text box control for formatted text. content() is what it holds; the selection and its format are read
/// and set as those of a RichText.
///
/// changed() comes for every change, also one made in code.
class RichTextBox final : public QTextEdit, public TextSelection {
    Q_OBJECT
public:
    explicit RichTextBox(QWidget* parent = nullptr);

    void setContent(const RichText& text);
    RichText content() const;
    void setRtf(const QString& rtf) { setContent(RichText::fromRtf(rtf)); }
    QString rtf() const override;
    QString plain() const { return plainText(); }

    using TextSelection::alignment;

    int lineCount() const; ///< as shown now, wrapped lines counted

Q_SIGNALS:
    void changed();
    void selectionMoved();

protected:
    void keyPressEvent(QKeyEvent* event) override;
    bool event(QEvent* event) override;

    bool canInsertFromMimeData(const QMimeData* source) const override;
    void insertFromMimeData(const QMimeData* source) override;
    QMimeData* createMimeDataFromSelection() const override;

private:
    void paintFrame();
    void beginParagraph();
    void keepLastEnd();
    QTextCursor cursor() const override { return textCursor(); }
    void setCursor(const QTextCursor& cursor) override { setTextCursor(cursor); }

    QString source_; ///< what was set; it holds until the document is modified
};
