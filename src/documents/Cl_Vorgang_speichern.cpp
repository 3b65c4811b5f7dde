#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "database/OffenePosten.h"
#include "database/Tabellen.h"
#include "documents/Cl_Vorgang.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Dates.h"
#include "shell/SQL_Text.h"

void Cl_Vorgang::Bezug_pruefen() const {
    Connection& cn = oDatenbank->cn;
    if (istGutschrift() && id_Vorgang == 0 && nummer != 0
        && SQL_Anzahl(cn, "Rechnung",
                      "Nummer=" + SQL_Zahl(nummer) + " and not " + SQL_istGutschrift("Rechnung")
                          + " and not Datum_Storno is Null")
               > 0)
        throw Error("Die Rechnung ist storniert.");
    if (Bezugsvorgang_id == 0)
        return;
    const QString bezug = "Vorgang_id=" + SQL_Zahl(Bezugsvorgang_id);
    if (vorgangstyp == Beleg::Auftrag && id_Vorgang == 0 && uebernommen
        && SQL_Anzahl(cn, "Vorgang", bezug + " and not Datum_Überführung is Null") > 0)
        throw Error("Das Angebot wurde inzwischen überführt.");
    if (vorgangstyp != Beleg::Rechnung)
        return;
    // A second one would take off the down payments again, and a later down payment asks for what the final
    // invoice contains. What is one already may be corrected.
    Recordset gespeicherte(cn, "Select Vorgangstyp_id,Vorgang_id,Lieferschein_id from Rechnung where "
                               "Rechnung_id="
                                   + SQL_Zahl(id_Vorgang));
    const Rechnungsrolle bisher = gespeicherte.next() ? Rechnungsrolle::von(gespeicherte) : Rechnungsrolle();
    const Rechnungsrolle rolle{Vorgangstyp_id, Bezugsvorgang_id, bisher.Lieferung};
    const bool schon_da = bisher.Vorgang_id == rolle.Vorgang_id;
    const bool neue = (rolle.istSchlussrechnung() && !(schon_da && bisher.istSchlussrechnung()))
                      || (rolle.istAbschlag() && !(schon_da && bisher.istAbschlag()));
    if (neue
        && SQL_Anzahl(cn, "Rechnung",
                      bezug + " and Rechnung_id<>" + SQL_Zahl(id_Vorgang) + " and "
                          + SQL_istSchlussrechnung("Rechnung"))
               > 0)
        throw Error("Der Auftrag besitzt inzwischen eine Schlußrechnung.");
}

void Cl_Vorgang::Kundenwechsel_pruefen(qint64 neuer_Kunde) const {
    if (vorgangstyp == Beleg::Rechnung && neuer_Kunde != id_Kunde)
        Auftragskunden_pruefen({id_Vorgang}, neuer_Kunde);
    if (vorgangstyp == Beleg::Auftrag && id_Vorgang != 0
        && SQL_Anzahl(oDatenbank->cn, "Vorgang",
                      "Vorgang_id=" + SQL_Zahl(id_Vorgang) + " and Adressen_id<>" + SQL_Zahl(neuer_Kunde)
                          + " and exists (select * from Rechnung as R where R.Vorgang_id="
                          + SQL_Zahl(id_Vorgang) + " and R.Datum_Storno is Null)")
               > 0)
        throw Error("Der Auftrag hat bereits Rechnungen und bleibt deshalb bei seinem Kunden.\nErst wenn sie "
                    "storniert sind, kann er einen anderen erhalten.");
}

/// Books and reports add up what is stored: a credit note takes off, unless its invoice did so.
void Cl_Vorgang::Gutschrift_pruefen() const {
    if (!istGutschrift() || Brutto_SQL_VALUE <= 0)
        return;
    if (nummer == 0
        || SQL_Anzahl(oDatenbank->cn, "Rechnung",
                      "Nummer=" + SQL_Zahl(nummer) + " and Rechnung_id<>" + SQL_Zahl(id_Vorgang) + " and not "
                          + SQL_istGutschrift("Rechnung") + " and VK_brutto like '-%'")
               == 0)
        throw Error("Die Summe einer Gutschrift ist negativ.\nBitte geben Sie die Menge mit einem Minus ein, "
                    "oder erzeugen Sie die Gutschrift aus ihrer Rechnung (\"Guts.\").");
}

/// By the invoices in the stored letter.
QHash<qint64, qint64> Cl_Vorgang::Mahnstufen_lesen() const {
    QHash<qint64, qint64> stufen;
    if (vorgangstyp == Beleg::Mahnung)
        for (Recordset gemahnte(oDatenbank->cn,
                                "Select Rechnung_id,Mahnstufe from Mahnung_pos where Mahnung_id="
                                    + SQL_Zahl(id_Vorgang));
             gemahnte.next();)
            stufen[gemahnte[0].wholeOr(0)] = gemahnte[1].wholeOr(0);
    return stufen;
}

/// Only what is new: the letter may have been printed, which has raised the levels.
void Cl_Vorgang::Mahnstufen_schreiben(const QHash<qint64, qint64>& bisherige) const {
    for (const Mahnposition& zeile : Gemahnte) {
        if (zeile.Rechnung_id == 0 || bisherige.value(zeile.Rechnung_id, -1) == zeile.Mahnstufe)
            continue;
        const QString rechnung = "Rechnung_id=" + SQL_Zahl(zeile.Rechnung_id);
        if (!bisherige.contains(zeile.Rechnung_id) // typed before the letter had its customer
            && SQL_Anzahl(oDatenbank->cn, "Rechnung", rechnung + " and Adressen_id<>" + SQL_Zahl(id_Kunde))
                   > 0)
            throw Error("Die Rechnung " + zeile.Nummer + " ist die eines anderen Kunden.");
        oDatenbank->cn.execute("Update Rechnung set Mahnstufe=" + SQL_Zahl(zeile.Mahnstufe) + " where "
                               + rechnung);
    }
}

/// A new one found by its quotation's or invoice's number gets that which it has now.
void Cl_Vorgang::Nummer_nachlesen() {
    if (Nummerngeber_id == 0)
        return;
    Recordset geber(oDatenbank->cn, "Select Nummer from " + art.Tabelle + " where " + art.Key() + "="
                                        + SQL_Zahl(Nummerngeber_id));
    if (geber.next())
        nummer = int(geber[0].wholeOr(nummer));
    else if (neu_aus_Rechnung())
        throw Error("Die Rechnung ist nicht mehr vorhanden.");
}

/// Compares a stored document with what is there now. Only its number may have changed: that one counts.
void Cl_Vorgang::Stand_pruefen(bool ueberschreiben) {
    if (id_Vorgang == 0)
        return Nummer_nachlesen();
    Recordset jetzt(oDatenbank->cn,
                    "Select * from " + art.Tabelle + " where " + art.Key() + "=" + SQL_Zahl(id_Vorgang));
    if (!jetzt.next()) {
        id_Vorgang = 0;
        throw Error("Der Vorgang wurde inzwischen gelöscht.\nBeim nächsten Speichern wird er neu angelegt.");
    }
    if (!storniert_ && !Feldwert(jetzt, "Datum_Storno").isNull())
        throw Error("Die Rechnung wurde inzwischen storniert.");
    if (jetzt["Datum_Stand"] != Datum_Stand_ && !ueberschreiben)
        throw Fremde_Aenderung("Der Vorgang");
    Kundenwechsel_pruefen(id_Kunde);
    Datum_Stand_ = jetzt["Datum_Stand"];
    if (const qint64 vergebene = jetzt["Nummer"].wholeOr(0))
        nummer = int(vergebene);
}

QString Cl_Vorgang::Bezugsinhalt() const {
    const QString abfrage =
        neu_aus_Rechnung()
            ? "Select Rechnung_id,VK_brutto from Rechnung where Datum_Storno is Null and Nummer="
                  + SQL_Zahl(nummer) + " order by Rechnung_id"
            : "Select V.VK_brutto,P.Postyp,P.Matchcode,P.Kurztext,P.Menge_gesamt,P.VK_preis from "
              "Vorgang as V "
              "inner join Vorgang_pos as P on P.Vorgang_id=V.Vorgang_id where V.Vorgang_id="
                  + SQL_Zahl(Bezugsvorgang_id) + " order by P.nn";
    return Recordset(oDatenbank->cn, abfrage).allText();
}

void Cl_Vorgang::Bezug_setzen(qint64 Vorgang_id) {
    Bezugsvorgang_id = Vorgang_id;
    Bezugsinhalt_ = Bezugsinhalt();
}

void Cl_Vorgang::Bezugsinhalt_pruefen() {
    const char* const geaendert =
        neu_aus_Rechnung()              ? "Die Rechnung wurde inzwischen gutgeschrieben oder geändert."
        : vorgangstyp == Beleg::Auftrag ? "Das Angebot wurde inzwischen geändert."
        : istSchlussrechnung()          ? "Der Auftrag wurde inzwischen geändert."
                                        : nullptr; // down payments may ask for what they like
    if (!geaendert || !Bezugsinhalt_ || id_Vorgang != 0)
        return;
    const QString jetzt = Bezugsinhalt();
    if (std::exchange(Bezugsinhalt_, jetzt) != jetzt)
        throw Error(QString(geaendert)
                    + " Bitte prüfen Sie, ob der neue Vorgang noch stimmt.\nBeim nächsten Speichern wird er "
                      "so angelegt, wie er ist.");
}

/// It is another document's: a credit note has become an invoice itself, or after this one was deleted, a
/// restoring has given its number away.
bool Cl_Vorgang::hat_fremde_Nummer() const {
    QString welche = "Nummer=" + SQL_Zahl(nummer);
    if (art.je_Kunde())
        welche += " and Adressen_id=" + SQL_Zahl(id_Kunde);
    if (vorgangstyp == Beleg::Auftrag)
        welche += " and Vorgang_id<>" + SQL_Zahl(Bezugsvorgang_id);
    if (vorgangstyp == Beleg::Rechnung)
        welche += " and not " + SQL_istGutschrift("Rechnung");
    const QList<qint64> inhaber =
        Ids_lesen(oDatenbank->cn, "Select " + art.Key() + " from " + art.Tabelle + " where " + welche);
    return !inhaber.isEmpty() && !inhaber.contains(id_Vorgang);
}

/// Each has a number of its own, but an order that of its quotation, and a credit note that of its invoice.
void Cl_Vorgang::Nummer_geben() {
    if (istGutschrift())
        nummer = Gutschriftnummer_ != 0 ? Gutschriftnummer_ : nummer;
    else if (nummer != 0 && hat_fremde_Nummer())
        Gutschriftnummer_ = std::exchange(nummer, 0);
    if (nummer == 0)
        nummer = Naechste_Nummer(vorgangstyp, id_Kunde).toInt();
}

/// An invoice that is new, or gets another customer, kind or order. Those that an older program has mixed can
/// be corrected otherwise.
static bool Zuordnung_neu(const Cl_Vorgang& vorgang) {
    return vorgang.vorgangstyp == Beleg::Rechnung
           && SQL_Anzahl(oDatenbank->cn, "Rechnung",
                         "Rechnung_id=" + SQL_Zahl(vorgang.id_Vorgang)
                             + " and Adressen_id=" + SQL_Zahl(vorgang.id_Kunde)
                             + " and Vorgangstyp_id=" + SQL_Zahl(vorgang.Vorgangstyp_id)
                             + " and Vorgang_id=" + SQL_Zahl(vorgang.Bezugsvorgang_id))
                  == 0;
}

/// Each save gets a later time than the one before, so that the two can be told apart.
qint64 Cl_Vorgang::Kopf_schreiben() const {
    const QDateTime jetzt = text::now();
    const QDateTime frueher = Datum_Stand_.dateOr({});
    const QString stand = oDatenbank->inSQL_Datetime(
        frueher.isValid() && frueher.secsTo(jetzt) < 1 ? frueher.addSecs(1) : jetzt);
    Satzwerte werte = Kopfwerte();
    werte << std::pair("Datum_Stand", stand);
    if (id_Vorgang == 0 && art.Tabelle == "Vorgang")
        werte << std::pair("stufe", SQL_Zahl(art.Stufen[0]));
    const bool zugeordnet = Zuordnung_neu(*this);
    const qint64 id = Satz_schreiben(oDatenbank->cn, art.Tabelle, art.Key(), id_Vorgang, werte);
    if (zugeordnet)
        Auftragskunden_pruefen({id});
    return id;
}

/// Refuses what no longer fits what is stored now. In the transaction nobody changes that any more.
void Cl_Vorgang::Gespeichertes_pruefen(bool ueberschreiben) {
    Waehrung_pruefen();
    const qint64 doch_gespeichert = abschluss_.wiedergefunden(oDatenbank->cn);
    if (doch_gespeichert != 0) // first: the others ask whether it is new
        id_Vorgang = doch_gespeichert;
    Gutschrift_pruefen();
    Bezug_pruefen();
    Stand_pruefen(ueberschreiben || doch_gespeichert != 0);
    Bezugsinhalt_pruefen(); // by the number that has just been read
}

/// What changes elsewhere with this document: its quotation is an order now, invoices are paid or dunned
/// otherwise. `verbundene` and `gemahnte` are the invoices that hung on it before.
void Cl_Vorgang::Folgen_schreiben(qint64 id, const QList<qint64>& verbundene,
                                  const QHash<qint64, qint64>& gemahnte) const {
    Connection& cn = oDatenbank->cn;
    if (vorgangstyp == Beleg::Auftrag && uebernommen && Bezugsvorgang_id > 0)
        cn.execute("Update Vorgang set Datum_Überführung=" + oDatenbank->inSQL_Datetime(text::now())
                   + " where Vorgang_id=" + SQL_Zahl(Bezugsvorgang_id) + " and Datum_Überführung is Null");
    if (vorgangstyp == Beleg::Rechnung)
        Berechnen_OP(verbundene + QList<qint64>{id});
    if (vorgangstyp == Beleg::Mahnung) {
        Mahnstufen_schreiben(gemahnte);
        Mahngebuehren_abziehen(
            gemahnte.keys()
            + Ids_lesen(cn, "Select Rechnung_id from Mahnung_pos where Mahnung_id=" + SQL_Zahl(id)));
    }
}

bool Cl_Vorgang::speichern(bool ueberschreiben) {
    const bool provision = vorgangstyp == Beleg::Provision; // has positions and nothing else
    if (!provision) {
        if (id_Kunde == 0)
            throw Error("Der Vorgang hat keinen Kunden.");
        Summen_berechnen();
    }

    Connection& cn = oDatenbank->cn;
    Transaction alles(cn, Locks::Documents);
    Gespeichertes_pruefen(ueberschreiben);
    // What is not stored after all keeps the number that it had, and none is missing.
    auto alte_Nummer = qScopeGuard([this, bisherige = nummer] { nummer = bisherige; });
    if (!provision)
        Nummer_geben();
    const QStringList freie = Positionen.Artikel_abgleichen(art.Tabelle);

    // Only the rows that are now written over tell which invoices hung on it.
    const QList<qint64> verbundene =
        vorgangstyp == Beleg::Rechnung ? Verbundene_Rechnungen({id_Vorgang}) : QList<qint64>();
    const QHash<qint64, qint64> gemahnte = Mahnstufen_lesen();
    QList<DataError> fehler;
    const qint64 id = Kopf_schreiben();
    mit_Positionen([&](auto& positionen) { positionen.speichern(art.Tabelle, id); });
    if (!provision)
        Texte_schreiben(id, fehler);
    Folgen_schreiben(id, verbundene, gemahnte);
    const Value stand =
        Recordset(cn, "Select Datum_Stand from " + art.Tabelle + " where " + art.Key() + "=" + SQL_Zahl(id))
            .value(0, 0);
    abschluss_.abschliessen(alles, cn, art.Tabelle, art.Key(), id);
    alte_Nummer.dismiss();

    id_Vorgang = id;
    Datum_Stand_ = stand;
    mit_Positionen([](auto& positionen) { positionen.gespeichert(); });
    begonnene_Steuer_ = besteuert();
    gespeicherte_ = Aussage_lesen();
    if (!freie.isEmpty())
        say("Den Artikel dieser Positionen gibt es nicht mehr. Text und Preis bleiben:\r"
            + freie.join(u'\r'));
    for (const DataError& einer : std::as_const(fehler))
        ADO_Fehler_anzeigen(einer);
    return fehler.isEmpty();
}

Satzwerte Cl_Vorgang::Kopfwerte() const {
    Satzwerte werte;
    if (vorgangstyp == Beleg::Provision)
        return werte;
    const auto setzen = [&](const char* spalte, const QString& wert) { werte << std::pair(spalte, wert); };
    const auto zahlen = [&](std::initializer_list<std::pair<const char*, qint64>> spalten) {
        for (const auto& [spalte, wert] : spalten)
            setzen(spalte, SQL_Zahl(wert));
    };

    for (const size_t i : {0, 1})
        setzen(art.Datum[i], oDatenbank->inSQL_Datetime(Datum_[i], {}, true));
    setzen("Suchname", SQL_Text(suchname));
    for (size_t i = 1; i < Lieferanschrift_.size(); ++i)
        werte << std::pair(QString("l") + Anschriftspalten[i - 1], SQL_Text(Lieferanschrift_[i]));
    zahlen({{"Nummer", nummer},
            {"Adressen_id", id_Kunde},
            {"Vertreter_id", Vertreter_id},
            {"Bearbeiter_id", Bearbeiter_id},
            {"VK_Liste", Liste_SQL_VALUE},
            {"VK_Preis", Netto_SQL_VALUE},
            {"VK_brutto", Brutto_SQL_VALUE}});

    if (vorgangstyp == Beleg::Mahnung) {
        setzen("Mahnungsart", SQL_Text(Vorgangsart));
        zahlen({{"Mahnungstyp_id", Vorgangstyp_id},
                {"MWST_Satz", 0},
                {"VK_mwst", 0},
                {"Versandkosten", Zusatz_SQL_VALUE}});
        return werte;
    }
    if (vorgangstyp == Beleg::Rechnung)
        zahlen({{"Vorgang_id", Bezugsvorgang_id}, {"Vorgangstyp_id", Vorgangstyp_id}});
    setzen("Vorgangsart", SQL_Text(Vorgangsart));
    if (id_Vorgang == 0 || Steuer_gewaehlt())
        setzen("Datum_Steuer", oDatenbank->inSQL_Datetime(text::now()));
    zahlen({{"Steuerschuld", Steuerschuld},
            {"MWST_Satz", MWST_SATZ_SQL_VALUE},
            {"VK_mwst", MWST_SQL_VALUE},
            {"VK_Listeprov", ProvListe_SQL_VALUE},
            {"VK_Prov", ProvPreis_SQL_Value},
            {"Fest_Brutto", Vorgabe_ == Preisvorgabe::Festpreis},
            {"Nachlass_netto", Nachlass_netto_SQL_Value},
            {"Rabatt_brutto", Vorgabe_ == Preisvorgabe::Brutto},
            {"Rabatt_netto", Vorgabe_ == Preisvorgabe::Netto},
            {"Rabatt_prozent", Vorgabe_ == Preisvorgabe::Prozent}});
    setzen("Nachlass_prozent",
           Vorgabe_ == Preisvorgabe::Prozent ? SQL_Zahl(Nachlass_prozent()) : QString("Null"));
    return werte;
}

void Cl_Vorgang::Texte_schreiben(qint64 id, QList<DataError>& fehler) const {
    Connection& cn = oDatenbank->cn;
    const QString bezeichnung = SQL_Text(art.Name), kopf = SQL_Text(art.Tabelle);
    const auto ersetzen = [&](const QString& tabelle, const QString& spalten, const QStringList& texte) {
        try {
            Transaction beides(cn, Locks::Documents);
            cn.execute("Delete from " + tabelle + " where Id=" + SQL_Zahl(id)
                       + " and Bezeichnung=" + bezeichnung + " and Tabelle=" + kopf);
            if (!texte.join(QString()).isEmpty()) {
                QStringList werte = {bezeichnung, kopf, SQL_Zahl(id)};
                for (const QString& text : texte)
                    werte << SQL_Text(text);
                cn.execute("Insert into " + tabelle + " (Bezeichnung,Tabelle,Id," + spalten + ") Values ("
                           + werte.join(u',') + ")");
            }
            beides.commit();
        } catch (const DataError& einer) {
            fehler << einer;
        }
    };
    ersetzen("Anschreiben", "anschreiben", {RTF_[0]});
    ersetzen("Vorgangstext", "Vorsatztext,Nachsatztext", {RTF_[1], RTF_[2]});
}
