#include "documents/Belegsummen.h"
#include "documents/Cl_Vorgang.h"

void Cl_Vorgang::Summen_berechnen() {
    if (vorgangstyp == "Mahnung") {
        Liste_SQL_VALUE = Positionen.Summe("Liste").Hundertstel();
        Netto_SQL_VALUE = Positionen.Summe("VK2").Hundertstel();
        Brutto_SQL_VALUE = Netto_SQL_VALUE + Zusatz_SQL_VALUE;
        return;
    }
    const auto positionen = Positionen.Summen();
    const Belegsummen summen =
        Belegsummen_berechnen(positionen.Gesamt, Nachlass_netto_SQL_Value, MWST_SATZ_SQL_VALUE);
    Liste_SQL_VALUE = positionen.Liste.Hundertstel();
    Netto_SQL_VALUE = positionen.Gesamt.Hundertstel();
    MWST_SQL_VALUE = summen.MwSt;
    Brutto_SQL_VALUE = summen.Brutto;
    Rabatt = Nachlass_netto_SQL_Value != 0;
    ProvListe_SQL_VALUE = positionen.Liste_R.Hundertstel();
    ProvPreis_SQL_Value = (positionen.Gesamt_R - Betrag::Hundertstel(Nachlass_netto_SQL_Value)).Hundertstel();
}

void Cl_Vorgang::Preisvorgabe_aufheben() {
    Nachlass_netto_SQL_Value = 0;
    Festpreis = Rabatt = Rabattprozent = Rabattbrutto = false;
}
