#pragma once

#include "platform/forms/Controls.h"
#include "platform/forms/Panes.h"
#include "platform/forms/StatusLine.h"
#include "platform/forms/Window.h"
#include "platform/tree/Tree.h"

class QBoxLayout;
class QStackedWidget;

/// The frame that all module windows share: a header strip, a navigation tree under its caption, the contents
/// beside it with a lower panel when there is one, a column of commands at the right edge, a status line. The
/// user moves the borders; the window's place is kept under its FM_Name when it has one.
///
///     class Kunden_alle : public Modulfenster {
///         Kunden_alle() : Modulfenster("Kunden_alle", "Kunden_alle") {
///             lb_tree_left->setText("Kunden");
///             Blatt("Pic_Tabelle", grid);                      // pages of the contents; the first one shows
///             on(Befehl(1, "document-print", "Druck"), &PictureButton::clicked, this, [this] { ... });
///             on(TreeL, &Tree::chosen, this, [this](const TreeNode& node) { ... });
///             Fensterposition_laden(*this, FM_Name);
///         }
class Modulfenster : public Window {
    Q_OBJECT
public:
    explicit Modulfenster(const QString& name, const QString& FM_Name = {}, QWidget* owner = nullptr);

    const QString FM_Name;

protected:
    QWidget* Frm_kopf;   ///< header strip; empty and hidden until kopf() gets something
    Label* lb_tree_left; ///< caption above the tree
    Tree* TreeL;
    QWidget* FRM_Right; ///< column of commands; hidden without any
    StatusLine* StatusBar1;

    QBoxLayout* kopf();       ///< of Frm_kopf, from left to right
    QBoxLayout* Baumspalte(); ///< caption, tree, and what a window puts between or below them
    /// Puts a column of the window's own in place of caption and tree; those two are gone then.
    void setBaumspalte(QWidget* spalte);
    void setStatusteile(const QStringList& teile);

    /// Adds a page of the contents and names it.
    void Blatt(const QString& name, QWidget* blatt);
    void Blatt_zeigen(const QString& name);
    QString gezeigtesBlatt() const;

    /// Puts a panel below tree and contents.
    void Unten(const QString& name, QWidget* panel, double anteil = 0.35);

    /// A command with its caption, for kopf().
    static PictureButton* Knopf(const QString& name, int index, const QString& icon, const QString& text,
                                const QString& tip = {});
    /// Adds one to the right column: cmd3(index).
    PictureButton* Befehl(int index, const QString& icon, const QString& text);

    void setBaumbreite(double anteil); ///< of the window's width
    void setBaum_sichtbar(bool sichtbar);
    void setInhalt_sichtbar(bool sichtbar); ///< without them the tree has the whole width

    void unloading() override;

private:
    Splitter* quer_;
    Splitter* hoch_;
    QStackedWidget* inhalt_;
};
