#pragma once

#include "dbtools/Konsistenz.h"
#include "platform/tree/Tree.h"

/// The tests of the article master with what they found below each. The window that shows it gives it two
/// buttons.
class Konsistenzbaum : public Tree {
    Q_OBJECT
public:
    Konsistenzbaum();
    void Pruefen_Konsistenz();
    /// Repairs what the last check found, then checks again.
    void Herstellen_Konsistenz();

private:
    QMap<QString, QList<Fund>> funde_; ///< by the test's code
};
