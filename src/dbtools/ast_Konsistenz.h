#pragma once

#include "database/cl_Datenbank.h"
#include "platform/forms/Window.h"

class Konsistenzbaum;

/// Checks the article master as soon as it opens, and repairs it when it is told to.
class ast_Konsistenz : public Window {
    Q_OBJECT
public:
    ast_Konsistenz();

protected:
    void activated() override;

private:
    const Datenbankzugang datenbank_;
    Konsistenzbaum* SSTree1;
};
