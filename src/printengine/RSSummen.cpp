#include "printengine/RSSummen.h"

#include "database/Lesen.h"
#include "database/OffenePosten.h"
#include "database/cl_Datenbank.h"
#include "documents/Rechnungsnummer.h"
#include "platform/text/Format.h"
#include "shell/Betrag.h"
#include "shell/SQL_Text.h"
#include "shell/cVorgangsnummer.h"

namespace {

// Above the first line of a sum and above the others.
constexpr double frei = 200, eng = 40;

qint64 Zahl(const Recordset& rs, const char* feld) {
    return Feldwert(rs, feld).wholeOr(0);
}

QString MwSt_Titel(const Recordset& rs) {
    return "MwSt. " + text::format(double(Zahl(rs, "MWST_Satz")) / 100, u"#0.0") + "%";
}

Recordset Kopf_lesen(Beleg typ, qint64 id) {
    const bool rechnung = typ == Beleg::Rechnung;
    const Dokumentart& art = Dokumentart::von(typ);
    Recordset kopf(oDatenbank->cn,
                   "Select R.*" + QString(rechnung ? ",V.Nummer as VNummer" : "") + " from " + art.Tabelle
                       + " as R" + (rechnung ? " left join Vorgang as V on R.Vorgang_id=V.Vorgang_id" : "")
                       + " where R." + art.Key() + "=" + SQL_Zahl(id));
    if (!kopf.next())
        throw Error("Das Dokument ist nicht mehr vorhanden.");
    return kopf;
}

/// What an order's customer was asked for before its final invoice.
Recordset Abzuege_lesen(const Recordset& kopf) {
    if (Feldwert(kopf, "VNummer").isNull() || !Rechnungsrolle::von(kopf).istSchlussrechnung())
        return {};
    QString galten = "R.Datum_Storno is Null";
    if (const Value storno = Feldwert(kopf, "Datum_Storno"); !storno.isNull()) {
        // It takes back what it asked for, whatever else is cancelled, credited or billed from that day on.
        // What was cancelled before it was stored it never took off.
        const QString tag = oDatenbank->inSQL_Datetime(storno, {}, true);
        galten = "(" + galten + " or (R.Datum_Storno>=" + tag + " and R.Datum_Storno>=S.Datum_Stand)) and "
                 + "(R.Rechnung_id<S.Rechnung_id or (" + SQL_istGutschrift("R") + " and R.Datum_Rechnung<"
                 + tag + "))";
    }
    return {oDatenbank->cn,
            "Select R.Nummer,R.Datum_Rechnung,R.VK_preis,R.Vorgangsart,R.VK_Brutto,R.VK_Mwst,R.MWST_Satz,"
            "R.Nachlass_netto,R.Steuerschuld,"
                + SQL_Gutschriftnummer("R") + " as GNummer from Rechnung as R inner join Rechnung as S on "
                + SQL_zahlt_fuer("R", "S") + " where S.Rechnung_id=" + SQL_Zahl(kopf["Rechnung_id"]) + " and "
                + SQL_istAbschlag("R") + " and " + galten
                + " order by R.Datum_Rechnung,R.Nummer,R.Rechnung_id"};
}

void Abzuege_anhaengen(Summenblock& block, Recordset& abzuege, const Recordset& kopf, int vorzeichen) {
    const QString waehrung = einstellungen.Waehrung.trimmed();
    const bool ohneMwSt = Zahl(kopf, "Steuerschuld") != 0;
    qint64 rest = ohneMwSt ? Zahl(kopf, "VK_preis") - Zahl(kopf, "Nachlass_netto") : Zahl(kopf, "VK_Brutto");
    block.Uebertrag(ohneMwSt ? "Netto" : "Brutto", vorzeichen * rest);
    qint64 mwst = Zahl(kopf, "VK_Mwst");
    do {
        cVorgangsnummer nummer(Nummer_Rechnung.Formatstring());
        nummer.setDatum(abzuege["Datum_Rechnung"]);
        nummer.setValue(int(Zahl(abzuege, "Nummer")));
        const qint64 netto = Zahl(abzuege, "VK_preis") - Zahl(abzuege, "Nachlass_netto");
        const bool Steuerschuld = Zahl(abzuege, "Steuerschuld") != 0;
        const qint64 betrag = Steuerschuld ? netto : Zahl(abzuege, "VK_Brutto");
        rest -= betrag;
        const QString geschrieben =
            abzuege["GNummer"].isNull() ? nummer.FormatedNumber() : abzuege["GNummer"].text();
        block.Hinweis((betrag < 0 ? "zzgl. " : "abzgl. ") + abzuege["Vorgangsart"].text() + " " + geschrieben
                          + " v. " + nummer.FormatedDate() + " [" + waehrung + "]:",
                      Betragstext(-vorzeichen * betrag), 150);
        if (Steuerschuld)
            continue;
        mwst -= Zahl(abzuege, "VK_Mwst");
        block.Hinweis("(Netto: " + Betragstext(-vorzeichen * netto) + " " + waehrung + " "
                      + MwSt_Titel(abzuege) + ": " + Betragstext(-vorzeichen * Zahl(abzuege, "VK_Mwst")) + " "
                      + waehrung + ")");
    } while (abzuege.next());
    block.Summe("Restbetrag", vorzeichen * rest, frei, false);
    if (!ohneMwSt)
        block.Hinweis("Im Restbetrag sind " + Betragstext(vorzeichen * mwst) + " " + waehrung
                          + " MwSt. enthalten.",
                      {}, 100);
}

} // namespace

Summenblock RSSummen(Beleg typ, qint64 id, int Variante) {
    const Recordset kopf = Kopf_lesen(typ, id);
    Summenblock block;
    if (typ == Beleg::Mahnung) {
        const qint64 betrag = Zahl(kopf, "VK_preis"), gebuehr = Zahl(kopf, "Versandkosten");
        block.Summe("Fälliger Betrag", betrag, frei);
        block.Summe("Mahngebühr", gebuehr, eng);
        block.Summe("Zahlbetrag", betrag + gebuehr, eng);
        return block;
    }
    if (typ == Beleg::Provision) {
        const qint64 netto = Zahl(kopf, "VK_NettoGesamt"), mwst = Zahl(kopf, "VK_MwST");
        block.Summe("Nettobetrag", netto, frei);
        block.Summe("Mehrwertsteuer", mwst, eng);
        block.Summe("Brutto Gesamt", netto + mwst, eng);
        return block;
    }

    const bool rechnung = typ == Beleg::Rechnung;
    const int vorzeichen = rechnung && !Feldwert(kopf, "Datum_Storno").isNull() ? -1 : 1;
    const auto summe = [&](const QString& titel, qint64 betrag, double abstand,
                           bool mitZweitwaehrung = true) {
        block.Summe(titel, vorzeichen * betrag, abstand, mitZweitwaehrung);
    };
    if (!rechnung && Variante == 3 && !Feldwert(kopf, "VK_Liste").isNull())
        summe("Listenpreis", Zahl(kopf, "VK_Liste"), frei);

    const qint64 netto = Zahl(kopf, "VK_preis"), nachlass = Zahl(kopf, "Nachlass_netto");
    if (nachlass != 0) {
        summe("Gesamt Netto", netto, frei, false);
        summe("Nachlass", -nachlass, eng, false);
    }
    summe(nachlass != 0 ? "Netto" : "Gesamt Netto", netto - nachlass, nachlass != 0 ? eng : frei);

    Recordset abzuege = Abzuege_lesen(kopf);
    const bool mitAbzuegen = abzuege.isOpen() && abzuege.next();
    if (Zahl(kopf, "Steuerschuld") == 0) {
        const qint64 mwst = Zahl(kopf, "VK_Mwst");
        summe(MwSt_Titel(kopf), mwst, eng);
        summe(mitAbzuegen ? "Brutto"
              : rechnung  ? "Rechnungsbetrag"
                          : "Gesamt Brutto",
              netto - nachlass + mwst, eng);
    }
    if (mitAbzuegen)
        Abzuege_anhaengen(block, abzuege, kopf, vorzeichen);
    return block;
}
