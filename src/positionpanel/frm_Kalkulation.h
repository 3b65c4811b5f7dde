#pragma once

#include "documents/Vorgangsstand.h"
#include "platform/forms/Controls.h"
#include "platform/grid/Grid.h"
#include "positionpanel/Kalkulation.h"

class QTabWidget;

/// Cost, margin and hours of the open document, while the user works on it; new prices for all of it. What
/// is typed into the sums shows what would be, until those of the document change. The percentage that is
/// typed for the material holds until it makes the price.
class frm_Kalkulation : public QWidget {
    Q_OBJECT
public:
    explicit frm_Kalkulation(Vorgangsstand& stand, QWidget* parent = nullptr);
    void Laden(); ///< begins with the sums of the whole document

private:
    enum Gruppe { Gesamt, Material, Arbeitsleistung };
    /// One kind of price of a group, and how far the selling price lies above it.
    struct Zeile {
        NumberBox *Summe, *Differenz, *Prozent;
    };

    QWidget* KalkFrame_aufbauen(Gruppe gruppe);
    QWidget* Arbeitsstunden_aufbauen();
    NumberBox* Feld(const char* name, Gruppe gruppe, bool eingabe);

    void vergessen(); ///< what was typed
    void rechnen();
    void anzeigen();
    void Arbeitsstunden_anzeigen();
    void Preise_aktualisieren();
    void Material_setzen();
    void neue_Preise();

    Vorgangsstand& stand_;
    Kalkulation berechnete_, summen_; ///< of the document, and with what was typed
    bool Aufschlag_getippt_ = false;
    QTabWidget* Tab_Kpreise;
    std::array<std::array<Zeile, 3>, 3> zeilen_{}; ///< of each group: sales, purchase, list
    Label* lb_ohne_EK; ///< what is sold without a purchase price: all of it counts as profit
    Grid* Stundengrid;
};
