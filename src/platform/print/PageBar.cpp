#include "platform/print/PageBar.h"

#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/print/PrintPreview.h"

#include <QBoxLayout>

/// A click gives the keys to the pages: Enter would press the button again, and print a second time.
static PictureButton* leavingKeys(PictureButton* button, PrintPreview* preview) {
    button->setFocusPolicy(Qt::TabFocus);
    on(button, &PictureButton::pressed, preview, [=] {
        if (!button->hasFocus())
            preview->setFocus();
    });
    return button;
}

PageBar::PageBar(PrintPreview* preview)
    : preview_(preview), tx_snum(named(new TextBox, "tx_snum")), pageCount_(named(new Label("0"), "Label2")) {
    auto* row = new QHBoxLayout(this);
    look::space(row, false);
    const auto button = [&](PictureButton* made, auto action) {
        made->setGoesBySteps();
        row->addWidget(leavingKeys(made, preview));
        on(made, &PictureButton::clicked, this, action);
    };
    button(named(new PictureButton("go-previous", "Blättern zum Anfang"), "cmd1", 2),
           [this] { preview_->setPage(preview_->page() - 1); });
    button(named(new PictureButton("go-next", "Blättern zum Ende"), "cmd1", 3),
           [this] { preview_->setPage(preview_->page() + 1); });
    tx_snum->setText("0");
    tx_snum->setAlignment(Qt::AlignRight);
    tx_snum->setFixedWidth(44);
    tx_snum->setTypingLimit(5);
    for (QWidget* number : {static_cast<QWidget*>(tx_snum), static_cast<QWidget*>(pageCount_)})
        number->setToolTip("aktuelle Vorschau-Seite");
    row->addWidget(named(new Label("Seite"), "Label1", 0));
    row->addWidget(tx_snum);
    row->addWidget(named(new Label("von"), "Label1", 1));
    row->addWidget(pageCount_);
    row->addSpacing(look::margin);
    constexpr double step = 1.25;
    button(new PictureButton("page-simple", "Ganze Seite zeigen"), [this] { preview_->fitPage(); });
    button(new PictureButton("gnumeric-column-size", "Seitenbreite zeigen"),
           [this] { preview_->fitWidth(); });
    button(new PictureButton("list-remove", "Verkleinern"),
           [this] { preview_->setZoom(preview_->zoom() / step); });
    button(new PictureButton("list-add", "Vergrößern"),
           [this] { preview_->setZoom(preview_->zoom() * step); });
    row->addSpacing(look::margin);
    row->addStretch();

    const auto showPage = [this] { tx_snum->setText(QString::number(preview_->page())); };
    on(preview_, &PrintPreview::pageChanged, this, showPage);
    on(tx_snum, &TextBox::entered, this, [this] { preview_->setFocus(); });
    on(tx_snum, &TextBox::left, this, [this, showPage] {
        if (const int page = tx_snum->text().toInt(); page > 0)
            preview_->setPage(page);
        showPage();
    });
}

void PageBar::addFirst(const QList<PictureButton*>& buttons) {
    auto* row = static_cast<QBoxLayout*>(layout());
    row->insertSpacing(0, look::margin);
    for (qsizetype i = 0; i < buttons.size(); ++i)
        row->insertWidget(int(i), leavingKeys(buttons[i], preview_));
}

void PageBar::addCommand(PictureButton* button) {
    auto* row = static_cast<QBoxLayout*>(layout());
    row->insertWidget(row->count() - 1, leavingKeys(button, preview_));
}

void PageBar::refresh() {
    pageCount_->setText(QString::number(preview_->pageCount()));
}
