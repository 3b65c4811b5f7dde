#pragma once

#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"

/// Shows the working database and lets the user change to another one until the program ends.
class ast_Setdb : public Window {
    Q_OBJECT
public:
    ast_Setdb();

private:
    void Anzeigen_Datenbank();

    QPushButton* Pic_Datenbank;
    Label *lb_datenbank, *lb_SQL;
};
