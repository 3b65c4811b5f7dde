#include "browser/Kundenvorgaenge.h"
#include "browser/Vorgangsbaum.h"
#include "documents/Vorgangsablauf.h"
#include "editor/Vorgang_edit.h"
#include "editor/Vorgangszeile.h"
#include "journals/FRM_EditZahlungseingang.h"
#include "journals/Journal.h"
#include "platform/forms/Look.h"

// The office's books in the place of the document, and the payments entered there.

void Vorgang_edit::Journale_verbinden() {
    on(baum_, &Vorgangsbaum::Journal_zeigen, this, &Vorgang_edit::Journal_zeigen);
    on(journal_, &Journal::gewaehlt, this, &Vorgang_edit::Zeilen_gewaehlt);
    on(journal_, &Journal::Zeilen_geladen, this, [this] {
        if (wahl_.jetzt().wo == Gewaehltes::Buch)
            wahl_.setzen(journal_->gewaehltes()); // without those that are gone
        Befehle_zeigen();
    });
    on(journal_, &Journal::Loeschen_gewuenscht, this, &Vorgang_edit::Loeschen);
    on(journal_, &Journal::Dokument_oeffnen, this, &Vorgang_edit::Laden_Vorgang);
    on(journal_, &Journal::Zahlung_oeffnen, this, [this](qint64 id) {
        if (Frm_EditZahlungseingang_->aufgeben())
            Frm_EditZahlungseingang_->Aendern(id);
        Zahlung_zeigen(true);
    });
    on(Frm_EditZahlungseingang_, &FRM_EditZahlungseingang::gespeichert, this, [this](qint64 neue) {
        // A statement goes on with its next line; an invoice has got its payment.
        if (neue == 0 || journal_->Belegart())
            Pic_rand->hide();
        journal_->auffrischen();
        if (neue != 0)
            journal_->Zahlung_zeigen(neue);
    });
}

/// The tree follows with the document, and with the book where it is none or several.
void Vorgang_edit::Zeilen_gewaehlt(const Gewaehltes& zeilen) {
    wahl_.setzen(zeilen);
    if (zeilen.vorgangstyp && zeilen.ids.size() == 1)
        baum_->Anzeigen_Kundenknoten(zeilen.id_Kunde, Vorgangskey(*zeilen.vorgangstyp, zeilen.ids[0]));
    else if (zeilen.vorgangstyp)
        baum_->waehlen(journal_->Key());
}

void Vorgang_edit::Journal_zeigen(const TreeNode& knoten, bool betreten) {
    if (!Eingabe_abschliessen()) {
        if (im_Journal())
            baum_->waehlen(journal_->Key()); // still that one
        return Befehle_zeigen();
    }
    if (!journal_->Anzeigen_Journal(knoten))
        return;
    Pic_rand->hide();
    Blatt_zeigen("Journal");
    setWindowTitle(journal_->Titel());
    for (PictureButton* blatt : std::as_const(cmd3_))
        blatt->setChecked(false);
    wahl_.setzen(journal_->gewaehltes());
    Befehle_zeigen();
    if (betreten)
        journal_->setFocus();
}

void Vorgang_edit::Storno_aufheben() {
    const QList<qint64> ids = wahl_.jetzt().ids;
    if (ids.isEmpty())
        return say("Keine Rechnung ausgewählt!");
    if (!ask((ids.size() == 1 ? Vorgangszeile(Beleg::Rechnung, ids[0]) + "\r" : QString())
             + "Storno der Rechnung(en) aufheben?"))
        return;
    ::Storno_aufheben(ids);
    Belege_auffrischen();
    if (const QString hinweis = Abzugshinweis(ids); !hinweis.isEmpty())
        say(hinweis);
}

/// For the marked invoice, or one after the other for any.
void Vorgang_edit::Zahlung_eingeben() {
    const qint64 rechnung = journal_->Rechnung_der_Zahlungen();
    if (Frm_EditZahlungseingang_->aufgeben())
        Frm_EditZahlungseingang_->Neu(rechnung, journal_->Konto());
    Zahlung_zeigen(rechnung != 0);
}

bool Vorgang_edit::Rand_raeumen() {
    const bool leer = Eingabe_abschliessen();
    if (leer)
        Pic_rand->hide();
    return leer;
}

/// Where it leaves most of the list in view.
void Vorgang_edit::Zahlung_zeigen(bool fragt) {
    const QSize platz = Frm_EditZahlungseingang_->sizeHint() + QSize(2, 2) * look::margin;
    im_Rand_zeigen(Frm_EditZahlungseingang_,
                   journal_->mapTo(this, QPoint(journal_->width(), journal_->height()))
                       - QPoint(platz.width(), platz.height()),
                   fragt);
    Frm_EditZahlungseingang_->setFocus(Qt::TabFocusReason);
}
