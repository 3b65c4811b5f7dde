#pragma once

#include <QStringList>

class Korrekturliste;

/// What the command pane asks of the window that it works for, and what it tells that window afterwards. The
/// operations themselves (articleupkeep, exchange) are given plain ids and values.
///
///     class AST_Allgemein : public Modulfenster, Artikelsicht { ... };
class Artikelsicht {
public:
    virtual ~Artikelsicht() = default;

    /// Articles of the list in their order: all that are shown, or the marked ones.
    virtual QList<qint64> Artikel_ids(bool alle) const = 0;
    virtual qint64 aktueller_Artikel() const = 0; ///< 0: none
    virtual int Stufe() const = 0;                ///< the level shown
    virtual int Lieferant() const = 0; ///< number of the supplier whose articles are listed, else 0
    virtual int markierter_Lieferant() const { return 0; } ///< in the list of suppliers
    virtual QString Knoten() const { return {}; }          ///< key of the node chosen in the tree
    /// "Preisliste", "Preisliste (2024)", "Warengruppen"; "" while the tree shows articles by their numbers.
    virtual QString Gruppierung() const = 0;
    virtual Korrekturliste& Korrekturen() = 0;
    virtual void melden(const QString& text) = 0; ///< what has been done, at the foot of the window

    /// Articles have changed: read the list again. One that was made, copied or renamed becomes its current
    /// row; the parts of a copy show where those of its original did.
    virtual void Liste_neu_laden(qint64 Artikel_id = 0, qint64 Kopie_von = 0) = 0;
    virtual void Lieferanten_neu_laden() = 0;
    /// The whole tree. `pfad` leads to a new node by its codes: {"A", "3", "12"} is page 12 of chapter 3 in
    /// register A, {"ROH", "KU"} a group below its main group.
    virtual void Baum_neu_laden(const QStringList& pfad = {}) = 0;
};
