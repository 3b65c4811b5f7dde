#include "lineitems/Positionsblatt.h"

#include "articles/Artikelzug.h"
#include "documents/Mahnvorschlag.h"
#include "gridframe/cl_flexgrid.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Window.h"
#include "platform/text/Error.h"
#include "shell/Betrag.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QScopedValueRollback>

Positionsblatt::Positionsblatt(Vorgangsstand& stand, QWidget* parent)
    : QWidget(parent), stand_(stand), aufnahme_(stand), grid_(named(new Grid, "eingabe_grid")),
      weg_(grid_, zeilen_) {
    aufbauen();
    grid_->addListener(this);
    on(grid_, &Grid::keyPressed, this, &Positionsblatt::Taste);
    on(grid_, &Grid::menuWanted, this,
       [this](int zeile, int, const QPoint& stelle) { Anzeigen_Positionsmenue(zeile, stelle); });
    on(grid_, &Grid::reached, this, [this] {
        if (grid_->rowCount() == 0)
            Kopf_markieren(0, 0);
    });
    on(grid_, &Grid::cellClicked, this, [this](int zeile, int spalte) {
        // On the heading or in the narrow first column it selects whole rows.
        grid_->setSelecting(zeile == 0 || spalte == 0 ? Grid::Selecting::Row : Grid::Selecting::Cells);
        if (zeile == 0)
            grid_->setCurrent(0);
        Kopf_markieren(zeile, grid_->currentRow());
        if (bearbeitbar(zeile))
            Q_EMIT Position_gewaehlt(zeile - 1);
    });
    grid_->setDoubleClickEdits(false);
    on(grid_, &Grid::cellDoubleClicked, this, &Positionsblatt::Doppelklick);
    on(grid_, &Grid::currentMoved, this,
       [this](int zeile, int, int vorige) { Kopf_markieren(zeile, vorige); });
    on(this, &Positionsblatt::Position_bearbeiten, &weg_, &Eingabeweg::erledigt);
    on(&stand_, &Vorgangsstand::geaendertGesetzt, this, [this](bool geaendert) {
        if (geaendert)
            return;
        entfallener_Nachlass_ = 0;
        weg_.erledigt(); // saved
        anderes_geaendert();
    });
    on(&stand_, &Vorgangsstand::Summen_geaendert, this, [this] {
        anderes_geaendert();
        Hinweise_zeigen(); // another kind of invoice has another one
    });
    on(&stand_, &Vorgangsstand::Preishinweis, Lb_ohne_Preis, &Label::setText);
    on(&stand_, &Vorgangsstand::Ansicht_geaendert, this, &Positionsblatt::Anzeigen_Preisspalten);
    grid_->setDrops([this](int zeile, const DraggedText& text) {
        return hat_Artikel() && zeile != 0 && (Artikelzug(text) || Positionszug(text).Vorgang_id != 0);
    });
    on(grid_, &Grid::dropped, this, &Positionsblatt::ablegen);
}

Positionsblatt::~Positionsblatt() {
    grid_->removeListener(this);
}

void Positionsblatt::neuer_Vorgang() {
    Ablage_.clear();
    geloeschte_.clear();
    entfallener_Nachlass_ = 0;
    const Grid::Filling filling(grid_);
    auto zeilen = Positionszeilen::von(stand_);
    Listenspalten_setzen(grid_, zeilen->Spalten()); // which leaves the old ones
    zeilen_ = std::move(zeilen);
    grid_->setSource(zeilen_.get());
    Hinweise_zeigen();
    weg_.woanders();
    grid_->setSelecting(Grid::Selecting::Cells);
    const Positionsmelder* melder = &zeilen_->Melder();
    on(melder, &Positionsmelder::eingefuegt, this, [this](int stelle) {
        grid_->addRow({}, stelle + 1);
        anderes_geaendert();
    });
    on(melder, &Positionsmelder::entfernt, this, [this](int stelle) {
        const bool hier = stelle + 1 == grid_->currentRow();
        grid_->removeRow(stelle + 1);
        if (hier)
            weg_.vormerken(stelle);
    });
    on(melder, &Positionsmelder::geaendert, grid_, &Grid::refresh);
    Anzeigen_Preisspalten();
}

void Positionsblatt::Hinweise_zeigen() {
    grid_->setHint(zeilen_->Hinweis());
    if (stand_.oVorgang->Vorgabe() != Preisvorgabe::Gesamt) // given anew, or come back with the row
        entfallener_Nachlass_ = 0;
    const QString nachlass = entfallener_Nachlass_ == 0
                                 ? QString()
                                 : "Der Nachlaß von " + Betragstext(entfallener_Nachlass_)
                                       + " ist entfallen; neu geben Sie ihn unter „FP“. ";
    Lb_ohne_Preis->setText(nachlass + aufnahme_.Preishinweis());
}

void Positionsblatt::neu_laden(const std::function<void()>& laden) {
    const int zeile = grid_->currentRow(), spalte = grid_->currentColumn();
    const qint64 id = zeile > 0 ? zeilen_->id(zeile - 1) : 0;
    laden();
    for (int stelle = 0; id != 0 && stelle < zeilen_->rowCount(); ++stelle)
        if (zeilen_->id(stelle) == id)
            return grid_->setCurrent(stelle + 1, spalte);
}

void Positionsblatt::Aufnahme_Artikel(const QString& Matchcode) {
    if (!hat_Artikel())
        return;
    aufnehmen(
        [&](int& stelle) {
            if (aufnahme_.Aufnahme_Artikel(Matchcode, stelle))
                Q_EMIT EK_Warnung();
        },
        true);
}

void Positionsblatt::Artikel_aufnehmen(const QList<qint64>& Artikel_ids) {
    if (!hat_Artikel())
        return;
    const BusyPointer beschaeftigt;
    const auto alle = [&](int& stelle) {
        const int vorher = stelle;
        bool vorgeschlagen = false;
        for (const qint64 id : Artikel_ids)
            vorgeschlagen |= aufnahme_.Aufnahme_Artikel(id, stelle);
        if (stelle == vorher && !Artikel_ids.isEmpty())
            throw Error("Der Artikel ist nicht mehr vorhanden.");
        if (vorgeschlagen)
            Q_EMIT EK_Warnung();
    };
    aufnehmen(alle, Artikel_ids.size() == 1);
}

void Positionsblatt::Positionen_aufnehmen(const Positionszug& positionen) {
    if (!hat_Artikel())
        return;
    const BusyPointer beschaeftigt;
    const auto laden = [&](int& stelle) {
        stelle +=
            stand_.oVorgang->Positionen.ZuLaden(stelle, "Vorgang", positionen.Vorgang_id, positionen.ids,
                                                stand_.vorgangstyp() != Beleg::Rechnung, false);
    };
    aufnehmen(laden, positionen.ids.size() == 1);
}

void Positionsblatt::Positionen_aufnehmen(const QList<Position>& positionen) {
    if (!hat_Artikel())
        return;
    aufnehmen([&](int& stelle) {
        for (Position position : positionen) {
            const QString einheit = position.Einheit; // in which its quantity is given
            Artikelaufnahme::Artikel_zuordnen(position);
            if (!einheit.isEmpty())
                position.Einheit = einheit;
            stand_.oVorgang->Positionen.einfuegen(stelle++, position);
        }
    });
}

void Positionsblatt::Lade_Mahnposition(qint64 Rechnung_id) {
    if (!istMahnung())
        return;
    Mahnpositionen& gemahnte = stand_.oVorgang->Gemahnte;
    for (int stelle = 0; stelle < gemahnte.size(); ++stelle)
        if (gemahnte[stelle].Rechnung_id == Rechnung_id)
            return grid_->setCurrent(stelle + 1);
    const auto rechnung = Mahnposition_lesen(Rechnung_id, stand_.oVorgang->id_Kunde);
    if (!rechnung)
        throw Error("Diese Rechnung gehört nicht zum Kunden der Mahnung.");
    aufnehmen([&](int& stelle) { gemahnte.einfuegen(stelle++, *rechnung); });
}

void Positionsblatt::ablegen(int zeile, const DraggedText& text) {
    if (!Eingabe_beenden())
        return;
    if (zeile <= 0) // below them all
        zeile = grid_->rowCount();
    grid_->setCurrent(zeile);
    weg_.vormerken(zeile);
    if (const Artikelzug artikel(text); artikel)
        Artikel_aufnehmen(artikel.Artikel_ids());
    else
        Positionen_aufnehmen(Positionszug(text));
    grid_->setFocus(); // a quantity typed in the tree would take the article once more
}

void Positionsblatt::aufnehmen(const std::function<void(int& stelle)>& einfuegen, bool ein_Artikel) {
    if (!Eingabe_beenden())
        return;
    const int aktuelle = grid_->currentRow(), erste = weg_.Einfuegestelle();
    const bool leere = aktuelle > 0 && zeilen_->leer(aktuelle - 1), hatte_Positionen = hat_Positionen();
    bool mitMenge = false;
    int stelle = erste;
    std::exception_ptr fehler; // what came before it stays, and counts
    try {
        einfuegen(stelle);
        mitMenge = aktuelle > 0 && (ein_Artikel ? stelle > erste : stelle == erste + 1)
                   && Menge_uebergeben(aktuelle - 1, erste, stelle);
    } catch (const Error&) {
        fehler = std::current_exception();
    }
    grid_->setSelecting(Grid::Selecting::Cells);
    if (stelle > erste)
        grid_->setCurrent(stelle, int(Positionsspalte::Menge));
    if (leere || mitMenge) // it was meant for these
        zeilen_->entfernen(aktuelle - 1);
    const int letzte = grid_->currentRow(), menge = int(Positionsspalte::Menge);
    if (ein_Artikel && stelle == erste + 1 && !mitMenge && grid_->isEditable(letzte, menge)) // no heading
        weg_.Menge_erwarten(letzte);
    else if (stelle > erste)
        weg_.vormerken(letzte);
    neue_Positionen(hatte_Positionen);
    if (fehler)
        std::rethrow_exception(fehler);
}

/// Who has typed a quantity and then looks up the article wants that many of it, be it sold part by part.
bool Positionsblatt::Menge_uebergeben(int von, int nach, int bis) {
    if (!hat_Artikel() || zeilen_->typ(von) != Postyp::Neu || zeilen_->leer(von))
        return false;
    cl_EPositionen& positionen = stand_.oVorgang->Positionen;
    if (bis == nach + 1 && (!positionen[nach].zaehlt() || positionen[nach].Menge != 1)) // it brings its own
        return false;
    positionen.aendern([&] {
        for (int stelle = nach; stelle < bis; ++stelle)
            positionen[stelle].Menge *= positionen[von].Menge;
    });
    return true;
}

// Typing

/// What was typed for the same position in its panel comes first.
void Positionsblatt::beforeEdit(GridEdit& edit) {
    const Positionsarbeit* panel = stand_.Position_in_Arbeit;
    if (panel && panel->stelle() == edit.row - 1 && !stand_.Position_uebernehmen())
        return edit.refuse();
    Q_EMIT Eingabe_begonnen();
    if (zeilen_->typ(edit.row - 1) != Postyp::Neu)
        return;
    weg_.begonnen(edit.row, edit.column);
    if (ist(edit.column, Positionsspalte::Nummer))
        stand_.setGeaendert(); // who clicks on "Speichern" has not left the cell yet
}

void Positionsblatt::validate(GridEdit& edit) {
    if (!zeilen_->versteht(edit.row, edit.column, edit.text))
        throw Error(ist(edit.column, Positionsspalte::Nummer) ? "Diese Nummer ist zu lang."
                    : ist(edit.column, Positionsspalte::Rabtyp)
                        ? "Hier steht „R“, wenn der Rabatt des ganzen Vorgangs gilt.\r"
                          "Was nur für diese Position gilt, geben Sie als „E-Preis“ ein."
                        : "Hier steht eine Zahl, zum Beispiel 1.234,50.");
    if (hat_Artikel())
        vorher_ = stand_.oVorgang->Positionen[edit.row - 1];
}

void Positionsblatt::afterEdit(int row, int column) {
    if (weg_.weitergegeben(row, column))
        vorher_ = {};
    weg_.getippt(row, column);
    if (hat_Artikel()) {
        const int stelle = row - 1;
        const Position& zeile = stand_.oVorgang->Positionen[stelle];
        const bool neu = zeile.typ == Postyp::Neu, hatte_Positionen = hat_Positionen();
        if (neu && ist(column, Positionsspalte::Menge))
            Menge_getippt_ = grid_->model()->index(stelle, column);
        if (neu && zeile.Nummer.isEmpty() && zeile.Kurztext.isEmpty())
            return; // a quantity alone costs nothing, and nobody has to save it
        // A text alone is a free position, too.
        if (neu || (ist(column, Positionsspalte::Nummer) && zeile.typ != Postyp::Titel)) {
            try {
                aufnahme_.Suchen_Artikelnummer(stelle, Menge_getippt_.row() == stelle);
            } catch (const Error&) {
                stand_.oVorgang->Positionen[stelle] = vorher_;
                grid_->refresh();
                throw;
            }
        }
        if (neu)
            return neue_Positionen(hatte_Positionen);
    } else if (istMahnung() && column == int(Mahnspalte::Nummer)) {
        Suchen_Rechnungsnummer(row - 1);
    }
    zeilen_->Fertig(); // prices of optional positions follow the one that they replace
    Q_EMIT stand_.Positionen_geaendert();
}

void Positionsblatt::Suchen_Rechnungsnummer(int stelle) {
    Mahnpositionen& gemahnte = stand_.oVorgang->Gemahnte;
    Mahnposition& zeile = gemahnte[stelle];
    if (zeile.Nummer.trimmed().isEmpty())
        return;
    auto rechnung = Mahnposition_suchen(zeile.Nummer, stand_.oVorgang->id_Kunde);
    if (!rechnung) {
        zeile.Kurztext = Nicht_gefunden;
        return;
    }
    for (int andere = 0; andere < gemahnte.size(); ++andere)
        if (gemahnte[andere].Rechnung_id == rechnung->Rechnung_id) { // it counts once
            gemahnte.entfernen(stelle);
            grid_->setCurrent(andere + (andere < stelle));
            return weg_.vormerken(stelle);
        }
    rechnung->id = zeile.id;
    zeile = *rechnung;
}

void Positionsblatt::Taste(QKeyEvent* event) {
    event->accept();
    const QKeyCombination taste = event->keyCombination();
    if (taste == (Qt::CTRL | Qt::Key_X))
        return mnu_Position(Ausschneiden);
    // What was copied here itself is meant as a row; text of other programs goes into the cell.
    if (taste == (Qt::CTRL | Qt::Key_V)
        && (!Ablage_.isEmpty() || QGuiApplication::clipboard()->ownsClipboard()))
        return mnu_Position(Einfuegen);
    if (taste == (Qt::CTRL | Qt::Key_Z)) // takes back what was done last, and that alone
        return zuletzt_geloescht() ? mnu_Position(Zuruecknehmen) : void();
    switch (event->key()) {
    case Qt::Key_F4:
        if (bearbeitbar(grid_->currentRow()))
            Q_EMIT Position_bearbeiten(grid_->currentRow() - 1);
        return;
    case Qt::Key_Insert:
        return mnu_Position(Neue_Zeile);
    case Qt::Key_Delete:
        return mnu_Position(Loeschen);
    case Qt::Key_Escape:
        if (Ablage_Ausschneiden_)
            Zeilen_loslassen();
        [[fallthrough]];
    default:
        event->setAccepted(weg_.Taste(event));
    }
}

/// While the heading is marked, new rows come first of all.
void Positionsblatt::Kopf_markieren(int zeile, int vorige) {
    if (zeile != 0 && vorige != 0)
        return;
    for (int spalte = 1; spalte < grid_->columnCount(); ++spalte) {
        grid_->setBackColor(0, spalte, zeile == 0 ? grid_->selectionColor() : grid_->backColor(0, 0));
        grid_->setTextColor(0, spalte, zeile == 0 ? 0 : grid_->textColor(0, 0));
    }
}

/// Or else the current one.
QList<int> Positionsblatt::markierte_Zeilen() const {
    const QList<int> zeilen = grid_->selectedRows();
    return zeilen.isEmpty() && grid_->currentRow() > 0 ? QList{grid_->currentRow()} : zeilen;
}

void Positionsblatt::Zeilen_loeschen() {
    QList<int> zeilen = markierte_Zeilen();
    const int Loeschung = geloeschte_.isEmpty() ? 0 : geloeschte_.last().Loeschung + 1;
    for (; !zeilen.isEmpty(); zeilen.removeLast())
        Zeile_loeschen(zeilen.last() - 1, Loeschung);
}

void Positionsblatt::Zeile_loeschen(int stelle, int Loeschung) {
    grid_->setCurrent(stelle + 1);
    const Postyp typ = zeilen_->typ(stelle);
    geloeschte_ << Geloeschte{Loeschung, typ, zeilen_->entfernen(stelle), stand_.Rabattfaktor};
    const QScopedValueRollback bleiben(geloeschte_); // this changes nothing else
    if (typ != Postyp::Neu)                          // a quantity alone costs nothing
        kopiert_oder_geloescht(typ);
}

void Positionsblatt::Loeschen_zuruecknehmen() {
    if (geloeschte_.isEmpty())
        return;
    const int Loeschung = geloeschte_.last().Loeschung;
    while (!geloeschte_.isEmpty() && geloeschte_.last().Loeschung == Loeschung)
        Zeile_zurueckholen();
}

void Positionsblatt::Zeile_zurueckholen() {
    const Geloeschte zeile = geloeschte_.takeLast();
    const QScopedValueRollback bleiben(geloeschte_);
    grid_->setCurrent(zeile.zurueckholen(zeile.zuletzt) + 1);
    weg_.erledigt();
    if (!zeile.zuletzt)
        return kopiert_oder_geloescht(zeile.typ);
    stand_.Rabattfaktor = zeile.Rabattfaktor; // the remaining rows may have had another one in common
    if (zeile.typ == Postyp::Neu)
        return;
    zeilen_->Fertig();
    Q_EMIT stand_.Positionen_geaendert();
}

/// Deleted rows come back from the menu alone then. An invoice may have come into the dunning letter again,
/// and another discount group has other prices.
void Positionsblatt::anderes_geaendert() {
    for (Geloeschte& zeile : geloeschte_)
        zeile.zuletzt = false;
    geloeschte_.removeIf([this](const Geloeschte& zeile) {
        return istMahnung() || zeile.typ == Postyp::Neu || zeile.Rabattfaktor != stand_.Rabattfaktor;
    });
}

/// A sum that is credited instead of the invoice's positions has none of their discount. Later ones have what
/// the first ones have.
void Positionsblatt::neue_Positionen(bool hatte_Positionen) {
    Cl_Vorgang& vorgang = *stand_.oVorgang;
    if (!hatte_Positionen && vorgang.Vorgabe() == Preisvorgabe::Prozent && !vorgang.Nachlass_gilt_weiter())
        vorgang.Preisvorgabe_aufheben();
    zeilen_->Fertig();
    Q_EMIT stand_.Positionen_geaendert();
}

/// A fixed price or discount was meant for other positions then; titles and options count in no sum.
void Positionsblatt::kopiert_oder_geloescht(Postyp zeile) {
    Cl_Vorgang& vorgang = *stand_.oVorgang;
    if (zeile == Postyp::Position && !vorgang.Nachlass_gilt_weiter()) {
        if (vorgang.Vorgabe() == Preisvorgabe::Netto)
            entfallener_Nachlass_ = vorgang.Nachlass_netto_SQL_Value;
        else if (vorgang.Vorgabe() == Preisvorgabe::Brutto)
            entfallener_Nachlass_ = vorgang.Nachlass_brutto();
        vorgang.Preisvorgabe_aufheben();
    }
    zeilen_->Fertig();
    Q_EMIT stand_.Positionen_geaendert();
}
