#include "browser/Artikelquellen.h"
#include "browser/Baumwahl.h"
#include "browser/Kundenvorgaenge.h"
#include "browser/Vorgangsbaum.h"
#include "documents/Mahnvorschlag.h"
#include "documents/Vorgangsablauf.h"
#include "editor/Adressblock.h"
#include "editor/Befehlsleiste.h"
#include "editor/Dokumenttexte.h"
#include "editor/Vorgang_edit.h"
#include "exchange/Excel.h"
#include "exchange/FRM_Excel.h"
#include "exchange/UGL.h"
#include "journals/Journal.h"
#include "lineitems/Frm_Posgrid.h"
#include "lineitems/Positionsblatt.h"
#include "platform/forms/Dialogs.h"
#include "positionpanel/FRM_AngebotsForm.h"
#include "positionpanel/Frm_ArtikelEdit.h"
#include "selector/FrageF.h"
#include "shell/UI_Modul.h"

// Where positions come from, besides the keyboard, and where lists go.

void Vorgang_edit::Quellen_verbinden() {
    on(baumwahl_, &Baumwahl::gewechselt, this, [this] {
        const bool Vorgaenge = baumwahl_->modus() == Baumwahl::Vorgaenge;
        if (Rand_raeumen() && !Vorgaenge) // first: what is taken over there doesn't change what is meant
            Blatt_waehlen(0);
        wahl_.setBaum_sichtbar(Vorgaenge);
        Befehle_zeigen();
    });
    Artikelquellen* const quellen = baumwahl_->quellen;
    on(quellen, &Artikelquellen::Aufnehmen, this, &Vorgang_edit::Artikel_aufnehmen);
    on(quellen, &Artikelquellen::Menge_getippt, this, [this](QKeyEvent* taste) {
        positionen_->eingabe_grid()->setFocus();
        QCoreApplication::sendEvent(positionen_->eingabe_grid(), taste);
    });
    on(quellen, &Artikelquellen::Zubehoer_zeigen, this, [this] { Fragemodus_zeigen(true); });
    on(Fragemodus_, &PictureButton::clicked, this, [this] { Fragemodus_zeigen(false); });
    on(&stand_, &Vorgangsstand::Positionen_geaendert, this, &Vorgang_edit::Abgleich_Angebotsartikel);
    on(quellen, &Artikelquellen::geklickt, this, &Vorgang_edit::Rand_raeumen);
    on(quellen, &Artikelquellen::Artikel_gewaehlt, this, &Vorgang_edit::Anzeigen_Angebotstext);
    on(quellen, &Artikelquellen::Eingabe_Sonderposition, this, [this] {
        zu_den_Positionen();
        Q_EMIT positionen_->Position_eingeben();
    });
    on(Frm_ArtikelEdit_, &Frm_ArtikelEdit::eingefuegt, quellen, &Artikelquellen::eingegeben);
    on(Frm_Posgrid_, &Frm_Posgrid::Aufnehmen, this, [this](const Positionszug& positionen) {
        positionen_->Positionen_aufnehmen(positionen);
        positionen_->eingabe_grid()->setFocus();
        if (!positionen.ids.isEmpty())
            return;
        Pic_rand->hide(); // that was all
        const Cl_Vorgang& offener = *stand_.oVorgang;
        if (const QString hinweis = Ersatzhinweis(offener);
            positionen.Vorgang_id == offener.Bezugsvorgang_id && !hinweis.isEmpty())
            say(hinweis);
    });
    on(FRM_Excel_, &FRM_Excel::Speichern, this, [this](const QString& datei) {
        if (Export_Excel(journal_->Liste(), datei))
            Pic_rand->hide();
    });
}

void Vorgang_edit::Artikel_aufnehmen(const QList<qint64>& Artikel_ids) {
    if (!Rand_raeumen())
        return;
    zu_den_Positionen();
    positionen_->Artikel_aufnehmen(Artikel_ids);
    positionen_->eingabe_grid()->setFocus(); // its quantity is marked
}

void Vorgang_edit::Aufnahme_Artikel(const QString& Matchcode) {
    zu_den_Positionen();
    positionen_->Aufnahme_Artikel(Matchcode);
    positionen_->eingabe_grid()->setFocus();
}

void Vorgang_edit::Anzeigen_Angebotstext(qint64 Artikel_id) {
    FRM_AngebotsForm_->Laden_Angebotstext(Artikel_id);
    im_Rand_zeigen(FRM_AngebotsForm_, adresse_->mapTo(this, QPoint()));
}

/// The selector, with its questions or with the accessories of what is in the document. One that has no
/// questions gives way to one that has.
void Vorgang_edit::Fragemodus_zeigen(bool Zubehör) {
    auto* fenster = qobject_cast<FrageF*>(Fenster_Frage);
    if (fenster && fenster->Zubehörmodus && !Zubehör)
        Fragemodus_schliessen();
    else if (fenster && Zubehör)
        fenster->Zubehör_zeigen();
    if (!Fenster_Frage) {
        fenster = new FrageF(angebotsartikel_, Zubehör);
        fenster->setPlace(place());
        on(fenster, &FrageF::Aufnehmen, this, [this](qint64 Artikel_id) { Artikel_aufnehmen({Artikel_id}); });
        Fenster_Frage = fenster;
    }
    Fenster_Frage->open();
}

void Vorgang_edit::Fragemodus_schliessen() {
    if (Fenster_Frage)
        Fenster_Frage->unload();
    Fenster_Frage.clear();
}

void Vorgang_edit::Abgleich_Angebotsartikel() {
    QList<qint64> Artikel_ids;
    QHash<qint64, double> Mengen;
    for (const Position& position : stand_.oVorgang->Positionen) {
        Artikel_ids << position.Artikel_id;
        Mengen[position.Artikel_id] += position.Menge;
    }
    angebotsartikel_.Abgleich_Angebotsartikel(Artikel_ids, Mengen);
}

/// What the marked document has for the open one, in which the user goes on.
void Vorgang_edit::Aufnahme() {
    const TreeNode dokument = baum_->gewaehlter_Knoten();
    zu_den_Positionen();
    if (vorgangstyp() == Beleg::Mahnung)
        return positionen_->Lade_Mahnposition(Belegknoten_von(dokument)->id);
    Frm_Posgrid_->Laden_Posgrid(dokument);
    im_Rand_zeigen(Frm_Posgrid_, adresse_->mapTo(this, QPoint()), true);
    Frm_Posgrid_->setFocus();
}

void Vorgang_edit::Import_UGL() {
    if (!Eingabe_abschliessen())
        return;
    if (const auto neue = ::Import_UGL()) {
        zu_den_Positionen();
        positionen_->Positionen_aufnehmen(*neue);
    }
}

void Vorgang_edit::Export_UGL() {
    if (!Eingabe_abschliessen() || (stand_.geaendert() && !Speichern_Vorgang(Anlass::Befehl)))
        return;
    const Cl_Vorgang& vorgang = *stand_.oVorgang;
    ::Export_UGL({.art = vorgangstyp() == Beleg::Angebot ? UGL_Kopf::Angebot : UGL_Kopf::Auftrag,
                  .Nummer = vorgang.nummer,
                  .Suchname = vorgang.suchname},
                 QList<Position>(vorgang.Positionen.begin(), vorgang.Positionen.end()));
}

/// For the customer that a new dunning letter has just got. What was typed before stays, and needs no
/// proposal; only the invoices of others leave it.
void Vorgang_edit::Mahnvorschlag() {
    Mahnpositionen& gemahnte = stand_.oVorgang->Gemahnte;
    for (int i = gemahnte.size() - 1; i >= 0; --i)
        if (const qint64 id = gemahnte[i].Rechnung_id;
            id != 0 && !Mahnposition_lesen(id, stand_.oVorgang->id_Kunde))
            gemahnte.entfernen(i);
    const bool leer = gemahnte.Leer();
    while (leer && !gemahnte.isEmpty()) // a row that was only begun
        gemahnte.entfernen(gemahnte.size() - 1);
    gemahnte.Fertig();
    if (leer && Mahnvorschlag_gewuenscht(stand_.oVorgang->id_Kunde)) {
        bool schuldlos = false;
        Kopf_aendern([&](Cl_Vorgang& mahnung) { schuldlos = !Erzeugen_Mahnvorschlag(mahnung); });
        if (schuldlos)
            say(Nichts_zu_mahnen());
        texte_->Standardtexte_laden(*stand_.oVorgang);
    }
    Q_EMIT stand_.Positionen_geaendert();
}

bool Vorgang_edit::Mahnvorschlag_gewuenscht(qint64 id_Kunde) {
    return ask("Soll ein neuer Mahnvorschlag erzeugt werden ?\r\rKunde: " + Kundenname(id_Kunde)
                   + "\rEinen anderen wählen Sie danach mit der Lupe.",
               {}, true);
}
