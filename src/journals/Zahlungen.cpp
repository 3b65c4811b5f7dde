#include "journals/Zahlungen.h"

#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "database/OffenePosten.h"
#include "database/Tabellen.h"
#include "platform/text/Dates.h"
#include "platform/text/Format.h"
#include "shell/Betrag.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

std::optional<Zahlungsziel> Rechnung_zur_Zahlung(qint64 nummer) {
    Recordset rechnungen(oDatenbank->cn, "Select Rechnung_id,Nummer,Vorgangsart,Vorgangstyp_id,Vorgang_id,"
                                         "Lieferschein_id,Datum_Storno from Rechnung where Nummer="
                                             + SQL_Zahl(nummer) + " order by Rechnung_id");
    int beste = -1, rang = -1;
    while (rechnungen.next()) {
        const int dieser = rechnungen["Vorgangstyp_id"].wholeOr(0) == Art_Gutschrift ? 0
                           : rechnungen["Datum_Storno"].isNull()                     ? 2
                                                                                     : 1;
        if (dieser > rang) {
            rang = dieser;
            beste = rechnungen.row();
        }
    }
    if (!rechnungen.goTo(beste))
        return {};

    Zahlungsziel ziel{.Rechnung_id = rechnungen["Rechnung_id"].whole(),
                      .Nummer = nummer,
                      .Vorgangsart = rechnungen["Vorgangsart"].text()};
    const Rechnungsrolle rolle = Rechnungsrolle::von(rechnungen);
    if (!rolle.istAbschlag() || rolle.Vorgang_id == 0)
        return ziel;
    Recordset schluss(oDatenbank->cn,
                      "Select S.Rechnung_id,S.Nummer from Rechnung as S inner join Rechnung as X on "
                          + SQL_zahlt_fuer("X", "S") + " where X.Rechnung_id=" + SQL_Zahl(ziel.Rechnung_id)
                          + " and " + SQL_istSchlussrechnung("S") + " order by S.Rechnung_id");
    if (schluss.next()) {
        ziel.Schlussrechnung_id = schluss[0].whole();
        ziel.Schlussrechnung_nummer = schluss[1].wholeOr(0);
    }
    return ziel;
}

/// A cancelled invoice gets no money, but the customer gets his back.
static void Ziel_pruefen(const Zahlung& zahlung, qint64 bisheriger_Betrag) {
    Recordset rechnung(oDatenbank->cn, "Select Nummer,Datum_Storno,Brutto_offen from Rechnung where "
                                       "Rechnung_id="
                                           + SQL_Zahl(zahlung.Rechnung_id));
    if (!rechnung.next())
        throw Eingabefehler("Rechnung_id", "Die Rechnung ist nicht mehr vorhanden.");
    if (rechnung[1].isNull())
        return;
    const qint64 gezahlt = -rechnung[2].wholeOr(0) - bisheriger_Betrag;
    if (zahlung.Betrag >= 0 || gezahlt <= 0)
        throw Eingabefehler("Rechnung_id", "Die Rechnung " + rechnung[0].text()
                                               + " ist storniert.\nBitte eine gültige Rechnung angeben.");
    if (-zahlung.Betrag > gezahlt)
        throw Eingabefehler("Betrag", "Für die stornierte Rechnung " + rechnung[0].text() + " sind nur noch "
                                          + Betragstext(gezahlt) + u' ' + einstellungen.Waehrung.trimmed()
                                          + " zurückzuzahlen.");
}

/// A condition for the invoice and, once its order has a final one, for all whose payments count for that.
static QString SQL_gezahlte(qint64 Rechnung_id) {
    return "Rechnung_id in ("
           + SQL_Liste(Ids_lesen(oDatenbank->cn,
                                 "Select X.Rechnung_id from (Rechnung as R inner join Rechnung as S on "
                                     + SQL_zahlt_fuer("R", "S") + ") inner join Rechnung as X on "
                                     + SQL_zahlt_fuer("X", "S") + " where R.Rechnung_id="
                                     + SQL_Zahl(Rechnung_id) + " and " + SQL_istSchlussrechnung("S"))
                       << Rechnung_id)
           + ")";
}

/// What was paid beyond these invoices and the fees for them.
static qint64 zuviel_gezahlt(const QString& diese) {
    qint64 zuviel = 0;
    for (Recordset rechnung(oDatenbank->cn,
                            "Select " + SQL_offen("R") + " from Rechnung as R where R." + diese);
         rechnung.next();)
        zuviel += qMax(qint64(0), -rechnung[0].wholeOr(0));
    return zuviel;
}

/// A payment that has just been stored is in doubt when it is more than was open, by `zuviel`, and a new one
/// also when it is as much as another one of that day, or of those before where today's date was left as it
/// is proposed. When nothing was open any more, any earlier one explains it.
static void Fragliche_pruefen(qint64 id, const Zahlung& zahlung, const QString& diese, qint64 zuviel) {
    if (zahlung.id == 0) {
        const int Tage = zahlung.Datum.date() == text::today().date() ? 6 : 0;
        QString gleiche = " and Z.Betrag not like '-%'";
        if (zuviel < zahlung.Betrag || zahlung.Betrag < 0)
            gleiche = " and Z.Betrag=" + SQL_Text(QString::number(zahlung.Betrag)) + " and "
                      + oDatenbank->Zeitraum("Z.Datum_Zahlung", zahlung.Datum.addDays(-Tage),
                                             zahlung.Datum.addDays(Tage));
        Recordset schon(oDatenbank->cn,
                        "Select Z.Zahlungen_id,R.Nummer from Zahlungen as Z inner join Rechnung as R on "
                        "R.Rechnung_id=Z.Rechnung_id where Z."
                            + diese + " and Z.Zahlungen_id<>" + SQL_Zahl(id) + gleiche
                            + " order by Z.Zahlungen_id desc");
        if (schon.next())
            throw Fragliche_Zahlung("Rechnung_id", "Für die Rechnung " + schon[1].text() + " ist schon die "
                                                       + Zahlungszeile(Zahlung_lesen(schon[0].whole()))
                                                       + " gebucht.");
    }
    if (zuviel > 0)
        throw Fragliche_Zahlung("Betrag", "Damit sind für diese Rechnung " + Betragstext(zuviel) + u' '
                                              + einstellungen.Waehrung.trimmed() + " zu viel gezahlt.");
}

Zahlung Zahlung_lesen(qint64 id) {
    Recordset zeile(oDatenbank->cn, "Select Nummer,Konto,Rechnung_id,Datum_Zahlung,Betrag,Bemerkung from "
                                    "Zahlungen where Zahlungen_id="
                                        + SQL_Zahl(id));
    if (!zeile.next())
        throw Error("Die Zahlung ist nicht mehr vorhanden.");
    return {.id = id,
            .Nummer = int(zeile[0].wholeOr(0)),
            .Konto = zeile[1].text(),
            .Rechnung_id = zeile[2].wholeOr(0),
            .Datum = zeile[3].dateOr({}),
            .Betrag = zeile[4].wholeOr(0),
            .Bemerkung = zeile[5].text()};
}

QString Zahlungszeile(const Zahlung& zahlung) {
    return "Zahlung"
           + (zahlung.Datum.isValid() ? " vom " + text::format(zahlung.Datum, u"dd.mm.yyyy") : QString())
           + " über " + Betragstext(zahlung.Betrag) + u' ' + einstellungen.Waehrung.trimmed();
}

qint64 Zahlung_speichern(Zahlung zahlung, const std::optional<Zahlung>& vorher, Abschluss& abschluss,
                         bool trotzdem) {
    Connection& cn = oDatenbank->cn;
    Transaction alles(cn, Locks::Documents);
    Waehrung_pruefen();
    const qint64 doch_gespeichert = abschluss.wiedergefunden(cn);
    // On another invoice it is the next payment, typed over this one.
    if (doch_gespeichert != 0 && Zahlung_lesen(doch_gespeichert).Rechnung_id == zahlung.Rechnung_id)
        zahlung.id = doch_gespeichert;
    qint64 bisher = 0, bisheriger_Betrag = 0; // on that invoice
    if (zahlung.id != 0) {
        const Zahlung alte = Zahlung_lesen(zahlung.id);
        if (vorher && zahlung.id != doch_gespeichert && alte != *vorher)
            throw Error("Die Zahlung wurde inzwischen an einem anderen Arbeitsplatz geändert.");
        bisher = alte.Rechnung_id;
        if (bisher == zahlung.Rechnung_id)
            bisheriger_Betrag = alte.Betrag;
    }
    if (zahlung.Rechnung_id != 0
        && (zahlung.Rechnung_id != bisher || zahlung.Betrag < qMin(qint64(0), bisheriger_Betrag)))
        Ziel_pruefen(zahlung, bisheriger_Betrag);
    const QString gezahlte = SQL_gezahlte(zahlung.Rechnung_id);
    const qint64 zuviel = zuviel_gezahlt(gezahlte);
    const qint64 id = Satz_schreiben(cn, "Zahlungen", "Zahlungen_id", zahlung.id,
                                     {{"Nummer", SQL_Zahl(zahlung.Nummer)},
                                      {"Konto", SQL_Text(zahlung.Konto)},
                                      {"Rechnung_id", SQL_Zahl(zahlung.Rechnung_id)},
                                      {"Datum_Zahlung", oDatenbank->inSQL_Datetime(zahlung.Datum, {}, true)},
                                      {"Betrag", SQL_Text(QString::number(zahlung.Betrag))},
                                      {"Bemerkung", SQL_Text(zahlung.Bemerkung)}});
    Berechnen_OP({bisher, zahlung.Rechnung_id});
    const bool zurueckgezahlt = zahlung.id == 0 && zahlung.Betrag < 0;
    if ((zahlung.Betrag > qMax(qint64(0), bisheriger_Betrag) || zurueckgezahlt) && !trotzdem)
        Fragliche_pruefen(id, zahlung, gezahlte, zuviel_gezahlt(gezahlte) - zuviel);
    abschluss.abschliessen(alles, cn, "Zahlungen", "Zahlungen_id", id);
    return id;
}
