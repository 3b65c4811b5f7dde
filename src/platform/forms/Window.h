#pragma once

#include "platform/forms/Busy.h"
#include "platform/forms/Guard.h"

#include <QWidget>

#include <memory>

/// Every window of the program. Its objectName is its class name; its controls are found by theirs.
///
///     class Kunden_alle : public Window { ... };
///     auto* window = new Kunden_alle;     // one that nobody keeps deletes itself when it is unloaded
///     window->open();                     // modeless, or brings it to the front
///     if (!window->unload()) return;      // it may refuse: an unsaved document
///
/// One that is larger than the screen, or would lie partly beside it, is fitted to it when it is shown.
/// What still finds no room scrolls; ScrollPage does so for a part, so that the buttons beside it stay.
///
/// activated() and deactivated() tell changes between windows of this program: message boxes, drop-down lists
/// and other programs do not count.
class Window : public QWidget {
    Q_OBJECT
public:
    explicit Window(const QString& name, QWidget* owner = nullptr);
    ~Window() override;

    /// The one that the user works in, also while a message box or another program lies above it; may be
    /// nullptr.
    static Window* current();
    /// The one that decides just now whether it may close; may be nullptr.
    static Window* closing();

    void open();
    /// Returns when the window is hidden or unloaded.
    void openModal();
    /// Closes the window and those it owns; false, and all stay, when one refuses. The object lives until the
    /// running handler has returned, so its results can still be read, but no handler of it runs any more.
    /// Keep a window in a QPointer, never in an owning one.
    bool unload();
    /// Before the session ends: asks all windows but `last` what closing them would ask, and closes none.
    /// False when one stays. Until the user goes on working, they don't ask again.
    static bool askAll(const Window* last = nullptr);

    void setVisible(bool visible) override;

    /// Where the window stands when it is neither maximised nor minimised, in twips.
    QRectF place() const;
    void setPlace(const QRectF& twips);
    void centre();

protected:
    enum class Closing { Close, Hide, Stay };
    /// Asked before every closing, whether by the user or by unload(). Hide keeps the window when the user
    /// closes it; unload() unloads it all the same.
    virtual Closing mayClose() { return Closing::Close; }
    /// Runs once, after mayClose() agreed and before the window is gone.
    virtual void unloading() {}
    virtual void activated() {}
    virtual void deactivated() {}

    void closeEvent(QCloseEvent* event) override;
    /// Enter that a control left over presses a button and moves on from a list, an option or a check box.
    /// Esc closes a modal window. Ctrl+Tab leaves also a control that uses Tab itself.
    void keyPressEvent(QKeyEvent* event) override;
    bool event(QEvent* event) override;

private:
    bool agrees(bool byUser);
    void finish();
    void showAbove(const QWidget* other); ///< which may be nullptr
    void fitToScreen();
    void scrollWhatIsTooLarge();
    void becomeCurrent();
    QList<Window*> ownedWindows() const;

    struct State;
    std::unique_ptr<State> state_;
};

/// The control below `root` with that name, in any letter case; element `index` of a control array is called
/// "name(index)". nullptr when there is none.
QWidget* findControl(const QWidget* root, const QString& name, int index = -1);
template<class Control>
Control* findControl(const QWidget* root, const QString& name, int index = -1) {
    return qobject_cast<Control*>(findControl(root, name, index));
}
/// Names a new control: named(new TextBox, "txKurz")  or  named(new PictureButton, "cmd3", 1).
template<class Control>
Control* named(Control* control, const QString& name, int index = -1) {
    control->setObjectName(index < 0 ? name : QStringLiteral("%1(%2)").arg(name).arg(index));
    return control;
}
