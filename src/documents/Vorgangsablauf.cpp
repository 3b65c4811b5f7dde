#include "documents/Vorgangsablauf.h"

#include "database/Arbeitsdatenbank.h"
#include "database/Belegkopf.h"
#include "database/OffenePosten.h"
#include "database/Tabellen.h"
#include "documents/Rechnungsnummer.h"
#include "platform/text/Dates.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

std::unique_ptr<Cl_Vorgang> Neuer_Vorgang(Beleg vorgangstyp, qint64 id_Kunde) {
    auto neuer = std::make_unique<Cl_Vorgang>(vorgangstyp);
    neuer->Laden();
    neuer->id_Kunde = id_Kunde;
    for (const int i : {0, 1})
        neuer->Set_Datum(i, text::today());
    if (!neuer->art.Arten.isEmpty())
        neuer->Vorgangsart = neuer->art.Arten[0].Name;
    return neuer;
}

/// Up to 7 % a rate belongs to what is sold; the general one to the day.
static bool ermaessigt(int satz) {
    return satz <= 700;
}

/// The head row that another document is made from.
static Recordset Bezug_lesen(const QString& Tabelle, qint64 id) {
    Recordset bezug(oDatenbank->cn, "Select * from " + Tabelle + " where " + Tabelle + "_id=" + SQL_Zahl(id));
    if (!bezug.next())
        throw Error("Der Vorgang ist nicht mehr vorhanden.");
    return bezug;
}

static void uebernehmen(Cl_Vorgang& neuer, const QString& Tabelle, qint64 id, bool mitLangtext) {
    neuer.uebernommen = true;
    neuer.Bezug_pruefen();
    neuer.ZuLaden(Tabelle, id, mitLangtext);
    neuer.Summen_berechnen();
}

std::unique_ptr<Cl_Vorgang> Auftrag_aus_Angebot(qint64 Vorgang_id) {
    const Recordset angebot = Bezug_lesen("Vorgang", Vorgang_id);
    auto auftrag = Neuer_Vorgang(Beleg::Auftrag, angebot["Adressen_id"].wholeOr(0));
    auftrag->nummer = int(angebot["Nummer"].wholeOr(0));
    auftrag->Nummerngeber_id = Vorgang_id;
    auftrag->Bezug_setzen(Vorgang_id);
    auftrag->Vorgangsart = angebot["Vorgangsart"].text();
    uebernehmen(*auftrag, "Vorgang", Vorgang_id, true);
    return auftrag;
}

/// Reverse charge is chosen on invoices alone, and holds for those that follow in their order. A cancelled
/// one tells it, too: many are written anew from the order.
static void Steuerschuld_uebernehmen(Cl_Vorgang& rechnung) {
    Recordset letzte(oDatenbank->cn, "Select Steuerschuld from Rechnung where Vorgang_id="
                                         + SQL_Zahl(rechnung.Bezugsvorgang_id)
                                         + " and Adressen_id=" + SQL_Zahl(rechnung.id_Kunde) + " and not "
                                         + SQL_istGutschrift("Rechnung") + " order by Rechnung_id desc");
    if (letzte.next() && letzte[0].wholeOr(0) != 0)
        rechnung.besteuern({.Schuld = true});
}

std::unique_ptr<Cl_Vorgang> Schlussrechnung_aus_Auftrag(qint64 Vorgang_id, const Cl_Vorgang* begonnene) {
    const Recordset auftrag = Bezug_lesen("Vorgang", Vorgang_id);
    auto rechnung = Neuer_Vorgang(Beleg::Rechnung, auftrag["Adressen_id"].wholeOr(0));
    rechnung->Bezug_setzen(Vorgang_id);
    uebernehmen(*rechnung, "Vorgang", Vorgang_id, false);
    Steuerschuld_uebernehmen(*rechnung);
    if (begonnene && begonnene->id_Vorgang == 0 && begonnene->Bezugsvorgang_id == Vorgang_id
        && (begonnene->Ersatz || begonnene->Steuer_gewaehlt()))
        rechnung->besteuern(begonnene->besteuert());
    rechnung->Summen_berechnen();
    return rechnung;
}

bool ohne_Schlussrechnung(qint64 Vorgang_id) {
    const QString dieses = "Vorgang_id=" + SQL_Zahl(Vorgang_id);
    return SQL_Anzahl(oDatenbank->cn, "Vorgang", dieses) > 0
           && SQL_Anzahl(oDatenbank->cn, "Rechnung", dieses + " and " + SQL_istSchlussrechnung("Rechnung"))
                  == 0;
}

void Auftrag_zuordnen(Cl_Vorgang& rechnung, qint64 Vorgang_id) {
    Recordset auftrag(oDatenbank->cn,
                      "Select Vertreter_id,MWST_Satz from Vorgang where Vorgang_id=" + SQL_Zahl(Vorgang_id));
    if (!auftrag.next())
        return;
    rechnung.Bezug_setzen(Vorgang_id);
    rechnung.Vertreter_id = auftrag[0].wholeOr(0);
    if (const int satz = int(auftrag[1].wholeOr(rechnung.MWST_SATZ_SQL_VALUE)); ermaessigt(satz))
        rechnung.besteuern({.Satz = satz});
    Steuerschuld_uebernehmen(rechnung);
}

static qint64 Netto(const Recordset& kopf) {
    return kopf["VK_preis"].wholeOr(0) - kopf["Nachlass_netto"].wholeOr(0);
}

/// Of the stored document for which a condition holds, if there is one.
static std::optional<qint64> Netto_von(const QString& Tabelle, const QString& bedingung) {
    Recordset kopf(oDatenbank->cn, "Select VK_preis,Nachlass_netto from " + Tabelle + " where " + bedingung);
    return kopf.next() ? std::optional(Netto(kopf)) : std::nullopt;
}

Abschlaege Abschlaege_lesen(const Cl_Vorgang& rechnung) {
    Abschlaege summe;
    if (rechnung.vorgangstyp != Beleg::Rechnung || rechnung.Bezugsvorgang_id == 0)
        return summe;
    for (Recordset einer(oDatenbank->cn,
                         "Select VK_preis,Nachlass_netto,VK_brutto from Rechnung where Vorgang_id="
                             + SQL_Zahl(rechnung.Bezugsvorgang_id)
                             + " and Adressen_id=" + SQL_Zahl(rechnung.id_Kunde) + " and Rechnung_id<>"
                             + SQL_Zahl(rechnung.id_Vorgang) + " and Datum_Storno is Null and "
                             + SQL_istAbschlag("Rechnung") + " and not (" + SQL_istGutschrift("Rechnung")
                             + " and Nummer=" + SQL_Zahl(rechnung.nummer) + ")"); // its own
         einer.next();) {
        summe.Netto += Netto(einer);
        summe.Brutto += einer["VK_brutto"].wholeOr(0);
    }
    return summe;
}

QString Schlussrechnungshinweis(const Cl_Vorgang& rechnung) {
    const bool neue = rechnung.id_Vorgang == 0;
    if (!rechnung.istSchlussrechnung() || (!neue && rechnung.Mehrpreis() >= 0 && !rechnung.andere_Art()))
        return {};
    const auto auftrag = Netto_von("Vorgang", "Vorgang_id=" + SQL_Zahl(rechnung.Bezugsvorgang_id));
    if (!auftrag)
        return {};
    const Abschlaege bisher = Abschlaege_lesen(rechnung);
    const qint64 ganzer = *auftrag, betrag = rechnung.Netto(), fehlt = ganzer - betrag;
    // It bills the whole order, or less when that was measured. Two thirds of it, the rest, or less than is
    // taken off, is rather one more part. Typed beside the order, so are three quarters; and after other
    // parts it is mostly the rest, rounded or with some more work.
    const bool getippt = neue && !rechnung.uebernommen;
    const qint64 Teil = !getippt           ? qMax(bisher.Netto, ganzer * 2 / 3)
                        : bisher.Netto > 0 ? ganzer
                                           : ganzer * 3 / 4;
    // Off the gross price, it may be a hundredth more or less before tax.
    const auto abgezogen = [&](qint64 teil) { return teil > 0 && std::abs(fehlt - teil) <= 1; };
    if (fehlt <= 0 || (betrag > Teil && !abgezogen(bisher.Netto) && !abgezogen(bisher.Brutto)))
        return {};
    const QString waehrung = " " + einstellungen.Waehrung.trimmed();
    return "Diese Rechnung wird die Schlußrechnung ihres Auftrags, berechnet aber nur " + Betragstext(betrag)
           + " von " + Betragstext(ganzer) + waehrung + " netto."
           + (bisher.Netto > 0 ? "\rSie zieht selbst ab, was schon berechnet ist, und braucht dafür die "
                                 "vollen Mengen. Zu zahlen bleiben "
                                     + Betragstext(rechnung.Brutto_SQL_VALUE - bisher.Brutto) + waehrung + "."
                               : QString());
}

QStringList Aenderungshinweise(const Cl_Vorgang& vorgang) {
    if (vorgang.id_Vorgang == 0)
        return {};
    const qint64 mehr = vorgang.Mehrpreis();
    if (vorgang.hat_Auftrag) {
        if (mehr == 0)
            return {};
        const auto auftrag = Netto_von("Vorgang", "Nummer=" + SQL_Zahl(vorgang.nummer) + " and stufe in ("
                                                      + Dokumentart::von(Beleg::Auftrag).Stufenliste() + ")");
        // Who brings it to what the order is by now has nothing to change there.
        if (!auftrag || vorgang.Netto() == *auftrag)
            return {};
        return {"Aus diesem Angebot ist schon ein Auftrag geworden, und der bleibt, wie er ist.\r"
                "Was auch für ihn gilt, ändern Sie bitte dort."};
    }
    if (vorgang.vorgangstyp != Beleg::Auftrag)
        return {};
    const QString dieser = "Vorgang_id=" + SQL_Zahl(vorgang.id_Vorgang);
    QStringList hinweise;
    if (vorgang.Material_geaendert() && SQL_Anzahl(oDatenbank->cn, "STL_V_A", dieser) > 0)
        hinweise << "Der Auftrag ist schon geplant, und die Planung bleibt, wie sie ist.\r"
                    "Ändern können Sie sie in der „Auftragsplanung“ unter „Stückliste“.";
    if (mehr <= 0)
        return hinweise;
    const auto schluss = Netto_von("Rechnung", dieser + " and " + SQL_istSchlussrechnung("Rechnung"));
    // Who brings it to what was billed already has nothing to bill.
    if (schluss && vorgang.Netto() != *schluss)
        hinweise << "Der Auftrag ist schon berechnet, und die Schlußrechnung bleibt, wie sie ist.\r"
                    "Was dazugekommen ist und in ihr fehlt, braucht eine eigene Rechnung.";
    return hinweise;
}

QString Ersatzhinweis(const Cl_Vorgang& rechnung) {
    if (!rechnung.istSchlussrechnung())
        return {};
    // A later part shows that the cancelled one was a part, too.
    Recordset letzte(oDatenbank->cn, "Select VK_preis,Nachlass_netto,Rechnung_id,Vorgangstyp_id,Vorgang_id,"
                                     "Lieferschein_id,Datum_Storno from Rechnung where Vorgang_id="
                                         + SQL_Zahl(rechnung.Bezugsvorgang_id) + " and not "
                                         + SQL_istGutschrift("Rechnung") + " order by Rechnung_id desc");
    if (!letzte.next() || letzte["Datum_Storno"].isNull() || !Rechnungsrolle::von(letzte).istSchlussrechnung()
        || Netto(letzte) == rechnung.Netto())
        return {};
    return "Die stornierte Rechnung " + Rechnungsnummer(letzte["Rechnung_id"].whole()) + " betrug "
           + Betragstext(Netto(letzte)) + ", diese beträgt " + Betragstext(rechnung.Netto()) + " "
           + einstellungen.Waehrung.trimmed()
           + " netto.\rSie enthält, was jetzt im Auftrag steht. Bitte prüfen Sie, was darin fehlt und was "
             "schon eine eigene Rechnung hat.";
}

std::unique_ptr<Cl_Vorgang> Gutschrift_aus_Rechnung(qint64 Rechnung_id) {
    const Recordset rechnung = Bezug_lesen("Rechnung", Rechnung_id);
    auto gutschrift = Neuer_Vorgang(Beleg::Rechnung, rechnung["Adressen_id"].wholeOr(0));
    gutschrift->Vorgangsart = gutschrift->art.Arten[Art_Gutschrift].Name;
    gutschrift->Vorgangstyp_id = Art_Gutschrift;
    gutschrift->nummer = int(rechnung["Nummer"].wholeOr(0));
    gutschrift->Nummerngeber_id = Rechnung_id;
    gutschrift->Bezug_setzen(rechnung["Vorgang_id"].wholeOr(0));
    uebernehmen(*gutschrift, "Rechnung", Rechnung_id, false);
    return gutschrift;
}

std::unique_ptr<Cl_Vorgang> Kopie_von(Beleg vorgangstyp, qint64 id, qint64 id_Kunde) {
    auto kopie = std::make_unique<Cl_Vorgang>(vorgangstyp);
    kopie->Laden(id);
    kopie->id_Vorgang = kopie->Bezugsvorgang_id = 0;
    kopie->nummer = 0;
    kopie->hat_Auftrag = false;
    for (const int i : {0, 1})
        kopie->Set_Datum(i, text::today());
    if (!ermaessigt(kopie->MWST_SATZ_SQL_VALUE)) {
        kopie->besteuern({.Satz = MwSt_Satz_des_Bueros()});
        kopie->Summen_berechnen();
    }
    if (kopie->id_Kunde != id_Kunde) { // who brings a name and an address of his own
        kopie->id_Kunde = id_Kunde;
        kopie->suchname.clear();
        for (int i = 1; i <= 7; ++i)
            kopie->Set_Lieferanschrift(i, {});
    }
    return kopie;
}

/// The first position that costs something, or with -1 that gives something back; null: none does.
static const Position* Erste(const cl_EPositionen& positionen, int vorzeichen) {
    const auto erste = std::ranges::find_if(positionen, [&](const Position& position) {
        return position.zaehlt() && vorzeichen * position.Gesamt() > 0;
    });
    return erste == positionen.end() ? nullptr : &*erste;
}

QString Gutschrifthinweis(const Cl_Vorgang& gutschrift) {
    if (!gutschrift.istGutschrift())
        return {};
    qint64 gutgeschrieben = gutschrift.Brutto_SQL_VALUE, berechnet = 0;
    for (Recordset einer(oDatenbank->cn, "Select Rechnung_id,Vorgangstyp_id,VK_brutto from Rechnung where "
                                         "Datum_Storno is Null and Nummer<>0 and Nummer="
                                             + SQL_Zahl(gutschrift.nummer));
         einer.next();) {
        const qint64 betrag = einer[2].wholeOr(0);
        if (einer[0].whole() != gutschrift.id_Vorgang)
            (einer[1].wholeOr(0) == Art_Gutschrift ? gutgeschrieben : berechnet) += betrag;
        else if (betrag == gutschrift.Brutto_SQL_VALUE) // that was meant before
            return {};
    }
    const qint64 rest = berechnet + gutgeschrieben, zuviel = berechnet > 0 ? -rest : rest;
    if (berechnet != 0 && zuviel > 5) // cents: each credit note is rounded for itself
        return "Damit sind für diese Rechnung " + Betragstext(zuviel) + u' '
               + einstellungen.Waehrung.trimmed() + " zu viel gutgeschrieben.";
    const Position* ohne_Minus = Erste(gutschrift.Positionen, 1);
    if (!ohne_Minus || gutschrift.Brutto_SQL_VALUE > 0) // speichern() refuses that
        return {};
    cl_EPositionen berechnete;
    berechnete.Laden("Rechnung", gutschrift.Gutgeschriebene_id());
    if (Erste(berechnete, -1)) // which is taken back by it
        return {};
    return "Die Position " + ohne_Minus->Pos + " hat kein Minus: Sie wird berechnet, nicht gutgeschrieben.";
}

std::unique_ptr<Cl_Vorgang> Ersatz_fuer(const Cl_Vorgang& stornierte) {
    auto ersatz = Neuer_Vorgang(Beleg::Rechnung, stornierte.id_Kunde);
    if (!stornierte.istGutschrift()) {
        ersatz->Vorgangstyp_id = stornierte.Vorgangstyp_id;
        ersatz->Vorgangsart = ersatz->art.Arten[ersatz->Vorgangstyp_id].Name;
        if (ohne_Schlussrechnung(stornierte.Bezugsvorgang_id))
            Auftrag_zuordnen(*ersatz, stornierte.Bezugsvorgang_id);
    }
    // The later word counts: many an invoice is cancelled because its order had the wrong rate. But who owes
    // the tax is the same.
    ersatz->Ersatz =
        stornierte.Steuerschuld
        || SQL_Anzahl(oDatenbank->cn, "Vorgang",
                      "Vorgang_id=" + SQL_Zahl(ersatz->Bezugsvorgang_id) + " and Datum_Steuer>(Select"
                          + oDatenbank->subst_Null("Datum_Steuer", "Datum_Stand")
                          + "from Rechnung where Rechnung_id=" + SQL_Zahl(stornierte.id_Vorgang) + ")")
               == 0;
    if (ersatz->Ersatz)
        ersatz->besteuern(stornierte.besteuert());
    return ersatz;
}

bool Vorgangsnummer_aendern(Beleg vorgangstyp, qint64 id, int nummer) {
    if (nummer < 1)
        return false;
    const Dokumentart& art = Dokumentart::von(vorgangstyp);
    Transaction alles(oDatenbank->cn, Locks::Documents);
    const Recordset alter = Bezug_lesen(art.Tabelle, id);
    const QString kreis = art.je_Kunde() ? " and Adressen_id=" + SQL_Zahl(alter["Adressen_id"]) : QString();
    const qint64 bisher = alter["Nummer"].wholeOr(0);
    const QString welche = bisher > 0 ? "Nummer=" + SQL_Zahl(bisher) + kreis : art.Key() + "=" + SQL_Zahl(id);
    if (SQL_Anzahl(oDatenbank->cn, art.Tabelle, "Nummer=" + SQL_Zahl(nummer) + kreis) > 0)
        return false;
    oDatenbank->cn.execute("Update " + art.Tabelle + " set Nummer=" + SQL_Zahl(nummer) + " where " + welche);
    if (!art.je_Kunde()) {
        oDatenbank->cn.execute(QString("Update Nummern set ") + art.Zaehler + "="
                               + SQL_Zahl(Hoechste_Nummer(art)) + " where Nummernkreis=1");
    }
    alles.commit();
    return true;
}
