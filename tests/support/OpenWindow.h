#pragma once

#include "Test.h"
#include "platform/forms/Panes.h"

/// A window as its user has it before him; gone at the end of the test.
///
///     const OpenWindow<SQL_Wartung> window;
///     window.control<MemoBox>("Text1")->setText("Delete from Adressen");
///     window.press("cmd2", 1);
template<class Opened>
struct OpenWindow {
    explicit OpenWindow(Opened* opened = new Opened) : window(opened) {
        window->open();
        if (!QTest::qWaitForWindowActive(window))
            qFatal("The window stays in the background");
    }
    ~OpenWindow() { delete window; }

    /// Of the window or of its side panes.
    template<class Control = QWidget>
    Control* control(const QString& name, int index = -1) const {
        auto* found = findControl<Control>(window, name, index);
        for (const SidePane* pane : window->template findChildren<SidePane*>())
            if (!found)
                found = findControl<Control>(pane, name, index);
        return found;
    }
    void press(const QString& name, int index = -1) const {
        auto* button = control<QAbstractButton>(name, index);
        QVERIFY2(button && button->isVisible() && button->isEnabled(), qPrintable(name));
        QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);       // it may have come just now
        QTest::mouseClick(button, Qt::LeftButton, {}, {8, button->height() / 2}); // also on a short check box
    }

    const QPointer<Opened> window;
};
