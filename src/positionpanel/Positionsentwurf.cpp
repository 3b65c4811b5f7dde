#include "positionpanel/Positionsentwurf.h"

#include "articles/Katalogtext.h"
#include "lineitems/Artikelaufnahme.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Error.h"
#include "shell/SQL_Text.h"

void Positionsentwurf::oeffnen(int stelle) {
    const cl_EPositionen& positionen = stand_.oVorgang->Positionen;
    marke_.setzen(positionen, stelle);
    position = geoeffnete_ = positionen[stelle];
    Darstellung_laden();
}

void Positionsentwurf::neu() {
    marke_.aufheben();
    position = geoeffnete_ = {.typ = Postyp::Position, .Nummer = "SL", .Menge = 1, .Rabtyp = "R"};
    Darstellung_laden();
}

void Positionsentwurf::Darstellung_laden() {
    neues = {};
    Katalogbild_.clear();
    Text = RichText::fromRtf(position.Langtext);
    Bild = position.Abbildung;
    Darstellung_ = position.Langposition ? Darstellung::Eigene : Darstellung::Katalog;
    if (!mitKatalog() || position.Artikel_id == 0 || (position.Langposition && !Bild.isEmpty()))
        return;
    const Katalogtext katalog = Katalogtext_lesen(position.Artikel_id, {.Text = !position.Langposition});
    if (!position.Langposition)
        Text = katalog.Text;
    Katalogbild_ = katalog.Bild;
    if (Bild.isEmpty())
        Bild = katalog.Bild;
}

bool Positionsentwurf::zuruecksetzbar() const {
    return mitKatalog() && position.Artikel_id != 0
           && (Darstellung_ != Darstellung::Katalog || !position.Abbildung.isEmpty());
}

bool Positionsentwurf::zuruecksetzen() {
    Recordset artikel(oDatenbank->cn,
                      "Select Matchcode,Kurztext,Produkttyp,VK_Liste from Artikel where Artikel_id="
                          + SQL_Zahl(position.Artikel_id));
    if (!artikel.next())
        return false;
    position.Nummer = artikel["Matchcode"].text();
    position.Kurztext = artikel["Kurztext"].text();
    position.Produkttyp = artikel["Produkttyp"].text();
    position.Liste = Artikelpreis(artikel["VK_Liste"]);
    if (position.Liste != 0 && stand_.oVorgang->Vorgabe() != Preisvorgabe::Festpreis)
        position.VK = Verkaufspreis(position.Liste, position.Rabtyp, stand_.Rabattfaktor);
    position.Langposition = false;
    position.Langtext.clear();
    position.Abbildung.clear();
    Darstellung_laden();
    return true;
}

void Positionsentwurf::Bild_waehlen(const QString& pfad) {
    neues = Bilddatei::lesen(pfad);
    Bild = Abbildungspfad(neues.name);
    Darstellung_geaendert();
}

void Positionsentwurf::Darstellung_uebernehmen() {
    if (mitBild()) {
        try {
            if (neues)
                Bild = Abbildung_speichern(neues);
            position.Abbildung = position.Artikel_id != 0 && Bild == Katalogbild_ ? QString() : Bild;
        } catch (const Error& fehler) { // everything else is saved
            say(fehler.text());
        }
    }
    const bool vom_Katalog = Darstellung_ == Darstellung::Katalog && position.Artikel_id != 0;
    position.Langposition = !vom_Katalog && !Text.plainText().trimmed().isEmpty();
    position.Langtext = position.Langposition ? Text.rtf() : QString();
}

void Positionsentwurf::speichern(int neue_Stelle) {
    position.Nummer = position.Nummer.trimmed();
    if (!istTitel() && position.Nummer != geoeffnete_.Nummer)
        Artikelaufnahme::Artikel_zuordnen(position);
    position.pruefen();
    Darstellung_uebernehmen();

    cl_EPositionen& positionen = stand_.oVorgang->Positionen;
    if (stelle() < 0) {
        position.id = 0;
        positionen.einfuegen(neue_Stelle, position);
        marke_.setzen(positionen, neue_Stelle);
    } else {
        if (position.Kurztext == Nicht_gefunden
            && position.Nummer != geoeffnete_.Nummer) { // its number was corrected here
            positionen[stelle()].Nummer = position.Nummer;
            Artikelaufnahme(stand_).Suchen_Artikelnummer(stelle());
            position.Nummer = positionen[stelle()].Nummer;
            position.Artikel_id = positionen[stelle()].Artikel_id;
        }
        // Quantity and prices may have changed in the row meanwhile.
        Position zeile = positionen[stelle()];
        const auto uebernehmen = [&](auto... felder) {
            ((position.*felder == geoeffnete_.*felder || (zeile.*felder = position.*felder, true)), ...);
        };
        uebernehmen(&Position::Titel, &Position::Nummer, &Position::Kurztext, &Position::Einheit);
        uebernehmen(&Position::VK, &Position::Liste, &Position::EK);
        uebernehmen(&Position::Artikel_id, &Position::Produkttyp);
        uebernehmen(&Position::Langposition, &Position::Langtext, &Position::Abbildung);
        positionen.aendern([&] { positionen[stelle()] = zeile; });
    }
    positionen.Fertig();
    oeffnen(stelle());
}
