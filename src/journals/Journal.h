#pragma once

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
/// customer. Below the invoices stand the payments of the marked one. It deletes marked rows and takes
/// cancellations back; whoever changes something else then calls auffrischen().
///
///     on(baum, &Tree::chosen, journal, &Journal::Anzeigen_Journal);
///     on(journal, &Journal::Dokument_oeffnen, this, &Vorgang_edit::Laden_Vorgang);
class Journal : public QWidget {
    Q_OBJECT
public:
    explicit Journal(QWidget* parent = nullptr);
    ~Journal() override;

    /// The book of a node of the transaction tree; false when it has none.
    bool Anzeigen_Journal(const TreeNode& knoten);
    /// The rows as they are in the database now.
    void auffrischen();

    /// What is listed; nothing for payments.
    std::optional<Beleg> Belegart() const { return buch_ ? buch_->vorgangstyp : std::nullopt; }
    QString Titel() const { return buch_ ? buch_->Titel : QString(); }
    QString Konto() const { return buch_ ? buch_->Konto : QString(); }
    QString Key() const { return knoten_.key; } ///< of the node whose book it is
    QList<qint64> markierte() const;            ///< ids of the marked rows
    bool leer() const;
    const Grid& Liste() const { return *fgrid; }
    void Drucken_Liste(); ///< the book on paper, to look at first
    // With the marked rows; they ask before.
    void loeschen();
    void Storno_aufheben();

    qint64 Rechnung_der_Zahlungen() const; ///< the marked invoice while its payments are in view, or 0
    /// The user works in a list of payments, be it that of an invoice.
    bool in_Zahlungen() const;

Q_SIGNALS:
    /// One row is marked: the document there and its customer. Zeros when it is none or several.
    void Beleg_gewaehlt(Beleg vorgangstyp, qint64 id, qint64 id_Kunde);
    void Dokument_oeffnen(Beleg vorgangstyp, qint64 id);
    void Zahlung_oeffnen(qint64 Zahlungen_id);
    /// Documents of that kind are others now, and these are gone.
    void Belege_geaendert(Beleg vorgangstyp, const QList<qint64>& geloeschte);
    void Stand_geaendert(); ///< other rows are there or marked, or the user has changed lists

private:
    void Laden();
    void Spalten_behalten();
    void geladen(const QString& id);
    void Zeile_melden();
    void Zahlungen_zeigen();
    void Liste_betreten(bool unten);
    void Zeile_oeffnen(const Grid* grid, int zeile);
    void Taste(const Grid* grid, QKeyEvent* event);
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
