#include "documents/Positionsspalten.h"

#include "database/cl_Datenbank.h"
#include "platform/text/Case.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

using P = Positionsspalte;
static constexpr bool versteckt = false, nurAnzeige = false;

QString Positionsspalte::SQL_Wert(const QString& zelle) const {
    if (form == Text)
        return SQL_Text(zelle);
    if (form == Datum)
        return oDatenbank->inSQL_Datetime(zelle, {}, true);
    if (form == Zahl)
        return SQL_Zahl(text::toWhole(text::numberOrZero(zelle)));
    const double zahl = zelle.trimmed().isEmpty() ? 0 : Value(zelle).number();
    return SQL_Zahl(form == Menge    ? Value(zahl)
                    : form == Betrag ? Value(text::toHundredths(zahl))
                                     : Value(text::toWhole(zahl)));
}

static QList<P> Vorgangspalten() {
    return {
        {"Pos", "Pos.", "Pos", 600},
        {"Titel", "Titel", "Titel", 650, P::Text, P::Neu | P::Titel},
        {"Menge", "Anz.", "Menge_gesamt", 1000, P::Menge, P::Neu | P::Position},
        {"Nummer", "Leist.-Nr.", "Matchcode", 1400, P::Text, P::Immer},
        {"Kurztext", "Leistung", "Kurztext", 5000, P::Text, P::Neu | P::Freie},
        {"Rabtyp", "Rab.", "Rabtyp", 600, P::Text, P::Position},
        {"VK", "VK", "VK_preis", 1100, P::Hundertstel, P::Nie, versteckt},
        {"VK_Preis", "E-Preis", "VK_preis", 1100, P::Betrag, P::Position, true, nurAnzeige, "VK"},
        {"Gesamt", "G-Preis", "VK_preis", 1200, P::Betrag, P::Nie, true, nurAnzeige},
        {"Liste", "Liste", "VK_Liste", 1100, P::Betrag, P::Position},
        {"FPreis", "F-Preis", "VK_Liste", 1300, P::Betrag, P::Nie, versteckt, nurAnzeige},
        {"EK_PREIS", "EK", "EK_preis", 1100, P::Betrag, P::Position},
        {"Postyp", "Typ", "Postyp", 400, P::Zahl, P::Nie, versteckt},
        {"V_id", "V_ID", "", 1000, P::Zahl, P::Nie, versteckt, nurAnzeige},
        {"A_id", "A_ID", "Artikel_id", 1000, P::Zahl, P::Nie, versteckt},
        {"VP_id", "VP_ID", "Vorgang_Pos_ID", 1000, P::Zahl, P::Nie, versteckt, nurAnzeige},
        {"PTyp", "PT", "Produkttyp", 1000, P::Text, P::Nie, versteckt},
        {"LP", "LP", "Langposition", 1000, P::Zahl, P::Nie, versteckt},
        {"Bild", "ABB", "Abbildung", 1000, P::Text, P::Nie, versteckt},
        {"Lang", "Lang", "Langtext", 1000, P::Text, P::Nie, versteckt},
        {"nn", "NN", "nn", 1000, P::Zahl, P::Nie, versteckt},
    };
}

/// Those of a quotation without purchase price, product type and picture.
static QList<P> Rechnungspalten() {
    QList<P> spalten = Vorgangspalten();
    spalten.removeIf([](const P& spalte) {
        return QByteArrayList{"EK_PREIS", "PTyp", "Bild"}.contains(spalte.Key);
    });
    for (P& spalte : spalten) {
        if (spalte.Key == QByteArrayView("Liste"))
            spalte.sichtbar = false;
        if (spalte.Key == QByteArrayView("VP_id"))
            spalte.Feld = "Rechnung_Pos_ID";
    }
    return spalten;
}

static QList<P> Mahnungspalten() {
    return {
        {"Mahnstufe", "MSt.", "Mahnstufe", 650, P::Zahl, P::Immer},
        {"Nummer", "Re.-Nr.", "Matchcode", 1000, P::Text, P::Immer},
        {"Kurztext", "Rechnung", "Kurztext", 5000, P::Text, P::Immer},
        {"Liste", "Re.-Betrag", "VK_Gesamt", 1300, P::Betrag},
        {"Datum1", "Re.-Dat.", "Datum_Rechnung", 1200, P::Datum},
        {"DATUM2", "Dat.-Fällig", "Datum_Zahlung", 1200, P::Datum},
        {"VK1", "Betrag Offen", "VK_Offen", 1500, P::Betrag, P::Immer},
        {"VK2", "Betrag fällig", "VK_Zahlung", 1500, P::Betrag, P::Immer},
        {"Postyp", "Typ", "Postyp", 400, P::Zahl, P::Nie, versteckt},
        {"V_id", "V_ID", "Mahnung_id", 1000, P::Zahl, P::Nie, versteckt, nurAnzeige},
        {"A_id", "A_ID", "Rechnung_id", 1000, P::Zahl, P::Nie, versteckt},
        {"VP_id", "VP_ID", "Mahnung_Pos_ID", 1000, P::Zahl, P::Nie, versteckt, nurAnzeige},
        {"nn", "NN", "nn", 1000, P::Zahl, P::Nie, versteckt},
    };
}

static QList<P> Provisionspalten() {
    return {
        {"Pos", "Pos.", "Pos", 600},
        {"Titel", "Titel", "Titel", 650, P::Text, P::Neu | P::Titel},
        {"Nummer", "Vorg.-Nr.", "Nummer", 1000, P::Text, P::Immer},
        {"Kurztext", "Vorgang", "Vorgang", 2500, P::Text, P::Neu | P::Position},
        {"Datum1", "Vorg.-Dat.", "Datum_Vorgang", 1200, P::Datum},
        {"Liste", "LP Ges.", "VK_Liste", 1300, P::Betrag, P::Nie, versteckt},
        {"VK_Preis", "VK Ges.", "VK_Preis", 1300, P::Betrag},
        {"LPreis", "prov.Betrag LP", "VK_ListeProv", 1400, P::Betrag, P::Position},
        {"FPreis", "prov.Betrag VK", "VK_Prov", 1400, P::Betrag, P::Position},
        {"VK", "Prov. VK", "Betrag", 1100, P::Hundertstel, P::Nie, versteckt},
        {"BETRAG", "Prov. Netto", "Betrag", 1100, P::Betrag, P::Position, true, nurAnzeige, "VK"},
        {"Postyp", "Typ", "Postyp", 400, P::Zahl, P::Nie, versteckt},
        {"V_id", "V_ID", "", 1000, P::Zahl, P::Nie, versteckt, nurAnzeige},
        {"A_id", "A_ID", "Vorgang_id", 1000, P::Zahl, P::Nie, versteckt},
        {"VP_id", "VP_ID", "Provision_pos_id", 1000, P::Zahl, P::Nie, versteckt, nurAnzeige},
        {"nn", "NN", "nn", 1000, P::Zahl, P::Nie, versteckt},
    };
}

const Positionsart& Positionsart::von(const QString& vorgangstyp) {
    static const Positionsart vorgang{"Vorgang", Vorgangspalten()}, rechnung{"Rechnung", Rechnungspalten()},
        mahnung{"Mahnung", Mahnungspalten()}, provision{"Provision", Provisionspalten()};
    if (text::same(vorgangstyp, u"Angebot") || text::same(vorgangstyp, u"Auftrag"))
        return vorgang;
    for (const Positionsart* art : {&vorgang, &rechnung, &mahnung, &provision})
        if (text::same(vorgangstyp, art->Tabelle))
            return *art;
    throw Error(QString("Die Vorgangsart \"%1\" gibt es nicht.").arg(vorgangstyp));
}

cFeldliste Positionsart::Felder() const {
    cFeldliste felder;
    for (const P& spalte : Spalten) {
        felder << cFeld{
            .Feldname = spalte.Key,
            .SQLTerm = *spalte.Feld ? QString("VP.") + spalte.Feld : "''",
            .Header = spalte.Header,
            .width = spalte.Breite,
            .Formatstring = spalte.form == P::Menge || spalte.form == P::Betrag ? "#,##0.00"
                            : spalte.form == P::Datum                           ? "dd.mm.yyyy"
                                                                                : "",
            .Faktor = spalte.form == P::Betrag ? 100.0 : 1.0,
            .Visible = spalte.sichtbar,
            .Readonly = !(spalte.eingabe & P::Position),
            .Editfeld = spalte.Editfeld,
        };
    }
    return felder;
}
