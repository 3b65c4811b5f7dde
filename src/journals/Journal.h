#pragma once

#include "documents/Vorgangswahl.h"
#include "journals/Journalbuch.h"

#include <QPointer>
#include <QWidget>

class Grid;
class Journalfilter;
class QTimer;
class Splitter;
class Window;
class cl_flexgrid;

/// The office's books: quotations, orders, invoices, dunning letters and payments, filtered by period and
/// customer. Below the invoices stand the payments of the marked one. Whoever changes documents or payments
/// then calls auffrischen().
///
///     on(baum, &Tree::chosen, journal, &Journal::Anzeigen_Journal);
///     on(journal, &Journal::Dokument_oeffnen, this, &Vorgang_edit::Laden_Vorgang);
class Journal : public QWidget {
    Q_OBJECT
public:
    explicit Journal(QWidget* parent = nullptr);
    ~Journal() override;

    /// The book of a node of the transaction tree, in which no row is marked yet; false when it has none.
    bool Anzeigen_Journal(const TreeNode& knoten);
    /// The rows as they are in the database now. Those that are marked stay so, and no other takes the place
    /// of one that is gone.
    void auffrischen();
    /// Brings one that was just stored into view, or it would be booked again: what the filter leaves out is
    /// listed then.
    void Zahlung_zeigen(qint64 Zahlungen_id);

    /// What is listed; nothing for payments.
    std::optional<Beleg> Belegart() const { return buch_ ? buch_->vorgangstyp : std::nullopt; }
    QString Titel() const { return buch_ ? buch_->Titel : QString(); }
    QString Konto() const { return buch_ ? buch_->Konto : QString(); }
    QString Key() const { return knoten_.key; } ///< of the node whose book it is
    Gewaehltes gewaehltes() const;              ///< the marked rows of the list in which the user is
    bool leer() const;
    const Grid& Liste() const { return *fgrid; }
    void Drucken_Liste(); ///< the book on paper, to look at first

    qint64 Rechnung_der_Zahlungen() const; ///< the marked invoice while its payments are in view, or 0

Q_SIGNALS:
    /// The user has marked rows, or goes back to those that are marked.
    void gewaehlt(const Gewaehltes& zeilen);
    void Loeschen_gewuenscht(); ///< of the marked rows
    void Dokument_oeffnen(Beleg vorgangstyp, qint64 id);
    void Zahlung_oeffnen(qint64 Zahlungen_id);
    void Zeilen_geladen(); ///< others are there

private:
    bool eventFilter(QObject* object, QEvent* event) override;
    void Laden();
    void Spalten_behalten();
    QList<qint64> markierte() const;
    QList<int> Zeilen(const QList<qint64>& ids) const;
    void geladen(const QList<qint64>& markierte);
    void Zeilen_melden(const Grid* grid);
    void Zahlungen_zeigen();
    void Zeile_oeffnen(const Grid* grid, int zeile);
    int einzige_Zeile() const; ///< the marked row; 0 for none or several

    Journalfilter* FRM_Filter;
    Splitter* teilung_;
    Grid *fgrid, *fgrid_zahlungen;
    QTimer *Timer_Rechnungsbuch, *Timer_Filter;
    TreeNode knoten_;
    std::optional<Journalbuch> buch_;
    std::unique_ptr<cl_flexgrid> Journal_Liste, Zahlungen_Liste;
    QPointer<Window> oVorschau;
    bool unten_ = false; ///< the user works in fgrid_zahlungen
};
