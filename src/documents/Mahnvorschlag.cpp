#include "documents/Mahnvorschlag.h"

#include "database/Lesen.h"
#include "database/OffenePosten.h"
#include "platform/text/Format.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

/// What the office owes counts at once.
static const QString Guthaben = "Brutto_offen like '-%'";

/// Letters that asked for one of these invoices.
static QString SQL_mahnt(const QString& Rechnungen) {
    return "Mahnung_id in (Select Mahnung_id from Mahnung_pos where VK_Zahlung<>'0' and VK_Zahlung not like "
           "'-%' and Rechnung_id in ("
           + Rechnungen + "))";
}

QString SQL_offen() {
    const QString bezahlte = "Select X.Rechnung_id from Rechnung as X where X.Rechnung_id=R.Rechnung_id or ("
                             + SQL_zahlt_fuer("X", "R") + " and " + SQL_istSchlussrechnung("R") + ")";
    const QString danach_gutgeschrieben =
        "exists (Select * from Rechnung as G where G.Nummer=R.Nummer and G.Nummer<>0 and G.Datum_Storno is "
        "Null and "
        + SQL_istGutschrift("G")
        + " and not exists (Select * from Zahlungen as Z where "
          "Z.Rechnung_id=R.Rechnung_id and Z.Datum_Zahlung>G.Datum_Rechnung))";
    return "case when R." + Guthaben
           + " and convert(float,R.Brutto_offen)+(Select sum(convert(float,"
             "Versandkosten)) from Mahnung where "
           + SQL_mahnt(bezahlte) + ")>=0 and not " + danach_gutgeschrieben
           + " then '0' else R.Brutto_offen end";
}

/// What was paid beyond an invoice is no credit as far as it is the fees of letters that asked for it, or for
/// what it contains. Each fee counts once.
static void Gebuehren_abziehen(QList<Mahnposition>& rechnungen) {
    std::map<qint64, qint64> gebuehren; // what is left of them, by letter
    for (Mahnposition& rechnung : rechnungen) {
        if (rechnung.Offen >= 0)
            continue;
        const QList<qint64> bezahlte =
            Ids_lesen(oDatenbank->cn, "Select X.Rechnung_id from Rechnung as X inner join Rechnung as R on "
                                          + SQL_zahlt_fuer("X", "R")
                                          + " where R.Rechnung_id=" + SQL_Zahl(rechnung.Rechnung_id) + " and "
                                          + SQL_istSchlussrechnung("R"))
            << rechnung.Rechnung_id;
        // The most by which a payment went beyond what was still asked for on its day: a fee stays paid when
        // money goes back, and a debit that bounced and came again was paid once.
        Recordset verlauf(
            oDatenbank->cn,
            "Select Datum_Zahlung as Datum,0 as Gutschrift,Zahlungen_id as id,Betrag from "
            "Zahlungen where Rechnung_id in ("
                + SQL_Liste(bezahlte)
                + ") union all Select G.Datum_Rechnung,1,G.Rechnung_id,G.VK_brutto from Rechnung "
                  "as G inner join Rechnung as R on R.Nummer=G.Nummer where R.Rechnung_id="
                + SQL_Zahl(rechnung.Rechnung_id) + " and G.Nummer<>0 and G.Datum_Storno is Null and "
                + SQL_istGutschrift("G") + " order by Datum,Gutschrift,id");
        qint64 forderung = rechnung.Rechnungsbetrag, gezahlt = 0, zuviel = 0;
        while (verlauf.next()) {
            const qint64 betrag = verlauf["Betrag"].wholeOr(0);
            (verlauf["Gutschrift"].whole() ? forderung : gezahlt) += betrag;
            if (betrag > 0)
                zuviel = qMax(zuviel, gezahlt - forderung);
        }
        zuviel = qMin(zuviel, -rechnung.Offen);
        Recordset mahnung(oDatenbank->cn, "Select Mahnung_id,Versandkosten from Mahnung where "
                                              + SQL_mahnt(SQL_Liste(bezahlte)) + " order by Mahnung_id");
        while (zuviel > 0 && mahnung.next()) {
            qint64& gebuehr = gebuehren.emplace(mahnung[0].whole(), mahnung[1].wholeOr(0)).first->second;
            const qint64 teil = qBound(qint64(0), gebuehr, zuviel);
            gebuehr -= teil;
            zuviel -= teil;
            rechnung.Offen += teil;
        }
        rechnung.Faellig = rechnung.Offen;
    }
}

static QList<Mahnposition> Rechnungen_lesen(const QString& bedingung) {
    QList<Mahnposition> rechnungen;
    Recordset zeile(oDatenbank->cn,
                    "Select Rechnung_id,Nummer,Vorgangsart,Datum_Rechnung,Datum_bis,Mahnstufe,Brutto_offen,"
                    "VK_brutto,case when "
                        + Guthaben + " or " + SQL_faellig("R")
                        + " then 1 else 0 end as faellig from Rechnung as R where Datum_Storno is Null and "
                        + bedingung + " order by case when " + SQL_istGutschrift("R")
                        + " then 1 else 0 end,Datum_bis,Nummer,Rechnung_id");
    while (zeile.next()) {
        const qint64 offen = zeile["Brutto_offen"].wholeOr(0);
        rechnungen << Mahnposition{.typ = Postyp::Position,
                                   .Mahnstufe = int(zeile["Mahnstufe"].wholeOr(0)),
                                   .Nummer =
                                       text::format(zeile["Nummer"], Nummer_Rechnung.Formatstring_Nummer()),
                                   .Kurztext = zeile["Vorgangsart"].text(),
                                   .Rechnungsbetrag = zeile["VK_brutto"].wholeOr(0),
                                   .Datum_Rechnung = zeile["Datum_Rechnung"],
                                   .Datum_Faellig = zeile["Datum_bis"],
                                   .Offen = offen,
                                   .Faellig = zeile["faellig"].whole() ? offen : 0,
                                   .Rechnung_id = zeile["Rechnung_id"].whole()};
    }
    Gebuehren_abziehen(rechnungen);
    return rechnungen;
}

bool Erzeugen_Mahnvorschlag(Cl_Vorgang& mahnung) {
    // A credit note that is to be paid was typed with the wrong sign.
    QList<Mahnposition> rechnungen = Rechnungen_lesen(
        "Adressen_id=" + SQL_Zahl(mahnung.id_Kunde) + " and (" + Guthaben + " or (Brutto_offen<>'0' and "
        + SQL_faellig("R") + " and not " + SQL_istGutschrift("R") + "))");
    rechnungen.removeIf([](const Mahnposition& rechnung) { return rechnung.Faellig == 0; });
    qint64 schuld = 0;
    int stufe = 0;
    for (const Mahnposition& rechnung : std::as_const(rechnungen)) {
        schuld += rechnung.Faellig;
        if (rechnung.Faellig > 0)
            stufe = qMax(stufe, rechnung.Mahnstufe);
    }
    if (schuld <= 0)
        return false;
    for (const Mahnposition& rechnung : std::as_const(rechnungen))
        mahnung.Gemahnte.einfuegen(mahnung.Gemahnte.size(), rechnung);
    mahnung.Gemahnte.Fertig();
    constexpr int hoechste = 3; // nobody goes to court by a proposal
    mahnung.Vorgangstyp_id = qMin(stufe, hoechste);
    mahnung.Vorgangsart = mahnung.art.Arten[mahnung.Vorgangstyp_id].Name;
    return true;
}

static std::optional<Mahnposition> erste(const QString& bedingung) {
    const QList<Mahnposition> rechnungen = Rechnungen_lesen(bedingung);
    return rechnungen.isEmpty() ? std::nullopt : std::optional(rechnungen[0]);
}

static QString des_Kunden(qint64 id_Kunde) {
    return id_Kunde == 0 ? QString() : " and Adressen_id=" + SQL_Zahl(id_Kunde);
}

std::optional<Mahnposition> Mahnposition_lesen(qint64 Rechnung_id, qint64 id_Kunde) {
    return erste("Rechnung_id=" + SQL_Zahl(Rechnung_id) + des_Kunden(id_Kunde));
}

std::optional<Mahnposition> Mahnposition_suchen(const QString& Nummer, qint64 id_Kunde) {
    const auto zahl = text::toNumber(Nummer);
    return zahl ? erste("Nummer=" + SQL_Zahl(*zahl) + des_Kunden(id_Kunde)) : std::nullopt;
}
