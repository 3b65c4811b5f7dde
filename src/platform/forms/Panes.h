#pragma once

#include "platform/forms/Window.h"

#include <QHash>
#include <QPointer>
#include <QScrollArea>
#include <QSplitter>

#include <functional>
#include <optional>

class QAbstractButton;

/// A tool window beside its owner that shows one of its named frames at a time and always fits it. Its close
/// box and Esc only hide it; it steps aside for message boxes.
///
///     pane->addFrame(named(new DruckFrame, "frm_Druck"));
///     pane->openFrame("FRM_DRUCK");     // any letter case
///     on(pane, &SidePane::execute, this, [this](QWidget* control, int index) { ... });
class SidePane : public Window {
    Q_OBJECT
public:
    SidePane(const QString& name, QWidget* owner);
    ~SidePane() override;

    void addFrame(QWidget* frame);
    QWidget* frame(const QString& name) const;
    void showFrame(const QString& name, bool sizable = false);
    /// Brings the frame up near the owner's top left corner. One that is shown already stays where the user
    /// has put it. `visible` false prepares it for a later call.
    void openFrame(const QString& name, bool sizable = false, bool visible = true);
    QWidget* shownFrame() const;

Q_SIGNALS:
    /// A button, option or check box of a frame was used: the control, and its index in its control array or
    /// -1. The windows of today listen to the controls themselves.
    void execute(QWidget* control, int index);

protected:
    Closing mayClose() override { return Closing::Hide; }
    void keyPressEvent(QKeyEvent* event) override;

private:
    struct Parts;
    std::unique_ptr<Parts> parts_;
};

/// A panel above the contents of its window that shows one of its frames at a time. The user drags it by any
/// free place, enlarges it by its lower right corner, and puts it away with its cross, a double click or Esc
/// anywhere in the window. The focus then returns to where it was. A frame that the window has no room for
/// scrolls.
///
///     panel->show(frmZahlung, cmdNeu->geometry().bottomLeft());
class FloatingPanel : public QFrame {
    Q_OBJECT
public:
    explicit FloatingPanel(QWidget* above);
    void show(QWidget* frame, const QPoint& where);
    QWidget* shownFrame() const { return frame_; } ///< also while the panel is hidden
    /// Asked before the user puts the panel away.
    void setMayPutAway(std::function<bool()> mayPutAway) { mayPutAway_ = std::move(mayPutAway); }
    void setVisible(bool visible) override;

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    bool event(QEvent* event) override;
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    void keepReachable(const QPoint& place);
    void place(const QPoint& wanted);
    void fit();
    void end();

    QWidget* page_; ///< holds the frames
    QAbstractButton* cross_;
    QWidget* corner_;
    QPointer<QWidget> frame_;
    QHash<QWidget*, QSize> enlarged_; ///< by frame, as the user wants it
    QPointer<QWidget> before_;        ///< had the focus when the panel came
    std::function<bool()> mayPutAway_;
    std::optional<QPoint> held_;
};

/// A page that scrolls where it gets less room than it needs. What must always be seen stands beside it.
///
///     layout->addWidget(new ScrollPage(blatt), 1);
///     layout->addWidget(uebernehmen);
class ScrollPage : public QScrollArea {
    Q_OBJECT
public:
    explicit ScrollPage(QWidget* page, QWidget* parent = nullptr);
    QSize sizeHint() const override { return widget()->sizeHint().expandedTo(widget()->minimumSize()); }
    QSize minimumSizeHint() const override;

protected:
    bool event(QEvent* event) override;
};

/// Shares its room in fractions that stay when the window is resized and when a part is hidden and shown
/// again.
class Splitter : public QSplitter {
    Q_OBJECT
public:
    explicit Splitter(Qt::Orientation orientation, QWidget* parent = nullptr);
    void setFractions(const QList<double>& fractions);

protected:
    bool event(QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void apply();
    void remember();

    QList<double> fractions_;
};
