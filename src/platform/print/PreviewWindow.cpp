#include "platform/print/PreviewWindow.h"

#include "platform/forms/Busy.h"
#include "platform/forms/Look.h"
#include "platform/print/PageBar.h"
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
    : Window(name), VSP(named(new PrintPreview, "VSP")), preview_(preview), bar_(new PageBar(VSP)) {
    setWindowTitle(title);
    resize(startingSize(*this));
    auto* all = named(new PictureButton("document-print", "Gesamtes Dokument drucken"), "cmd1", 0);
    auto* shown = named(new PictureButton("document-print-direct", "aktuelle Seite drucken"), "cmd1", 1);
    pageCommands_ = {all, shown};
    bar_->addFirst(pageCommands_);

    auto* layout = new QVBoxLayout(this);
    look::space(layout);
    layout->addWidget(bar_);
    layout->addWidget(VSP, 1);
    VSP->setFocus();
    setComplete(false);

    on(all, &PictureButton::clicked, this, [this] {
        if (mayPrint())
            printPages(1, document_->pageCount());
    });
    on(shown, &PictureButton::clicked, this, [this] {
        if (mayPrint())
            printPages(VSP->page(), VSP->page());
    });
}

void PreviewWindow::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Escape)
        close();
    else
        Window::keyPressEvent(event);
}

void PreviewWindow::addCommand(PictureButton* button) {
    bar_->addCommand(button);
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
    bar_->refresh();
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
        bar_->refresh();
    });
    record();
    if (!preview_)
        printPages(1, document_->pageCount());
    setComplete(true);
}

void PreviewWindow::pageBegun() {
    constexpr int pause = 100; // ms
    if (painted_.isValid() && painted_.elapsed() < pause)
        return;
    if (preview_) {
        VSP->refresh();
        bar_->refresh();
        repaintNow();
    } else {
        showLateStep(QString("Seite %1 wird gezeichnet ...").arg(document_->pageCount()));
    }
    painted_.start();
}

void PreviewWindow::printPages(int from, int to) {
    constexpr int noticed = 1000, late = 200; // ms
    const std::pair pages(from, to);
    if (waited_.isValid() && waited_.elapsed() < late && pages == waitedFor_)
        return; // he clicked again while he waited for the printer: those clicks come only now
    waitedFor_ = pages;
    const BusyPointer busy;
    PrintOrder order = order_;
    order.pages.addRange(from, to);
    waited_.start();
    print(*document_, order);
    printed(from, to);
    if (waited_.restart() < noticed)
        waited_.invalidate();
}
