#include "lineitems/Positionsblatt.h"

#include "platform/forms/Guard.h"
#include "platform/text/Case.h"
#include "platform/text/Numbers.h"

#include <QAbstractButton>
#include <QKeyEvent>

Positionsblatt::Positionsblatt(Vorgangsstand& stand, QWidget* parent)
    : QWidget(parent), stand_(stand), aufnahme_(stand) {
    aufbauen();
    grid_->addListener(this);
    on(grid_, &Grid::keyPressed, this, &Positionsblatt::Taste);
    on(grid_, &Grid::cellDone, this,
       [this](int zeile, int spalte, bool* gegangen) { *gegangen = weiter(zeile, spalte); });
    on(grid_, &Grid::menuWanted, this,
       [this](int, int, const QPoint& stelle) { Anzeigen_Positionsmenue(stelle); });
    on(grid_, &Grid::reached, this, [this] {
        if (grid_->rowCount() == 0)
            Kopf_markieren(0, 0);
    });
    on(grid_, &Grid::cellClicked, this, [this](int zeile) { Kopf_markieren(zeile, grid_->currentRow()); });
    on(grid_, &Grid::currentMoved, this,
       [this](int zeile, int, int vorige) { Kopf_markieren(zeile, vorige); });
    on(&stand_, &Vorgangsstand::Ansicht_geaendert, this, &Positionsblatt::Anzeigen_Preisspalten);
}

Positionsblatt::~Positionsblatt() {
    grid_->removeListener(this);
}

void Positionsblatt::neuer_Vorgang() {
    Ablage_ = neue_Zeile_ = QPersistentModelIndex();
    Anzeigen_Preisspalten();
}

void Positionsblatt::Aufnahme_Artikel(const QString& Matchcode) {
    if (istMahnung() || !Eingabe_beenden())
        return;
    QString getippt;
    for (const char* spalte : {"Titel", "Menge", "Nummer", "Kurztext"})
        getippt += grid_->text(grid_->currentRow(), spalte);
    const QPersistentModelIndex leere = getippt.isEmpty() ? grid_->currentIndex() : QModelIndex();
    if (aufnahme_.Aufnahme_Artikel(Matchcode))
        Q_EMIT EK_Warnung();
    if (leere.isValid()) // it was meant for this article
        grid_->removeRow(leere.row() + 1);
    positionen().Gridfertig();
    Q_EMIT stand_.Positionen_geaendert();
}

// Typing

void Positionsblatt::afterEdit(int row, int column) {
    const QString spalte = grid_->columns()[column].key;
    const QString postyp = grid_->text(row, "Postyp");
    const auto text = [&](const char* key) { return grid_->text(row, key); };

    if (postyp.isEmpty() && (spalte == "Nummer" || spalte == "Menge"))
        erste_Spalte_ = text("Menge").isEmpty() && !istMahnung() ? "Nummer" : "Menge";

    if (istMahnung()) {
        if (spalte == "Nummer")
            grid_->setText(row, "A_id", "0");
    } else if (spalte == "Nummer" && postyp != "0") {
        aufnahme_.Suchen_Artikelnummer(row);
    } else if (spalte == "Kurztext") {
        grid_->setTextColor(row, column, 0); // no longer "nicht gefunden"
        if (postyp.isEmpty())                // a text alone is a free position, too
            aufnahme_.Suchen_Artikelnummer(row);
    } else if (spalte == "Titel" && postyp.isEmpty()) {
        grid_->setText(row, "Titel", text::upper(text("Titel")));
        grid_->setText(row, "Postyp", "0");
        grid_->setText(row, "VK", {});
        grid_->setText(row, "A_id", "0");
    } else if (spalte == "Rabtyp") {
        grid_->setText(row, column, text::upper(text("Rabtyp")));
    } else if ((spalte == "Menge" || spalte == "VK_Preis") && !postyp.isEmpty()) {
        freien_Preis_uebernehmen(row);
        positionen().Preis_übernehmen(row);
    }
    positionen().Gridfertig(); // prices of optional positions follow the one that they replace
    Q_EMIT stand_.Positionen_geaendert();
}

/// Discount groups and fixed prices start from the list price. That of a free position is the price that was
/// typed, until it gets one of its own.
void Positionsblatt::freien_Preis_uebernehmen(int zeile) {
    const auto hundertstel = [&](const char* spalte) {
        return text::toHundredths(text::numberOrZero(grid_->text(zeile, spalte)));
    };
    if (text::numberOrZero(grid_->text(zeile, "A_id")) != 0
        || hundertstel("Liste") != hundertstel("VK_Preis"))
        return;
    const double preis = text::numberOrZero(grid_->text(zeile, "VK")) / 100;
    for (const char* spalte : {"Liste", "FPreis"})
        grid_->setText(zeile, spalte, text::fromNumber(preis));
}

void Positionsblatt::Taste(QKeyEvent* event) {
    event->accept();
    const int zeile = grid_->currentRow();
    const bool allein = !(event->modifiers() & ~Qt::KeypadModifier);
    switch (event->key()) {
    case Qt::Key_Down:
        if (allein && zeile == grid_->rowCount())
            return neue_Zeile();
        break;
    case Qt::Key_Return:
    case Qt::Key_Enter:
        if (allein && grid_->rowCount() == 0)
            return neue_Zeile();
        if (allein && weiter(zeile, grid_->currentColumn()))
            return;
        break;
    case Qt::Key_Insert:
        Ablage_ = QPersistentModelIndex();
        return neue_Zeile();
    case Qt::Key_Delete:
        Ablage_ = QPersistentModelIndex();
        return Zeile_loeschen();
    default:
        break;
    }
    event->ignore();
}

void Positionsblatt::neue_Zeile() {
    positionen().Einfügezeile();
    grid_->setCurrent(grid_->currentRow(), grid_->column(istMahnung() ? "Nummer" : erste_Spalte_));
    neue_Zeile_ = grid_->currentIndex();
}

/// Goes on from a cell of the row that is being typed; false when the grid knows the way itself.
bool Positionsblatt::weiter(int zeile, int spalte) {
    if (!neue_Zeile_.isValid() || neue_Zeile_.row() + 1 != zeile)
        return false;
    const QString postyp = grid_->text(zeile, "Postyp");
    QStringList weg;
    if (istMahnung())
        weg = {"Nummer", "Kurztext", "VK1", "VK2"};
    else if (postyp == "0")
        weg = {"Titel", "Nummer"};
    else if (erste_Spalte_ == "Nummer")
        weg = {"Nummer", "Menge", "Kurztext", "VK_Preis"};
    else
        weg = {"Menge", "Nummer", "Kurztext", "VK_Preis"};

    qsizetype stelle = 0;
    while (stelle < weg.size() && grid_->column(weg[stelle]) != spalte)
        ++stelle;
    if (stelle == weg.size())
        return false;
    while (++stelle < weg.size()) {
        const int naechste = grid_->column(weg[stelle]);
        const bool nurFreie = weg[stelle] == "VK_Preis" || weg[stelle] == "Kurztext";
        if (grid_->isEditable(zeile, naechste) && !grid_->isColumnHidden(naechste)
            && !(nurFreie && text::numberOrZero(grid_->text(zeile, "A_id")) != 0)) {
            grid_->setCurrent(zeile, naechste);
            return true;
        }
    }
    if (postyp.isEmpty()) // nothing was typed
        return false;
    neue_Zeile();
    return true;
}

/// While the heading is marked, new rows come first of all.
void Positionsblatt::Kopf_markieren(int zeile, int vorige) {
    if (zeile != 0 && vorige != 0)
        return;
    const bool markiert = zeile == 0;
    for (int spalte = 1; spalte < grid_->columnCount(); ++spalte) {
        grid_->setBackColor(0, spalte, markiert ? grid_->selectionColor() : grid_->backColor(0, 0));
        grid_->setTextColor(0, spalte, markiert ? 0 : grid_->textColor(0, 0));
    }
}

// Removing rows drops a discount or a fixed price: it was meant for what is no longer there.

void Positionsblatt::Zeile_loeschen() {
    if (grid_->currentRow() == 0)
        return;
    grid_->removeRow(grid_->currentRow());
    Zeilen_entfernt();
}

void Positionsblatt::Zeilen_entfernt() {
    stand_.oVorgang->Preisvorgabe_aufheben();
    positionen().Gridfertig();
    Q_EMIT stand_.Positionen_geaendert();
}
