#pragma once

#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"
#include "platform/print/PrintOutput.h"

#include <QElapsedTimer>

class PageBar;
class PrintPreview;

/// The window of a print job: shows its pages from the first one on, turns them, zooms, prints them. Without
/// a preview it stays hidden, and the finished pages go to the printer.
///
///     auto pages = std::make_shared<PrintDocument>(paperOf(printer));
///     pages->onNewPage([=, this] { letterhead(*pages); pageBegun(); });
///     run(pages, {.printer = printer}, [=] {
///         pages->start("Angebot 17");
///         ...
///         pages->end();
///     });
class PreviewWindow : public Window {
    Q_OBJECT
public:
    explicit PreviewWindow(const QString& name, const QString& title, bool preview = true);

protected:
    /// One job; the next one takes its place. An error is the caller's: the pages made so far can be seen
    /// then, but not printed.
    void run(const std::shared_ptr<PrintDocument>& document, const PrintOrder& order,
             const std::function<void()>& record);
    /// Shows how far the job has come. To be called on each new page; costs nothing on most of them.
    void pageBegun();

    /// Asked before a button of the window prints.
    virtual bool mayPrint() { return true; }
    /// These pages, from 1, have come out of the printer.
    virtual void printed(int /*from*/, int /*to*/) {}

    /// The finished pages; nullptr when there are none.
    std::shared_ptr<const PrintDocument> document() const { return complete_ ? document_ : nullptr; }

    /// Adds a button to the strip above the pages, behind the common ones.
    void addCommand(PictureButton* button);
    /// Likewise one that needs finished pages.
    void addPageCommand(PictureButton* button);

    PrintPreview* const VSP;

    void keyPressEvent(QKeyEvent* event) override;

private:
    void setComplete(bool complete);
    void printPages(int from, int to);

    const bool preview_;
    std::shared_ptr<PrintDocument> document_;
    PrintOrder order_;
    bool complete_ = false;
    QElapsedTimer painted_;
    QElapsedTimer waited_;          ///< since a print that took long
    std::pair<int, int> waitedFor_; ///< the first and the last page printed then

    PageBar* bar_;
    QList<PictureButton*> pageCommands_;
};
