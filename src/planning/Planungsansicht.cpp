#include "planning/Planungsansicht.h"

#include "documents/Position.h"
#include "gridframe/cl_flexgrid.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Colors.h"
#include "platform/forms/Guard.h"

// Twips
static constexpr double Kopfhoehe = 560; // for titles in two lines
static constexpr double Zahlbreite = 800;

GridColumn Textspalte(const char* key, const char* titel, double breite, bool fuellt) {
    return {.key = key, .title = titel, .width = breite, .fills = fuellt};
}

static GridColumn Zahlspalte(const char* key, const char* titel, double breite, const char* format) {
    return {.key = key, .title = titel, .format = format, .width = breite, .alignment = Qt::AlignRight};
}

GridColumn Mengenspalte(const char* key, const char* titel, double breite) {
    return Zahlspalte(key, titel, breite, Mengenformat);
}

GridColumn Preisspalte(const char* key, const char* titel, double breite) {
    return Zahlspalte(key, titel, breite, "#,##0.00");
}

Planungsansicht::~Planungsansicht() {
    grid_->setColumns({}); // which leaves these rows
    grid_->setDrops([](int, const DraggedText&) { return false; });
}

void Planungsansicht::Spalten_setzen(const QList<GridColumn>& spalten, int erste) {
    erste_Spalte_ = erste;
    const Grid::Filling filling(grid_);
    Listenspalten_setzen(grid_, spalten);
    grid_->setSelecting(Grid::Selecting::Cells);
    grid_->setRowHeight(0, Kopfhoehe);
    auffrischen();
    grid_->fitColumns();
    for (int column = 0; column < grid_->columnCount(); ++column)
        if (GridColumn zahl = grid_->columns()[column]; zahl.alignment == Qt::AlignRight) {
            zahl.width = qMax(zahl.width, Zahlbreite); // amounts may grow
            grid_->changeColumn(column, zahl);
        }
    grid_->setCurrent(1, erste);
}

void Planungsansicht::auffrischen(bool zu_neuen) {
    QHash<qint64, bool> offene; // what was shown
    const int spalte = grid_->currentColumn();
    const int alte = Zeile(grid_->currentRow());
    const qint64 aktuelle = alte < 0 ? 0 : liste_[alte].id;
    for (int row = 1; row <= zeilen_.size(); ++row)
        offene.insert(liste_[Zeile(row)].id, grid_->isRowOpen(row));

    const Grid::Filling filling(grid_);
    liste_ = planung_.Liste();
    zeilen_ = Zeilen();
    grid_->setSource(this);
    int hierhin = 0;
    bool neue = false;
    for (int row = 1; row <= zeilen_.size(); ++row) {
        const Stuecklistenzeile& zeile = liste_[Zeile(row)];
        grid_->setLevel(row, zeile.Ebene);
        const bool bekannt = !zu_neuen || offene.contains(zeile.id);
        if (!neue && (zeile.id == aktuelle || !bekannt))
            hierhin = row;
        neue |= !bekannt;
    }
    for (int row = 1; row <= zeilen_.size(); ++row)
        if (!offene.value(liste_[Zeile(row)].id, true))
            grid_->setRowOpen(row, false);
    if (hierhin > 0)
        grid_->setCurrent(hierhin, neue ? erste_Spalte_ : spalte);
}

void Planungsansicht::ausfuehren(const std::function<void()>& aenderung, bool zu_neuen) {
    const auto zeigen = [this, zu_neuen] {
        // A cell may just be taking its text: rows come and go only after that.
        if (planung_.Liste().size() == liste_.size() && zeilen_ == Zeilen()
            && std::equal(liste_.begin(), liste_.end(), planung_.Liste().begin(),
                          [](const auto& eine, const auto& andere) { return eine.id == andere.id; })) {
            liste_ = planung_.Liste();
            grid_->refresh();
            Q_EMIT geaendert();
        } else {
            QMetaObject::invokeMethod(
                this,
                [this, zu_neuen] {
                    guarded([this, zu_neuen] {
                        auffrischen(zu_neuen);
                        Q_EMIT geaendert();
                    });
                },
                Qt::QueuedConnection);
        }
    };
    try {
        const BusyPointer beschaeftigt;
        aenderung();
    } catch (const Error&) {
        planung_.neu_lesen();
        zeigen();
        throw;
    }
    zeigen();
}

GridSource::Look Planungsansicht::look(int row, int) const {
    return {.text = liste_.hat_Teile(Zeile(row)) ? look::heading : 0};
}
