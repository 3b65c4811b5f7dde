#pragma once

#include "database/cl_Datenbank.h"
#include "platform/forms/Window.h"

class Label;
class MemoBox;

/// Runs an SQL statement, typed or from a file, on the working database.
class SQL_Wartung : public Window {
    Q_OBJECT
public:
    SQL_Wartung();

private:
    void oeffnen();
    void ausfuehren();
    bool Stand_aufbewahrt(); ///< or not to be had, but the user wants to go on

    const Datenbankzugang datenbank_;
    MemoBox* Text1;
    Label* Label1; ///< what has become of the statement
    bool aufbewahrt_ = false;
};
