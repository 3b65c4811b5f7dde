#include "customers/Adresssatz.h"

#include "customers/Baumabfragen.h"
#include "database/OffenePosten.h"
#include "database/Postanschrift.h"
#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

static QString Schluessel(const QString& tabelle) {
    return tabelle == "Mitarbeiter" ? "Mitarbeiter_id" : "Adressen_id";
}

static bool vergeben(const QString& tabelle, const QString& spalte, const QString& wert, qint64 id) {
    return SQL_Anzahl(oDatenbank->cn, tabelle,
                      spalte + u'=' + wert + " and " + Schluessel(tabelle) + "<>" + SQL_Zahl(id))
           > 0;
}

static Adressmangel Suchname_Form(QString& suchname) {
    suchname = suchname.trimmed();
    return suchname.isEmpty()                     ? Adressmangel::Suchname_fehlt
           : suchname.size() < Suchname_Laenge[1] ? Adressmangel::Suchname_kurz
                                                  : Adressmangel::Keiner;
}

static Adressmangel Nummer_pruefen(QString& nummer, qint64 id) {
    const double zahl = text::numberOrZero(nummer);
    if (qAbs(zahl) > std::numeric_limits<int>::max() || text::toWhole(zahl) == 0)
        return Adressmangel::Nummer_ungueltig;
    nummer = QString::number(text::toWhole(zahl));
    return vergeben("Adressen", "Nummer", nummer, id) ? Adressmangel::Nummer_vergeben : Adressmangel::Keiner;
}

static Adressmangel pruefen(Adresssatz& satz) {
    const bool mitSuchname = satz.id == 0 || satz.Werte.contains("Suchname");
    const bool mitSignatur = satz.Werte.contains("Signatur");
    Adressmangel mangel = mitSuchname ? Suchname_Form(satz.Werte["Suchname"]) : Adressmangel::Keiner;
    if (mangel == Adressmangel::Keiner && mitSignatur) {
        satz.Werte["Signatur"] = satz.Werte["Signatur"].trimmed();
        if (satz.Werte["Signatur"].isEmpty())
            mangel = Adressmangel::Signatur_fehlt;
    }
    if (mangel == Adressmangel::Keiner && mitSuchname
        && vergeben(satz.Tabelle, "Suchname", SQL_Text(satz.Werte["Suchname"]), satz.id))
        mangel = Adressmangel::Suchname_vergeben;
    if (mangel == Adressmangel::Keiner && mitSignatur
        && vergeben(satz.Tabelle, "Signatur", SQL_Text(satz.Werte["Signatur"]), satz.id))
        mangel = Adressmangel::Signatur_vergeben;
    if (mangel == Adressmangel::Keiner && satz.Werte.contains("Nummer"))
        mangel = Nummer_pruefen(satz.Werte["Nummer"], satz.id);
    return mangel;
}

/// Documents that deliver to the customer's address follow it, those to a site of his at least his name. When
/// he has moved, paid invoices and orders whose final invoice is paid stay behind: the work was done there.
/// `vorher`: his row before.
static void Lieferanschriften_mitnehmen(const Recordset& vorher, qint64 id) {
    Connection& cn = oDatenbank->cn;
    const QString kunde = " where Adressen_id=" + SQL_Zahl(id);
    Recordset jetzt(cn, "Select * from Adressen" + kunde);
    const auto alte = Postanschrift(vorher);
    if (!jetzt.next() || Postanschrift(jetzt) == alte)
        return;
    const QStringList Name{"Anschrift1", "Anschrift2", "Anschrift3"}; // the first columns
    const auto sein_Name = [&](const Recordset& beleg) {
        return !beleg["lAnschrift1"].isEmpty() && std::ranges::all_of(Name, [&](const QString& spalte) {
            return beleg[u'l' + spalte].text().trimmed() == vorher[spalte].text().trimmed();
        });
    };
    QStringList zuweisungen;
    for (const QString spalte : Anschriftspalten)
        zuweisungen << 'l' + spalte + u'=' + SQL_Text(jetzt[spalte].text().trimmed());
    const bool umgezogen =
        std::ranges::any_of(std::array{"Strasse", "LKZ", "PLZ", "Ort"}, [&](const char* spalte) {
            return jetzt[spalte].text().trimmed() != vorher[spalte].text().trimmed();
        });

    QSet<qint64> rechnungen, auftraege; // a credit note has the number of its invoice
    // One that costs nothing, or that a final invoice contains, has nothing open, paid or not.
    Recordset bezahlte(
        cn, "Select Nummer,Vorgang_id,Vorgangstyp_id,Lieferschein_id from Rechnung" + kunde
                + " and (Brutto_offen='0' or Brutto_offen like '-%') and (VK_brutto is Null or "
                  "VK_brutto<>'0') and Datum_Storno is Null and ("
                + SQL_zaehlt("Rechnung") + " or Rechnung_id in (Select Rechnung_id from Zahlungen)) and not "
                + SQL_istGutschrift("Rechnung"));
    while (umgezogen && bezahlte.next()) {
        rechnungen << bezahlte["Nummer"].wholeOr(0);
        if (const auto rolle = Rechnungsrolle::von(bezahlte); rolle.istSchlussrechnung())
            auftraege << rolle.Vorgang_id;
    }
    for (const QString tabelle : {"Vorgang", "Rechnung", "Mahnung"}) {
        QList<qint64> an_ihn, unter_seinem_Namen;
        for (Recordset beleg(cn, "Select * from " + tabelle + kunde); beleg.next();) {
            if (auftraege.contains(beleg["Vorgang_id"].wholeOr(0))
                || (tabelle == "Rechnung" && rechnungen.contains(beleg["Nummer"].wholeOr(0))))
                continue;
            const qint64 beleg_id = beleg[tabelle + "_id"].whole();
            if (Postanschrift(beleg, "l") == alte)
                an_ihn << beleg_id;
            else if (sein_Name(beleg))
                unter_seinem_Namen << beleg_id;
        }
        for (const auto& [belege, werte] :
             {std::pair(an_ihn, zuweisungen), {unter_seinem_Namen, zuweisungen.mid(0, Name.size())}})
            for (const QString& ids : SQL_Listen(belege))
                cn.execute("Update " + tabelle + " set " + werte.join(u',') + " where " + tabelle + "_id in ("
                           + ids + ")");
    }
}

Adressmangel Adresssatz::speichern() {
    // Within the transaction no other workstation can take the same name or number.
    Transaction aenderung(oDatenbank->cn, Locks::Documents);
    if (const qint64 doch_gespeichert = abschluss.wiedergefunden(oDatenbank->cn))
        id = doch_gespeichert;
    Adresssatz satz = *this;
    Recordset jetzt(oDatenbank->cn,
                    "Select * from " + Tabelle + " where " + Schluessel(Tabelle) + u'=' + SQL_Zahl(id));
    if (jetzt.next()) {
        satz.Werte.removeIf([this](const auto& wert) {
            return Gelesen.contains(wert.key()) && Gelesen[wert.key()] == wert.value();
        });
        Fremde.clear();
        for (const auto& [spalte, wert] : std::as_const(satz.Werte).asKeyValueRange())
            if (const QString fremder = jetzt[spalte].text();
                Gelesen.contains(spalte) && fremder != Gelesen[spalte] && fremder != wert)
                Fremde[spalte] = fremder;
        if (!Fremde.isEmpty())
            throw Fremde_Aenderung("Die Adresse");
    } else if (id != 0) {
        if (Gelesen.isEmpty())
            return Adressmangel::Geloescht;
        satz.id = id = 0;
    }
    const Adressmangel mangel = pruefen(satz);
    Werte.insert(satz.Werte);
    if (mangel != Adressmangel::Keiner)
        return mangel;

    Satzwerte werte;
    for (const auto& [spalte, wert] : std::as_const(satz.Werte).asKeyValueRange())
        werte << std::pair(spalte, spalte == "Nummer" ? wert : SQL_Text(wert));
    if (satz.id == 0 && Tabelle == "Adressen" && !satz.Werte.contains("Nummer")) {
        const Recordset hoechste(oDatenbank->cn, "Select max(Nummer) as Nr from Adressen");
        werte << std::pair("Nummer", SQL_Zahl(hoechste.value(0, 0).wholeOr(0) + 1));
    }
    if (!werte.isEmpty())
        satz.id = Satz_schreiben(oDatenbank->cn, Tabelle, Schluessel(Tabelle), satz.id, werte);
    if (Tabelle == "Adressen" && jetzt.rowCount() > 0)
        Lieferanschriften_mitnehmen(jetzt, satz.id);
    abschluss.abschliessen(aenderung, oDatenbank->cn, Tabelle, Schluessel(Tabelle), satz.id);
    id = satz.id;
    return Adressmangel::Keiner;
}
