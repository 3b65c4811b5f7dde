#pragma once

#include <QImage>
#include <QWidget>

/// Shows a picture as large as its place allows, or that there is none.
class Bildfeld : public QWidget {
    Q_OBJECT
public:
    explicit Bildfeld(QWidget* parent = nullptr);
    void zeigen(const QImage& bild);

    QSize sizeHint() const override { return {150, 130}; }

Q_SIGNALS:
    /// The user has dropped a file: its path text. Comes only while setAcceptDrops(true).
    void abgelegt(const QString& pfad);

protected:
    void paintEvent(QPaintEvent* event) override;
    void dragEnterEvent(QDragEnterEvent* event) override;
    void dropEvent(QDropEvent* event) override;

private:
    QImage bild_;
};
