#pragma once

#include "platform/forms/Controls.h"

class PrintPreview;

/// The strip above a preview: turns its pages and zooms. Commands of the window come before or behind that.
///
///     auto* bar = new PageBar(preview);
///     bar->addCommand(print);
///     preview->refresh();
///     bar->refresh();         // more was recorded
class PageBar : public QWidget {
    Q_OBJECT
public:
    explicit PageBar(PrintPreview* preview);
    void addFirst(const QList<PictureButton*>& buttons); ///< in front of all others
    void addCommand(PictureButton* button);              ///< at the end
    void refresh();

private:
    PrintPreview* preview_;
    TextBox* tx_snum;
    Label* pageCount_;
};
