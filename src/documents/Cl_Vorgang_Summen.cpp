#include "documents/Belegsummen.h"
#include "documents/Cl_Vorgang.h"

Cl_Vorgang::Summen Cl_Vorgang::rechnen() const {
    if (vorgangstyp == "Mahnung") {
        Summen summen{};
        for (const Mahnposition& position : Gemahnte) {
            summen.Liste += position.Rechnungsbetrag;
            summen.Netto += position.Faellig;
        }
        summen.Brutto = summen.Netto + Zusatz_SQL_VALUE;
        return summen;
    }
    const qint64 netto = Positionen.Summe(&Position::VK);
    const Belegsummen summen = Belegsummen_berechnen(netto, Nachlass_netto_SQL_Value, MWST_SATZ_SQL_VALUE);
    return {.Liste = Positionen.Summe(&Position::Liste),
            .Netto = netto,
            .MwSt = summen.MwSt,
            .Brutto = summen.Brutto,
            .ProvListe = Positionen.Summe(&Position::Liste, true),
            .ProvPreis = Positionen.Summe(&Position::VK, true) - Nachlass_netto_SQL_Value};
}

/// From now on the present sums hold, whatever is computed from the same positions, discount and rate.
void Cl_Vorgang::Summen_halten() {
    gehaltene_ = {rechnen(),
                  {.Liste = Liste_SQL_VALUE,
                   .Netto = Netto_SQL_VALUE,
                   .MwSt = MWST_SQL_VALUE,
                   .Brutto = Brutto_SQL_VALUE,
                   .ProvListe = ProvListe_SQL_VALUE,
                   .ProvPreis = ProvPreis_SQL_Value}};
}

void Cl_Vorgang::Summen_berechnen() {
    Summen summen = rechnen();
    if (gehaltene_ && gehaltene_->first == summen)
        summen = gehaltene_->second;
    Liste_SQL_VALUE = summen.Liste;
    Netto_SQL_VALUE = summen.Netto;
    MWST_SQL_VALUE = summen.MwSt;
    Brutto_SQL_VALUE = summen.Brutto;
    ProvListe_SQL_VALUE = summen.ProvListe;
    ProvPreis_SQL_Value = summen.ProvPreis;
    Rabatt = Nachlass_netto_SQL_Value != 0;
}

void Cl_Vorgang::Preisvorgabe_aufheben() {
    Nachlass_netto_SQL_Value = 0;
    Festpreis = Rabatt = Rabattprozent = Rabattbrutto = false;
}
