#pragma once

#include "articles/Artikelliste.h"
#include "articles/Navigationsspalte.h"

/// The left column of the article master window: the articles of one level by number, or in the order of the
/// price list or of the product groups.
class Artikelnavigation : public Navigationsspalte {
    Q_OBJECT
public:
    enum Ordnung { nach_Kategorie, nach_Gruppen };
    /// `Markierte`: the articles that the user can drag here, which the Insert key brings, too.
    explicit Artikelnavigation(std::function<DraggedText()> Markierte);

    void zeigen(Ordnung ordnung);
    Ordnung gezeigt() const { return ordnung_; }
    int Stufe() const;                    ///< the level chosen; 0 in groups
    using Navigationsspalte::Gruppierung; ///< "Preisliste", "Preisliste (2024)", "Warengruppen"
    QString Ueberschrift() const;         ///< the level's name or Gruppierung()

    /// What belongs to a node, if that is any list.
    std::optional<Listenwahl> Liste_von(const TreeNode& node) const;
    /// The supplier at or above it; an empty node elsewhere.
    TreeNode Lieferantenknoten(TreeNode node) const;
    /// The article that a node stands for; 0 for all others.
    qint64 Artikel_id(const TreeNode& node) const;

    /// Reads the tree again; `pfad` leads to the node that is selected then: codes of the price list or of
    /// product groups.
    void neu_laden(const QStringList& pfad = {});
    void Lieferanten_neu_laden();
    void auffrischen(); ///< an article has a new number, which may begin like no other

Q_SIGNALS:
    void Abschnitt_gewuenscht(const QStringList& oben); ///< new one in the price list
    void Warengruppe_gewuenscht(const QString& haupt, const QString& Bezeichnung); ///< "": a main group
    void bestaetigt(); ///< after the choice of a node by Enter: the user goes on in its list
    void Artikel_verschoben(const QString& wohin); ///< they stand on another page or in another group now

private:
    void Baum_aufbauen() override;
    void Knotenmenue(const QPoint& stelle);
    bool nimmt(const TreeNode& node, const DraggedText& text) const;
    void ablegen(const TreeNode& node, const DraggedText& text);

    bool zeigt_Preisliste() const { return Gruppierung().startsWith("Preisliste"); }
    QString Preisliste() const; ///< its prefix

    const std::function<DraggedText()> Markierte_;
    Ordnung ordnung_ = nach_Kategorie;
};
