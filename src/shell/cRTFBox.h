#pragma once

#include "platform/forms/Controls.h"
#include "platform/richtext/RichTextBox.h"

/// The small bar above a rich-text box that makes it a text editor: font of the selection, bold, italic,
/// underline, colour.
///
///     layout->addWidget(new cRTFBox(rtfVor));
///     layout->addWidget(rtfVor);
class cRTFBox : public QWidget {
    Q_OBJECT
public:
    explicit cRTFBox(RichTextBox* box, QWidget* parent = nullptr);

private:
    void anzeigen();
    void Font_waehlen();
    void Farbe_waehlen();

    RichTextBox* box_;
    Label* font_;
    PictureButton *fett_, *kursiv_, *unterstrichen_;
};
