#pragma once

#include "articles/Artikelsuche.h"
#include "gridframe/cl_flexgrid.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Panes.h"

/// The pane in which the user looks for articles, in the office's own article master or in a supplier's price
/// database, and takes them over. Rows can be dragged away, too (Artikelzug.h).
///
///     DNPane = new Datanorm_eigenschaft(this);
///     on(DNPane, &Datanorm_eigenschaft::aufgenommen, this, [this](const QList<qint64>& ids) { ... });
///     DNPane->Sortiment_zeigen(7, "Velbring Sanitärgroßhandel GmbH");
class Datanorm_eigenschaft : public SidePane {
    Q_OBJECT
public:
    explicit Datanorm_eigenschaft(QWidget* owner);

    /// The current price list: what the office sells, articles of this level at first.
    void Artikelstamm_zeigen(int Stufe);

    enum class Zweck {
        Aufnehmen,   ///< records become articles
        Korrigieren, ///< the user looks for the new number of an article; all records are listed at once
        Ansehen,
    };
    /// A supplier's records, without those that have one of these numbers. When the supplier's database
    /// cannot be had the user is told, the pane closes and the answer is false.
    bool Sortiment_zeigen(int Lieferant, const QString& Name, Zweck zweck = Zweck::Aufnehmen,
                          const QStringList& ohne_KBN = {});

Q_SIGNALS:
    /// Articles to sell, in the order of the list; of a supplier's records, the sales articles made of them.
    /// The pane has closed.
    void aufgenommen(const QList<qint64>& Artikel_ids);
    void korrigiert(const QString& KBN); ///< the number in the current row

private:
    void aufbauen();
    void oeffnen(const QString& titel, Zweck zweck);
    void Laden_Kategorien(int Stufe);

    void suchen();
    void gLaden_Datanormmenge(const QString& bedingung);
    void gLaden_Artikelmenge(const QString& bedingung);

    QList<qint64> gewaehlte_Zeilen() const;
    void uebernehmen(); ///< does what the button does that is shown
    void aufnehmen();
    void korrigieren();

    int Lieferant_ = 0; ///< 0: the office's own articles are listed
    QStringList ohne_KBN_;
    std::unique_ptr<cl_flexgrid> Tabelle_Artikel_;

    PictureButton *CMD_DNAufnahme, *CMD_KBNKorrektur;
    Artikelsuche* frm_suche;
    QWidget* frm_dn_datenbank;
    Label *lb_dn_SQL, *lb_Dn_Datenbank;
    Grid* Artikelgrid;
};
