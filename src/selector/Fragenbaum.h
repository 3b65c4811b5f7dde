#pragma once

#include "platform/tree/Tree.h"
#include "selector/Fragebogen.h"

/// The questions, and below them what can be answered. A double-click or Enter chooses an answer or takes it
/// back; a right click does, too, and turns a top question to yes or no, as the space bar does.
///
///     baum->Laden_Fragenbaum();
///     auswahl.Antworten = baum->Antworten();
class Fragenbaum : public Tree {
    Q_OBJECT
public:
    explicit Fragenbaum(QWidget* parent = nullptr);

    void Laden_Fragenbaum(); ///< anew from the database, without answers
    QList<Antwort> Antworten() const { return bogen_.Antworten(); }

private:
    void antworten(const TreeNode& node);
    void kennzeichnen();

    Fragebogen bogen_;
};
