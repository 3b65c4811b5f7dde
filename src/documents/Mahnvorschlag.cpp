#include "documents/Mahnvorschlag.h"

#include "platform/text/Dates.h"
#include "platform/text/Format.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

static QList<Mahnposition> Rechnungen_lesen(const QString& bedingung) {
    QList<Mahnposition> rechnungen;
    Recordset zeile(oDatenbank->cn,
                    "Select Rechnung_id,Nummer,Vorgangsart,Datum_Rechnung,Datum_bis,Mahnstufe,Brutto_offen,"
                    "VK_brutto from Rechnung where Datum_Storno is Null and "
                        + bedingung + " order by case when Vorgangstyp_id=" + SQL_Zahl(Art_Gutschrift)
                        + " then 1 else 0 end,Datum_bis,Nummer,Rechnung_id");
    while (zeile.next()) {
        const Value bis = zeile["Datum_bis"];
        const qint64 offen = zeile["Brutto_offen"].wholeOr(0);
        const bool faellig = bis.isDate() && bis.dateOr({}) <= text::now();
        rechnungen << Mahnposition{.typ = Postyp::Position,
                                   .Mahnstufe = int(zeile["Mahnstufe"].wholeOr(0)),
                                   .Nummer =
                                       text::format(zeile["Nummer"], Nummer_Rechnung.Formatstring_Nummer()),
                                   .Kurztext = zeile["Vorgangsart"].text(),
                                   .Rechnungsbetrag = zeile["VK_brutto"].wholeOr(0),
                                   .Datum_Rechnung = zeile["Datum_Rechnung"],
                                   .Datum_Faellig = bis,
                                   .Offen = offen,
                                   .Faellig = faellig ? offen : 0,
                                   .Rechnung_id = zeile["Rechnung_id"].whole()};
    }
    return rechnungen;
}

void Erzeugen_Mahnvorschlag(Cl_Vorgang& mahnung) {
    const QList<Mahnposition> rechnungen = Rechnungen_lesen(
        "Brutto_offen<>'0' and Datum_bis<" + oDatenbank->inSQL_Datetime(text::today(), {}, true)
        + " and Adressen_id=" + SQL_Zahl(mahnung.id_Kunde));
    int stufe = 0;
    for (const Mahnposition& rechnung : rechnungen) {
        mahnung.Gemahnte.einfuegen(mahnung.Gemahnte.size(), rechnung);
        stufe = qMax(stufe, rechnung.Mahnstufe);
    }
    mahnung.Gemahnte.Fertig();
    constexpr int hoechste = 3; // nobody goes to court by a proposal
    mahnung.Vorgangstyp_id = qMin(stufe, hoechste);
    mahnung.Vorgangsart = mahnung.art.Arten[mahnung.Vorgangstyp_id].Name;
}

static std::optional<Mahnposition> erste(const QString& bedingung) {
    const QList<Mahnposition> rechnungen = Rechnungen_lesen(bedingung);
    return rechnungen.isEmpty() ? std::nullopt : std::optional(rechnungen[0]);
}

std::optional<Mahnposition> Mahnposition_lesen(qint64 Rechnung_id) {
    return erste("Rechnung_id=" + SQL_Zahl(Rechnung_id));
}

std::optional<Mahnposition> Mahnposition_suchen(const QString& Nummer) {
    const auto zahl = text::toNumber(Nummer);
    return zahl ? erste("Nummer=" + SQL_Zahl(*zahl)) : std::nullopt;
}
