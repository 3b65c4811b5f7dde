#include "documents/Belegsummen.h"
#include "documents/Cl_Vorgang.h"

void Cl_Vorgang::Summen_berechnen() {
    const auto summe = [&](const char* spalte, const QString& Rabatttyp = {}) {
        return Positionen.Summe(spalte, Rabatttyp);
    };
    Liste_SQL_VALUE = summe("Liste").Hundertstel();
    if (vorgangstyp == "Mahnung") {
        Netto_SQL_VALUE = summe("VK2").Hundertstel();
        Brutto_SQL_VALUE = Netto_SQL_VALUE + Zusatz_SQL_VALUE;
        return;
    }
    const Betrag netto = summe("Gesamt");
    const Belegsummen summen = Belegsummen_berechnen(netto, Nachlass_netto_SQL_Value, MWST_SATZ_SQL_VALUE);
    Netto_SQL_VALUE = netto.Hundertstel();
    MWST_SQL_VALUE = summen.MwSt;
    Brutto_SQL_VALUE = summen.Brutto;
    Rabatt = Nachlass_netto_SQL_Value != 0;
    ProvListe_SQL_VALUE = summe("Liste", "R").Hundertstel();
    ProvPreis_SQL_Value =
        (summe("Gesamt", "R") - Betrag::Hundertstel(Nachlass_netto_SQL_Value)).Hundertstel();
}

void Cl_Vorgang::Preisvorgabe_aufheben() {
    Nachlass_netto_SQL_Value = 0;
    Festpreis = Rabatt = Rabattprozent = Rabattbrutto = false;
}
