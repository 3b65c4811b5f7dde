#pragma once

#include "articles/Datanorm.h"
#include "gridframe/cl_flexgrid.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Panes.h"

/// The pane in which the user looks for articles, in the office's own article master or in a supplier's
/// database, and takes them over. Rows can be dragged away, too (Artikelzug.h).
///
///     DNPane = new Datanorm_eigenschaft(this);
///     on(DNPane, &Datanorm_eigenschaft::aufgenommen, this, [this](const QList<qint64>& ids) { ... });
///     DNPane->Sortiment_zeigen(7, "Velbring Sanitärgroßhandel GmbH");
class Datanorm_eigenschaft : public SidePane {
    Q_OBJECT
public:
    explicit Datanorm_eigenschaft(QWidget* owner);
    ~Datanorm_eigenschaft() override;

    /// The current price list: articles of the levels that are sold, `Stufe` chosen at first.
    void Artikelstamm_zeigen(int Stufe);

    enum class Zweck {
        Aufnehmen,   ///< records become articles
        Korrigieren, ///< the user looks for the new number of an article
        Ansehen,
    };
    /// A supplier's records without those that have one of the numbers `ohne_KBN`. False, and the pane
    /// closes, when the supplier's database cannot be had: the window says so.
    bool Sortiment_zeigen(int Lieferant, const QString& Name, Zweck zweck = Zweck::Aufnehmen,
                          const QStringList& ohne_KBN = {});

Q_SIGNALS:
    /// Articles to sell: of a supplier's records, the sales articles made of them. The pane closes.
    void aufgenommen(const QList<qint64>& Artikel_ids);
    void korrigiert(const QString& KBN); ///< the number in the current row
};
