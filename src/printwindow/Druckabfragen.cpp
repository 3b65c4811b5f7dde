#include "printwindow/Druckabfragen.h"

#include "database/OffenePosten.h"
#include "database/cl_Datenbank.h"
#include "documents/Position.h"
#include "documents/Rechnungsnummer.h"
#include "layouts/Dokumentlayout_Werte.h"
#include "platform/print/PrintDocument.h"
#include "platform/text/Dates.h"
#include "printwindow/Druckfelder.h"
#include "shell/Dokumentart.h"
#include "shell/SQL_Text.h"

/// Statements go to employees.
static constexpr auto Provisionskopf =
    "V.Nummer as Vorgangsnummer,V.Datum_Provision as Vorgangsdatum,'Provision' as Vorgangsart,"
    "V.Bearbeiter_id,ADR.Suchname,ADR.Konto_Provision as Kundennummer,ADR.Anschrift1,ADR.Anschrift2,"
    "ADR.Anschrift3,ADR.Strasse,ADR.LKZ,ADR.PLZ,ADR.Ort "
    "from Provision as V left join Mitarbeiter as ADR on ADR.Mitarbeiter_id=V.Mitarbeiter_id";

/// The others to customers.
static QString Kundenkopf(const Dokumentart& art) {
    QString eigene, bezug;
    if (art.Typ == Beleg::Rechnung) {
        eigene = "V.Datum_Rechnung as Vorgangsdatum,V.Vorgangsart,V.Vorgangstyp_id,V.Datum_bis as "
                 "Datum2,V.Datum_Storno,"
                 "V.Steuerschuld,V1.Nummer as VNummer,V1.Datum_AB as vor_Datum,"
                 + SQL_Rechnungsnummer("V") + " as Belegnummer," + SQL_Datum_der_Rechnung("V")
                 + " as Rechnungsdatum";
        bezug = "Vorgang as V1 on V1.Vorgang_id=V.Vorgang_id";
    } else if (art.Typ == Beleg::Mahnung) {
        eigene = "V.Datum_Mahnung as Vorgangsdatum,V.Mahnungsart as Vorgangsart,V.Mahnungstyp_id as "
                 "Vorgangstyp_id,V.Datum_bis as vor_Datum";
    } else {
        eigene = QString("V.") + art.Datum[0] + " as Vorgangsdatum,V." + art.Datum[1] + " as vor_Datum"
                 + ",V.VK_Liste,V.VK_Preis," + oDatenbank->subst_Null("B.Dokumentanrede", "B.Suchname")
                 + " as Bestellangabe";
        bezug = "Mitarbeiter as B on B.Mitarbeiter_id=V.Vertreter_id";
    }
    return "V.Nummer as Vorgangsnummer,V.Suchname,V.Bearbeiter_id,V.lAnschrift1,V.lAnschrift2,"
           "V.lAnschrift3,V.lStrasse,V.lLKZ,V.lPLZ,V.lOrt,ADR.Nummer as Kundennummer,ADR.Konto,"
           "ADR.Anrede,ADR.Anschrift1,ADR.Anschrift2,ADR.Anschrift3,ADR.Strasse,ADR.LKZ,ADR.PLZ,"
           "ADR.Ort,"
           + eigene + " from (" + art.Tabelle
           + " as V left join Adressen as ADR on ADR.Adressen_id=V.Adressen_id)"
           + (bezug.isEmpty() ? "" : " left join " + bezug);
}

static Recordset Koepfe_lesen(Beleg Druckform, const QList<qint64>& ids, const QString& Vorrang) {
    const Dokumentart& art = Dokumentart::von(Druckform);
    return {oDatenbank->cn,
            "Select " + Vorrang + (Druckform == Beleg::Provision ? Provisionskopf : Kundenkopf(art))
                + " where V." + art.Key() + " in (" + SQL_Liste(ids) + ") order by V." + art.Key()};
}

Recordset Kopf_lesen(Beleg Druckform, qint64 id, const QString& Vorrang) {
    Recordset kopf = Koepfe_lesen(Druckform, {id}, Vorrang);
    if (!kopf.next())
        throw Error("Das Dokument ist nicht mehr vorhanden.");
    return kopf;
}

QStringList Druckstand(Beleg Druckform, const QList<qint64>& ids) {
    if (ids.isEmpty())
        return {};
    QString stand = "V.Datum_Stand,";
    if (Druckform == Beleg::Planung)
        stand += "(Select max(LA.Datum_Stand) from STL_L_A as LA where LA.Vorgang_id=V.Vorgang_id) as "
                 "Lieferstand,";
    if (Druckform == Beleg::Rechnung) { // a final one says what it takes off
        const QString abgezogene = " from Rechnung as X where " + SQL_istSchlussrechnung("V") + " and "
                                   + SQL_zahlt_fuer("X", "V") + " and " + SQL_istAbschlag("X")
                                   + " and X.Datum_Storno is Null) as ";
        stand += "(Select sum(X.Rechnung_id)" + abgezogene + "Abschlaege,(Select max(X.Datum_Stand)"
                 + abgezogene + "Abschlagstand,";
    }
    return Koepfe_lesen(Druckform, ids, stand).allText().split(u'\r', Qt::SkipEmptyParts);
}

namespace {

/// An amount, stored in hundredths.
cFeld Preis(const char* name, const char* term, const char* titel, Qt::Alignment ueber = rechts) {
    return Zahl(name, term, titel, 1200, ueber, 100);
}

cFeld sichtbar(cFeld feld, bool ja) {
    feld.Visible = ja;
    return feld;
}

/// For an invoice's number with whatever the office writes into it, and for that of a second credit note.
double Nummernbreite() {
    const Dokumentart& art = Dokumentart::von(Beleg::Rechnung);
    cVorgangsnummer rechnung = art.Nummer;
    rechnung.setDatum(text::today());
    rechnung.setValue(999'999);
    const QString ziffern =
        QString::number(rechnung.Value()).rightJustified(rechnung.Formatstring_Nummer().size(), u'0');
    PrintDocument blatt;
    blatt.settings.setFont(Laden_Dokumentlayout(Dokumentart::von(Beleg::Mahnung).Name).TabFont[1]);
    return std::ranges::max(
        blatt.columnWidths({rechnung.FormatedNumber(), art.Arten[Art_Gutschrift].Vorsatz + ziffern + "/2"}));
}

cFeldliste Mahnungsfelder() {
    cFeld nummer = Text("Matchcode", "VA.Matchcode", "Re.-Nr.", 0);
    nummer.Druckbreite = Nummernbreite(); // where the page is too narrow, the others give way
    return {
        Text("nn", "VA.nn", "Pos", 500),
        nummer,
        Text("Kurztext", "VA.Kurztext", "Bezeichnung", 3500, true),
        Preis("Preis1", "VA.VK_Gesamt", "Betrag", mitte),
        {.Feldname = "Datum1",
         .SQLTerm = "R.Datum_bis",
         .Header = "Fällig",
         .Formatstring = "dd.mm.yyyy",
         .ValueAlign = mitte,
         .HeaderAlign = mitte},
        Text("Mstufe", "VA.Mahnstufe", "M.-St.", 700),
        Preis("Preis2", "VA.VK_Offen", "Offen", mitte),
        Preis("Preis3", "VA.VK_Zahlung", "Fällig", mitte),
        Beiwerk("Postyp", "VA.Postyp"),
        Beiwerk("RNummer", "R.Nummer"),
        Beiwerk("RDatum", "R.Datum_Rechnung"),
        Beiwerk("GNummer", SQL_Gutschriftnummer("R")),
    };
}

cFeldliste Provisionsfelder() {
    cFeldliste felder = {
        Text("Nummer", "VA.Nummer", "V.-Nr.", 850),
        Text("Kurztext", "VA.Vorgang", "Vorgang", 2500, true),
        Text("Datum1", "VA.Datum_Vorgang", "Datum", 1150),
        Preis("VK_Preis", "VA.VK_Preis", "VK Ges."),
        Preis("LPreis", "VA.VK_ListeProv", "Betrag LP"),
        Preis("FPreis", "VA.VK_Prov", "Betrag VK"),
        Preis("Preis3", "VA.Betrag", "Prov. Netto"),
        Beiwerk("Titel", "VA.Titel"),
        Beiwerk("Postyp", "VA.Postyp"),
    };
    felder["Nummer"].ValueAlign = felder["Nummer"].HeaderAlign = rechts;
    felder["Datum1"].Formatstring = "dd.mm.yyyy";
    for (const char* betrag : {"VK_Preis", "LPreis", "FPreis", "Preis3"})
        felder[betrag].PrintByFlag1 = true;
    return felder;
}

} // namespace

cFeldliste Positionsfelder(Beleg Druckform, int Variante, bool mitPosPreisen) {
    if (Druckform == Beleg::Mahnung)
        return Mahnungsfelder();
    if (Druckform == Beleg::Provision)
        return Provisionsfelder();

    const bool rechnung = Druckform == Beleg::Rechnung;
    const bool ausfuehrlich = !rechnung && Variante == 2;
    const bool bausatz = !rechnung && Variante == 3;
    const cFeld nummer = Text("Matchcode", "VA.Matchcode", "Art.-Nr.", 1400, !ausfuehrlich);
    QString bezeichnung = oDatenbank->subst_Null("VA.Kurztext", "VA.Titel"); // a heading may have no other
    if (ausfuehrlich)
        bezeichnung = oDatenbank->subst_Null("VA.Produkttyp", bezeichnung);
    const cFeld kurztext = Text("Kurztext", bezeichnung, "Bezeichnung", 3500, true);
    cFeld menge = Zahl("Menge", "VA.Menge_gesamt", "Menge", ausfuehrlich ? 1000 : 800, mitte);
    menge.Formatstring = Mengenformat;
    cFeld einheit = sichtbar(Text("ME", "VA.Einheit", "ME", 600), false);
    einheit.ValueAlign = einheit.HeaderAlign = mitte;

    cFeldliste felder = {Text("nn", "VA.nn", "Pos", ausfuehrlich ? 600 : 800)};
    if (ausfuehrlich)
        felder[0].ValueAlign = rechts;
    if (rechnung || ausfuehrlich)
        felder << menge << einheit << nummer << kurztext;
    else
        felder << nummer << kurztext << menge << einheit;
    if (rechnung) // the long text belongs to the column with the same heading
        felder << Beiwerk("LP", "VA.Langposition") << Beiwerk("LANG", "VA.Langtext", "Bezeichnung");
    if (ausfuehrlich)
        felder << Beiwerk("LP", "VA.Langposition") << Beiwerk("Bild", "VA.Abbildung")
               << Beiwerk("LANG", "VA.Langtext") << Beiwerk("A_ID", "VA.Artikel_id");
    felder << sichtbar(Preis("Preis1", "VA.VK_preis", "VK/ME"), mitPosPreisen || bausatz)
           << sichtbar(Preis("Preis3", "VA.VK_preis", "Gesamt"), mitPosPreisen || bausatz);
    if (Druckform == Beleg::Angebot || bausatz)
        felder << sichtbar(Preis("Preis4", "VA.VK_Liste", "L-Preis"), bausatz);
    felder << Beiwerk("Postyp", "VA.Postyp");
    return felder;
}

Recordset Positionen_lesen(Beleg Druckform, qint64 id, const cFeldliste& felder) {
    const Dokumentart& art = Dokumentart::von(Druckform);
    const QString rechnungen =
        Druckform == Beleg::Mahnung ? " left join Rechnung as R on R.Rechnung_id=VA.Rechnung_id" : QString();
    return {oDatenbank->cn, felder.SQL("from " + art.Positionstabelle() + " as VA" + rechnungen + " where VA."
                                       + art.Key() + "=" + SQL_Zahl(id) + " order by VA.nn")};
}
