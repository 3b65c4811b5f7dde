#pragma once

#include "../documents/Vorgangsbuero.h"
#include "documents/Vorgangsablauf.h"
#include "platform/text/Dates.h"
#include "platform/text/Format.h"
#include "shell/cVorgangsnummer.h"

/// The sample office with one stored document of each kind for the same customer.
struct Druckbelege : Vorgangsbuero {
    qint64 Angebot = 0, Auftrag = 0, Rechnung = 0, Gutschrift = 0, Mahnung = 0;

    Druckbelege() : Vorgangsbuero(usualDialect(), true) {
        auto angebot = Neuer_Vorgang(Beleg::Angebot, 2);
        eingeben(
            angebot->Positionen,
            {"0|Bad|Bad im Obergeschoss", "1|WT150|Waschtisch Liva 50 x 42 cm, weiß|2|114,36",
             "1|WC-100|Wand-WC Liva, tiefspülend, spülrandlos, mit Sitz und Absenkautomatik, weiß|1|348,90",
             "2|WC-200|Dusch-WC Liva Plus|1|1248,90", "0||HEIZUNG", "1|PU-200|Kupferrohr 15 mm|12,35|8,33",
             "1|MO-1|Montage durch Monteur|16,5|62,50"});
        angebot->suchname = "Müller/Söhne";
        angebot->nummer = 17;
        angebot->Bearbeiter_id = 1;
        angebot->Vertreter_id = 1;
        angebot->Set_RTF(
            0, "Sehr geehrte Frau Pohlmann,\r\rvielen Dank für Ihren Besuch in unserer Ausstellung.");
        angebot->Set_RTF(1, "Gern bieten wir Ihnen an:");
        angebot->Set_RTF(2, "Wir freuen uns auf Ihren Auftrag.");
        angebot->Set_Datum(1, text::dateTime(2027, 1, 24));
        Angebot = speichern(*angebot);
        Auftrag = speichern(*Auftrag_aus_Angebot(Angebot));
        Rechnung = speichern(*Schlussrechnung_aus_Auftrag(Auftrag));
        Gutschrift = speichern(*Gutschrift_aus_Rechnung(Rechnung));

        auto mahnung = Neuer_Vorgang(Beleg::Mahnung, 2);
        mahnung->Gemahnte.einfuegen(0, {.typ = Postyp::Position,
                                        .Mahnstufe = 1,
                                        .Nummer = "000001",
                                        .Kurztext = "Rechnung vom 24.12.2026",
                                        .Rechnungsbetrag = 197'748,
                                        .Offen = 117'748,
                                        .Faellig = 117'748,
                                        .Rechnung_id = Rechnung});
        mahnung->Zusatz_SQL_VALUE = 500;
        Mahnung = speichern(*mahnung);
    }

private:
    static qint64 speichern(Cl_Vorgang& vorgang) {
        vorgang.Summen_berechnen();
        vorgang.speichern();
        return vorgang.id_Vorgang;
    }
};
