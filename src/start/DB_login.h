#pragma once

#include "database/cl_Datenbank.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"

/// Names another working database: a file, or one on an SQL Server. Only what has just passed the test can be
/// taken over, and is opened at once.
class DB_login : public Window {
    Q_OBJECT
public:
    DB_login();

private:
    void aufbauen();
    void Datei_waehlen();
    void Angaben_geaendert();
    void Testen();
    void Uebernehmen();

    TextBox *tx_Datenbank, *tx_Server;
    TextBox *tx_Benutzer, *tx_Kennwort; ///< on a server, when they are not those of the settings
    Label* lb_Ergebnis;                 ///< how the last test went
    QPushButton *cmd_Testen, *cmd_Uebernehmen;
    std::unique_ptr<cl_Datenbank> oTestDatenbank;
};
