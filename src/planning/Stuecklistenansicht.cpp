#include "planning/Stuecklistenansicht.h"

#include "articles/Artikelzug.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Schema.h"
#include "documents/Position.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Guard.h"
#include "platform/text/Format.h"
#include "platform/text/Numbers.h"
#include "shell/Betrag.h"

#include <QKeyEvent>

namespace {
enum Spalte {
    Matchcode = 1,
    Kurztext,
    Menge,
    Einheit,
    Hochrechnen,
    Gesamt,
    Geliefert,
    Offen,
    LSGruppe,
    EK,
    EK_Gesamt
};

QList<GridColumn> Spalten() {
    GridColumn berechnung = Textspalte("hochrechnen", "Ber.", 590);
    berechnung.choices = {{"0", "nein"}, {"1", "ja"}};
    GridColumn gruppe = Textspalte("LSGruppe", "LS-Gruppe", 1230);
    gruppe.typingLimit = Textlaenge("STL_V_A", "LSGruppe");
    return {Textspalte("Matchcode", "Art.-Nr.", 2190),
            Textspalte("Kurztext", "Bezeichnung", 2700, true),
            Mengenspalte("Menge", "Menge", 800),
            Textspalte("Einheit", "ME", 620),
            berechnung,
            Mengenspalte("Menge_gesamt", "Gesamt", 930),
            Mengenspalte("Menge_geliefert", "Geliefert", 990),
            Mengenspalte("Offen", "Offen", 780),
            gruppe,
            Preisspalte("EK", "EK/ME", 870),
            Preisspalte("EK_Gesamt", "Gesamt EK", 1240)};
}
} // namespace

void Ringe_melden(const QStringList& nummern) {
    if (!nummern.isEmpty())
        say("Folgende Artikel enthalten sich selbst und wurden nicht weiter aufgelöst:\n"
            + nummern.join(u'\n'));
}

Stuecklistenansicht::Stuecklistenansicht(Grid* grid, Planung& planung, const NumberBox* tx_Menge)
    : Planungsansicht(grid, planung), tx_Menge_(tx_Menge) {
    Spalten_setzen(Spalten(), Menge);
    on(grid, &Grid::keyPressed, this, [this](QKeyEvent* event) {
        if (event->key() != Qt::Key_Delete || Zeile(grid_->currentRow()) < 0)
            return;
        event->accept();
        entfernen();
    });
    // Quantities are typed down as in the order: not into the parts of what was just changed.
    on(grid, &Grid::cellDone, this, [this](int row, int column, bool*, bool byTab) {
        const int stelle = Zeile(row);
        if (byTab || column != Menge || stelle < 0 || !liste_.hat_Teile(stelle))
            return;
        if (const int naechste = liste_.Ende(stelle); naechste < liste_.size())
            grid_->setCurrent(naechste + 1, Menge);
    });
    grid->setDrops([](int row, const DraggedText& text) { return row != 0 && Artikelzug(text); });
    on(grid, &Grid::dropped, this, &Stuecklistenansicht::ablegen);
}

QList<int> Stuecklistenansicht::Zeilen() const {
    QList<int> alle(planung_.Liste().size());
    std::iota(alle.begin(), alle.end(), 0);
    return alle;
}

Value Stuecklistenansicht::value(int row, int column) const {
    const int stelle = Zeile(row);
    const Stuecklistenzeile& zeile = liste_[stelle];
    const bool einzeln = !liste_.hat_Teile(stelle);
    constexpr double Hundert = 100;
    switch (column) {
    case Matchcode:
        return zeile.Matchcode;
    case Kurztext:
        return zeile.Kurztext;
    case Menge:
        return zeile.Menge;
    case Einheit:
        return zeile.Einheit;
    case Hochrechnen:
        return int(zeile.hochrechnen);
    case Gesamt:
        return zeile.Menge_gesamt;
    case Geliefert:
        return zeile.Menge_geliefert ? Value(*zeile.Menge_geliefert) : Value();
    case Offen:
        return zeile.Menge_geliefert ? Value(zeile.offen()) : Value();
    case LSGruppe:
        return zeile.LSGruppe;
    case EK:
        return einzeln ? Value(double(zeile.EK.value_or(0)) / Hundert) : Value();
    case EK_Gesamt:
        return einzeln ? Value(double(Zeilenbetrag(zeile.EK.value_or(0), zeile.Menge_gesamt)) / Hundert)
                       : Value();
    default:
        return {};
    }
}

bool Stuecklistenansicht::isEditable(int row, int column) const {
    const int stelle = Zeile(row);
    switch (column) {
    case Menge:
        return true;
    case Hochrechnen:
        return liste_[stelle].Ebene > 1;
    case LSGruppe:
        return liste_[stelle].Stufe != arbeitsdatenbank.Stufe_Artikel;
    case EK:
        return !liste_.hat_Teile(stelle);
    default:
        return false;
    }
}

void Stuecklistenansicht::take(int row, int column, const QString& text) {
    const qint64 id = liste_[Zeile(row)].id;
    switch (column) {
    case Menge:
        return ausfuehren([&, menge = text::numberWithin(text, Zahlenbereich("STL_V_A", "Menge"))] {
            planung_.Menge_aendern(id, menge);
        });
    case Hochrechnen:
        return ausfuehren([&] { planung_.hochrechnen_aendern(id, text == "1"); });
    case LSGruppe:
        return ausfuehren([&] { planung_.Gruppe_aendern(id, text.trimmed()); });
    default:
        return ausfuehren([&, preis = text::numberWithin(text, Zahlenbereich("STL_V_A", "EK") / 100)] {
            planung_.EK_aendern(id, text::toHundredths(preis));
        });
    }
}

void Stuecklistenansicht::entfernen() {
    const Stuecklistenzeile zeile = liste_.value(Zeile(grid_->currentRow()));
    if (zeile.id != 0 && ask(zeile.Bezeichnung() + " entfernen ?"))
        ausfuehren([&] { planung_.entfernen(zeile.id); });
}

void Stuecklistenansicht::einfuegen(const std::function<QStringList()>& aenderung) {
    QStringList ringe;
    ausfuehren([&] { ringe = aenderung(); }, true);
    Ringe_melden(ringe);
}

double Stuecklistenansicht::neue_Menge() const {
    return text::numberWithin(text::format(tx_Menge_->number(), QString(Mengenformat)),
                              Zahlenbereich("STL_V_A", "Menge"));
}

void Stuecklistenansicht::aufnehmen(const QList<qint64>& Artikel_ids) {
    einfuegen([&] { return planung_.einfuegen(0, Artikel_ids, neue_Menge()); });
}

void Stuecklistenansicht::ablegen(int row, const DraggedText& text) {
    if (!grid_->finishEdit())
        return;
    const Stuecklistenzeile ziel = liste_.value(Zeile(row)); // none below the last row
    const bool ersetzen = ziel.Stufe == arbeitsdatenbank.Stufe_Artikel;
    if (ersetzen && !ask(ziel.Bezeichnung() + " ersetzen ?"))
        return;
    einfuegen([&] {
        const QList<qint64> ids = Artikelzug(text).Artikel_ids();
        return ersetzen ? planung_.ersetzen(ziel.id, ids, neue_Menge())
                        : planung_.einfuegen(ziel.id, ids, neue_Menge());
    });
    grid_->setFocus();
}
