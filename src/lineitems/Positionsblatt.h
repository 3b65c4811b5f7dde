#pragma once

#include "documents/Vorgangsstand.h"
#include "lineitems/Artikelaufnahme.h"
#include "lineitems/Eingabeweg.h"
#include "lineitems/Positionszug.h"

class Label;
class QAbstractButton;

/// The positions of the document: typing and looking up article numbers, title rows, keys, the context menu,
/// price columns. The rows themselves are the document's own: the grid shows them and passes edits on.
///
///     stand.oVorgang = std::move(vorgang);
///     positionen->neuer_Vorgang();
///     summen->neuer_Vorgang();
///
/// Eingabeweg.h tells where what is typed goes.
class Positionsblatt : public QWidget, private GridListener {
    Q_OBJECT
public:
    explicit Positionsblatt(Vorgangsstand& stand, QWidget* parent = nullptr);
    ~Positionsblatt() override;

    Grid* eingabe_grid() const { return grid_; }

    /// After the document was replaced: columns, rights and held rows are those of the new one.
    void neuer_Vorgang();
    /// `laden` puts the same document there as it is stored: the user stays at his position.
    void neu_laden(const std::function<void()>& laden);

    // Every source of articles calls one of these; they come below the current row, and a single one in place
    // of a row that was begun, with its quantity. Dunning letters and commission statements take none.
    void Aufnahme_Artikel(const QString& Matchcode);
    void Artikel_aufnehmen(const QList<qint64>& Artikel_ids);
    void Positionen_aufnehmen(const Positionszug& positionen);
    void Positionen_aufnehmen(const QList<Position>& positionen); ///< as others have written them
    /// An invoice comes into a dunning letter once.
    void Lade_Mahnposition(qint64 Rechnung_id);
    /// Lets somebody add rows where the user is: `einfuegen` gets the place for the first one and moves it
    /// behind the last. `ein_Artikel`: they are all of one, and its quantity may be typed next.
    void aufnehmen(const std::function<void(int& stelle)>& einfuegen, bool ein_Artikel = false);

    /// After an entry elsewhere: to the next position, whichever cell was clicked meanwhile.
    void weitertippen() {
        grid_->setFocus();
        weg_.zurueck();
    }
    /// In full, beside the grid.
    void ausgefuellt(int stelle, bool mit_Preis) { weg_.ausgefuellt(stelle, mit_Preis); }
    /// Typed text is stored before anything else happens; false when it was refused.
    bool Eingabe_beenden() { return grid_->finishEdit(); }

Q_SIGNALS:
    void Eingabe_begonnen(); ///< in a cell; a command may follow before it is left
    // For the panel that shows a position in full.
    void Position_bearbeiten(int stelle, int spalte = 0); ///< that was clicked
    void Position_eingeben();
    void Position_gewaehlt(int stelle); ///< clicked
    void Kalkulation_zeigen();
    /// An article of the price list "Sonstige" was taken over: its prices are only proposals.
    void EK_Warnung();

private:
    enum Befehl {
        Eingeben = 1,
        Bearbeiten = 6,
        Kopieren = 10,
        Ausschneiden,
        Einfuegen,
        Loeschen,
        Zuruecknehmen,
        Darueber_einfuegen,
        Neue_Zeile,
        Titel,
        Titel_darueber
    };

    void aufbauen();
    bool istMahnung() const { return stand_.vorgangstyp() == Beleg::Mahnung; }
    bool hat_Artikel() const { return !istMahnung() && stand_.vorgangstyp() != Beleg::Provision; }
    /// Any that counts in its sums.
    bool hat_Positionen() const {
        return std::ranges::any_of(stand_.oVorgang->Positionen, &Position::zaehlt);
    }
    bool ist(int spalte, Positionsspalte welche) const { return hat_Artikel() && spalte == int(welche); }

    void beforeEdit(GridEdit& edit) override;
    void validate(GridEdit& edit) override;
    void afterEdit(int row, int column) override;
    bool Menge_uebergeben(int von, int nach, int bis);
    void Suchen_Rechnungsnummer(int stelle);
    void ablegen(int zeile, const DraggedText& text);

    void Taste(QKeyEvent* event);
    void Kopf_markieren(int zeile, int vorige);

    bool bearbeitbar(int zeile) const;
    void Doppelklick(int zeile, int spalte);
    void Anzeigen_Positionsmenue(int zeile, const QPoint& stelle);
    void mnu_Position(Befehl befehl);
    void Titel_eingeben(int stelle);
    QList<int> markierte_Zeilen() const;
    void Zeilen_halten(bool ausschneiden);
    void Zeilen_loslassen();
    void Zeilen_einfuegen(bool darueber);
    void Zeilen_loeschen();
    void Zeile_loeschen(int stelle, int Loeschung);
    /// Nothing else has changed since.
    bool zuletzt_geloescht() const { return !geloeschte_.isEmpty() && geloeschte_.last().zuletzt; }
    void Loeschen_zuruecknehmen();
    void Zeile_zurueckholen();
    void anderes_geaendert();
    void neue_Positionen(bool hatte_Positionen); ///< typed or taken over
    void kopiert_oder_geloescht(Postyp zeile);
    void Hinweise_zeigen();

    void umschalten(bool Vorgangsstand::*ansicht);
    void Anzeigen_Preisspalten();
    void Kurztext_anpassen();
    bool eventFilter(QObject* object, QEvent* event) override;

    Vorgangsstand& stand_;
    Artikelaufnahme aufnahme_;
    std::unique_ptr<Positionszeilen> zeilen_; ///< of the open document
    Grid* grid_;
    Eingabeweg weg_;
    QAbstractButton *cmd_F9, *cmd_f10, *cmd_F11, *cmd_F12, *cmd_gs;
    Label* Lb_ohne_Preis;

    QList<QPersistentModelIndex> Ablage_; ///< the rows held for "Einfügen"
    bool Ablage_Ausschneiden_ = false;
    qint64 entfallener_Nachlass_ = 0; ///< is told until there is one again, or all is stored
    struct Geloeschte {
        int Loeschung; ///< those of one come back together
        Postyp typ;
        std::function<int(bool unveraendert)> zurueckholen;
        double Rabattfaktor; ///< that its price is for
        bool zuletzt = true; ///< nothing else has changed since
    };
    QList<Geloeschte> geloeschte_;        ///< until another document comes
    Position vorher_;                     ///< the edited one as it was
    QPersistentModelIndex Menge_getippt_; ///< last; 0 counts, too
};
