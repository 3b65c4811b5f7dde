#include "editor/Vorgang_edit.h"

#include "addresses/FRM_NeueAdresse.h"
#include "addresses/Kunden_alle.h"
#include "browser/Baumwahl.h"
#include "browser/Kundenvorgaenge.h"
#include "browser/Vorgangsbaum.h"
#include "database/Belegkopf.h"
#include "database/Tabellen.h"
#include "documents/Mahnvorschlag.h"
#include "documents/Rechnungsnummer.h"
#include "documents/Vorgangsablauf.h"
#include "editor/Adressblock.h"
#include "editor/Befehlsleiste.h"
#include "editor/Dokumenttexte.h"
#include "editor/FRM_KopieKunde.h"
#include "editor/FRM_VNR_Edit.h"
#include "editor/FRM_VorgangNeu.h"
#include "editor/Vorgangskopf.h"
#include "editor/Vorgangszeile.h"
#include "exchange/FRM_Excel.h"
#include "journals/FRM_EditZahlungseingang.h"
#include "journals/Journal.h"
#include "lineitems/Positionsblatt.h"
#include "lineitems/Summenblatt.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "positionpanel/FRM_AngebotsForm.h"
#include "positionpanel/Frm_ArtikelEdit.h"
#include "positionpanel/frm_Kalkulation.h"
#include "printwindow/FRM_Dokumentdruck.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

Vorgang_edit::Vorgang_edit(Beleg vorgangstyp, bool Rechnung) : Modulfenster("Vorgang_edit", "Ang_Edit") {
    stand_.Rechnung = Rechnung;
    aufbauen();
    verbinden();
    Journale_verbinden();
    Quellen_verbinden();
    Fensterposition_laden(*this, FM_Name);
    baum_->Laden_Vorgangsbaum(true);
    baumwahl_->Artikel_anbieten();
    Neuanlage_Vorgang(vorgangstyp, {});
}

Vorgang_edit::~Vorgang_edit() = default;

void Vorgang_edit::verbinden() {
    on(befehle_, &Befehlsleiste::gewaehlt, this, &Vorgang_edit::ausfuehren);
    on(baum_, &Vorgangsbaum::Dokument_oeffnen, this, &Vorgang_edit::Laden_Vorgang);
    on(baum_, &Vorgangsbaum::gewaehlt, &wahl_, &Vorgangswahl::setzen);
    on(&wahl_, &Vorgangswahl::gewechselt, this, [this] {
        if (wahl_.jetzt().wo != Gewaehltes::Dokument) // which may go on beside the panel
            Frage_beenden();
        Befehle_zeigen();
    });
    const auto tippt = [this] {
        if (!im_Journal())
            wahl_.setzen({});
    };
    on(&stand_, &Vorgangsstand::eingegeben, this, tippt);
    on(positionen_, &Positionsblatt::Eingabe_begonnen, this, tippt);

    on(kopf_, &Vorgangskopf::Vorgangstyp_gewaehlt, this, [this](Beleg vorgangstyp) {
        Gewaehltes gewaehlt = wahl_.jetzt();
        // Beside a new document the order stays marked that was open before: the last tab may have been the
        // wrong one.
        if (const Gewaehltes markierter = baum_->gewaehltes();
            gewaehlt.ids.isEmpty() && markierter.id_Kunde == gewaehlt.id_Kunde && markierter.abrechenbar())
            gewaehlt = markierter;
        if (Pruefen_Ungespeichert())
            return;
        if (gewaehlt.wo == Gewaehltes::Dokument)
            im_Baum_zeigen();
        Neuanlage_Vorgang(vorgangstyp, gewaehlt);
    });
    on(kopf_, &Vorgangskopf::Vorgangsart_gewaehlt, this,
       [this] { texte_->Standardtexte_laden(*stand_.oVorgang); });
    on(kopf_, &Vorgangskopf::Nummer_aendern, this, [this] {
        im_Rand_zeigen(FRM_VNR_Edit_, kopf_);
        FRM_VNR_Edit_->Laden(*stand_.oVorgang);
    });
    on(FRM_VNR_Edit_, &FRM_VNR_Edit::Speichern, this, &Vorgang_edit::Nummer_aendern);

    on(adresse_, &Adressblock::Auswahl_gewuenscht, this,
       [this] { (new Kunden_alle([this](qint64 id) { Übernahme_kundenadresse(id); }))->openModal(); });
    on(adresse_, &Adressblock::Bearbeiten_gewuenscht, this,
       [this] { im_Rand_zeigen(adresse_->FRM_EditAdresse(), adresse_); });
    on(adresse_, &Adressblock::Bearbeiten_beendet, Pic_rand, &QWidget::hide);
    on(&stand_, &Vorgangsstand::Kunde_geaendert, this, &Vorgang_edit::Status_zeigen);

    on(FRM_VorgangNeu_, &FRM_VorgangNeu::Ok, this, [this] {
        Pic_rand->hide();
        positionen_->eingabe_grid()->setFocus();
    });
    on(FRM_VorgangNeu_, &FRM_VorgangNeu::AndererKunde, this, &Vorgang_edit::anderer_Kunde);
    on(FRM_KopieKunde_, &FRM_KopieKunde::Kopieren, this, &Vorgang_edit::Kopieren);
    on(FRM_KopieKunde_, &FRM_KopieKunde::Kunde_wechseln, this, &Vorgang_edit::Kunde_wechseln);
    on(FRM_Dokumentdruck_, &FRM_Dokumentdruck::gewaehlt, this, &Vorgang_edit::Drucken);
    on(FRM_Dokumentdruck_, &FRM_Dokumentdruck::gedruckt, this, [this](Beleg typ, const QList<qint64>& ids) {
        verbindlich_ |= typ == vorgangstyp() && ids.contains(stand_.oVorgang->id_Vorgang);
    });
    on(positionen_, &Positionsblatt::EK_Warnung, Lb_EKWarnung_, &QWidget::show);

    on(positionen_, &Positionsblatt::Position_bearbeiten, this, [this](int stelle) {
        if (Frm_ArtikelEdit_->Bearbeiten_Position(stelle))
            Position_zeigen();
    });
    on(positionen_, &Positionsblatt::Position_eingeben, this, [this] {
        if (Frm_ArtikelEdit_->Eingabe_Sonderposition())
            Position_zeigen();
    });
    on(positionen_, &Positionsblatt::Position_gewaehlt, this, [this](int stelle) {
        if (Pic_rand->isVisible() && Pic_rand->shownFrame() == Frm_ArtikelEdit_)
            Frm_ArtikelEdit_->Bearbeiten_Position(stelle);
    });
    on(Frm_ArtikelEdit_, &Frm_ArtikelEdit::Bearbeiten_beendet, Pic_rand, &QWidget::hide);
    on(positionen_, &Positionsblatt::Kalkulation_zeigen, this, [this] {
        // Beside the positions and their totals, which go on changing.
        im_Rand_zeigen(frm_Kalkulation_, kopf_->mapTo(this, QPoint()));
        frm_Kalkulation_->Laden();
    });
    on(FRM_AngebotsForm_, &FRM_AngebotsForm::Aufnehmen, this, [this](const QString& Matchcode) {
        Pic_rand->hide();
        Aufnahme_Artikel(Matchcode);
    });
    Pic_rand->setMayPutAway([this] {
        return Frm_EditZahlungseingang_->aufgeben()
               && (Pic_rand->shownFrame() != Frm_ArtikelEdit_ || Frm_ArtikelEdit_->verlassen());
    });
}

void Vorgang_edit::activated() {
    summen_->Rabatte_auffrischen();
}

void Vorgang_edit::unloading() {
    Fragemodus_schliessen(); // it writes into this window
    Modulfenster::unloading();
}

int Vorgang_edit::Vorgang_stufe() const {
    return stand_.oVorgang->art.Stufen[0];
}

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
        return FRM_KopieKunde_->Laden(kunde != 0 ? kunde : stand_.oVorgang->id_Kunde);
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
        const qint64 auftrag = gewaehlt.Auftrag_id();
        // It may take the place of one that was begun for a cancelled one, and is taxed like it.
        const bool ersetzt = !stand_.gespeichert() && stand_.oVorgang->Bezugsvorgang_id == auftrag;
        const Steuer steuer = jetzige_Steuer();
        einsetzen(Schlussrechnung_aus_Auftrag(auftrag));
        if (ersetzt && steuer.Satz != MwSt_Satz_des_Bueros())
            Steuer_setzen(steuer);
    }
    if (befehl == Befehlsleiste::Gutschrift) {
        const qint64 Rechnung_id = stand_.oVorgang->id_Vorgang;
        einsetzen(Gutschrift_aus_Rechnung(Rechnung_id));
        if (const QString hinweis = Abzugshinweis({Rechnung_id}); !hinweis.isEmpty())
            say(hinweis);
    }
}

// One document after another

void Vorgang_edit::Laden_Vorgang(Beleg vorgangstyp, qint64 id) {
    if (!Frm_EditZahlungseingang_->aufgeben())
        return; // its journal stays, too
    if (Pruefen_Ungespeichert())
        return zu_den_Positionen();
    const BusyPointer beschaeftigt;
    auto vorgang = std::make_unique<Cl_Vorgang>(vorgangstyp);
    vorgang->Laden(id);
    einsetzen(std::move(vorgang));
}

/// An empty document for the chosen customer; an invoice belongs to the chosen order until that has its final
/// one. But the rows of a book say for whom, and not from what.
void Vorgang_edit::Neuanlage_Vorgang(Beleg vorgangstyp, const Gewaehltes& fuer, int Vorgangstyp_id) {
    const bool Mahnvorschlag =
        vorgangstyp == Beleg::Mahnung && fuer.id_Kunde != 0 && Mahnvorschlag_gewuenscht();
    const BusyPointer beschaeftigt;
    auto neuer = Neuer_Vorgang(vorgangstyp, fuer.id_Kunde);
    if (Vorgangstyp_id != 0) {
        neuer->Vorgangstyp_id = Vorgangstyp_id;
        neuer->Vorgangsart = neuer->art.Arten[Vorgangstyp_id].Name;
    }
    const bool schuldlos = Mahnvorschlag && !Erzeugen_Mahnvorschlag(*neuer);
    if (vorgangstyp == Beleg::Rechnung && fuer.wo != Gewaehltes::Buch && fuer.abrechenbar())
        Auftrag_zuordnen(*neuer, fuer.Auftrag_id());
    einsetzen(std::move(neuer));
    if (schuldlos)
        say(Nichts_zu_mahnen);
}

void Vorgang_edit::Inhalt_ersetzen(Vorgang vorgang) {
    stand_.oVorgang = std::move(vorgang);
    verbindlich_ = stand_.gespeichert();
    kopf_->neuer_Vorgang();
    positionen_->neuer_Vorgang();
    Frm_ArtikelEdit_->neuer_Vorgang();
    summen_->neuer_Vorgang();
    for (Vorgangsteil* teil : Teile_)
        teil->zeigen(*stand_.oVorgang);
}

void Vorgang_edit::einsetzen(Vorgang vorgang) {
    Inhalt_ersetzen(std::move(vorgang));
    begonnene_Steuer_ = jetzige_Steuer();
    const bool Fragemodus = vorgangstyp() == Beleg::Angebot || vorgangstyp() == Beleg::Auftrag;
    Fragemodus_->setVisible(Fragemodus);
    if (!stand_.gespeichert() || !Fragemodus)
        Fragemodus_schliessen();
    angebotsartikel_.leeren();
    Abgleich_Angebotsartikel();
    if (!stand_.gespeichert())
        texte_->Standardtexte_laden(*stand_.oVorgang);

    Pic_rand->hide();
    Lb_EKWarnung_->hide();
    zu_den_Positionen();
    im_Baum_zeigen();
    Status_zeigen();
    Befehle_zeigen();
    stand_.setGeaendert(false);
    if (!stand_.gespeichert() && !stand_.oVorgang->Leer()) // made from another one
        stand_.setGeaendert();
    if (!stand_.gespeichert() && stand_.oVorgang->id_Kunde != 0)
        positionen_->eingabe_grid()->setFocus();
}

/// What is being typed counts, although a key instead of a click has called for the next step.
bool Vorgang_edit::Eingabe_abschliessen() {
    if (!Frm_EditZahlungseingang_->aufgeben())
        return false;
    const Gewaehltes gewaehlt = wahl_.jetzt(); // after it was typed
    if (Frm_ArtikelEdit_->Eingabe_beenden()) {
        if (gewaehlt.wo == Gewaehltes::Baum)
            wahl_.setzen(gewaehlt);
        return true;
    }
    Position_zeigen(); // it may have been put away
    return false;
}

bool Vorgang_edit::Pruefen_Ungespeichert() {
    if (!Eingabe_abschliessen())
        return true;
    // Without positions there is no document, but perhaps a new customer or a letter.
    if (!stand_.geaendert() && !adresse_->Kunde_aufgeben())
        return true;
    if (stand_.gespeichert())
        return stand_.geaendert() && !Speichern_Vorgang(Anlass::Verlassen);
    return (stand_.geaendert() || texte_->getippt())
           && !askToDiscard("Der Vorgang wurde noch nicht gespeichert!\r"
                            "Können die nicht gespeicherten Angaben verworfen werden ?");
}

/// An invoice that others may rely on isn't changed by accident.
Answer Vorgang_edit::Aenderung_gewollt(Anlass anlass) {
    Cl_Vorgang& vorgang = *stand_.oVorgang;
    verbindlich_ &= stand_.gespeichert();
    if (!verbindlich_ || vorgang.vorgangstyp != Beleg::Rechnung)
        return Answer::Yes;
    for (const Vorgangsteil* teil : std::as_const(Teile_))
        teil->uebertragen(vorgang);
    if (vorgang.unveraendert() && !adresse_->Anschrift_geaendert())
        return Answer::Yes;
    const QString name = vorgang.istGutschrift() ? "Gutschrift" : "Rechnung";
    const QString frage = "Die " + name + " " + Rechnungsnummer(vorgang.id_Vorgang)
                          + " war schon gespeichert oder gedruckt und wurde jetzt geändert.\r"
                          + "Sollen die Änderungen gespeichert werden ?";
    const Answer antwort =
        anlass == Anlass::Speichern
            ? (ask(frage) ? Answer::Yes : Answer::Cancel)
            : Dialogs::current().message({.text = frage + "\rBei „Nein“ gehen sie verloren.",
                                          .buttons = Message::YesNoCancel,
                                          .preset = Answer::Cancel});
    verbindlich_ = antwort != Answer::Yes;
    return antwort;
}

/// An empty one when a colleague has deleted it.
void Vorgang_edit::Gespeicherten_zeigen() {
    const Cl_Vorgang& offener = *stand_.oVorgang;
    if (SQL_Anzahl(oDatenbank->cn, offener.art.Tabelle,
                   offener.art.Key() + "=" + SQL_Zahl(offener.id_Vorgang))
        == 0) {
        einsetzen(Neuer_Vorgang(vorgangstyp(), offener.id_Kunde));
        return Baum_auffrischen();
    }
    auto gespeicherter = std::make_unique<Cl_Vorgang>(vorgangstyp());
    gespeicherter->Laden(stand_.oVorgang->id_Vorgang);
    Inhalt_ersetzen(std::move(gespeicherter));
    stand_.setGeaendert(false);
    Baum_auffrischen();
}

bool Vorgang_edit::Speichern_Vorgang(Anlass anlass) {
    if (!Eingabe_abschliessen())
        return false;
    const Answer gewollt = Aenderung_gewollt(anlass);
    if (gewollt == Answer::Cancel)
        return false;
    Pic_rand->hide();
    Fragemodus_schliessen();
    if (gewollt == Answer::No) {
        Gespeicherten_zeigen();
        return true;
    }
    // Whoever wants to store what is refused can still drop it.
    auto abgelehnt = qScopeGuard([&] { verbindlich_ = stand_.gespeichert(); });
    if (!adresse_->Kunde_gemeint())
        return anlass == Anlass::Verlassen && askToDiscard("Sollen die Änderungen verworfen werden ?");
    // Changes of a stored customer that are refused do not hold up the document, but whatever follows.
    const bool kunde = adresse_->Kunde_speichern();
    if (!kunde && stand_.oVorgang->id_Kunde == 0)
        return false;

    const BusyPointer beschaeftigt;
    Cl_Vorgang& vorgang = *stand_.oVorgang;
    for (const Vorgangsteil* teil : std::as_const(Teile_))
        teil->uebertragen(vorgang);
    const QString geplantes = vorgang.Geplantes();
    const bool neuer = !stand_.gespeichert();
    bool vollstaendig = false;
    try {
        vollstaendig = vorgang.speichern();
    } catch (const Fremde_Aenderung& fremde) {
        if (!ask(fremde.text() + "\rSoll Ihre Fassung die des anderen Arbeitsplatzes ersetzen ?"))
            return anlass == Anlass::Verlassen && askToDiscard("Soll Ihre Fassung verworfen werden ?");
        vollstaendig = vorgang.speichern(true);
    }
    abgelehnt.dismiss();
    stand_.setGeaendert(!vollstaendig);
    kopf_->zeigen(vorgang);
    if (neuer)
        wahl_.neuer_gespeichert();
    Baum_auffrischen();
    if (im_Journal() && anlass != Anlass::Verlassen)
        journal_->auffrischen(); // it may be listed there
    if (!geplantes.isEmpty() && geplantes != vorgang.Geplantes())
        say("Der Auftrag ist schon geplant, und die Planung bleibt, wie sie ist.\r"
            "Ändern können Sie sie in der „Auftragsplanung“ unter „Stückliste“.");
    return vollstaendig && kunde;
}

// Commands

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
    FRM_VorgangNeu_->Laden(Kundenname());
}

void Vorgang_edit::anderer_Kunde() {
    if (!adresse_->Kunde_aufgeben())
        return;
    Pic_rand->hide();
    baum_->waehlen("Kroot");             // no customer is in view any more
    if (vorgangstyp() == Beleg::Mahnung) // its invoices are the old customer's
        return Neuanlage_Vorgang(Beleg::Mahnung, {});
    kopf_->Suchname_freigeben();
    Kopf_aendern([](Cl_Vorgang& kopf) { kopf.id_Kunde = kopf.Bezugsvorgang_id = 0; });
    Steuer_zuruecksetzen();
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

void Vorgang_edit::Druckausgabe_waehlen() {
    if (!Eingabe_abschliessen())
        return;
    if (im_Journal()) {
        if (wahl_.jetzt().ids.isEmpty())
            return say("Bitte Druckvorgänge auswählen !");
        im_Rand_zeigen(FRM_Dokumentdruck_, befehle_->Knopf(Befehlsleiste::Druck), true);
        return FRM_Dokumentdruck_->Laden(*journal_->Belegart());
    }
    if (stand_.geaendert() && !Speichern_Vorgang(Anlass::Befehl))
        return;
    if (!stand_.gespeichert())
        return say("Der Vorgang existiert noch nicht!\r Bitte erfassen Sie zunächst die Vorgangspositionen!");
    im_Rand_zeigen(FRM_Dokumentdruck_, befehle_->Knopf(Befehlsleiste::Druck), true);
    FRM_Dokumentdruck_->Laden(vorgangstyp());
}

/// The document as it is now: the user may have gone on typing beside the open panel.
void Vorgang_edit::Drucken(bool vorschau) {
    if (im_Journal()) {
        const bool gedruckt = FRM_Dokumentdruck_->Drucken_Dokumente(
            {.Druckform = *journal_->Belegart(), .ids = wahl_.jetzt().ids}, vorschau);
        return Pic_rand->setVisible(!gedruckt);
    }
    if (!Eingabe_abschliessen() || (stand_.geaendert() && !Speichern_Vorgang(Anlass::Befehl)))
        return;
    const bool gedruckt = FRM_Dokumentdruck_->Drucken_Dokumente({.Druckform = vorgangstyp(),
                                                                 .ids = {stand_.oVorgang->id_Vorgang},
                                                                 .mitPosPreisen = stand_.Preisspalten_offen,
                                                                 .mitSummen = stand_.Summen_offen},
                                                                vorschau);
    Pic_rand->setVisible(!gedruckt);
}

/// What takes its place is for the same customer and order, of the same kind, and taxed like it.
void Vorgang_edit::Rechnung_stornieren() {
    const QString hinweis = Stornohinweis(stand_.oVorgang->id_Vorgang);
    if (!ask(Vorgangszeile(*stand_.oVorgang) + "\rsoll storniert werden.\r\r"
             + (hinweis.isEmpty() ? "" : hinweis + "\r\r") + "Storno ausführen ?"))
        return;
    if (Pruefen_Ungespeichert())
        return;
    const Cl_Vorgang& rechnung = *stand_.oVorgang;
    const bool gutschrift = rechnung.istGutschrift(); // an invoice of its own follows
    const Gewaehltes ersetzte{.id_Kunde = rechnung.id_Kunde,
                              .Bezugsvorgang_id = gutschrift ? 0 : rechnung.Bezugsvorgang_id};
    const int art = gutschrift ? int(Art_Rechnung) : rechnung.Vorgangstyp_id;
    const Steuer steuer = jetzige_Steuer();
    ::Rechnung_stornieren(rechnung.id_Vorgang);
    Neuanlage_Vorgang(Beleg::Rechnung, ersetzte, art);
    Steuer_setzen(steuer);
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
    const QString folge = typ ? Loeschfolge(*typ, ids) : Zahlungshinweis(ids);
    if (!ask(was + " gelöscht werden.\r\r" + (folge.isEmpty() ? "" : folge + "\r\r") + "Löschen ausführen ?"))
        return;
    if (!im_Journal() && gewaehlt.ist(vorgangstyp(), stand_.oVorgang->id_Vorgang)
        && !adresse_->Kunde_aufgeben())
        return;
    if (!typ) {
        Zahlungen_loeschen(ids);
        if (Frm_EditZahlungseingang_->vergessen(ids))
            Pic_rand->hide();
        return journal_->auffrischen();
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
            return Neuanlage_Vorgang(typ, {.id_Kunde = offener.id_Kunde});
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

void Vorgang_edit::Kopf_aendern(const std::function<void(Cl_Vorgang&)>& aendern) {
    kopf_->uebertragen(*stand_.oVorgang);
    aendern(*stand_.oVorgang);
    kopf_->zeigen(*stand_.oVorgang);
}

Vorgang_edit::Steuer Vorgang_edit::jetzige_Steuer() const {
    return {stand_.oVorgang->Steuerschuld, stand_.oVorgang->MWST_SATZ_SQL_VALUE};
}

void Vorgang_edit::Steuer_setzen(const Steuer& steuer) {
    stand_.oVorgang->Steuerschuld = steuer.Schuld;
    stand_.oVorgang->MWST_SATZ_SQL_VALUE = steuer.Satz;
    begonnene_Steuer_ = steuer;
    stand_.oVorgang->Summen_berechnen();
    summen_->anzeigen();
}

/// For another customer: the tax may be that of the former one's order or cancelled invoice. What the user
/// has chosen stays, and so does a rate that belongs to positions.
void Vorgang_edit::Steuer_zuruecksetzen() {
    const Cl_Vorgang& neuer = *stand_.oVorgang;
    if (!stand_.gespeichert() && neuer.Bezugsvorgang_id == 0 && jetzige_Steuer() == begonnene_Steuer_
        && (neuer.Leer() || neuer.Steuerschuld))
        Steuer_setzen({false, MwSt_Satz_des_Bueros()});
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

void Vorgang_edit::Aufnahme_Artikel(const QString& Matchcode) {
    zu_den_Positionen();
    positionen_->Aufnahme_Artikel(Matchcode);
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
    if (anderer && bisheriger != 0)
        Steuer_zuruecksetzen();
    stand_.setGeaendert();
    wahl_.setzen({});
    Frage_beenden();
    Baum_auffrischen();
    if (vorgangstyp() == Beleg::Mahnung && anderer && !stand_.gespeichert())
        Mahnvorschlag();
    baumwahl_->Artikel_anbieten();
    positionen_->eingabe_grid()->setFocus();
}

void Vorgang_edit::Anzeigen_Angebotstext(qint64 Artikel_id) {
    FRM_AngebotsForm_->Laden_Angebotstext(Artikel_id);
    im_Rand_zeigen(FRM_AngebotsForm_, adresse_->mapTo(this, QPoint()));
}

/// Leaves the first columns of the grid in view, so that other positions can be chosen.
void Vorgang_edit::Position_zeigen() {
    const Grid* grid = positionen_->eingabe_grid();
    im_Rand_zeigen(Frm_ArtikelEdit_,
                   grid->mapTo(this, QPoint(grid->columnViewportPosition(int(Positionsspalte::Menge)), 0)));
    Frm_ArtikelEdit_->setFocus(Qt::TabFocusReason);
}

// What else shows the document

void Vorgang_edit::Baum_auffrischen() {
    baum_->auffrischen();
    if (wahl_.wo() == Gewaehltes::Dokument)
        im_Baum_zeigen();
    Status_zeigen();
    Befehle_zeigen();
}

/// After other documents than the open one were changed or deleted. Who points at one that is gone still
/// means its customer.
void Vorgang_edit::Belege_auffrischen() {
    baum_->auffrischen();
    if (wahl_.jetzt().wo == Gewaehltes::Baum)
        wahl_.setzen(baum_->gewaehltes());
    if (im_Journal())
        journal_->auffrischen();
}

/// The open document. Beside a new one, the node stays whose positions it can take.
void Vorgang_edit::im_Baum_zeigen() {
    const Gewaehltes offener = wahl_.jetzt(), markierter = baum_->gewaehltes();
    if (stand_.gespeichert() ? markierter.ids != offener.ids || markierter.vorgangstyp != offener.vorgangstyp
                             : markierter.id_Kunde != offener.id_Kunde)
        baum_->Anzeigen_Kundenknoten(offener.id_Kunde);
}

void Vorgang_edit::Befehle_zeigen() {
    const bool sichtbar = baumwahl_->modus() == Baumwahl::Vorgaenge;
    befehle_->zeigen(sichtbar ? Belegknoten_von(baum_->gewaehlter_Knoten()) : std::nullopt,
                     im_Journal() ? journal_ : nullptr);
}

QString Vorgang_edit::Kundenname() const {
    Recordset kunde(oDatenbank->cn,
                    "Select Suchname from Adressen where Adressen_id=" + SQL_Zahl(stand_.oVorgang->id_Kunde));
    return kunde.next() ? kunde[0].text() : "Kunde";
}

void Vorgang_edit::Status_zeigen() {
    StatusBar1->setText("Kunde", Kundenname());
    StatusBar1->setText("Auftrag", stand_.oVorgang->art.Name);
    StatusBar1->setText("Vorgang", Vorgangszeile(*stand_.oVorgang));
}

void Vorgang_edit::im_Rand_zeigen(QWidget* rahmen, const QWidget* neben, bool fragt) {
    im_Rand_zeigen(rahmen, neben->mapTo(this, neben->rect().bottomLeft()), fragt);
}

void Vorgang_edit::im_Rand_zeigen(QWidget* rahmen, const QPoint& stelle, bool fragt) {
    if (rahmen != Frm_EditZahlungseingang_ && !Frm_EditZahlungseingang_->aufgeben())
        return;
    if (rahmen != Frm_ArtikelEdit_ && !Frm_ArtikelEdit_->Eingabe_beenden())
        return;
    Pic_rand->show(rahmen, stelle);
    Rand_fragt_ = fragt;
}

/// The user points at something else now. A payment that he has typed stays.
void Vorgang_edit::Frage_beenden() {
    if (Rand_fragt_ && !Frm_EditZahlungseingang_->getippt())
        Pic_rand->hide();
}
