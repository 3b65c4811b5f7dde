#include "editor/Vorgang_edit.h"

#include "addresses/Kunden_alle.h"
#include "browser/Artikelquellen.h"
#include "browser/Baumwahl.h"
#include "browser/Kundenvorgaenge.h"
#include "browser/Vorgangsbaum.h"
#include "documents/Mahnvorschlag.h"
#include "documents/Vorgangsablauf.h"
#include "editor/Adressblock.h"
#include "editor/Befehlsleiste.h"
#include "editor/Dokumenttexte.h"
#include "editor/FRM_KopieKunde.h"
#include "editor/FRM_VNR_Edit.h"
#include "editor/FRM_VorgangNeu.h"
#include "editor/Vorgangskopf.h"
#include "editor/Vorgangszeile.h"
#include "journals/FRM_EditZahlungseingang.h"
#include "journals/Journal.h"
#include "lineitems/Positionsblatt.h"
#include "lineitems/Summenblatt.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Keys.h"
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
    on(kopf_, &Vorgangskopf::Vorgangsart_gewaehlt, this, [this] {
        if (!stand_.oVorgang->art.Arten.isEmpty()) // else all have the same texts
            texte_->Standardtexte_laden(*stand_.oVorgang);
    });
    on(kopf_, &Vorgangskopf::Nummer_aendern, this, [this] {
        im_Rand_zeigen(FRM_VNR_Edit_, kopf_);
        FRM_VNR_Edit_->Laden(*stand_.oVorgang);
    });
    on(FRM_VNR_Edit_, &FRM_VNR_Edit::Speichern, this, &Vorgang_edit::Nummer_aendern);

    on(adresse_, &Adressblock::Auswahl_gewuenscht, this, [this] {
        if (FRM_VorgangNeu_->isVisible()) // he means another one, whom he may have to enter
            anderer_Kunde();
        if (!FRM_VorgangNeu_->isVisible()) // else he keeps what he has typed there
            (new Kunden_alle([this](qint64 id) { Kunde_waehlen(id); }))->openModal();
    });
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
    FRM_Dokumentdruck_->Speichern = [this](Beleg typ, const QList<qint64>& ids) {
        return Speichern_zum_Druck(typ, ids);
    };
    on(FRM_Dokumentdruck_, &FRM_Dokumentdruck::gedruckt, this, [this](Beleg typ, const QList<qint64>& ids) {
        verbindlich_ |= typ == vorgangstyp() && ids.contains(stand_.oVorgang->id_Vorgang);
    });
    on(positionen_, &Positionsblatt::EK_Warnung, Lb_EKWarnung_, &QWidget::show);
    on(summen_, &Summenblatt::bestaetigt, positionen_, &Positionsblatt::weitertippen);

    on(positionen_, &Positionsblatt::Position_bearbeiten, this, [this](int stelle, int spalte) {
        if (!Frm_ArtikelEdit_->Bearbeiten_Position(stelle))
            return;
        Position_zeigen();
        Frm_ArtikelEdit_->Feld_zeigen(Positionsspalte(spalte));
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
    mitgeteilt_.clear(); // in the other window he may have done what they asked for
    kopf_->Laden_Mitarbeiter();
    summen_->Rabatte_auffrischen();
    if (baumwahl_->modus() != Baumwahl::Vorgaenge)
        baumwahl_->quellen->auffrischen();
}

void Vorgang_edit::unloading() {
    Fragemodus_schliessen(); // it writes into this window
    Modulfenster::unloading();
}

int Vorgang_edit::Vorgang_stufe() const {
    return stand_.oVorgang->art.Stufen[0];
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
void Vorgang_edit::Neuanlage_Vorgang(Beleg vorgangstyp, const Gewaehltes& fuer) {
    const bool Mahnvorschlag =
        vorgangstyp == Beleg::Mahnung && fuer.id_Kunde != 0 && Mahnvorschlag_gewuenscht(fuer.id_Kunde);
    const BusyPointer beschaeftigt;
    auto neuer = Neuer_Vorgang(vorgangstyp, fuer.id_Kunde);
    const bool schuldlos = Mahnvorschlag && !Erzeugen_Mahnvorschlag(*neuer);
    if (vorgangstyp == Beleg::Rechnung && fuer.wo != Gewaehltes::Buch && fuer.abrechenbar())
        Auftrag_zuordnen(*neuer, fuer.Auftrag_id());
    einsetzen(std::move(neuer));
    if (schuldlos)
        say(Nichts_zu_mahnen());
}

void Vorgang_edit::Inhalt_ersetzen(Vorgang vorgang) {
    stand_.oVorgang = std::move(vorgang);
    verbindlich_ = stand_.gespeichert();
    mitgeteilt_.clear();
    kopf_->neuer_Vorgang();
    positionen_->neuer_Vorgang();
    Frm_ArtikelEdit_->neuer_Vorgang();
    summen_->neuer_Vorgang();
    for (Vorgangsteil* teil : Teile_)
        teil->zeigen(*stand_.oVorgang);
}

void Vorgang_edit::einsetzen(Vorgang vorgang) {
    const bool aus_dem_Buch = isPartOf(focusWidget(), journal_);
    Inhalt_ersetzen(std::move(vorgang));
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
    // Else the keys would go to what he used last on the sheet, such as the discount.
    if (aus_dem_Buch || (!stand_.gespeichert() && stand_.oVorgang->id_Kunde != 0))
        positionen_->eingabe_grid()->setFocus();
}

void Vorgang_edit::Kopf_aendern(const std::function<void(Cl_Vorgang&)>& aendern) {
    kopf_->uebertragen(*stand_.oVorgang);
    aendern(*stand_.oVorgang);
    kopf_->zeigen(*stand_.oVorgang);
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

QString Vorgang_edit::Kundenname(qint64 id_Kunde) {
    Recordset kunde(oDatenbank->cn, "Select Suchname from Adressen where Adressen_id=" + SQL_Zahl(id_Kunde));
    return kunde.next() ? kunde[0].text() : "Kunde";
}

QString Vorgang_edit::Nichts_zu_mahnen() const {
    return Kundenname(stand_.oVorgang->id_Kunde)
           + " schuldet zur Zeit nichts, was fällig ist.\r"
             "Was bei anderen fällig ist, zeigt „Rechnungen“ mit dem Stand „fällig“.";
}

void Vorgang_edit::Status_zeigen() {
    StatusBar1->setText("Kunde", Kundenname(stand_.oVorgang->id_Kunde));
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

/// Leaves the first columns of the grid in view, so that other positions can be chosen.
void Vorgang_edit::Position_zeigen() {
    const Grid* grid = positionen_->eingabe_grid();
    im_Rand_zeigen(Frm_ArtikelEdit_,
                   grid->mapTo(this, QPoint(grid->columnViewportPosition(int(Positionsspalte::Menge)), 0)));
    Frm_ArtikelEdit_->setFocus(Qt::TabFocusReason);
}

/// The user points at something else now. A payment that he has typed stays.
void Vorgang_edit::Frage_beenden() {
    if (Rand_fragt_ && !Frm_EditZahlungseingang_->getippt())
        Pic_rand->hide();
}
