#include "editor/Befehlsleiste.h"

#include "journals/Journal.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QBoxLayout>
#include <QShortcut>

struct Befehlsleiste::Eintrag {
    Befehl befehl;
    const char *Bild, *Text, *Tip;
    QKeySequence Taste;
    bool (*moeglich)(const Befehlsleiste&);
    /// While it can't be used its place stays empty, so that no other button moves there under the pointer.
    bool (*mit_Platz)(const Befehlsleiste&) = nullptr;
};

std::span<const Befehlsleiste::Eintrag> Befehlsleiste::Eintraege() {
    using Leiste = const Befehlsleiste&;
    static const Eintrag alle[] = {
        {Neu, "document-new", "Neu", "Neuen Vorgang beginnen", QKeySequence("Ctrl+N"),
         [](Leiste leiste) { return !leiste.in_Zahlungen(); }},
        {Zahlung, "document-new", "Neu", "Neue Zahlungseingänge eingeben", QKeySequence("Ctrl+N"),
         [](Leiste leiste) { return leiste.in_Zahlungen(); }},
        {Druck, "document-print", "Druck", "Druckausgabe von Dokumenten zu Vorgängen", QKeySequence("Ctrl+P"),
         [](Leiste leiste) { return !leiste.journal_ || (leiste.inListe() && leiste.journal_->Belegart()); }},
        {Import,
         "document-import",
         "&Import",
         "Import aus UGL-Datei",
         {},
         [](Leiste leiste) { return !leiste.journal_ && leiste.stand_.vorgangstyp() != Beleg::Mahnung; }},
        {Export,
         "document-export",
         "E&xport",
         "Export in UGL-Datei\n"
         "Beim Großhandel bestellen Sie unter „Auftragsplanung“, „Material“.",
         {},
         [](Leiste leiste) { return leiste.offenerVorgang(); }},
        {Kopie,
         "edit-copy",
         "&Kopie",
         "Neuen Vorgang beginnen durch Kopieren",
         {},
         [](Leiste leiste) { return leiste.offenerVorgang() && !leiste.stand_.geaendert(); },
         [](Leiste leiste) { return leiste.offenerVorgang(); }},
        {Liste,
         "view-list-details",
         "L&iste",
         "Druckausgabe der Tabelle",
         {},
         [](Leiste leiste) { return leiste.journal_ && !leiste.journal_->leer(); }},
        {Excel,
         "x-office-spreadsheet",
         "&Excel",
         "Export in Excel-Tabelle",
         {},
         [](Leiste leiste) { return leiste.journal_ && !leiste.journal_->leer(); }},
        {Loeschen,
         "edit-delete",
         "&Löschen",
         "Löschen von Vorgängen",
         {},
         [](Leiste leiste) { return leiste.journal_ ? leiste.inListe() : leiste.loeschbar(); },
         [](Leiste leiste) { return !leiste.journal_; }},
        {Ueberfuehren,
         "go-next",
         "Über&f.",
         "Angebot in Auftrag überführen",
         {},
         [](Leiste leiste) {
             const Gewaehltes gemeint = leiste.wahl_.jetzt();
             return gemeint.ueberfuehrbar() && !leiste.entstehtAus(gemeint.ids[0]);
         }},
        {Schlussrechnung,
         "document-send",
         "S&R",
         "Schlußrechnung erzeugen",
         {},
         [](Leiste leiste) {
             const Gewaehltes gemeint = leiste.wahl_.jetzt();
             return leiste.stand_.Rechnung && gemeint.abrechenbar()
                    && !leiste.entstehtAus(gemeint.Auftrag_id());
         }},
        {Gutschrift,
         "edit-undo",
         "&Guts.",
         "Gutschrift zur Rechnung erzeugen",
         {},
         [](Leiste leiste) { return leiste.offeneRechnung() && !leiste.stand_.oVorgang->istGutschrift(); }},
        {Storno,
         "dialog-cancel",
         "S&torno",
         "Rechnung stornieren",
         {},
         [](Leiste leiste) { return leiste.offeneRechnung(); }},
        {Storno_aufheben,
         "edit-undo",
         "S&t. aufh.",
         "Storno aufheben",
         {},
         [](Leiste leiste) { return leiste.inListe() && leiste.journal_->Key() == "R5"; }},
        {Aufnahme,
         "list-add",
         "Auf&nahme",
         "Positionen anzeigen und aufnehmen",
         {},
         [](Leiste leiste) { return leiste.kannAufnehmen(); }},
        {Speichern, "document-save", "Speichern", "Speichern des Vorgangs", QKeySequence("Ctrl+S"),
         [](Leiste leiste) { return leiste.stand_.geaendert(); }},
    };
    return alle;
}

Befehlsleiste::Befehlsleiste(const Vorgangsstand& stand, const Vorgangswahl& wahl, QWidget* parent)
    : QWidget(parent), stand_(stand), wahl_(wahl) {
    auto* reihe = new QHBoxLayout(this);
    look::space(reihe, false);
    for (const Eintrag& eintrag : Eintraege()) {
        const QString taste = eintrag.Taste.toString(QKeySequence::NativeText);
        auto* knopf = named(new PictureButton(eintrag.Bild, eintrag.Tip), "cmd1", eintrag.befehl);
        knopf->setText(eintrag.Text);
        knopf->setFocusPolicy(Qt::NoFocus); // typing goes on where it was
        if (!taste.isEmpty())
            knopf->setToolTip(QString("%1 (%2)").arg(eintrag.Tip, taste));
        if (eintrag.befehl == Speichern) // comes with the first change, which the key itself may end
            on(new QShortcut(eintrag.Taste, this), &QShortcut::activated, knopf, [knopf] {
                if (knopf->isVisible())
                    knopf->click();
            });
        else if (!taste.isEmpty())
            knopf->setShortcut(eintrag.Taste);
        on(knopf, &PictureButton::clicked, this, [this, &eintrag] {
            // The key has first let the book open that was clicked just before.
            const bool neu = eintrag.befehl == Neu || eintrag.befehl == Zahlung;
            Q_EMIT gewaehlt(!neu ? eintrag.befehl : in_Zahlungen() ? Zahlung : Neu);
        });
        if (eintrag.befehl == Speichern) // comes and goes with each change, and moves no other button
            reihe->addStretch();
        reihe->addWidget(knopf);
        cmd1 << knopf;
    }
    on(&stand_, &Vorgangsstand::geaendertGesetzt, this, [this] { zeigen(); });
}

const QWidget* Befehlsleiste::Knopf(Befehl befehl) const {
    const auto alle = Eintraege();
    return cmd1[std::ranges::find(alle, befehl, &Eintrag::befehl) - alle.begin()];
}

void Befehlsleiste::zeigen(const std::optional<Belegknoten>& markierter, const Journal* journal) {
    markierter_ = markierter;
    journal_ = journal;
    zeigen();
}

void Befehlsleiste::zeigen() {
    std::exception_ptr abgelehnt; // by the database, which some ask: the others don't depend on it
    for (qsizetype i = 0; i < cmd1.size(); ++i)
        try {
            const Eintrag& eintrag = Eintraege()[size_t(i)];
            look::keepPlace(cmd1[i], eintrag.mit_Platz && eintrag.mit_Platz(*this));
            cmd1[i]->setVisible(eintrag.moeglich(*this));
        } catch (const DataError&) {
            abgelehnt = std::current_exception();
        }
    if (abgelehnt)
        std::rethrow_exception(abgelehnt);
}

/// The document that is meant, while no other one is marked in the tree.
bool Befehlsleiste::loeschbar() const {
    const Gewaehltes gewaehlt = wahl_.jetzt();
    return !gewaehlt.ids.isEmpty()
           && (!markierter_ || gewaehlt.ist(markierter_->vorgangstyp, markierter_->id));
}

/// The stored invoice in the window, while the user points at no other document.
bool Befehlsleiste::offeneRechnung() const {
    const Gewaehltes gewaehlt = wahl_.jetzt();
    return !journal_ && stand_.vorgangstyp() == Beleg::Rechnung && stand_.gespeichert()
           && (gewaehlt.ids.isEmpty() || gewaehlt.ist(Beleg::Rechnung, stand_.oVorgang->id_Vorgang));
}

/// The stored quotation or order in the window.
bool Befehlsleiste::offenerVorgang() const {
    return !journal_ && stand_.gespeichert() && stand_.oVorgang->art.Tabelle == "Vorgang";
}

/// The user works in a list of payments, be it that of an invoice.
bool Befehlsleiste::in_Zahlungen() const {
    const Gewaehltes gewaehlt = wahl_.jetzt();
    return journal_ && (!journal_->Belegart() || (gewaehlt.wo == Gewaehltes::Buch && !gewaehlt.vorgangstyp));
}

/// The user points at the rows of the book, and not into the tree since.
bool Befehlsleiste::inListe() const {
    const Gewaehltes gewaehlt = wahl_.jetzt();
    return journal_ && !journal_->leer() && gewaehlt.wo == Gewaehltes::Buch
           && gewaehlt.vorgangstyp == journal_->Belegart();
}

/// Another document is marked that has positions for the open one.
bool Befehlsleiste::kannAufnehmen() const {
    return !journal_ && markierter_ && stand_.oVorgang->art.Quellen.contains(markierter_->vorgangstyp)
           && !(markierter_->vorgangstyp == stand_.vorgangstyp()
                && markierter_->id == stand_.oVorgang->id_Vorgang)
           && !entstehtAus(markierter_->id);
}

/// The document in the window has just been made from that one and waits to be saved.
bool Befehlsleiste::entstehtAus(qint64 Vorgang_id) const {
    const Cl_Vorgang& vorgang = *stand_.oVorgang;
    return !stand_.gespeichert() && vorgang.uebernommen && vorgang.Bezugsvorgang_id == Vorgang_id;
}
