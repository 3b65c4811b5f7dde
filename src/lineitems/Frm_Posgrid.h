#pragma once

#include "gridframe/cl_flexgrid.h"
#include "lineitems/Positionszug.h"
#include "platform/forms/Controls.h"
#include "platform/tree/Tree.h"

/// The positions of another quotation or order, from which the user takes some into the open document: by a
/// double-click, Enter or dragging, or all at once.
///
///     rahmen->Laden_Posgrid(baum->gewaehlter_Knoten());
///     on(rahmen, &Frm_Posgrid::Aufnehmen, positionen, &Positionsblatt::Positionen_aufnehmen);
class Frm_Posgrid : public QWidget {
    Q_OBJECT
public:
    explicit Frm_Posgrid(QWidget* parent = nullptr);
    void Laden_Posgrid(const TreeNode& dokument);

Q_SIGNALS:
    void Aufnehmen(const Positionszug& positionen);

private:
    Positionszug gewaehlte() const;

    qint64 Vorgang_id_ = 0;
    std::unique_ptr<cl_flexgrid> Liste_;
    Label* Titel_;
    Grid* Pos_grid;
    QPushButton* cmd4; ///< takes all
};
