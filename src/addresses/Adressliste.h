#pragma once

#include "gridframe/cl_flexgrid.h"
#include "platform/tree/Tree.h"

/// Fields of an address, in a query that calls it ADR, below each other in one cell; those joined by a blank
/// share a line.
QString untereinander(const QStringList& zeilen);

/// The customers or employees that belong to a node of the address tree: an overview whose cells hold whole
/// addresses, one column for each field to be edited in place, or just who they are.
class Adressliste : public cl_flexgrid {
    Q_OBJECT
public:
    enum Ansicht { Allgemein, Editieren, Kurz };
    /// `Bedingung` restricts the rows further; they are called ADR there. Those for which `zuerst` holds come
    /// first.
    Adressliste(const TreeNode& knoten, Ansicht ansicht, const QString& Bedingung = {},
                const QString& zuerst = {});

    const TreeNode Knoten;
    const Ansicht ansicht;
    const bool Mitarbeiter; ///< lists employees: ID is the key of their table

    /// Whether that node has a list at all.
    static bool gibt_es(const TreeNode& knoten);
    QString Titel() const;
    /// What the names, postcodes or the sales representative's customers have in common; "" for all.
    QString Filter() const;
    void zeigen(Grid* grid);

private:
    void validate(GridEdit& edit) override;

    const QString Bedingung_, zuerst_;
    int begonnene_Zeile_ = 0; ///< whose address is being typed
};
