#include "evaluation/Auswertung.h"

#include "database/Arbeitsdatenbank.h"
#include "database/OffenePosten.h"
#include "database/cl_Datenbank.h"
#include "documents/Position.h"
#include "documents/Rechnungsnummer.h"
#include "platform/text/Format.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

namespace {

constexpr auto Betragsformat = "#,##0.00";

/// Takes the room that is left.
cFeld Bezeichnung(const QString& name, const QString& term, const QString& titel, double breite) {
    return {.Feldname = name, .SQLTerm = term, .Header = titel, .width = breite, .VarCol = true};
}

cFeld Zahl(const QString& name, const QString& term, const QString& titel, double breite, double faktor = 1) {
    return {name, term, titel, breite, Betragsformat, faktor};
}

cFeld Betrag(const QString& name, const QString& term, const QString& titel, double breite) {
    return Zahl(name, term, titel, breite, 100);
}

cFeldliste Summenzeile(const cFeld& menge, const cFeld& betrag) {
    return {{"A", "'Gesamt'", " ", 1000}, menge, betrag};
}

QString zahl(const QString& feld) {
    return "convert(float," + feld + ")";
}

/// Added up as the lines are printed. The inner rounding finds the halves again that binary fractions miss:
/// 0,35 times 3,30 is 1,155 and counts 1,16.
QString Zeilensumme(const QString& preis, const QString& menge) {
    return "sum(round(round(" + menge + "*" + zahl(preis) + ",6),0))";
}

/// The documents V that count.
struct Belege {
    const Dokumentart& art;
    QString Bedingung;

    bool Rechnungen() const { return art.Typ == Beleg::Rechnung; }
    /// "Neubau"; an invoice has that of its order V1.
    QString Vorgangsart() const { return Rechnungen() ? "V1.Vorgangsart" : "V.Vorgangsart"; }
};

Belege Belege_im_Zeitraum(const Auswertungsfilter& filter) {
    static const QMap<int, Beleg> arten = {{Auswertungsfilter::nach_Auftrag, Beleg::Auftrag},
                                           {Auswertungsfilter::nach_Angebot, Beleg::Angebot},
                                           {Auswertungsfilter::nach_Rechnung, Beleg::Rechnung}};
    Belege belege{Dokumentart::von(arten[filter.nach]), {}};
    belege.Bedingung =
        oDatenbank->Zeitraum(QString("V.") + belege.art.Datum[0], filter.von, filter.bis) + " and "
        + (belege.Rechnungen() ? SQL_zaehlt("V") : "V.stufe in (" + belege.art.Stufenliste() + ")");
    return belege;
}

QString und(const QString& feld, const QString& wert, bool gilt) {
    return gilt ? " and " + feld + "=" + wert : QString();
}

} // namespace

QString Auswertungsfilter::Zeitraum() const {
    const auto tag = [](const QDateTime& datum) { return text::format(datum, u"dd.mm.yyyy"); };
    return " von " + tag(von) + " bis " + tag(bis);
}

QString Auswertung::Zusammenfassung_SQL() const {
    return Quelle + " group by " + Zusammenfassung[0].SQLTerm + " order by 1";
}

Auswertung Verkauf_auswerten(const std::optional<Artikelknoten>& artikel, const Auswertungsfilter& filter) {
    const Belege belege = Belege_im_Zeitraum(filter);
    const QString menge = "sum(" + zahl("PO.Menge_gesamt") + ")",
                  umsatz = Zeilensumme("PO.VK_preis", zahl("PO.Menge_gesamt")),
                  leistungen =
                      SQL_Liste({arbeitsdatenbank.Stufe_Leistung, arbeitsdatenbank.Stufe_Sonderleistung}),
                  sonstige = "(A.Stufe is Null or not A.Stufe in (" + leistungen + "))";
    Auswertung a;
    a.Quelle = "from ((" + belege.art.Positionstabelle() + " as PO inner join " + belege.art.Tabelle
               + " as V on V." + belege.art.Key() + "=PO." + belege.art.Key()
               + ") left join Mitarbeiter as M on M.Mitarbeiter_id=V.Vertreter_id) left join Artikel as A on "
                 "A.Artikel_id=PO.Artikel_id where PO.Postyp="
               + SQL_Zahl(int(Postyp::Position)) + " and " + belege.Bedingung + " and "
               + (artikel ? artikel->Artikelbedingung() : sonstige)
               + und("V.Vertreter_id", SQL_Zahl(filter.Vertreter_id), filter.Vertreter_id != 0);
    if (artikel) {
        a.Ordnung = " group by A.Artikel_id,A.Matchcode,A.Kurztext,A.Menge,A.Einheit,A.VK_Liste order by "
                    "A.Matchcode";
        a.Liste = {{"Matchcode", "A.Matchcode", "Art.-Nr.", 1500},
                   Bezeichnung("Kurztext", "A.Kurztext", "Bezeichnung", 3500),
                   {"VPE", "A.Menge", "VPE", 700},
                   {"Einheit", "A.Einheit", "ME", 600},
                   Betrag("Liste", "A.VK_Liste", "L-Preis/ME", 1300)};
    } else {
        a.Ordnung = " group by PO.Matchcode,PO.Kurztext,PO.Einheit,PO.VK_Liste order by PO.Matchcode,"
                    "PO.Kurztext,PO.VK_Liste";
        a.Liste = {{"Matchcode", "PO.Matchcode", "Art.-Nr.", 1500},
                   Bezeichnung("Kurztext", "PO.Kurztext", "Bezeichnung", 3500),
                   {"Einheit", "PO.Einheit", "ME", 600},
                   Betrag("Liste", "PO.VK_Liste", "L-Preis/ME", 1300)};
    }
    a.Liste << Zahl("S1", menge, "Menge", 1300) << Betrag("S3", umsatz, "Umsatz", 1500);
    if (artikel)
        a.Liste << cFeld::Versteckt("ID1", "A.Artikel_id");
    if (filter.Vertreter_id == 0)
        a.Zusammenfassung = {
            Bezeichnung("Mitarbeiter", "M.Suchname", "Zusammenfassung pro Mitarbeiter", 3500),
            Betrag("S3", umsatz, "Summe Umsatz", 2000)};
    a.Summen = Summenzeile(Zahl("S1", menge, "Menge", 1500), Betrag("S3", umsatz, "Umsatz", 2000));
    return a;
}

Auswertung Umsatz_auswerten(qint64 Vertreter_id, const Auswertungsfilter& filter) {
    const Belege belege = Belege_im_Zeitraum(filter);
    const bool rechnungen = belege.Rechnungen();
    const auto oder_0 = [](const QString& feld) { return zahl(oDatenbank->subst_Null("V." + feld, "'0'")); };
    const QString liste = oder_0("VK_Liste"),
                  netto = "(" + oder_0("VK_preis") + "-" + oder_0("Nachlass_netto") + ")",
                  anteil = "case when %1<>0 then %2/%1*100 ";
    Auswertung a;
    a.Quelle =
        "from (" + QString(rechnungen ? "(" : "") + belege.art.Tabelle
        + " as V left join Mitarbeiter as M on M.Mitarbeiter_id=V.Vertreter_id) left join Adressen as A "
          "on A.Adressen_id=V.Adressen_id"
        + (rechnungen ? ") left join Vorgang as V1 on V1.Vorgang_id=V.Vorgang_id" : "") + " where "
        + belege.Bedingung + und("V.Vertreter_id", SQL_Zahl(Vertreter_id), Vertreter_id != 0)
        + und(belege.Vorgangsart(), SQL_Text(filter.Vorgangsart), !filter.Vorgangsart.isEmpty());
    a.Ordnung = " order by V.Nummer,V." + belege.art.Key();
    cFeld nummer = {"Nummer", rechnungen ? SQL_Rechnungsnummer("V") : "V.Nummer", "Vorg.-Nr.", 1100};
    if (!rechnungen)
        nummer.Formatstring = belege.art.Nummer.Formatstring_Nummer();
    cFeld kunde = {"KNummer", "A.Nummer", "Kd.-Nr.", 900};
    kunde.Formatstring = einstellungen.Kundennummer_Format;
    a.Liste = {
        nummer,
        Bezeichnung("Vorgang", "V.Suchname", "Vorgang", 1800),
        {"VArt", belege.Vorgangsart(), "Vorg.-Art", 1500},
        kunde,
        Bezeichnung("Kunde", "A.Suchname", "Kunde", 2500),
        Betrag("S1", liste, "Liste", 1400),
        Betrag("S3", netto, "VK-Netto", 1400),
        // What has no list price was sold at its own.
        Zahl("S4", anteil.arg(liste, netto) + "when " + netto + "<>0 then 100 end", "% v. Liste", 1250)};
    const auto zusammengefasst = [&](const cFeld& wonach) {
        a.Zusammenfassung = {
            wonach, Betrag("S3", "sum(" + netto + ")", "Summe Umsatz", 2000),
            Zahl("S4", anteil.arg("sum(" + liste + ")", "sum(" + netto + ")") + "end", "% v. Liste", 1250)};
    };
    if (Vertreter_id == 0)
        zusammengefasst(Bezeichnung("Mitarbeiter", "M.Suchname", "Zusammenfassung pro Mitarbeiter", 3500));
    else if (filter.Vorgangsart.isEmpty())
        zusammengefasst(Bezeichnung("VArt", belege.Vorgangsart(), "Zusammenfassung pro Vorgangsart", 3500));
    a.Summen = Summenzeile(Zahl("S1", "count(*)", "Menge", 1500),
                           Betrag("S3", "sum(" + netto + ")", "Umsatz", 2000));
    return a;
}

Auswertung Einkauf_auswerten(const Einkaufsauswahl& auswahl, const Auswertungsfilter& filter) {
    const QString geliefert = zahl(oDatenbank->subst_Null("PO.Menge_geliefert_temp", "0")),
                  menge = "sum(" + geliefert + ")", kosten = Zeilensumme("PO1.EK", geliefert);
    const bool ohne = auswahl.Art == Einkaufsauswahl::ohne_Lieferant;
    const int lieferant = ohne ? 0 : auswahl.Lieferant ? auswahl.Lieferant : filter.Lieferant;
    QString sortiment = "exists (select * from ast_Datanorm as DN where DN.Artikel_id=A.Artikel_id";
    if (auswahl.Art == Einkaufsauswahl::Bestellgruppen)
        sortiment += auswahl.Bestellgruppe.isEmpty()
                         ? QString(" and DN.Lagergruppe<>''")
                         : " and DN.Lagergruppe=" + SQL_Text(auswahl.Bestellgruppe);
    sortiment += und("DN.Lieferant", SQL_Zahl(lieferant), lieferant != 0) + ")";
    Auswertungsfilter auftraege = filter;
    auftraege.nach = Auswertungsfilter::nach_Auftrag;

    Auswertung a;
    a.Quelle =
        "from ((STL_L_A as PO inner join STL_V_A as PO1 on PO1.V_A_ID=PO.V_id) inner join Vorgang as V "
        "on V.Vorgang_id=PO1.Vorgang_id) inner join Artikel as A on A.Artikel_id=PO.Artikel_id where "
        "A.Stufe="
        + SQL_Zahl(arbeitsdatenbank.Stufe_Artikel) + " and " + Belege_im_Zeitraum(auftraege).Bedingung
        + " and " + (ohne ? "not " : "") + sortiment;
    a.Ordnung = " group by A.Artikel_id,A.Matchcode,A.Kurztext,A.Einheit,A.EK_Manuell order by A.Matchcode";
    a.Liste = {{"Matchcode", "A.Matchcode", "Art.-Nr.", 1600},
               Bezeichnung("Kurztext", "A.Kurztext", "Bezeichnung", 3500),
               {"Einheit", "A.Einheit", "ME", 600},
               Betrag("Liste", "A.EK_Manuell", "EK/ME", 1300),
               Zahl("S1", menge, "Menge", 1500),
               Betrag("S3", kosten, "Kosten", 1500),
               cFeld::Versteckt("ID1", "A.Artikel_id")};
    a.Summen = Summenzeile(Zahl("S1", menge, "Menge", 1500), Betrag("S3", kosten, "Kosten", 1500));
    return a;
}
