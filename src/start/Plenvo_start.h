#pragma once

#include "platform/forms/StatusLine.h"
#include "platform/forms/Window.h"

class QGridLayout;
class QMenu;
struct Startziel;

/// The window that the program opens with and ends with: a button for each module, menus for the rest.
///
///     if (INI_Pfad_setzen(commandLine))
///         (new Plenvo_start)->starten();
class Plenvo_start : public Window {
    Q_OBJECT
public:
    Plenvo_start();
    ~Plenvo_start() override;

    /// Reads the settings, shows the window and opens the working database.
    void starten();

protected:
    Closing mayClose() override;
    void unloading() override;

private:
    void Menue_anlegen(QMenu* menue, const Startziel& ziele);
    void Knoepfe_anlegen();
    void ausfuehren(const Startziel& ziel);
    void Statuszeile_anzeigen();

    QGridLayout* knoepfe_;
    StatusLine* StatusBar1;
    QList<QAction*> nurDatei_;
};

/// Finds the settings file that the command line names, or the one named like the program in its folder, and
/// with it the office. False after a message when there is none.
bool INI_Pfad_setzen(const QString& befehlszeile);
