#include "documents/Mahnvorschlag.h"

#include "database/OffenePosten.h"
#include "platform/text/Format.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

/// What the office owes counts at once.
static QString SQL_Guthaben() {
    return SQL_offen("R") + " like '-%'";
}

static QList<Mahnposition> Rechnungen_lesen(const QString& bedingung) {
    QList<Mahnposition> rechnungen;
    Recordset zeile(oDatenbank->cn,
                    "Select Rechnung_id,Nummer,Vorgangsart,Datum_Rechnung,Datum_bis,Mahnstufe,VK_brutto,"
                        + SQL_offen("R") + " as offen,case when " + SQL_Guthaben() + " or " + SQL_faellig("R")
                        + " then 1 else 0 end as faellig from Rechnung as R where Datum_Storno is Null and "
                        + bedingung + " order by case when " + SQL_istGutschrift("R")
                        + " then 1 else 0 end,Datum_bis,Nummer,Rechnung_id");
    while (zeile.next()) {
        const qint64 offen = zeile["offen"].wholeOr(0);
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
    return rechnungen;
}

bool Erzeugen_Mahnvorschlag(Cl_Vorgang& mahnung) {
    // A credit note that is to be paid was typed with the wrong sign.
    const QList<Mahnposition> rechnungen = Rechnungen_lesen(
        "Adressen_id=" + SQL_Zahl(mahnung.id_Kunde) + " and (" + SQL_Guthaben() + " or (" + SQL_offen("R")
        + "<>'0' and " + SQL_faellig("R") + " and not " + SQL_istGutschrift("R") + "))");
    qint64 schuld = 0;
    int stufe = 0;
    for (const Mahnposition& rechnung : rechnungen) {
        schuld += rechnung.Faellig;
        if (rechnung.Faellig > 0)
            stufe = qMax(stufe, rechnung.Mahnstufe);
    }
    if (schuld <= 0)
        return false;
    for (const Mahnposition& rechnung : rechnungen)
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
    QString nummer = Nummer.trimmed();
    if (const QString vorsatz = Dokumentart::von(Beleg::Rechnung).Vorsatz; // as lists show it
        nummer.startsWith(vorsatz, Qt::CaseInsensitive))
        nummer.remove(0, vorsatz.size());
    const auto zahl = text::toNumber(nummer);
    return zahl ? erste("Nummer=" + SQL_Zahl(*zahl) + des_Kunden(id_Kunde)) : std::nullopt;
}
