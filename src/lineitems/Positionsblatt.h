#pragma once

#include "documents/Vorgangsstand.h"
#include "lineitems/Artikelaufnahme.h"
#include "platform/grid/Grid.h"

class QAbstractButton;

/// The positions of the document: typing and looking up article numbers, title rows, keys, the context menu,
/// price columns. The rows themselves belong to the document's cl_EPositionen.
///
///     auto vorgang = std::make_unique<Cl_Vorgang>("Angebot");
///     vorgang->Laden(positionen->eingabe_grid(), id);
///     stand.oVorgang = std::move(vorgang);
///     positionen->neuer_Vorgang();
///     summen->neuer_Vorgang();
///
/// A new row is typed with Enter alone: quantity and number, in the order that the clerk begins with, for a
/// free position text and price; then the next row follows.
class Positionsblatt : public QWidget, private GridListener {
    Q_OBJECT
public:
    explicit Positionsblatt(Vorgangsstand& stand, QWidget* parent = nullptr);
    ~Positionsblatt() override;

    Grid* eingabe_grid() const { return grid_; }

    /// After the document was replaced: columns, rights and held rows are those of the new one.
    void neuer_Vorgang();

    /// Puts an article into the document below the current row. Every article source calls this.
    void Aufnahme_Artikel(const QString& Matchcode);

    /// Typed text is stored before anything else happens; false when it was refused.
    bool Eingabe_beenden() { return grid_->finishEdit(); }

Q_SIGNALS:
    /// An article of the price list "Sonstige" was taken over: its prices are only proposals.
    void EK_Warnung();

private:
    enum Befehl { Kopieren = 10, Ausschneiden, Einfuegen, Loeschen };

    void aufbauen();
    bool istMahnung() const { return stand_.vorgangstyp() == "Mahnung"; }
    cl_EPositionen& positionen() const { return stand_.oVorgang->Positionen; }

    void afterEdit(int row, int column) override;

    void freien_Preis_uebernehmen(int zeile);

    void Taste(QKeyEvent* event);
    void neue_Zeile();
    bool weiter(int zeile, int spalte);
    void Kopf_markieren(int zeile, int vorige);

    void Anzeigen_Positionsmenue(const QPoint& stelle);
    void mnu_Position(Befehl befehl);
    void Zeile_einfuegen();
    void Zeile_loeschen();
    void Zeilen_entfernt();

    void umschalten(bool Vorgangsstand::*ansicht);
    void Anzeigen_Preisspalten();
    void Kurztext_anpassen();
    bool eventFilter(QObject* object, QEvent* event) override;

    Vorgangsstand& stand_;
    Artikelaufnahme aufnahme_;
    Grid* grid_;
    QAbstractButton *cmd_F9, *cmd_f10, *cmd_F11, *cmd_F12;

    QPersistentModelIndex Ablage_; ///< the row held for "Einfügen"
    bool Ablage_Ausschneiden_ = false;
    QPersistentModelIndex neue_Zeile_; ///< the row that is being typed
    QString erste_Spalte_ = "Menge";   ///< in which the clerk begins a row
};
