#pragma once

#include "platform/print/PrintDocument.h"

#include <QAbstractScrollArea>

/// Shows the pages of a document, one at a time, and follows what is recorded into it. Points on the page are
/// twips.
///
///     preview->setDocument(document);     // a whole page fills the window until somebody zooms
///     document->onNewPage([=] { preview->refresh(); });
///
/// The wheel goes on to the next page at a page's end, and zooms with Ctrl.
class PrintPreview : public QAbstractScrollArea {
    Q_OBJECT
public:
    explicit PrintPreview(QWidget* parent = nullptr);
    ~PrintPreview() override;

    void setDocument(std::shared_ptr<const PrintDocument> document); ///< shows its first page
    void refresh();                                                  ///< after more was recorded

    int page() const; ///< from 1; 0 without pages
    int pageCount() const;
    void setPage(int page);
    double zoom() const; ///< percent; 100 shows the page in its real size
    void setZoom(double percent);
    void fitPage(); ///< also when the window's size changes, until the next setZoom()
    void fitWidth();

    QPointF toPage(const QPoint& position) const; ///< from a place in viewport()
    QPoint fromPage(const QPointF& twips) const;
    /// A selection frame above the page; an empty rectangle hides it.
    void setMark(const QRectF& twips);

Q_SIGNALS:
    void pageChanged(int page);
    void zoomChanged(double percent);
    void pagePressed(QPointF twips, Qt::MouseButton button);
    void pageMoved(QPointF twips);
    void pageReleased(QPointF twips, Qt::MouseButton button);

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    void arrange();
    void changeZoom(double percent);
    void zoomAt(double percent, const QPoint& fixed);
    void turnPage(int direction);
    QPoint corner() const;

    struct State;
    std::unique_ptr<State> state_;
};
