#include "platform/print/PreviewWindow.h"

#include "platform/forms/Look.h"
#include "platform/print/PrintPreview.h"

#include <QBoxLayout>
#include <QKeyEvent>
#include <QScreen>

namespace {

/// A tall page needs a tall window.
QSize startingSize(const QWidget& window) {
    const QSize screen = window.screen()->availableSize();
    return {qMin(900, screen.width() - 40), qMin(1000, screen.height() - 80)};
}

} // namespace

PreviewWindow::PreviewWindow(const QString& name, const QString& title, bool preview)
    : Window(name), VSP(named(new PrintPreview, "VSP")), preview_(preview), commands_(new QHBoxLayout),
      tx_snum(named(new TextBox, "tx_snum")), pageCount_(named(new Label("0"), "Label2")) {
    setWindowTitle(title);
    resize(startingSize(*this));

    const auto command = [this](int index, const char* picture, const char* tip) {
        auto* button = named(new PictureButton(picture, tip), "cmd1", index);
        commands_->addWidget(button);
        return button;
    };
    look::space(commands_, false);
    auto* all = command(0, "document-print", "Gesamtes Dokument drucken");
    auto* shown = command(1, "document-print-direct", "aktuelle Seite drucken");
    pageCommands_ = {all, shown};
    commands_->addSpacing(look::margin);
    auto* back = command(2, "go-previous", "Blättern zum Anfang");
    auto* forward = command(3, "go-next", "Blättern zum Ende");
    tx_snum->setText("0");
    tx_snum->setAlignment(Qt::AlignRight);
    tx_snum->setFixedWidth(44);
    tx_snum->setTypingLimit(5);
    for (QWidget* number : {static_cast<QWidget*>(tx_snum), static_cast<QWidget*>(pageCount_)})
        number->setToolTip("aktuelle Preview-Seite");
    commands_->addWidget(named(new Label("Seite"), "Label1", 0));
    commands_->addWidget(tx_snum);
    commands_->addWidget(named(new Label("von"), "Label1", 1));
    commands_->addWidget(pageCount_);
    commands_->addSpacing(look::margin);
    const auto zoom = [this](const char* picture, const char* tip, auto change) {
        auto* button = new PictureButton(picture, tip);
        commands_->addWidget(button);
        on(button, &PictureButton::clicked, this, change);
    };
    constexpr double step = 1.25;
    zoom("page-simple", "Ganze Seite zeigen", [this] { VSP->fitPage(); });
    zoom("gnumeric-column-size", "Seitenbreite zeigen", [this] { VSP->fitWidth(); });
    zoom("list-remove", "Verkleinern", [this] { VSP->setZoom(VSP->zoom() / step); });
    zoom("list-add", "Vergrößern", [this] { VSP->setZoom(VSP->zoom() * step); });
    commands_->addSpacing(look::margin);
    commands_->addStretch();

    auto* layout = new QVBoxLayout(this);
    look::space(layout);
    layout->addLayout(commands_);
    layout->addWidget(VSP, 1);
    VSP->setFocus();
    setComplete(false);

    on(all, &PictureButton::clicked, this, [this] { printPages(1, 0); });
    on(shown, &PictureButton::clicked, this, [this] { printPages(VSP->page(), VSP->page()); });
    on(back, &PictureButton::clicked, this, [this] { VSP->setPage(VSP->page() - 1); });
    on(forward, &PictureButton::clicked, this, [this] { VSP->setPage(VSP->page() + 1); });
    on(VSP, &PrintPreview::pageChanged, this, &PreviewWindow::showPageNumber);
    on(tx_snum, &TextBox::left, this, [this] {
        if (const int page = tx_snum->text().toInt(); page > 0)
            VSP->setPage(page);
        showPageNumber();
    });
}

void PreviewWindow::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Escape)
        close();
    else
        Window::keyPressEvent(event);
}

void PreviewWindow::addCommand(PictureButton* button) {
    commands_->insertWidget(commands_->count() - 1, button);
}

void PreviewWindow::addPageCommand(PictureButton* button) {
    addCommand(button);
    pageCommands_ << button;
    button->setEnabled(complete_);
}

void PreviewWindow::setComplete(bool complete) {
    complete_ = complete;
    for (PictureButton* button : std::as_const(pageCommands_))
        button->setEnabled(complete);
    showPageNumber();
}

void PreviewWindow::showPageNumber() {
    tx_snum->setText(QString::number(VSP->page()));
    pageCount_->setText(QString::number(document_ ? document_->pageCount() : 0));
}

void PreviewWindow::run(const std::shared_ptr<PrintDocument>& document, const PrintOrder& order,
                        const std::function<void()>& record) {
    const BusyPointer busy;
    document_ = document;
    order_ = order;
    setComplete(false);
    VSP->setDocument(document);
    painted_.invalidate();
    if (preview_)
        open();
    const auto done = qScopeGuard([this] {
        VSP->refresh();
        showPageNumber();
    });
    record();
    if (!preview_)
        print(*document_, order_);
    setComplete(true);
}

void PreviewWindow::pageBegun() {
    constexpr int pause = 100; // ms
    if (!preview_ || (painted_.isValid() && painted_.elapsed() < pause))
        return;
    VSP->refresh();
    showPageNumber();
    repaintNow();
    painted_.start();
}

void PreviewWindow::printPages(int from, int to) const {
    const BusyPointer busy;
    PrintOrder order = order_;
    order.fromPage = from;
    order.toPage = to;
    print(*document_, order);
}
