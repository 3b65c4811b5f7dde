/*
 * Four sheets of the post-calculation for a grid: the order's positions, its material by article,
 * its bill of materials and the hours worked. A sheet says which list rows it shows, what stands
 * in their cells and which cells take a number, while cTabelle maps the grid's rows and runs an
 * entry. The calculation is shared by reference, but eintragen writes only to the copy it is
 * handed, which is reckoned anew before it replaces the shared one. Costs are those that rechnen()
 * last left, so a change made elsewhere needs rechnen() and then auffrischen().
 */
#include "evaluation/cTabelle.h"
#include "planning/Planungsansicht.h"
#include "platform/forms/Colors.h"
#include "platform/text/Numbers.h"

#include <numeric>

namespace {

// Amounts are whole hundredths up to here and become a fraction only for the cell: 12345 turns
// into 123.45. Typed prices go back through text::toHundredths.
Value Betrag(qint64 hundertstel) {
    constexpr double Hundert = 100;
    return double(hundertstel) / Hundert;
}

// The rows 0 to anzahl - 1 in their order, none for 0.
QList<int> Alle(qsizetype anzahl) {
    QList<int> zeilen(anzahl);
    std::iota(zeilen.begin(), zeilen.end(), 0);
    return zeilen;
}

class Auftrag : public cTabelle {
public:
    Auftrag(Grid* grid, Nachkalkulation& kalkulation) : cTabelle(grid, kalkulation) {
        // Called here and not in cTabelle's constructor, as it runs Zeilen() and other methods
        // that are still pure virtual there. The same holds for the sheets below.
        Spalten_setzen({Textspalte("Pos", "Pos.", 600), Mengenspalte("Anzahl", "Anzahl"),
                        Textspalte("matchcode", "Art.-Nr.", 1900),
                        Textspalte("Bezeichnung", "Bezeichnung", 4500, true),
                        Textspalte("Rabatt", "Rab.", 600), Preisspalte("VK_Liste", "Listenpr.", 1300),
                        Preisspalte("VK_preis", "VK/ME", 1300), Preisspalte("VK_Gesamt", "VK Gesamt", 1500)});
    }

private:
    // Column numbers from 1, in the order given to Spalten_setzen. A column put in before them
    // moves them, and the entries of Werte and Summen as well.
    enum Spalte { Menge = 2, Liste = 6, VK = 7 };
    const Position& Zeile(int zeile) const { return kalkulation_.Positionen[zeile]; }

    QList<int> Zeilen() const override { return Alle(kalkulation_.Positionen.size()); }
    QList<Value> Werte(int zeile) const override {
        const Position& position = Zeile(zeile);
        // A title fills only four of the eight columns; cTabelle::value gives an empty Value for
        // the missing ones.
        if (position.typ == Postyp::Titel)
            return {{}, {}, position.Titel, position.Kurztext};
        return {position.Pos,        position.Menge,
                position.Nummer,     position.Kurztext,
                position.Rabtyp,     Betrag(position.Liste),
                Betrag(position.VK), position.zaehlt() ? Betrag(position.Gesamt()) : Value()};
    }
    QList<Value> Summen() const override {
        // The sixth entry stands under the list price, the eighth under VK Gesamt. Positions that
        // do not count are missing from these sums, just as their last cell stays empty.
        const Ertrag& ertrag = kalkulation_.gesamt();
        return {{}, {}, "Vorgang", {}, {}, Betrag(ertrag.Liste), {}, Betrag(ertrag.VK)};
    }
    bool aenderbar(int zeile, int spalte) const override {
        // Positionen_lesen adds the discount on the whole order without an id, which tells it from
        // the stored positions.
        const bool nachlass = Zeile(zeile).id == 0;
        return Zeile(zeile).zaehlt() && !nachlass && (spalte == Menge || spalte == Liste || spalte == VK);
    }
    bool auch_negativ() const override { return true; } // something taken back, or deducted
    void eintragen(Nachkalkulation& neue, int zeile, int spalte, double zahl) const override {
        Position& position = neue.Positionen[zeile];
        // Quantities are rounded as in the bill of materials, prices to hundredths. The inner
        // choice rests on aenderbar, which admits no fourth column.
        if (spalte == Menge)
            position.Menge = Stuecklistenzeile::gerundet(zahl);
        else
            (spalte == VK ? position.VK : position.Liste) = text::toHundredths(zahl);
    }
    Look Aussehen(int zeile) const override {
        const Postyp typ = Zeile(zeile).typ;
        return {.text = typ == Postyp::Titel ? look::heading : 0, .italic = typ == Postyp::Option};
    }
};

// Rows are indices of Materialliste(), not of the bill of materials; material.Zeile leads from one
// to the other. An article that stands in three places is one row here, with its whole quantity.
class Material : public cTabelle {
public:
    Material(Grid* grid, Nachkalkulation& kalkulation) : cTabelle(grid, kalkulation) {
        Spalten_setzen({Mengenspalte("Anzahl", "Anzahl"), Textspalte("matchcode", "Art.-Nr.", 2200),
                        Textspalte("Bezeichnung", "Bezeichnung", 5000, true),
                        Preisspalte("EK_Manuell", "EK/ME", 1300), Preisspalte("EK_Summe", "Gesamt", 1500)});
    }

private:
    enum Spalte { EK = 4 };

    QList<int> Zeilen() const override { return Alle(kalkulation_.Materialliste().size()); }
    QList<Value> Werte(int zeile) const override {
        const Nachkalkulation::Material& material = kalkulation_.Materialliste()[zeile];
        // Name and price come from the row where the article first stands, the quantity from all
        // its rows together. A price that is not set shows as 0.
        const Stuecklistenzeile& artikel = kalkulation_.Teile[material.Zeile];
        return {material.Menge, artikel.Matchcode, artikel.Kurztext, Betrag(artikel.EK.value_or(0)),
                Betrag(kalkulation_.Kosten(material))};
    }
    QList<Value> Summen() const override {
        return {{}, "Vorgang", {}, {}, Betrag(kalkulation_.gesamt().Material)};
    }
    bool aenderbar(int, int spalte) const override { return spalte == EK; }
    void eintragen(Nachkalkulation& neue, int zeile, int, double zahl) const override {
        // The copy has not been reckoned anew yet, so zeile still finds the same article in its
        // material list. The price goes into the bill of materials, from which rechnen() builds
        // that list again.
        neue.Teile.EK_setzen(neue.Materialliste()[zeile].Zeile, text::toHundredths(zahl));
    }
};

class Teile : public cTabelle {
public:
    Teile(Grid* grid, Nachkalkulation& kalkulation) : cTabelle(grid, kalkulation) {
        Spalten_setzen({Textspalte("matchcode", "Art.-Nr.", 2200),
                        Textspalte("Bezeichnung", "Bezeichnung", 3500, true), Mengenspalte("Menge", "Menge"),
                        Textspalte("ME", "ME", 600), Textspalte("Hochrechnen", "Ber.", 600),
                        Mengenspalte("Anzahl", "Anzahl"), Preisspalte("VK_Liste", "Listenpr.", 1200),
                        Preisspalte("VK", "VK/ME", 1200), Preisspalte("EK_Manuell", "EK/ME", 1200),
                        Preisspalte("EK_Summe", "Gesamt EK", 1400)});
    }

private:
    enum Spalte { EK = 9 };
    const Stueckliste& liste() const { return kalkulation_.Teile; }
    /// Nothing of it is needed, or of what an assembly within the order consists of.
    bool entfaellt(int zeile) const {
        const auto gebraucht = [](const Stuecklistenzeile& teil) { return teil.Menge_gesamt != 0; };
        // A row on the first level or without parts goes by its own total quantity.
        if (liste()[zeile].Ebene == 1 || !liste().hat_Teile(zeile))
            return !gebraucht(liste()[zeile]);
        // An assembly further down goes by the rows after it up to Ende(zeile), whatever its own
        // quantity: with one part at 2 and the others at 0 it stays, with all at 0 it is left out.
        return std::none_of(liste().begin() + zeile + 1, liste().begin() + liste().Ende(zeile), gebraucht);
    }

    QList<int> Zeilen() const override {
        // What remains are indices into the whole list: if row 1 of three is dropped, the grid
        // rows 2 and 3 below the sums stand for rows 0 and 2.
        QList<int> zeilen = Alle(liste().size());
        zeilen.removeIf([this](int zeile) { return entfaellt(zeile); });
        return zeilen;
    }
    int Ebene(int zeile) const override { return liste()[zeile].Ebene; }
    QList<Value> Werte(int zeile) const override {
        const Stuecklistenzeile& teil = liste()[zeile];
        const qint64 kosten = kalkulation_.Kosten(zeile);
        // Parts are mostly sold with what they belong to.
        const auto preis = [&](qint64 betrag) {
            // On the first level a price of 0 is shown; further down it leaves the cell empty.
            return teil.Ebene == 1 || betrag != 0 ? Betrag(betrag) : Value();
        };
        QList<Value> werte = {teil.Matchcode,
                              teil.Kurztext,
                              teil.Menge,
                              teil.Einheit,
                              teil.hochrechnen ? "ja" : "nein",
                              teil.Menge_gesamt,
                              preis(teil.VK_Liste),
                              preis(teil.VK)};
        // The unit price of an assembly is derived from what its parts cost: 1000 hundredths for 3
        // pieces give 333, so 3.33. Rows that are neither assembly nor goods end after eight
        // values, which leaves both cost columns empty.
        if (liste().hat_Teile(zeile))
            werte << Betrag(text::toWhole(double(kosten) / teil.Menge_gesamt)) << Betrag(kosten);
        else if (liste().ist_Ware(zeile))
            werte << Betrag(teil.EK.value_or(0)) << Betrag(kosten);
        return werte;
    }
    QList<Value> Summen() const override {
        Ertrag summe;
        // Runs over the whole list, also over rows that Zeilen() leaves out. Selling prices count
        // on all levels, as a part may have one besides that of its assembly.
        for (int i = 0; i < liste().size(); ++i) {
            const Stuecklistenzeile& teil = liste()[i];
            summe.Liste += Zeilenbetrag(teil.VK_Liste, teil.Menge_gesamt);
            summe.VK += Zeilenbetrag(teil.VK, teil.Menge_gesamt);
            // Kosten(i) of a first-level row already holds what lies below it; deeper rows would
            // be counted twice. Amounts are rounded row by row here, so the sum may differ by
            // hundredths from gesamt().Material, which is rounded by article.
            if (teil.Ebene == 1)
                summe.Material += kalkulation_.Kosten(i);
        }
        return {
            "Vorgang", {}, {}, {}, {}, {}, Betrag(summe.Liste), Betrag(summe.VK), {}, Betrag(summe.Material)};
    }
    // Assemblies take their cost from their parts, so only goods have a price to type.
    bool aenderbar(int zeile, int spalte) const override { return spalte == EK && liste().ist_Ware(zeile); }
    void eintragen(Nachkalkulation& neue, int zeile, int, double zahl) const override {
        neue.Teile.EK_setzen(zeile, text::toHundredths(zahl));
    }
    Look Aussehen(int zeile) const override {
        // What is neither an assembly nor goods is taken for hours and set in italics.
        const bool ganzes = liste().hat_Teile(zeile), stunden = !ganzes && !liste().ist_Ware(zeile);
        return {.text = ganzes ? look::heading : 0, .italic = stunden};
    }
};

class Arbeitszeit : public cTabelle {
public:
    // The false leaves out the row with the sums: grid row 1 is the first employee, and Summen()
    // is not overridden.
    Arbeitszeit(Grid* grid, Nachkalkulation& kalkulation) : cTabelle(grid, kalkulation, false) {
        Spalten_setzen({Textspalte("N", "Signatur", 1000),
                        Textspalte("Bezeichnung", "Mitarbeiter", 5000, true),
                        Mengenspalte("Anzahl", "Anz. Std.", 1200), Preisspalte("VK_Preis", "Std.-Satz", 1300),
                        Preisspalte("VK_Gesamt", "Arb.-Kosten", 1500)});
    }

private:
    enum Spalte { Stunden = 3, Satz = 4 };

    QList<int> Zeilen() const override { return Alle(kalkulation_.Arbeitszeiten.size()); }
    QList<Value> Werte(int zeile) const override {
        const Nachkalkulation::Arbeitszeit& arbeitszeit = kalkulation_.Arbeitszeiten[zeile];
        // The last column is reckoned on each reading: 8 hours at a rate of 4500 make 36000, so
        // 360.
        return {arbeitszeit.Signatur, arbeitszeit.Mitarbeiter, arbeitszeit.Stunden, Betrag(arbeitszeit.Satz),
                Betrag(arbeitszeit.Kosten())};
    }
    bool aenderbar(int, int spalte) const override { return spalte == Stunden || spalte == Satz; }
    void eintragen(Nachkalkulation& neue, int zeile, int spalte, double zahl) const override {
        if (spalte == Stunden)
            neue.Arbeitszeiten[zeile].Stunden = Stuecklistenzeile::gerundet(zahl);
        else
            neue.Arbeitszeiten[zeile].Satz = text::toHundredths(zahl);
    }
};

} // namespace

// Callers get the base class and see no concrete sheet. Grid and calculation are not owned by the
// sheet and must outlive it; its destructor still uses the grid.
std::unique_ptr<cTabelle> Auftragsblatt(Grid* grid, Nachkalkulation& kalkulation) {
    return std::make_unique<Auftrag>(grid, kalkulation);
}
std::unique_ptr<cTabelle> Materialblatt(Grid* grid, Nachkalkulation& kalkulation) {
    return std::make_unique<Material>(grid, kalkulation);
}
std::unique_ptr<cTabelle> Stuecklistenblatt(Grid* grid, Nachkalkulation& kalkulation) {
    return std::make_unique<Teile>(grid, kalkulation);
}
std::unique_ptr<cTabelle> Arbeitszeitblatt(Grid* grid, Nachkalkulation& kalkulation) {
    return std::make_unique<Arbeitszeit>(grid, kalkulation);
}
