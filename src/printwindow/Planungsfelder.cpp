#include "printwindow/Planungsfelder.h"

#include "documents/Position.h"
#include "printwindow/Druckfelder.h"

cFeldliste Planungsfelder(const Planungsauftrag& auftrag) {
    const Planungsliste liste = auftrag.Liste;
    const bool gegliedert = liste == Planungsliste::Stueckliste || liste == Planungsliste::Lieferschein;
    const bool lieferung = liste == Planungsliste::Lieferschein || liste == Planungsliste::Packliste;
    const bool bestellnummern = liste == Planungsliste::Bestellung && auftrag.SubID != 0;
    const auto leer = [](const char* name, const char* titel, double breite) {
        return Text(name, "''", titel, breite);
    };

    cFeld einheit = Text("ME", "VA.Einheit", "ME", 700);
    einheit.ValueAlign = einheit.HeaderAlign = mitte;
    const QString menge = lieferung ? "LA.Menge" : "VA.Menge_gesamt";
    cFeld mengen = Zahl("Menge", gegliedert ? menge : "sum(" + menge + ")", "Menge", 1200, mitte);
    mengen.Formatstring = Mengenformat;
    cFeldliste felder = {
        Text("Pos", "0", "Pos", 800),
        bestellnummern
            ? Text("KBN", "DN.KBN", "Best.-Nr.", 1400, true)
            : Text("Matchcode", "VA.Matchcode", "Art.-Nr.", auftrag.mitLieferanten ? 1700 : 1400, true),
        Text("Kurztext", "VA.Kurztext", bestellnummern ? "Best.-Text" : "Bezeichnung", 3500, true),
        mengen,
        einheit,
    };
    if (auftrag.mitLieferanten)
        felder << Text("Lieferant",
                       "(Select min(L.Firma) from ast_Lieferant as L inner join ast_Datanorm as DN on "
                       "L.Lieferant=DN.Lieferant where DN.Artikel_id=VA.Artikel_n_id)",
                       "Lieferant", 2800, true);
    if (liste == Planungsliste::Stueckliste)
        felder << Text("Gruppe", "VA.LSGruppe", "P", 500);
    if (liste == Planungsliste::Lieferschein)
        felder << leer("Leer", "Fa", 500) << leer("Leer2", "Kd", 500) << Beiwerk("LSGruppe", "VA.LSGruppe");
    if (liste == Planungsliste::Packliste)
        felder << leer("Leer", "LA", 700);
    if (liste == Planungsliste::Bestellung)
        felder << leer("VPE", "VPE", 700);
    if (gegliedert)
        felder << Beiwerk("Parent_id", "VA.V_id") << Beiwerk("IDSubitems", "VA.V_A_ID");
    felder << Beiwerk("Stufe", "VA.stufe") << Beiwerk("Artikel_id", "VA.Artikel_n_id");
    return felder;
}
