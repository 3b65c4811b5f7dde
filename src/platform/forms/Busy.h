#pragma once

#include <QString>

/// The hourglass while it lives; nests.
class BusyPointer {
public:
    BusyPointer();
    ~BusyPointer();
    BusyPointer(const BusyPointer&) = delete;
    BusyPointer& operator=(const BusyPointer&) = delete;
};

/// The ordinary pointer while the user is asked something, however busy the program is. Dialogs and modal
/// windows see to it themselves.
class UsersTurn {
public:
    UsersTurn();
    ~UsersTurn();
    UsersTurn(const UsersTurn&) = delete;
    UsersTurn& operator=(const UsersTurn&) = delete;

private:
    int busy_;
};

/// Says above the user's window what a command of many seconds is doing, until its BusyPointer ends or the
/// step is "".
///
///     showStep("Die Datenbank wird gepackt ...");
void showStep(const QString& step);
/// The same for what mostly takes a moment: nothing is shown during the first second, so nothing flickers.
void showLateStep(const QString& step);

/// For long loops: paints what has changed and lets no input, timer or window change in.
void repaintNow();
/// Whether repaintNow() is painting just now.
bool repainting();
