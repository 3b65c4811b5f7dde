#include "documents/Dokumentart.h"

#include "platform/text/Error.h"

std::span<const Dokumentart> Dokumentart::alle() {
    static const Dokumentart arten[] = {
        {.Name = "Angebot",
         .Tabelle = "Vorgang",
         .Stufen = {Stufe_Angebot},
         .Datum = {"Vorgangsdatum", "Datum_bis"},
         .Nummer = Nummer_Angebot,
         .Zaehler = "ANummer",
         .Loeschsperren = {"Vorgang as X where X.Nummer=K.Nummer and X.stufe in (100,120,130)"},
         .Loeschhinweis =
             "Es konnten nicht alle selektierten Angebote entfernt werden!\r\rAngebote, die in Aufträge "
             "überführt wurden,\r können erst entfernt werden,\rwenn der jeweilige Auftrag entfernt wurde."},
        {.Name = "Auftrag",
         .Tabelle = "Vorgang",
         .Stufen = {Stufe_Auftrag, Stufe_Planung, Stufe_Planung_Stern},
         .Datum = {"Datum_AB", "vor_Lieferung"},
         .Nummer = Nummer_Auftrag,
         .Zaehler = "ANummer",
         .Loeschsperren = {"Rechnung as X where X.Vorgang_id=K.Vorgang_id and (X.Vorgangstyp_id<>2 or "
                           "X.Vorgangstyp_id is Null)"},
         .Loeschhinweis =
             "Es konnten nicht alle selektierten Aufträge entfernt werden!\r\rAufträge, zu denen Rechnungen "
             "existieren,\r können erst entfernt werden,\rwenn die jeweiligen Rechnungen entfernt wurden."},
        {.Name = "Rechnung",
         .Tabelle = "Rechnung",
         .Datum = {"Datum_Rechnung", "Datum_bis"},
         .Nummer = Nummer_Rechnung,
         .Zaehler = "RNummer",
         .Loeschsperren = {"Mahnung_pos as X where X.Rechnung_id=K.Rechnung_id",
                           "Zahlungen as X where X.Rechnung_id=K.Rechnung_id"},
         .Loeschhinweis =
             "Es konnten nicht alle selektierten Rechnungen entfernt werden!\r\rRechnungen, zu denen "
             "Mahnungen oder Zahlungseingänge existieren,\r können erst entfernt werden,\rwenn die "
             "jeweiligen Mahnungen bzw. Zahlungseingänge entfernt wurden."},
        {.Name = "Mahnung",
         .Tabelle = "Mahnung",
         .Datum = {"Datum_Mahnung", "Datum_bis"},
         .Nummer = Nummer_Mahnung},
        {.Name = "Provision",
         .Tabelle = "Provision",
         .Datum = {"Datum_Provision", ""},
         .Nummer = Nummer_Provision},
    };
    return arten;
}

const Dokumentart& Dokumentart::von(const QString& Name) {
    for (const Dokumentart& art : alle())
        if (Name == art.Name)
            return art;
    throw Error("Dokumente der Art \"" + Name + "\" gibt es nicht.");
}
