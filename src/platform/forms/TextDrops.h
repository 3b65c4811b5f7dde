#pragma once

#include <QAbstractScrollArea>
#include <QBasicTimer>

#include <functional>
#include <optional>

/// What the user drags from one list to another.
struct DraggedText {
    QString text = {};
    QString format =
        {}; ///< a name of the program's own; "" for plain text, which other programs understand, too

    DraggedText() = default;
    DraggedText(const QString& plain) : text(plain) {}
    DraggedText(const QString& own, const QString& name) : text(own), format(name) {}
};

/// Starts dragging; returns when the user has let go.
void dragText(QWidget* source, const DraggedText& text);

/// Lets a list take dragged texts; while the user drags near its edges it scrolls.
class TextDrops : public QObject {
    Q_OBJECT
public:
    /// Called while the user drags: whether the text may be dropped at this place of the viewport. The place
    /// is nothing when he has left or let go.
    using Hover = std::function<bool(const std::optional<QPoint>& place, const DraggedText& text)>;
    using Drop = std::function<void(const QPoint& place, const DraggedText& text)>;
    TextDrops(QAbstractScrollArea* list, Hover hover, Drop drop);

protected:
    bool eventFilter(QObject* viewport, QEvent* event) override;
    void timerEvent(QTimerEvent* event) override;

private:
    void scroll(int y);

    QAbstractScrollArea* list_;
    Hover hover_;
    Drop drop_;
    QBasicTimer scrolling_;
    bool up_ = false;
};
