#pragma once

#include <QStringList>

#include <optional>

/// What a node of the article tree stands for, and so which articles and which pages of the price list are at
/// and below it.
///
///     const Artikelknoten knoten = baum->Knoten(node);
///     if (const QString welche = knoten.Artikelbedingung(); !welche.isEmpty())
///         liste->fg_show(grid, "from Artikel as A where " + welche + " order by A.Matchcode");
struct Artikelknoten {
    enum class Art {
        keine,        ///< a heading, the legend, or a node of the window's own
        Nummern,      ///< articles of one level; with an Anfang those whose numbers begin so
        Lieferant,    ///< all articles of a supplier; without Lieferant the root above the suppliers
        Artikel,      ///< one article, listed below its numbers or on a page
        Rabattgruppe, ///< the last three: without Stelle the root above them
        Warengruppe,
        Preisliste,
        Register,
        Kapitel,
        Seite,
    };
    enum Bestand { alle, in_Gebrauch, Auslauf };

    Art art = Art::keine;
    qint64 Artikel_id = 0;
    qint64 Seite_id = 0;               ///< Struktur_ID; an article on a page has both
    int Stufe = 0;                     ///< of Nummern and Lieferant, and of articles there
    std::optional<int> Lieferant = {}; ///< at or above the node; 0: articles without one
    QString Anfang = {};               ///< of the article numbers
    QStringList Stelle = {};           ///< codes from the top down: "01", "3", "17"; "20", "2010"; "KER"
    QString Preisliste = {};           ///< its prefix; "" for the current one
    /// Which ones the node stands for. "Leistungen" are those in use; who wants others, too, changes it
    /// before he asks for the condition. Of price lists: Auslauf for all but the current one.
    Bestand bestand = alle;

    /// On "Artikel as A"; "" where no articles belong to the node.
    QString Artikelbedingung() const;
    /// On "adp_Struktur as S"; "" outside the price list.
    QString Seitenbedingung() const;
};
