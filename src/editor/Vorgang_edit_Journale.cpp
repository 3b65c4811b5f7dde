#include "browser/Kundenvorgaenge.h"
#include "browser/Vorgangsbaum.h"
#include "editor/Vorgang_edit.h"
#include "journals/FRM_EditZahlungseingang.h"
#include "journals/Journal.h"
#include "platform/forms/Look.h"

// The office's books in the place of the document, and the payments entered there.

void Vorgang_edit::Journale_verbinden() {
    on(baum_, &Vorgangsbaum::Journal_zeigen, this, &Vorgang_edit::Journal_zeigen);
    on(journal_, &Journal::Stand_geaendert, this, &Vorgang_edit::Befehle_zeigen);
    on(journal_, &Journal::Dokument_oeffnen, this, &Vorgang_edit::Laden_Vorgang);
    on(journal_, &Journal::Belege_geaendert, this, [this](Beleg typ, const QList<qint64>& geloeschte) {
        Auftrag_vergessen(typ, geloeschte);
        if (typ == vorgangstyp() && geloeschte.contains(stand_.oVorgang->id_Vorgang)) {
            // It lies below the journal, and its contents may still be wanted.
            Kopf_aendern([](Cl_Vorgang& kopf) { kopf.id_Vorgang = 0; });
            stand_.setGeaendert();
            Status_zeigen();
        }
        baum_->Kundenknoten_auffrischen();
    });
    on(journal_, &Journal::Beleg_gewaehlt, this, [this](Beleg typ, qint64 id, qint64 id_Kunde) {
        if (!im_Journal())
            return;
        if (id != 0)
            baum_->Anzeigen_Kundenknoten(id_Kunde, Vorgangskey(typ, id));
        else // several documents have no command in common that the tree knows
            baum_->waehlen(journal_->Key());
        Befehle_zeigen();
    });
    on(journal_, &Journal::Zahlung_oeffnen, this, [this](qint64 id) {
        if (Frm_EditZahlungseingang_->aufgeben())
            Frm_EditZahlungseingang_->Aendern(id);
        Zahlung_zeigen();
    });
    on(Frm_EditZahlungseingang_, &FRM_EditZahlungseingang::gespeichert, this, [this](bool neue) {
        // A statement goes on with its next line; an invoice has got its payment.
        if (!neue || journal_->Belegart())
            Pic_rand->hide();
        journal_->auffrischen();
    });
}

void Vorgang_edit::Journal_zeigen(const TreeNode& knoten, bool betreten) {
    if (!Eingabe_abschliessen()) {
        if (im_Journal())
            baum_->waehlen(journal_->Key()); // still that one
        return;
    }
    if (!journal_->Anzeigen_Journal(knoten))
        return;
    Pic_rand->hide();
    Blatt_zeigen("Journal");
    setWindowTitle(journal_->Titel());
    for (PictureButton* blatt : std::as_const(cmd3_))
        blatt->setChecked(false);
    Befehle_zeigen();
    if (betreten)
        journal_->setFocus();
}

void Vorgang_edit::Zahlung_eingeben() {
    if (Frm_EditZahlungseingang_->aufgeben())
        Frm_EditZahlungseingang_->Neu(journal_->Rechnung_der_Zahlungen(), journal_->Konto());
    Zahlung_zeigen();
}

bool Vorgang_edit::Rand_raeumen() {
    const bool leer = Frm_EditZahlungseingang_->aufgeben();
    if (leer)
        Pic_rand->hide();
    return leer;
}

/// Where it leaves most of the list in view.
void Vorgang_edit::Zahlung_zeigen() {
    const QSize platz = Frm_EditZahlungseingang_->sizeHint() + QSize(2, 2) * look::margin;
    im_Rand_zeigen(Frm_EditZahlungseingang_,
                   journal_->mapTo(this, QPoint(journal_->width(), journal_->height()))
                       - QPoint(platz.width(), platz.height()));
    Frm_EditZahlungseingang_->setFocus(Qt::TabFocusReason);
}
