#pragma once

#include "articles/Artikelauswahl.h"
#include "catalogue/cPRLAbschnitt.h"
#include "database/cl_Datenbank.h"
#include "shell/Modulfenster.h"

#include <QTimer>

class PageBar;
class PrintPreview;
class QMenu;

/// The price list as its customers get it: a click on a page shows it, "Anzeigen" and "Drucken" make one
/// document of all pages at and below a node.
class frm_PrlView : public Modulfenster {
    Q_OBJECT
public:
    frm_PrlView();

protected:
    void unloading() override;
    void activated() override;
    void deactivated() override { veraltet_ = true; }

private:
    void aufbauen();
    void Laden_Preislisten();
    void Laden_Rabattcodes();
    void Preisliste_gewaehlt();
    cPRLAbschnitt::Preise Preise() const; ///< as chosen above the pages
    void Preise_geaendert();

    void Knoten_gewaehlt(const TreeNode& node); ///< reads its page anew, since prices may have changed
    void Anzeigen_Popupmenue(const QPoint& stelle);

    // One document at a time: a new one ends the drawing of the last.
    void zeigen(const Artikelknoten& was);
    void auffrischen();
    void verbergen();
    void weiterzeichnen();
    void drucken(const Artikelknoten& was);

    const Datenbankzugang datenbank_;
    Artikelauswahl* baum_;
    QMenu* mnu_popup; ///< stays, since its commands may wait for a printer
    ComboBox *cb_GruppenArtikel, *Combo1;
    DateBox* DTPicker1;
    PrintPreview* VSPrinter1;
    PageBar* leiste_;

    Bausteine bausteine_;
    std::unique_ptr<cPRLAbschnitt> gezeigt_;
    Artikelknoten was_; ///< the node that gezeigt_ shows
    cPRLAbschnitt::Preise preise_;
    bool veraltet_ = false; ///< other windows may have changed prices since
    QTimer weiter_;         ///< runs while pages are left to draw
};
