#include "planning/Lieferansicht.h"

#include "database/Schema.h"
#include "documents/Position.h"
#include "platform/text/Error.h"
#include "platform/text/Format.h"

namespace {
enum Spalte { Matchcode = 1, Kurztext, Gesamt, Geliefert, Offen, Einheit, Liefermenge };
}

Lieferansicht::Lieferansicht(Grid* grid, Planung& planung, int Liefer_id)
    : Planungsansicht(grid, planung), Liefer_id_(Liefer_id) {
    Spalten_setzen({Textspalte("Matchcode", "Art.-Nr.", 2300),
                    Textspalte("Kurztext", "Bezeichnung", 4000, true), Mengenspalte("Menge_gesamt", "Gesamt"),
                    Mengenspalte("Menge_geliefert", "Geliefert"), Mengenspalte("Offen", "Offen"),
                    Textspalte("Einheit", "ME", 600),
                    Mengenspalte("Menge", Liefer_id == 0 ? "Jetzt" : "Menge")},
                   Liefermenge);
}

QList<int> Lieferansicht::Zeilen() const {
    const Stueckliste& liste = planung_.Liste();
    QList<int> zeilen;
    for (const Lieferposten& posten : Lieferung_von(
             liste, Liefer_id_ == 0 ? offene_Mengen(liste) : planung_.Lieferungen()[Liefer_id_].Mengen))
        zeilen << posten.Zeile;
    return zeilen;
}

Value Lieferansicht::value(int row, int column) const {
    const int stelle = Zeile(row);
    const Stuecklistenzeile& zeile = liste_[stelle];
    const bool ware = liste_.ist_Ware(stelle);
    switch (column) {
    case Matchcode:
        return zeile.Matchcode;
    case Kurztext:
        return zeile.Kurztext;
    case Gesamt:
        return zeile.Menge_gesamt;
    case Geliefert:
        return ware ? Value(zeile.Menge_geliefert.value_or(0)) : Value();
    case Offen:
        return ware ? Value(zeile.offen()) : Value();
    case Einheit:
        return zeile.Einheit;
    case Liefermenge:
        if (const double menge = Liefer_id_ == 0 ? qMin(jetzt_.value(zeile.id), zeile.offen())
                                                 : planung_.Lieferungen()[Liefer_id_].Mengen.value(zeile.id);
            menge > 0)
            return menge;
        return {};
    default:
        return {};
    }
}

bool Lieferansicht::isEditable(int row, int column) const {
    return Liefer_id_ == 0 && column == Liefermenge && liste_.ist_Ware(Zeile(row));
}

void Lieferansicht::take(int row, int, const QString& text) {
    const Stuecklistenzeile& zeile = liste_[Zeile(row)];
    const double menge =
        Stuecklistenzeile::gerundet(text::numberWithin(text, Zahlenbereich("STL_L_A", "Menge")));
    if (menge > zeile.offen())
        throw Error("Offen sind nur " + text::format(zeile.offen(), QString(Mengenformat)) + u' '
                    + zeile.Einheit + u'.');
    jetzt_[zeile.id] = menge;
    Q_EMIT eingetragen();
}

Liefermengen Lieferansicht::Mengen() const {
    Liefermengen mengen = offene_Mengen(planung_.Liste());
    for (auto [id, menge] : mengen.asKeyValueRange())
        menge = qMin(menge, jetzt_.value(id));
    return mengen;
}

void Lieferansicht::eintragen(const Liefermengen& mengen) {
    jetzt_ = mengen;
    grid_->refresh();
    Q_EMIT eingetragen();
}

bool Lieferansicht::ungebucht() const {
    const Liefermengen mengen = Mengen();
    return std::any_of(mengen.begin(), mengen.end(), [](double menge) { return menge > 0; });
}

double Lieferansicht::Menge() const {
    return Mengen().value(liste_.value(Zeile(grid_->currentRow())).id);
}

void Lieferansicht::Menge_eintragen(double menge) {
    const int zeile = Zeile(grid_->currentRow());
    if (zeile < 0)
        return;
    Liefermengen mengen = Mengen();
    Liefermenge_eintragen(liste_, zeile, menge, mengen);
    eintragen(mengen);
}

void Lieferansicht::Alles_eintragen() {
    eintragen(offene_Mengen(liste_));
}

int Lieferansicht::liefern(const QDateTime& datum) {
    int nummer = 0;
    ausfuehren([&] { nummer = planung_.liefern(Mengen(), datum); });
    jetzt_.clear();
    return nummer;
}
