#pragma once

#include "platform/print/PrintDocument.h"

#include <QAbstractScrollArea>

/// Shows the pages of a document, one at a time, and follows what is recorded into it. Points on the page are
/// twips.
class PrintPreview : public QAbstractScrollArea {
    Q_OBJECT
public:
    explicit PrintPreview(QWidget* parent = nullptr);
    ~PrintPreview() override;

    void setDocument(std::shared_ptr<const PrintDocument> document);
    void refresh(); ///< after more was recorded

    int page() const; ///< from 1; 0 without pages
    void setPage(int page);
    double zoom() const; ///< percent
    void setZoom(double percent);
    void fitPage();
    void fitWidth();

    QPointF toPage(const QPoint& position) const;
    QPoint fromPage(const QPointF& twips) const;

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

private:
    struct State;
    std::unique_ptr<State> state_;
};
