#include "planning/Planungsansicht.h"

#include "gridframe/cl_flexgrid.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Guard.h"
#include "platform/text/Error.h"
#include "platform/text/Numbers.h"

GridColumn Textspalte(const char* titel, double breite, bool fuellt) {
    return {.title = titel, .width = breite, .fills = fuellt};
}

GridColumn Zahlspalte(const char* titel, double breite) {
    return {.title = titel, .format = "#,##0.00", .width = breite, .alignment = Qt::AlignRight};
}

double Eingabezahl(const QString& text) {
    const auto zahl = text.trimmed().isEmpty() ? 0 : text::toNumber(text);
    constexpr double groesste = 1e9;
    if (!zahl || *zahl < 0 || *zahl > groesste)
        throw Error("„" + text + "“ ist hier keine Zahl, die stehen kann.");
    return *zahl;
}

Planungsansicht::~Planungsansicht() {
    grid_->setColumns({}); // which leaves these rows
    grid_->setDrops([](int, const DraggedText&) { return false; });
}

void Planungsansicht::Spalten_setzen(const QList<GridColumn>& spalten) {
    const Grid::Filling filling(grid_);
    Listenspalten_setzen(grid_, spalten);
    grid_->setSelecting(Grid::Selecting::Cells);
    grid_->setDoubleClickEdits(true);
    auffrischen();
}

void Planungsansicht::auffrischen() {
    QSet<qint64> zu;
    qint64 aktuelle = 0;
    const int spalte = grid_->currentColumn();
    for (int row = 1; row <= grid_->rowCount() && row <= zeilen_.size(); ++row) {
        if (!grid_->isRowOpen(row))
            zu << liste_[Zeile(row)].id;
        if (row == grid_->currentRow())
            aktuelle = liste_[Zeile(row)].id;
    }
    const Grid::Filling filling(grid_);
    liste_ = planung_.Liste();
    zeilen_ = Zeilen();
    grid_->setSource(this);
    for (int row = 1; row <= zeilen_.size(); ++row)
        grid_->setLevel(row, liste_[Zeile(row)].Ebene);
    for (int row = 1; row <= zeilen_.size(); ++row) {
        if (zu.contains(liste_[Zeile(row)].id))
            grid_->setRowOpen(row, false);
        if (liste_[Zeile(row)].id == aktuelle)
            grid_->setCurrent(row, spalte);
    }
}

void Planungsansicht::ausfuehren(const std::function<void()>& aenderung) {
    const auto zeigen = [this] {
        // A cell may just be taking its text: rows come and go only after that.
        if (planung_.Liste().size() == liste_.size() && zeilen_ == Zeilen()
            && std::equal(liste_.begin(), liste_.end(), planung_.Liste().begin(),
                          [](const auto& eine, const auto& andere) { return eine.id == andere.id; })) {
            liste_ = planung_.Liste();
            grid_->refresh();
        } else {
            QMetaObject::invokeMethod(
                this, [this] { guarded([this] { auffrischen(); }); }, Qt::QueuedConnection);
        }
        Q_EMIT geaendert();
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
    constexpr QRgb blau = qRgb(0, 0, 160);
    return {.text = liste_.hat_Teile(Zeile(row)) ? blau : 0};
}
