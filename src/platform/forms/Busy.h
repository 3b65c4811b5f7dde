#pragma once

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

/// For long loops: paints what has changed and lets no input, timer or window change in.
void repaintNow();
/// Whether repaintNow() is painting just now.
bool repainting();
