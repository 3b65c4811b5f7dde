#include "lineitems/Positionsblatt.h"

#include "articles/Artikelzug.h"
#include "documents/Mahnvorschlag.h"
#include "gridframe/cl_flexgrid.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Keys.h"
#include "platform/text/Error.h"

#include <QKeyEvent>

Positionsblatt::Positionsblatt(Vorgangsstand& stand, QWidget* parent)
    : QWidget(parent), stand_(stand), aufnahme_(stand) {
    aufbauen();
    grid_->addListener(this);
    on(grid_, &Grid::keyPressed, this, &Positionsblatt::Taste);
    on(grid_, &Grid::cellDone, this, [this](int zeile, int spalte, bool* gegangen) {
        if (!weiter(zeile, spalte) && !naechstes_Feld(zeile, spalte))
            naechste_Zeile();
        *gegangen = true;
    });
    on(grid_, &Grid::menuWanted, this,
       [this](int, int, const QPoint& stelle) { Anzeigen_Positionsmenue(stelle); });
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
    Ablage_ = neue_Zeile_ = QPersistentModelIndex();
    Kopf_markiert_ = false;
    const Grid::Filling filling(grid_);
    auto zeilen = Positionszeilen::von(stand_);
    Listenspalten_setzen(grid_, zeilen->Spalten()); // which leaves the old ones
    zeilen_ = std::move(zeilen);
    grid_->setSource(zeilen_.get());
    grid_->setSelecting(Grid::Selecting::Cells);
    const Positionsmelder* melder = &zeilen_->Melder();
    on(melder, &Positionsmelder::eingefuegt, this, [this](int stelle) { grid_->addRow({}, stelle + 1); });
    on(melder, &Positionsmelder::entfernt, this, [this](int stelle) {
        frei_ = stelle + 1 == grid_->currentRow() ? stelle : -1;
        grid_->removeRow(stelle + 1);
    });
    on(melder, &Positionsmelder::geaendert, grid_, &Grid::refresh);
    Anzeigen_Preisspalten();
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
    aufnehmen([&](int& stelle) {
        if (aufnahme_.Aufnahme_Artikel(Matchcode, stelle))
            Q_EMIT EK_Warnung();
    });
}

void Positionsblatt::Artikel_aufnehmen(const QList<qint64>& Artikel_ids) {
    if (!hat_Artikel())
        return;
    const BusyPointer beschaeftigt;
    aufnehmen([&](int& stelle) {
        const int vorher = stelle;
        bool vorgeschlagen = false;
        for (const qint64 id : Artikel_ids)
            vorgeschlagen |= aufnahme_.Aufnahme_Artikel(id, stelle);
        if (stelle == vorher && !Artikel_ids.isEmpty())
            throw Error("Der Artikel ist nicht mehr vorhanden.");
        if (vorgeschlagen)
            Q_EMIT EK_Warnung();
    });
}

void Positionsblatt::Positionen_aufnehmen(const Positionszug& positionen) {
    if (!hat_Artikel())
        return;
    const BusyPointer beschaeftigt;
    aufnehmen([&](int& stelle) {
        stelle +=
            stand_.oVorgang->Positionen.ZuLaden(stelle, "Vorgang", positionen.Vorgang_id, positionen.ids,
                                                stand_.vorgangstyp() != Beleg::Rechnung, false);
    });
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
    frei_ = -1; // it comes below the row that was hit
    grid_->setCurrent(zeile > 0 ? zeile : grid_->rowCount());
    if (const Artikelzug artikel(text); artikel)
        Artikel_aufnehmen(artikel.Artikel_ids());
    else
        Positionen_aufnehmen(Positionszug(text));
}

void Positionsblatt::aufnehmen(const std::function<void(int& stelle)>& aufnehmen) {
    if (!Eingabe_beenden())
        return;
    const int aktuelle = grid_->currentRow(), erste = Einfuegestelle();
    bool leere = aktuelle > 0 && zeilen_->leer(aktuelle - 1);
    int stelle = erste;
    std::exception_ptr fehler; // what came before it stays, and counts
    try {
        aufnehmen(stelle);
        leere |= aktuelle > 0 && stelle == erste + 1 && Menge_uebergeben(aktuelle - 1, erste);
    } catch (const Error&) {
        fehler = std::current_exception();
    }
    grid_->setSelecting(Grid::Selecting::Cells);
    if (stelle > erste)
        grid_->setCurrent(stelle, int(Positionsspalte::Menge));
    if (leere) // it was meant for these
        zeilen_->entfernen(aktuelle - 1);
    zeilen_->Fertig();
    Q_EMIT stand_.Positionen_geaendert();
    if (fehler)
        std::rethrow_exception(fehler);
}

/// Who has typed a quantity and then looks up the article wants that many of it.
bool Positionsblatt::Menge_uebergeben(int von, int nach) {
    if (!hat_Artikel() || zeilen_->typ(von) != Postyp::Neu || zeilen_->leer(von))
        return false;
    cl_EPositionen& positionen = stand_.oVorgang->Positionen;
    if (!positionen[nach].zaehlt() || positionen[nach].Menge != 1) // it brings its own
        return false;
    positionen.aendern([&] { positionen[nach].Menge = positionen[von].Menge; });
    return true;
}

// Typing

/// What was typed for the same position in its panel comes first.
void Positionsblatt::beforeEdit(GridEdit& edit) {
    frei_ = -1;
    const Positionsarbeit* panel = stand_.Position_in_Arbeit;
    if (panel && panel->stelle() == edit.row - 1 && !stand_.Position_uebernehmen())
        return edit.refuse();
    Q_EMIT Eingabe_begonnen();
}

void Positionsblatt::validate(GridEdit& edit) {
    if (!zeilen_->versteht(edit.row, edit.column, edit.text))
        throw Error(ist(edit.column, Positionsspalte::Nummer)
                        ? "Diese Nummer ist zu lang."
                        : "Hier steht eine Zahl, zum Beispiel 1.234,50.");
    wird_getippt(edit.row);
    if (hat_Artikel())
        vorher_ = stand_.oVorgang->Positionen[edit.row - 1];
}

void Positionsblatt::afterEdit(int row, int column) {
    if (hat_Artikel()) {
        const int stelle = row - 1;
        const bool neu = zeilen_->typ(stelle) == Postyp::Neu, nummer = ist(column, Positionsspalte::Nummer);
        if (neu && ist(column, Positionsspalte::Menge)) {
            Menge_getippt_ = true;
            erste_Spalte_ = Positionsspalte::Menge;
            return; // alone it costs nothing, and nobody has to save it
        }
        if (neu && nummer && !Menge_getippt_)
            erste_Spalte_ = Positionsspalte::Nummer;
        // A text alone is a free position, too.
        if ((nummer && zeilen_->typ(stelle) != Postyp::Titel)
            || (neu && ist(column, Positionsspalte::Kurztext))) {
            try {
                aufnahme_.Suchen_Artikelnummer(stelle, Menge_getippt_);
            } catch (const Error&) {
                stand_.oVorgang->Positionen[stelle] = vorher_;
                grid_->refresh();
                throw;
            }
        }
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
            return grid_->setCurrent(andere + (andere < stelle));
        }
    rechnung->id = zeile.id;
    zeile = *rechnung;
}

void Positionsblatt::Taste(QKeyEvent* event) {
    event->accept();
    const int zeile = grid_->currentRow();
    const bool allein = !(event->modifiers() & ~Qt::KeypadModifier);
    switch (event->key()) {
    case Qt::Key_Down:
        if (allein && zeile == grid_->rowCount()) {
            frei_ = -1; // below it, not where another was deleted
            return neue_Zeile();
        }
        break;
    case Qt::Key_Return:
    case Qt::Key_Enter:
        if (allein && (grid_->rowCount() == 0 || Platz_frei()))
            return neue_Zeile();
        if (allein && weiter(zeile, grid_->currentColumn()))
            return;
        break;
    case Qt::Key_F4:
        if (bearbeitbar(zeile))
            Q_EMIT Position_bearbeiten(zeile - 1);
        return;
    case Qt::Key_Insert:
        Ablage_ = QPersistentModelIndex();
        return neue_Zeile();
    case Qt::Key_Delete:
        Ablage_ = QPersistentModelIndex();
        return Zeile_loeschen();
    default:
        if (const QString text = event->text();
            (zeile == 0 || Platz_frei()) && !text.isEmpty() && text[0].isPrint() && !isShortcut(event)) {
            neue_Zeile(); // which the grid then opens for what is typed
            if (hat_Artikel() && !text[0].isDigit())
                grid_->setCurrent(grid_->currentRow(),
                                  int(QStringView(u"-,").contains(text[0]) ? Positionsspalte::Menge
                                                                           : Positionsspalte::Nummer));
        }
        break;
    }
    event->ignore();
}

/// The row is gone in which the user was: deleted, or a reminder has its invoice already. What he types next
/// comes in its place, and is not meant for the one that is current now.
bool Positionsblatt::Platz_frei() const {
    return frei_ >= 0 && grid_->refusesKeys() && zeilen_->typ(grid_->currentRow() - 1) != Postyp::Neu;
}

int Positionsblatt::Einfuegestelle() const {
    const int aktuelle = grid_->currentRow();
    return Kopf_markiert() ? 0 : aktuelle == 0 ? grid_->rowCount() : Platz_frei() ? frei_ : aktuelle;
}

/// An empty row in the place of a removed one, else below the current one; first of all while the heading is
/// marked, last while the heading is current.
int Positionsblatt::Einfügezeile() {
    const int stelle = Einfuegestelle();
    zeilen_->einfuegen(stelle);
    grid_->setSelecting(Grid::Selecting::Cells);
    grid_->setCurrent(stelle + 1, int(Positionsspalte::Menge));
    return stelle;
}

void Positionsblatt::neue_Zeile() {
    Einfügezeile();
    Menge_getippt_ = false;
    grid_->setCurrent(grid_->currentRow(), hat_Artikel() ? int(erste_Spalte_) : grid_->column("Nummer"));
    neue_Zeile_ = grid_->currentIndex();
}

/// The columns in which a new row is typed, one after the other.
QList<int> Positionsblatt::Eingabeweg(int zeile) const {
    using M = Mahnspalte;
    using P = Positionsspalte;
    if (istMahnung() && stand_.oVorgang->Gemahnte[zeile - 1].Rechnung_id != 0) // which brings them
        return {int(M::Nummer)};
    if (istMahnung())
        return {int(M::Nummer), int(M::Kurztext), int(M::Offen), int(M::Faellig)};
    if (zeilen_->typ(zeile - 1) == Postyp::Titel)
        return {int(P::Titel), grid_->column("Nummer")};
    if (!hat_Artikel())
        return {int(Provisionsspalte::Nummer), int(Provisionsspalte::Vorgang),
                int(Provisionsspalte::Provision)};
    const bool nummer = erste_Spalte_ == P::Nummer;
    QList<int> weg = {int(nummer ? P::Nummer : P::Menge), int(nummer ? P::Menge : P::Nummer)};
    const Cl_Vorgang& vorgang = *stand_.oVorgang;
    if (vorgang.Positionen[zeile - 1].Artikel_id == 0) // an article brings them
        weg << int(P::Kurztext) << int(P::VK_Preis);
    return weg;
}

/// The new row, or any other that has not become a position yet: the user may have gone on in it.
bool Positionsblatt::wird_getippt(int zeile) {
    if (zeile > 0 && neue_Zeile_.row() + 1 != zeile && zeilen_->typ(zeile - 1) == Postyp::Neu) {
        neue_Zeile_ = grid_->model()->index(zeile - 1, 0);
        Menge_getippt_ = !zeilen_->leer(zeile - 1); // nothing else can be there
    }
    return zeile > 0 && neue_Zeile_.row() + 1 == zeile;
}

/// Goes on from a cell of the row that is being typed; false when the grid knows the way itself.
bool Positionsblatt::weiter(int zeile, int spalte) {
    if (!wird_getippt(zeile))
        return false;
    const QList<int> weg = Eingabeweg(zeile);
    qsizetype stelle = weg.indexOf(spalte);
    if (stelle < 0)
        return false;
    while (++stelle < weg.size())
        if (grid_->isEditable(zeile, weg[stelle]) && !grid_->isColumnHidden(weg[stelle])) {
            grid_->setCurrent(zeile, weg[stelle]);
            return true;
        }
    if (zeilen_->typ(zeile - 1) == Postyp::Neu) // nothing was typed
        return false;
    neue_Zeile();
    return true;
}

/// To the right, in a row that stands already.
bool Positionsblatt::naechstes_Feld(int zeile, int spalte) {
    while (++spalte < grid_->columnCount())
        if (grid_->isEditable(zeile, spalte) && !grid_->isColumnHidden(spalte)) {
            grid_->setCurrent(zeile, spalte);
            return true;
        }
    return false;
}

/// Where the next row is typed: the one that has been begun, else a new one behind the last.
void Positionsblatt::naechste_Zeile() {
    const auto begonnen = [this](int zeile) { return zeilen_->typ(zeile - 1) == Postyp::Neu; };
    int zeile = neue_Zeile_.row() + 1;
    if (zeile == 0 || !begonnen(zeile))
        for (zeile = grid_->rowCount(); zeile > 0 && !begonnen(zeile);)
            --zeile;
    if (zeile == 0) {
        grid_->setCurrent(grid_->rowCount());
        return neue_Zeile();
    }
    const bool von_vorn = hat_Artikel() && zeilen_->leer(zeile - 1);
    grid_->setCurrent(zeile, von_vorn ? int(erste_Spalte_) : grid_->column("Nummer"));
}

bool Positionsblatt::Kopf_markiert() const {
    return Kopf_markiert_ && grid_->selecting() == Grid::Selecting::Row;
}

/// While the heading is marked, new rows come first of all.
void Positionsblatt::Kopf_markieren(int zeile, int vorige) {
    if (zeile != 0 && vorige != 0)
        return;
    Kopf_markiert_ = zeile == 0;
    for (int spalte = 1; spalte < grid_->columnCount(); ++spalte) {
        grid_->setBackColor(0, spalte, Kopf_markiert_ ? grid_->selectionColor() : grid_->backColor(0, 0));
        grid_->setTextColor(0, spalte, Kopf_markiert_ ? 0 : grid_->textColor(0, 0));
    }
}

void Positionsblatt::Zeile_loeschen() {
    if (grid_->currentRow() == 0)
        return;
    const int stelle = grid_->currentRow() - 1;
    const Postyp typ = zeilen_->typ(stelle);
    zeilen_->entfernen(stelle);
    if (typ != Postyp::Neu) // a quantity alone costs nothing
        andere_Zeilen(typ);
}

/// A fixed price and a discount go: they were meant for other positions. A percentage holds for any but what
/// is credited instead of a whole invoice, and what counts in no sum takes nothing along.
void Positionsblatt::andere_Zeilen(Postyp typ) {
    Cl_Vorgang& vorgang = *stand_.oVorgang;
    const bool geleert = vorgang.istGutschrift() && vorgang.Positionen.Summe(&Position::VK) == 0;
    if (typ == Postyp::Position && (geleert || vorgang.Vorgabe() != Preisvorgabe::Prozent))
        vorgang.Preisvorgabe_aufheben();
    zeilen_->Fertig();
    Q_EMIT stand_.Positionen_geaendert();
}
