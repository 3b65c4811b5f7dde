#include "database/OffenePosten.h"

#include "database/Lesen.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Dates.h"
#include "shell/SQL_Text.h"

#include <QSet>

namespace {

using Auswahl = QList<OffenePosten*>;

bool gehoert_zum_Auftrag(const Rechnungsrolle& rolle) {
    return rolle.Vorgang_id != 0 && (rolle.istSchlussrechnung() || rolle.istAbschlag());
}

/// `rechnungen`: those with its number.
void Gutschrift_verrechnen(OffenePosten& gutschrift, const Auswahl& rechnungen) {
    for (OffenePosten* rechnung : rechnungen)
        if (!rechnung->storniert || gutschrift.storniert) { // what was paid back stays with what was paid
            rechnung->Forderung += std::exchange(gutschrift.Forderung, 0);
            rechnung->Gezahlt += std::exchange(gutschrift.Gezahlt, 0);
            return;
        }
}

/// Settles one after the other; returns what is left.
qint64 begleichen(const Auswahl& offene, qint64 geld) {
    for (OffenePosten* einer : offene) {
        const qint64 teil = qBound(qint64(0), einer->Brutto_offen(), qMax(qint64(0), geld));
        einer->Gezahlt += teil;
        geld -= teil;
    }
    return geld;
}

/// The invoices of one order for one customer.
void Auftrag_abrechnen(const Auswahl& rechnungen) {
    Auswahl gueltige, abschlaege, andere;
    for (OffenePosten* einer : rechnungen)
        (einer->storniert ? andere : einer->Rolle.istAbschlag() ? abschlaege : gueltige) << einer;
    if (gueltige.isEmpty()) {
        for (OffenePosten* stornierte : std::as_const(andere))
            if (stornierte->Rolle.istSchlussrechnung())
                stornierte->Gezahlt = begleichen(abschlaege, stornierte->Gezahlt);
        return;
    }
    qint64 geld = 0;
    for (OffenePosten* einer : abschlaege + andere) {
        einer->Forderung = 0;
        geld += std::exchange(einer->Gezahlt, 0);
    }
    gueltige.last()->Gezahlt += begleichen(gueltige, geld);
}

/// `welche`: a condition on Rechnung_id.
QList<OffenePosten> Posten_lesen(const QString& welche) {
    QHash<qint64, qint64> gezahlt;
    for (Recordset zahlung(oDatenbank->cn, "Select Rechnung_id,Betrag from Zahlungen" + welche);
         zahlung.next();)
        gezahlt[zahlung[0].whole()] += zahlung[1].wholeOr(0);

    QList<OffenePosten> posten;
    Recordset zeile(oDatenbank->cn, "Select Rechnung_id,Nummer,Vorgang_id,Adressen_id,Vorgangstyp_id,"
                                    "Lieferschein_id,Datum_Storno,VK_brutto from Rechnung"
                                        + welche + " order by Datum_Rechnung,Nummer,Rechnung_id");
    while (zeile.next())
        posten << OffenePosten{.Rechnung_id = zeile[0].whole(),
                               .Nummer = zeile[1].wholeOr(0),
                               .Adressen_id = zeile[3].wholeOr(0),
                               .Rolle = Rechnungsrolle::von(zeile),
                               .storniert = !zeile[6].isNull(),
                               .Brutto = zeile[7].wholeOr(0),
                               .Zahlungen = gezahlt.value(zeile[0].whole())};
    return posten;
}

} // namespace

Rechnungsrolle Rechnungsrolle::von(const Recordset& rechnung) {
    return {.Vorgangstyp_id = int(rechnung["Vorgangstyp_id"].wholeOr(Art_Rechnung)),
            .Vorgang_id = rechnung["Vorgang_id"].wholeOr(0),
            .Lieferung = !rechnung["Lieferschein_id"].isNull()};
}

void Offene_Betraege_berechnen(QList<OffenePosten>& posten) {
    QHash<qint64, Auswahl> rechnungen;                   // by number
    QHash<std::pair<qint64, qint64>, Auswahl> auftraege; // by order and customer
    for (OffenePosten& einer : posten) {
        einer.Forderung = einer.storniert ? 0 : einer.Brutto;
        einer.Gezahlt = einer.Zahlungen;
        if (einer.Nummer != 0 && einer.Rolle.Vorgangstyp_id != Art_Gutschrift)
            rechnungen[einer.Nummer] << &einer;
        if (gehoert_zum_Auftrag(einer.Rolle))
            auftraege[{einer.Rolle.Vorgang_id, einer.Adressen_id}] << &einer;
    }
    for (OffenePosten& einer : posten)
        if (einer.Rolle.Vorgangstyp_id == Art_Gutschrift)
            Gutschrift_verrechnen(einer, rechnungen.value(einer.Nummer));
    for (const Auswahl& auftrag : std::as_const(auftraege))
        Auftrag_abrechnen(auftrag);
}

/// Without the credit notes.
static QString SQL_fordertAbschlag(const QString& X) {
    return QString("(%1.Vorgangstyp_id in (%2,%3) and not %1.Vorgangstyp_id is Null)")
        .arg(X)
        .arg(Art_Anzahlung)
        .arg(Art_Teilrechnung);
}

QString SQL_istAbschlag(const QString& X) {
    return "(" + SQL_fordertAbschlag(X) + " or (" + SQL_istGutschrift(X) + " and " + X
           + ".Nummer<>0 and exists (select * from Rechnung as AR where AR.Nummer=" + X + ".Nummer and "
           + SQL_fordertAbschlag("AR") + ")))";
}

QString SQL_istSchlussrechnung(const QString& X) {
    return QString("%1.Vorgangstyp_id=%2 and %1.Vorgang_id>0 and %1.Lieferschein_id is Null and "
                   "%1.Datum_Storno is Null")
        .arg(X)
        .arg(Art_Rechnung);
}

QString SQL_zahlt_fuer(const QString& X, const QString& Schlussrechnung) {
    return QString("%1.Vorgang_id=%2.Vorgang_id and %1.Adressen_id=%2.Adressen_id and (%1.Lieferschein_id is "
                   "Null or %1.Vorgangstyp_id<>%3)")
        .arg(X, Schlussrechnung)
        .arg(Art_Rechnung);
}

QString SQL_hatSchlussrechnung(const QString& X) {
    // Without an order there is no need to look through all other invoices without one.
    return "(" + X + ".Vorgang_id>0 and exists (select * from Rechnung as SR where " + SQL_zahlt_fuer(X, "SR")
           + " and " + SQL_istSchlussrechnung("SR") + "))";
}

QString SQL_zaehlt(const QString& X) {
    return X + ".Datum_Storno is Null and not (" + SQL_istAbschlag(X) + " and " + SQL_hatSchlussrechnung(X)
           + ")";
}

QString SQL_faellig(const QString& X) {
    return X + ".Datum_bis<" + oDatenbank->inSQL_Datetime(text::today(), {}, true);
}

QList<OffenePosten> Alle_Posten() {
    QList<OffenePosten> alle = Posten_lesen(" where Rechnung_id>0");
    Offene_Betraege_berechnen(alle);
    return alle;
}

QList<qint64> Verbundene_Rechnungen(const QList<qint64>& Rechnung_ids, bool gemahnt) {
    QList<std::pair<QString, QString>> baender = {{"Rechnung", "Nummer"}, {"Rechnung", "Vorgang_id"}};
    if (gemahnt)
        baender << std::pair("Mahnung_pos", "Mahnung_id");
    QList<qint64> alle = QSet<qint64>(Rechnung_ids.cbegin(), Rechnung_ids.cend()).values();
    for (qsizetype vorher = -1; !alle.isEmpty() && vorher != alle.size();) {
        vorher = alle.size();
        QSet<qint64> gefundene(alle.cbegin(), alle.cend());
        for (const auto& [tabelle, spalte] : std::as_const(baender))
            for (const qint64 id :
                 Ids_lesen(oDatenbank->cn, "Select Rechnung_id from " + tabelle + " where " + spalte
                                               + " in (Select " + spalte + " from " + tabelle
                                               + " where Rechnung_id in (" + SQL_Liste(alle)
                                               + ") and Rechnung_id<>0 and " + spalte + "<>0)"))
                gefundene.insert(id);
        alle = gefundene.values();
    }
    return alle;
}

QList<qint64> Dann_offene_Schlussrechnungen(const QList<qint64>& Zahlungen_ids) {
    QHash<qint64, qint64> fehlende; // by invoice
    for (Recordset zahlung(oDatenbank->cn, "Select Rechnung_id,Betrag from Zahlungen where Zahlungen_id in ("
                                               + SQL_Liste(Zahlungen_ids) + ") and Rechnung_id>0");
         zahlung.next();)
        fehlende[zahlung[0].whole()] += zahlung[1].wholeOr(0);
    if (fehlende.isEmpty())
        return {};
    QList<OffenePosten> jetzt = Posten_lesen(" where Rechnung_id in ("
                                             + SQL_Liste(Verbundene_Rechnungen(fehlende.keys())) + ")"),
                        dann = jetzt;
    for (OffenePosten& einer : dann)
        einer.Zahlungen -= fehlende.value(einer.Rechnung_id);
    Offene_Betraege_berechnen(jetzt);
    Offene_Betraege_berechnen(dann);
    QList<qint64> offene;
    for (qsizetype i = dann.size() - 1; i >= 0; --i)
        if (dann[i].Rolle.istSchlussrechnung() && dann[i].Brutto_offen() > 0 && jetzt[i].Brutto_offen() <= 0)
            offene << dann[i].Rechnung_id;
    return offene;
}

void Auftragskunden_pruefen(const QList<qint64>& Rechnung_ids, qint64 kuenftiger_Kunde) {
    if (Rechnung_ids.isEmpty())
        return;
    const auto pruefen = [&](const QString& gemeinsam, const QString& bedingung, const QString& regel) {
        Recordset andere(oDatenbank->cn,
                         "Select Y.Vorgangsart,Y.Nummer from Rechnung as X inner join Rechnung as Y on Y."
                             + gemeinsam + "=X." + gemeinsam + " where X.Rechnung_id in ("
                             + SQL_Liste(Rechnung_ids) + ") and X." + gemeinsam
                             + ">0 and X.Datum_Storno is Null and Y.Datum_Storno is Null and Y.Adressen_id<>"
                             + (kuenftiger_Kunde == 0 ? "X.Adressen_id" : SQL_Zahl(kuenftiger_Kunde))
                             + " and (" + bedingung + ") order by Y.Rechnung_id");
        if (andere.next())
            throw Error("Die " + andere[0].text() + " " + andere[1].text() + regel);
    };
    const auto beide = [](const QString& Schlussrechnung, const QString& Abschlag) {
        return "(" + SQL_istSchlussrechnung(Schlussrechnung) + " and " + SQL_fordertAbschlag(Abschlag) + ")";
    };
    pruefen("Vorgang_id", beide("X", "Y") + " or " + beide("Y", "X"),
            " zum selben Auftrag hat einen anderen Kunden.\nEine Schlußrechnung ist für denselben Kunden wie "
            "die Anzahlungen und Teilrechnungen, die sie abzieht.");
    pruefen("Nummer", SQL_istGutschrift("X") + " or " + SQL_istGutschrift("Y"),
            " hat einen anderen Kunden.\nEine Gutschrift ist für denselben Kunden wie ihre Rechnung.");
}

static void speichern(const QList<OffenePosten>& posten) {
    for (const OffenePosten& einer : posten)
        oDatenbank->cn.execute("Update Rechnung set Brutto_offen=" + SQL_Zahl(einer.Brutto_offen())
                               + " where Rechnung_id=" + SQL_Zahl(einer.Rechnung_id));
}

QString SQL_offen(const QString& X) {
    return "case when " + X + ".Brutto_offen like '-%' then"
           + oDatenbank->subst_Null(X + ".Offen_ohne_Gebuehr", X + ".Brutto_offen") + "else " + X
           + ".Brutto_offen end";
}

/// How much of what was paid beyond an invoice is for letters that asked for it, or for what it contains.
/// `gebuehren`: what is left of them, by letter.
static qint64 gezahlte_Gebuehr(const Recordset& rechnung, std::map<qint64, qint64>& gebuehren) {
    Connection& cn = oDatenbank->cn;
    const QString id = SQL_Zahl(rechnung["Rechnung_id"]);
    const QString bezahlte =
        "Rechnung_id in ("
        + SQL_Liste(Ids_lesen(cn, "Select X.Rechnung_id from Rechnung as X inner join Rechnung as R on "
                                      + SQL_zahlt_fuer("X", "R") + " where R.Rechnung_id=" + id + " and "
                                      + SQL_istSchlussrechnung("R"))
                    << rechnung["Rechnung_id"].whole())
        + ")";
    Recordset mahnung(cn,
                      "Select Mahnung_id,Versandkosten from Mahnung where Versandkosten<>'0' and Mahnung_id "
                      "in (Select Mahnung_id from Mahnung_pos where VK_Zahlung<>'0' and VK_Zahlung not like "
                      "'-%' and "
                          + bezahlte + ") order by Mahnung_id");
    if (mahnung.rowCount() == 0)
        return 0;
    // The most by which a payment went beyond what was still asked for on its day: a fee stays paid when
    // money goes back, and a debit that bounced and came again was paid once.
    Recordset verlauf(cn, "Select Datum_Zahlung as Datum,0 as Gutschrift,Zahlungen_id as id,Betrag from "
                          "Zahlungen where "
                              + bezahlte
                              + " union all Select G.Datum_Rechnung,1,G.Rechnung_id,G.VK_brutto from "
                                "Rechnung as G inner join Rechnung as R on R.Nummer=G.Nummer where "
                                "R.Rechnung_id="
                              + id + " and G.Nummer<>0 and G.Datum_Storno is Null and "
                              + SQL_istGutschrift("G") + " order by Datum,Gutschrift,id");
    qint64 forderung = rechnung["VK_brutto"].wholeOr(0), gezahlt = 0, zuviel = 0;
    while (verlauf.next()) {
        const qint64 betrag = verlauf["Betrag"].wholeOr(0);
        (verlauf["Gutschrift"].whole() ? forderung : gezahlt) += betrag;
        if (betrag > 0)
            zuviel = qMax(zuviel, gezahlt - forderung);
    }
    zuviel = qMin(zuviel, -rechnung["Brutto_offen"].wholeOr(0));
    qint64 bezahlt = 0;
    while (bezahlt < zuviel && mahnung.next()) {
        qint64& gebuehr = gebuehren.emplace(mahnung[0].whole(), mahnung[1].wholeOr(0)).first->second;
        const qint64 teil = qBound(qint64(0), gebuehr, zuviel - bezahlt);
        gebuehr -= teil;
        bezahlt += teil;
    }
    return bezahlt;
}

/// `welche`: a condition on Rechnung_id that holds for all invoices which letters have asked for together.
static void Gebuehren_abziehen(const QString& welche) {
    std::map<qint64, qint64> gebuehren;
    Recordset rechnung(oDatenbank->cn,
                       "Select Rechnung_id,VK_brutto,Brutto_offen,Offen_ohne_Gebuehr,Datum_Storno from "
                       "Rechnung where "
                           + welche
                           + " and (Brutto_offen like '-%' or not Offen_ohne_Gebuehr is Null) order by case "
                             "when "
                           + SQL_istGutschrift("Rechnung")
                           + " then 1 else 0 end,Datum_bis,Nummer,Rechnung_id");
    while (rechnung.next()) {
        const qint64 offen = rechnung["Brutto_offen"].wholeOr(0),
                     gebuehr = offen < 0 && rechnung["Datum_Storno"].isNull()
                                   ? gezahlte_Gebuehr(rechnung, gebuehren)
                                   : 0;
        const Value rest = gebuehr == 0 ? Value() : SQL_Zahl(offen + gebuehr);
        if (rest != rechnung["Offen_ohne_Gebuehr"])
            oDatenbank->cn.execute("Update Rechnung set Offen_ohne_Gebuehr=" + SQL_Text(rest)
                                   + " where Rechnung_id=" + SQL_Zahl(rechnung["Rechnung_id"]));
    }
}

void Mahngebuehren_abziehen(const QList<qint64>& Rechnung_ids) {
    const QList<qint64> alle = Verbundene_Rechnungen(Rechnung_ids, true);
    if (!alle.isEmpty())
        Gebuehren_abziehen("Rechnung_id in (" + SQL_Liste(alle) + ")");
}

void Alle_Mahngebuehren_abziehen() {
    Gebuehren_abziehen("Rechnung_id>0");
}

void Berechnen_OP(const QList<qint64>& Rechnung_ids) {
    const QList<qint64> alle = Verbundene_Rechnungen(Rechnung_ids);
    if (alle.isEmpty())
        return;
    Transaction zusammen(oDatenbank->cn, Locks::Documents);
    QList<OffenePosten> posten = Posten_lesen(" where Rechnung_id in (" + SQL_Liste(alle) + ")");
    Offene_Betraege_berechnen(posten);
    speichern(posten);
    Mahngebuehren_abziehen(alle);
    zusammen.commit();
}

void Alle_OP_berechnen() {
    speichern(Alle_Posten());
    Alle_Mahngebuehren_abziehen();
}
