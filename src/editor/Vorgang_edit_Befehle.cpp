#include "addresses/FRM_NeueAdresse.h"
#include "browser/Baumwahl.h"
#include "browser/Kundenvorgaenge.h"
#include "browser/Vorgangsbaum.h"
#include "documents/Vorgangsablauf.h"
#include "editor/Adressblock.h"
#include "editor/Befehlsleiste.h"
#include "editor/Dokumenttexte.h"
#include "editor/FRM_KopieKunde.h"
#include "editor/FRM_VorgangNeu.h"
#include "editor/Vorgang_edit.h"
#include "editor/Vorgangskopf.h"
#include "editor/Vorgangszeile.h"
#include "exchange/FRM_Excel.h"
#include "journals/FRM_EditZahlungseingang.h"
#include "journals/Journal.h"
#include "lineitems/Positionsblatt.h"
#include "lineitems/Summenblatt.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Keys.h"
#include "printwindow/FRM_Dokumentdruck.h"

void Vorgang_edit::ausfuehren(int befehl) {
    switch (befehl) {
    case Befehlsleiste::Neu:
        return Neu();
    case Befehlsleiste::Speichern:
        Speichern_Vorgang(Anlass::Speichern);
        return;
    case Befehlsleiste::Storno:
        return Rechnung_stornieren();
    case Befehlsleiste::Loeschen:
        return Loeschen();
    case Befehlsleiste::Zahlung:
        return Zahlung_eingeben();
    case Befehlsleiste::Kopie: {
        im_Rand_zeigen(FRM_KopieKunde_, befehle_->Knopf(Befehlsleiste::Kopie), true);
        const qint64 kunde = wahl_.jetzt().id_Kunde;
        return FRM_KopieKunde_->Laden(Vorgangszeile(*stand_.oVorgang),
                                      kunde != 0 ? kunde : stand_.oVorgang->id_Kunde);
    }
    case Befehlsleiste::Liste:
        return journal_->Drucken_Liste();
    case Befehlsleiste::Excel:
        im_Rand_zeigen(FRM_Excel_, befehle_->Knopf(Befehlsleiste::Excel));
        return FRM_Excel_->Laden();
    case Befehlsleiste::Aufnahme:
        return Aufnahme();
    case Befehlsleiste::Export:
        return Export_UGL();
    case Befehlsleiste::Import:
        return Import_UGL();
    case Befehlsleiste::Storno_aufheben:
        return Storno_aufheben();
    case Befehlsleiste::Druck:
        return Druckausgabe_waehlen();
    default:
        break;
    }

    const Gewaehltes gewaehlt = wahl_.jetzt();
    if (Pruefen_Ungespeichert())
        return;
    const BusyPointer beschaeftigt;
    if (befehl == Befehlsleiste::Ueberfuehren)
        einsetzen(Auftrag_aus_Angebot(gewaehlt.ids.value(0)));
    if (befehl == Befehlsleiste::Schlussrechnung) {
        einsetzen(Schlussrechnung_aus_Auftrag(gewaehlt.Auftrag_id(), stand_.oVorgang.get()));
        if (const QString hinweis = Ersatzhinweis(*stand_.oVorgang); !hinweis.isEmpty())
            say(hinweis);
    }
    if (befehl == Befehlsleiste::Gutschrift) {
        const qint64 Rechnung_id = stand_.oVorgang->id_Vorgang;
        einsetzen(Gutschrift_aus_Rechnung(Rechnung_id));
        if (const QString hinweis = Abzugshinweis({Rechnung_id}); !hinweis.isEmpty())
            say(hinweis);
    }
}

void Vorgang_edit::Neu() {
    Gewaehltes gewaehlt = wahl_.jetzt();
    gewaehlt.Bezugsvorgang_id = 0; // who begins anew beside a new invoice leaves its order
    if (Pruefen_Ungespeichert())
        return;
    Neuanlage_Vorgang(im_Journal() ? *journal_->Belegart() : vorgangstyp(), gewaehlt);
    Kunde_bestaetigen();
}

/// No order is marked beside the new document but its own, whose positions it can take.
void Vorgang_edit::Kunde_bestaetigen() {
    const Cl_Vorgang& neuer = *stand_.oVorgang;
    if (neuer.id_Kunde == 0)
        return;
    baum_->Anzeigen_Kundenknoten(neuer.id_Kunde, Vorgangskey(Beleg::Auftrag, neuer.Bezugsvorgang_id));
    Befehle_zeigen();
    im_Rand_zeigen(FRM_VorgangNeu_, befehle_->Knopf(Befehlsleiste::Neu), true);
    FRM_VorgangNeu_->Laden(Kundenname(neuer.id_Kunde));
}

void Vorgang_edit::anderer_Kunde() {
    if (!adresse_->Kunde_aufgeben())
        return;
    Pic_rand->hide();
    baum_->waehlen("Kroot");             // no customer is in view any more
    if (vorgangstyp() == Beleg::Mahnung) // its invoices are the old customer's
        return Neuanlage_Vorgang(Beleg::Mahnung, {});
    kopf_->Suchname_freigeben();
    const bool zum_Auftrag = stand_.oVorgang->Bezugsvorgang_id != 0;
    Kopf_aendern([&](Cl_Vorgang& kopf) {
        if (zum_Auftrag)
            kopf.Vertreter_id = 0; // he has sold that order
        kopf.id_Kunde = kopf.Bezugsvorgang_id = 0;
        kopf.Steuer_zuruecksetzen();
    });
    if (zum_Auftrag)
        summen_->Rabattgruppe_finden();
    summen_->anzeigen();
    adresse_->Laden_kundenadresse(0);
    Status_zeigen();
    Befehle_zeigen();
    baumwahl_->Artikel_anbieten();
}

/// As it is stored. What was changed since may be meant for the copy alone.
void Vorgang_edit::Kopieren(qint64 id_Kunde) {
    if (!Eingabe_abschliessen())
        return;
    if (stand_.geaendert())
        return say("Der Vorgang wurde inzwischen geändert und nicht kopiert.\r"
                   "Bitte speichern Sie ihn zuerst.");
    if (Pruefen_Ungespeichert())
        return;
    const qint64 id = stand_.oVorgang->id_Vorgang;
    einsetzen(Kopie_von(vorgangstyp(), id, id_Kunde));
    texte_->zeigen(*stand_.oVorgang); // and not the standard ones
}

void Vorgang_edit::Kunde_wechseln(qint64 id_Kunde) {
    Pic_rand->hide();
    if (id_Kunde != stand_.oVorgang->id_Kunde)
        Übernahme_kundenadresse(id_Kunde);
}

/// Who has just stored a document may mean the next one.
void Vorgang_edit::Kunde_waehlen(qint64 id_Kunde) {
    const QString frage = "\rSoll dieser Vorgang einen anderen Kunden erhalten ?\r\r"
                          "Einen neuen beginnen Sie mit „Neu“.";
    if (!stand_.gespeichert() || id_Kunde == stand_.oVorgang->id_Kunde
        || ask(Vorgangszeile(*stand_.oVorgang) + frage))
        Übernahme_kundenadresse(id_Kunde);
}

void Vorgang_edit::Druckausgabe_waehlen() {
    if (!Eingabe_abschliessen())
        return;
    if (im_Journal()) {
        if (wahl_.jetzt().ids.isEmpty())
            return say("Bitte Druckvorgänge auswählen !\rDie Tabelle selbst drucken Sie mit „Liste“.");
        im_Rand_zeigen(FRM_Dokumentdruck_, befehle_->Knopf(Befehlsleiste::Druck), true);
        return FRM_Dokumentdruck_->Laden(*journal_->Belegart());
    }
    if (stand_.geaendert() && !Speichern_Vorgang(Anlass::Befehl))
        return;
    if (!stand_.gespeichert())
        return say("Der Vorgang existiert noch nicht!\r Bitte erfassen Sie zunächst die "
                   "Vorgangspositionen!\rEinen gespeicherten öffnen Sie links unter „Vorgang“ mit einem "
                   "Doppelklick.");
    im_Rand_zeigen(FRM_Dokumentdruck_, befehle_->Knopf(Befehlsleiste::Druck), true);
    FRM_Dokumentdruck_->Laden(vorgangstyp(), Vorgangsnummer(*stand_.oVorgang));
}

/// The open document, if it is one of these, is printed as it is now: the user may have gone on typing beside
/// the open panel or a preview, or have left it unsaved below a book.
bool Vorgang_edit::Speichern_zum_Druck(Beleg typ, const QList<qint64>& ids) {
    if (typ != vorgangstyp() || !ids.contains(stand_.oVorgang->id_Vorgang))
        return true;
    return settleEntry(focusWidget()) && Eingabe_abschliessen()
           && (!stand_.geaendert() || Speichern_Vorgang(Anlass::Befehl));
}

void Vorgang_edit::Drucken(bool vorschau) {
    if (im_Journal()) {
        const Druckauftrag markierte{.Druckform = *journal_->Belegart(), .ids = wahl_.jetzt().ids};
        if (!Speichern_zum_Druck(markierte.Druckform, markierte.ids))
            return;
        return Pic_rand->setVisible(!FRM_Dokumentdruck_->Drucken_Dokumente(markierte, vorschau));
    }
    if (!Speichern_zum_Druck(vorgangstyp(), {stand_.oVorgang->id_Vorgang}))
        return;
    const bool gedruckt = FRM_Dokumentdruck_->Drucken_Dokumente({.Druckform = vorgangstyp(),
                                                                 .ids = {stand_.oVorgang->id_Vorgang},
                                                                 .mitPosPreisen = stand_.Preisspalten_offen,
                                                                 .mitSummen = stand_.Summen_offen},
                                                                vorschau);
    Pic_rand->setVisible(!gedruckt);
}

/// As it is stored, since that is what the customer has.
void Vorgang_edit::Rechnung_stornieren() {
    if (!Eingabe_abschliessen())
        return;
    const QString hinweis = Stornohinweis(stand_.oVorgang->id_Vorgang);
    if (!ask(Vorgangszeile(*stand_.oVorgang) + "\rsoll storniert werden.\r\r"
             + (hinweis.isEmpty() ? "" : hinweis + "\r\r")
             + (stand_.geaendert() ? "Nicht gespeicherte Änderungen gehen dabei verloren.\r" : "")
             + "Den Stornobeleg drucken Sie danach unter „Rechnungen“, „Stornos“.\r\r"
               "Storno ausführen ?"))
        return;
    if (stand_.geaendert())
        Gespeicherten_zeigen();
    else if (!adresse_->Kunde_aufgeben())
        return;
    const Cl_Vorgang& rechnung = *stand_.oVorgang;
    ::Rechnung_stornieren(rechnung.id_Vorgang);
    einsetzen(Ersatz_fuer(rechnung));
    Kunde_bestaetigen();
}

/// Documents or payments.
void Vorgang_edit::Loeschen() {
    const Gewaehltes gewaehlt = wahl_.jetzt();
    const std::optional<Beleg>& typ = gewaehlt.vorgangstyp;
    const QList<qint64>& ids = gewaehlt.ids;
    if (ids.isEmpty())
        return say("Keine Vorgänge zum Löschen ausgewählt!");
    QString was = ids.size() > 1 ? QString("%1 selektierte Vorgänge sollen").arg(ids.size())
                                 : "Selektierte Vorgänge sollen";
    if (typ && ids.size() == 1) {
        const QString zeile = Vorgangszeile(*typ, ids[0]);
        if (zeile.isEmpty()) {
            Belege_auffrischen();
            return say("Der Vorgang ist nicht mehr vorhanden.");
        }
        was = zeile + "\rsoll";
    }
    if (!typ && ids.size() == 1)
        was = Zahlungszeile(Zahlung_lesen(ids[0])) + "\rsoll";
    QStringList folgen{typ ? Loeschfolge(*typ, ids) : Zahlungshinweis(ids)};
    if (ids.size() > 1)
        folgen << "Gelöschtes holt nur eine frühere Datensicherung zurück.";
    folgen.removeAll(QString());
    if (!ask(was + " gelöscht werden.\r\r" + (folgen.isEmpty() ? "" : folgen.join(u'\r') + "\r\r")
             + "Löschen ausführen ?"))
        return;
    if (!im_Journal() && gewaehlt.ist(vorgangstyp(), stand_.oVorgang->id_Vorgang)
        && !adresse_->Kunde_aufgeben())
        return;
    if (!typ) {
        Zahlungen_loeschen(ids);
        if (Frm_EditZahlungseingang_->vergessen(ids))
            Pic_rand->hide();
        journal_->auffrischen();
        if (Frm_EditZahlungseingang_->isVisible() && Frm_EditZahlungseingang_->focusWidget())
            Frm_EditZahlungseingang_->focusWidget()->setFocus(); // the next one is typed there
        return;
    }
    const QList<qint64> geloeschte = Vorgaenge_loeschen(*typ, ids);
    Belege_auffrischen();
    Geloeschte_vergessen(*typ, geloeschte);
    if (const QString hinweis = Loeschhinweis(*typ); geloeschte.size() < ids.size() && !hinweis.isEmpty())
        say(hinweis);
}

/// The open document may be one of them, or belong to one.
void Vorgang_edit::Geloeschte_vergessen(Beleg typ, const QList<qint64>& geloeschte) {
    const Cl_Vorgang& offener = *stand_.oVorgang;
    if (typ == vorgangstyp() && geloeschte.contains(offener.id_Vorgang)) {
        if (!im_Journal())
            return Neuanlage_Vorgang(typ, {.id_Kunde = typ == Beleg::Mahnung ? 0 : offener.id_Kunde});
        // It lies below the journal, and its contents may still be wanted.
        Kopf_aendern([](Cl_Vorgang& kopf) { kopf.id_Vorgang = 0; });
        stand_.setGeaendert();
        Status_zeigen();
    }
    // An invoice that was made from an order just now, and is not stored yet, stands alone without it.
    if (typ == Beleg::Auftrag && vorgangstyp() == Beleg::Rechnung
        && geloeschte.contains(offener.Bezugsvorgang_id))
        Kopf_aendern([](Cl_Vorgang& kopf) { kopf.Bezugsvorgang_id = 0; });
}

void Vorgang_edit::Nummer_aendern(const QString& nummer) {
    bool ganz = false;
    const int neue = nummer.trimmed().toInt(&ganz);
    if (!ganz || !Vorgangsnummer_aendern(vorgangstyp(), stand_.oVorgang->id_Vorgang, neue))
        return say("Vorgangsnummer unzulässig !");
    Pic_rand->hide();
    Kopf_aendern([&](Cl_Vorgang& kopf) { kopf.nummer = neue; });
    Baum_auffrischen();
}

void Vorgang_edit::Übernahme_kundenadresse(qint64 id_Kunde) {
    if (id_Kunde == 0)
        return;
    stand_.oVorgang->Kundenwechsel_pruefen(id_Kunde);
    if (!adresse_->Kunde_aufgeben())
        return;
    const QString suchname = kopf_->TX_Suchname->text();
    kopf_->Suchname_freigeben();
    if (!adresse_->Laden_kundenadresse(id_Kunde)) {
        kopf_->TX_Suchname->setText(suchname);
        return say(Adressmeldung(Adressmangel::Geloescht));
    }
    const qint64 bisheriger = std::exchange(stand_.oVorgang->id_Kunde, id_Kunde);
    const bool anderer = bisheriger != id_Kunde;
    if (anderer && bisheriger != 0) {
        stand_.oVorgang->Steuer_zuruecksetzen();
        summen_->anzeigen();
    }
    stand_.setGeaendert();
    wahl_.setzen({});
    Frage_beenden();
    Baum_auffrischen();
    if (vorgangstyp() == Beleg::Mahnung && anderer && !stand_.gespeichert()) {
        if (bisheriger == 0)
            Mahnvorschlag();
        else // level, fee and text were the other one's, too
            Neuanlage_Vorgang(Beleg::Mahnung, {.id_Kunde = id_Kunde});
    }
    baumwahl_->Artikel_anbieten();
    positionen_->eingabe_grid()->setFocus();
}
