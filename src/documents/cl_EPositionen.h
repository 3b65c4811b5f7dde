#pragma once

#include "documents/Betrag.h"
#include "gridframe/cl_flexgrid.h"

struct Positionsart;
struct Positionswert;

/// The positions of a document in the grid of the transaction window, which holds them until they are saved.
///
///     Positionen.Laden(eingabe_grid, "Angebot", 17);      0: an empty grid with the columns of that kind
///     Positionen.Einfügezeile();                          the new row is the current one
///     grid->setText(grid->currentRow(), "Postyp", "1");   then Nummer, Menge, VK_Preis, ...
///     Positionen.Fertig();
///     netto = Positionen.Summe("Gesamt");
///
/// Code reads and writes the cells of the grid by key. "VK" holds whole hundredths, the shown prices
/// (VK_Preis, Gesamt, Liste, FPreis, EK_PREIS, VK1, VK2, BETRAG) currency units as "12,5". Postyp is "0" for
/// a title, "1" for a position, "2" for an optional one and "" for a new row, which is not saved. A title's
/// text stands under "Nummer". Rabtyp "R" is open to discounts. VP_id is the stored row's id, "" for a new
/// one.
///
/// The user cannot leave a number or a date that is none. A typed E-Preis arrives in "VK": answer afterEdit
/// of "Menge" and "VK_Preis" with Preis_übernehmen().
class cl_EPositionen : public cl_flexgrid {
    Q_OBJECT
public:
    /// Kinds: "Angebot", "Auftrag", "Rechnung" (credit notes too), "Mahnung", "Provision", in any letter
    /// case.
    void Laden(Grid* grid, const QString& vorgangstyp, qint64 Vorgang_id);
    /// Adds positions of a stored document below the current row; no ids: all of them. `Basistabelle` is
    /// "Vorgang" or "Rechnung". With `Storno` an invoice gets them with negated quantities.
    void ZuLaden(const QString& Basistabelle, qint64 Vorgang_id, const QList<qint64>& ids, bool mitLangtext,
                 bool Storno);

    // For Cl_Vorgang, which puts one transaction around everything that belongs to a document:
    /// Writes head row and positions and leaves the grid alone. The id of the head; 0 makes a new one, and is
    /// the answer when the head has been deleted meanwhile.
    qint64 speichern(qint64 id);
    /// After the commit: the grid shows what is stored.
    void gespeichert();

    int Col(QAnyStringView spalte) const; ///< 0 when the kind has no such column
    bool Leer() const;                    ///< no row has a Postyp
    void Gridfertig();                    ///< numbers the rows and finishes each
    /// After cells were set: computes the row's price and total and sets what can be edited. 0: the current
    /// row.
    void Fertig(int Row = 0);
    /// An empty row below the current one; first of all while the heading is marked, last while the heading
    /// is current.
    void Einfügezeile();

    /// Sum of a column over the positions: "Gesamt", "VK_Preis", or times the quantity "Liste" and
    /// "EK_Preis". A Rabatttyp counts only positions of that type. Dunning letters and commission statements:
    /// any column.
    Betrag Summe(QAnyStringView spalte, const QString& Rabatttyp = {}) const;
    /// The sums of "Gesamt" and "Liste" that a document needs, of all positions and of those of type "R".
    struct Gesamtsummen {
        Betrag Gesamt, Liste, Gesamt_R, Liste_R;
    };
    Gesamtsummen Summen() const;
    Betrag Summe_VKMin() const; ///< the lowest that the positions may be sold for

    // These set VK, VK_Preis and Gesamt.
    void Preis_übernehmen(int Row); ///< from VK
    /// Spreads a net sum over the positions that are open to discounts. The new sum of all; 0 when there is
    /// none.
    Betrag Festpreis(Betrag Fest_Netto, QAnyStringView BezugsfeldName);
    /// Prices them at a percentage of a column; 100 resets all positions. The new sum of all.
    Betrag PosRabatt(QAnyStringView spalte, double Rabatt_faktor);

private:
    void validate(GridEdit& edit) override;
    void Klick(int Row, int Column);
    int Laenge(QAnyStringView spalte) const; ///< of the stored texts
    void Zeile_anlegen(const QStringList& zellen);
    void Nummerieren();
    qint64 Aufpreis(int Row) const;
    void Aussehen(int Row, const QString& postyp);

    // Cells as numbers; an empty one is 0, a text that is no number an Error.
    double Menge(int Row) const;
    qint64 Preis(int Row, QAnyStringView spalte) const; ///< hundredths of an amount in currency units
    void setPreis(int Row, qint64 preis);               ///< and the total
    QList<Positionswert> Positionswerte(QAnyStringView bezug) const;
    Betrag Preise_setzen(const QList<Positionswert>& werte);

    const Positionsart* art_ = nullptr;
    QString vorgangstyp_;
    QList<qint64> gespeicherte_ids_; ///< of the rows with a Postyp, from the top
};
