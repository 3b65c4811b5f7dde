#pragma once

#include "articles/Navigationsspalte.h"
#include "selector/Auswahlbedingung.h"

/// What belongs to a node of the tree, for the list beside it.
struct Wissenswahl {
    QString Artikelbedingung = {}; ///< on "Artikel as A"; "" for all
    QString Seitenbedingung = {};  ///< on "adp_Struktur as S"; "" where no pages belong to the node
    bool mit_Antworten = false;    ///< the pages, each with all answers that exclude it
    qint64 Zubehoer_von = 0;       ///< an article: its accessories are listed
    QString Artikel = {};          ///< its number and name

    bool operator==(const Wissenswahl&) const = default;
};

/// The left column of the window: services and packages by number, the price list or the product groups, the
/// groups of articles, or the questions as features.
class Wissensnavigation : public Navigationsspalte {
    Q_OBJECT
public:
    enum Ordnung { Artikel = 1, Preisliste, Alternativgruppen, Merkmale };
    Wissensnavigation();

    void zeigen(Ordnung ordnung);
    Ordnung gezeigt() const { return ordnung_; }
    bool zeigt_Preisliste() const;
    QString Ueberschrift() const; ///< the level's name, "Warengruppen", "Merkmalsgruppen", ...
    /// Only the pages of the price list for which this holds, as soon as it is shown.
    void setSeitenbedingung(const QString& bedingung) { Seitenbedingung_ = bedingung; }

    std::optional<Wissenswahl> Liste_von(const TreeNode& node) const;
    /// The article that a node stands for; 0 for all others.
    qint64 Artikel_id(const TreeNode& node) const;
    /// The group at or above it; 0 elsewhere.
    static qint64 Gruppe_id(const TreeNode& node);
    /// The question or answer of a feature; without Value_id for a question.
    static std::optional<Antwort> Merkmal(const TreeNode& node);
    /// The pages of a chapter or register that the tree shows, or the page itself; none of the whole price
    /// list.
    QList<qint64> Seiten(const TreeNode& node) const;

    void neu_laden() { TreeL->reload(); }
    bool waehlen(const QString& key) { return TreeL->select(key); }

Q_SIGNALS:
    void Menue_gewuenscht(const TreeNode& node, const QPoint& stelle); ///< for a group or feature

private:
    void Baum_aufbauen() override;
    void eigene_Wurzel(const char* key, const char* text, const Tree::Loader& zweig);

    Ordnung ordnung_ = Artikel;
    QString Seitenbedingung_;
};
