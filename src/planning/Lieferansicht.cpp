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
    QList<double> mengen;
    if (Liefer_id_ == 0)
        mengen = offene_Mengen(liste);
    else
        for (const Stuecklistenzeile& zeile : liste)
            mengen << planung_.Lieferungen()[Liefer_id_].Mengen.value(zeile.id);
    QList<int> zeilen;
    for (const Lieferposten& posten : Lieferung_von(liste, mengen))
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

QList<double> Lieferansicht::Mengen() const {
    QList<double> mengen;
    for (const Stuecklistenzeile& zeile : planung_.Liste())
        mengen << qMin(jetzt_.value(zeile.id), zeile.offen());
    return mengen;
}

void Lieferansicht::eintragen(const std::function<void(QList<double>& mengen)>& aendern) {
    QList<double> mengen = Mengen();
    aendern(mengen);
    for (int i = 0; i < mengen.size(); ++i)
        jetzt_[liste_[i].id] = mengen[i];
    grid_->refresh();
    Q_EMIT eingetragen();
}

bool Lieferansicht::ungebucht() const {
    const QList<double> mengen = Mengen();
    return std::any_of(mengen.begin(), mengen.end(), [](double menge) { return menge > 0; });
}

double Lieferansicht::Menge() const {
    const int zeile = Zeile(grid_->currentRow());
    return zeile < 0 ? 0 : Mengen()[zeile];
}

void Lieferansicht::Menge_eintragen(double menge) {
    const int zeile = Zeile(grid_->currentRow());
    if (zeile >= 0)
        eintragen([&](QList<double>& mengen) { Liefermenge_eintragen(liste_, zeile, menge, mengen); });
}

void Lieferansicht::Alles_eintragen() {
    eintragen([this](QList<double>& mengen) { mengen = offene_Mengen(liste_); });
}

int Lieferansicht::liefern(const QDateTime& datum) {
    int nummer = 0;
    ausfuehren([&] { nummer = planung_.liefern(Mengen(), datum); });
    jetzt_.clear();
    return nummer;
}
