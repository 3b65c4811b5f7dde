#include "database/Tabellen.h"
#include "documents/Rechnungsnummer.h"
#include "documents/Vorgangsablauf.h"
#include "editor/Adressblock.h"
#include "editor/Dokumenttexte.h"
#include "editor/Vorgang_edit.h"
#include "editor/Vorgangskopf.h"
#include "journals/FRM_EditZahlungseingang.h"
#include "journals/Journal.h"
#include "lineitems/Positionsblatt.h"
#include "platform/forms/Dialogs.h"
#include "positionpanel/Frm_ArtikelEdit.h"
#include "shell/Hinweise.h"
#include "shell/SQL_Text.h"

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
                            "Hat der Kunde sie schon, ist „Storno“ der richtige Weg.\r\r"
                            "Sollen die Änderungen gespeichert werden ?";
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
    positionen_->neu_laden([&] { Inhalt_ersetzen(std::move(gespeicherter)); });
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
    if (!adresse_->Baustelle_trennen())
        return false;
    // Changes of a stored customer that are refused do not hold up the document, but whatever follows.
    const bool kunde = adresse_->Kunde_speichern();
    if (!kunde && stand_.oVorgang->id_Kunde == 0)
        return false;

    const BusyPointer beschaeftigt;
    Cl_Vorgang& vorgang = *stand_.oVorgang;
    for (const Vorgangsteil* teil : std::as_const(Teile_))
        teil->uebertragen(vorgang);
    if (const QString hinweis = Schlussrechnungshinweis(vorgang);
        !hinweis.isEmpty()
        && !ask(hinweis
                + "\rIst das gemeint ?\r\rBei „Nein“ können Sie als Art „Anzahlung“ oder „Teilrechnung“ "
                  "wählen. Was nicht zum Auftrag gehört, beginnen Sie mit „Neu“."))
        return false;
    if (const QString hinweis = Gutschrifthinweis(vorgang);
        !hinweis.isEmpty() && !ask(hinweis + "\rIst das gemeint ?"))
        return false;
    QStringList hinweise = Aenderungshinweise(vorgang);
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
    hinweise.removeIf([this](const QString& hinweis) { return mitgeteilt_.contains(hinweis); });
    mitgeteilt_ += hinweise;
    Hinweise_zeigen(hinweise);
    return vollstaendig && kunde;
}
