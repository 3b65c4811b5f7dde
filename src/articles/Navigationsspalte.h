#pragma once

#include "articles/Artikelauswahl.h"
#include "platform/forms/Controls.h"

/// The left column of a window that lists articles: a tree of them below the choice of a level or of a
/// grouping. Each window decides which trees there are and what a node stands for.
class Navigationsspalte : public QWidget {
    Q_OBJECT
public:
    TreeNode gewaehlter_Knoten() const { return TreeL->selected(); }

Q_SIGNALS:
    void gewechselt();                                ///< another tree is shown
    void gewaehlt(const TreeNode& node, bool sofort); ///< `sofort`: by a double click

protected:
    Navigationsspalte();

    enum Auswahl { keine, Kategorien, Gruppen };
    void Auswahl_zeigen(Auswahl auswahl);
    /// Offers the levels of articles but these, and keeps the chosen one if it can.
    void Kategorien_anbieten(const QList<int>& ohne = {});
    int Kategorie() const { return cb_KategorieArtikel->key().toInt(); }
    QString Kategoriename() const { return cb_KategorieArtikel->currentText().section(u'-', 1); }
    QString Gruppierung() const { return cb_GruppenArtikel->currentText().section(u'-', 1); }

    /// Empties the tree and fills it as the choice asks.
    void neu_aufbauen();
    virtual void Baum_aufbauen() = 0;
    void Kategoriebaum(); ///< the articles of the chosen level by number

    static constexpr char Artikelwurzel[] = "root_Artikelstamm";
    ComboBox *cb_KategorieArtikel, *cb_GruppenArtikel;
    Artikelauswahl* TreeL;

private:
    QWidget *frm_AuswahlArtikel, *Frm_AuswahlGruppen;
};
