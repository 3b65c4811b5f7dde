#pragma once

#include "platform/forms/Window.h"

class Label;
class MemoBox;

/// Runs an SQL statement, typed or from a file, on the working database.
class SQL_Wartung : public Window {
    Q_OBJECT
public:
    SQL_Wartung();

protected:
    void unloading() override;

private:
    void oeffnen();
    void ausfuehren();

    MemoBox* Text1;
    Label* Label1; ///< what has become of the statement
};
