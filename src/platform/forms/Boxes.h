#pragma once

#include <QFrame>
#include <QListWidget>
#include <QPlainTextEdit>

/// Several lines of text. They are handed over with CR LF between them, as they are stored; Tab moves on.
class MemoBox : public QPlainTextEdit {
    Q_OBJECT
public:
    explicit MemoBox(QWidget* parent = nullptr);
    QString text() const;
    void setText(const QString& text);
    void setTypingLimit(int characters) { limit_ = characters; } ///< as TextBox

Q_SIGNALS:
    void changed();

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void insertFromMimeData(const QMimeData* source) override;

private:
    qsizetype room() const;
    int limit_ = 0;
};

/// A list whose entries can be ticked and carry a key.
class TickList : public QListWidget {
    Q_OBJECT
public:
    explicit TickList(QWidget* parent = nullptr);
    void add(const QString& text, const QVariant& key = {}, bool ticked = false);
    QVariant key(int row) const;
    bool isTicked(int row) const;
    void setTicked(int row, bool ticked);
};

/// Shows a picture as large as its room allows, in its own proportions, or that there is none.
class PictureBox : public QFrame {
    Q_OBJECT
public:
    explicit PictureBox(QWidget* parent = nullptr);
    void setPicture(const QImage& picture);
    QSize sizeHint() const override { return {150, 130}; }

Q_SIGNALS:
    void clicked();
    /// The user has dropped a file: its path text. Comes only while setAcceptDrops(true).
    void fileDropped(const QString& path);

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void dragEnterEvent(QDragEnterEvent* event) override;
    void dropEvent(QDropEvent* event) override;

private:
    QImage picture_;
    bool pressed_ = false;
};
