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
};

std::span<const Befehlsleiste::Eintrag> Befehlsleiste::Eintraege() {
    using Leiste = const Befehlsleiste&;
    static const Eintrag alle[] = {
        {Neu, "document-new", "Neu", "Neuen Vorgang beginnen", QKeySequence("Ctrl+N"),
         [](Leiste leiste) { return !leiste.in_Zahlungen(); }},
        {Zahlung, "document-new", "Neu", "Neue Zahlungseingänge eingeben", QKeySequence("Ctrl+N"),
         [](Leiste leiste) { return leiste.in_Zahlungen(); }},
        {Druck, "document-print", "Druck", "Druckausgabe von Dokumenten zu Vorgängen", QKeySequence("Ctrl+P"),
         [](Leiste leiste) { return !leiste.journal_ || leiste.gelisteteDokumente(); }},
        {Import,
         "document-import",
         "&Import",
         "Import aus UGL-Datei",
         {},
         [](Leiste leiste) { return !leiste.journal_ && leiste.stand_.vorgangstyp() != Beleg::Mahnung; }},
        {Export,
         "document-export",
         "E&xport",
         "Export in UGL-Datei",
         {},
         [](Leiste leiste) { return leiste.offenerVorgang(); }},
        {Kopie,
         "edit-copy",
         "&Kopie",
         "Neuen Vorgang beginnen durch Kopieren",
         {},
         [](Leiste leiste) { return leiste.offenerVorgang() && !leiste.stand_.geaendert(); }},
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
         [](Leiste leiste) {
             // Beside a new document the user may mean that, and not the stored one that it was made from.
             return !leiste.journal_
                        ? leiste.beleg_ && (leiste.stand_.gespeichert() || !leiste.stand_.geaendert())
                        : leiste.gelisteteDokumente()
                              || (!leiste.journal_->Belegart() && !leiste.journal_->leer());
         }},
        {Ueberfuehren,
         "go-next",
         "Über&f.",
         "Angebot in Auftrag überführen",
         {},
         [](Leiste leiste) {
             return leiste.beleg_ && leiste.beleg_->offenes_Angebot != 0
                    && !leiste.entstehtAus(leiste.beleg_->offenes_Angebot);
         }},
        {Schlussrechnung,
         "document-send",
         "S&R",
         "Schlußrechnung erzeugen",
         {},
         [](Leiste leiste) {
             return leiste.stand_.Rechnung && leiste.beleg_ && leiste.beleg_->offener_Auftrag != 0
                    && !leiste.entstehtAus(leiste.beleg_->offener_Auftrag);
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
         [](Leiste leiste) { return leiste.journal_ && leiste.journal_->Key() == "R5"; }},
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

Befehlsleiste::Befehlsleiste(const Vorgangsstand& stand, QWidget* parent) : QWidget(parent), stand_(stand) {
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
        on(knopf, &PictureButton::clicked, this, [this, &eintrag] { Q_EMIT gewaehlt(eintrag.befehl); });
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

void Befehlsleiste::zeigen(const TreeNode& knoten, const Journal* journal) {
    journal_ = journal;
    beleg_ = Belegknoten_von(knoten);
    zeigen();
}

void Befehlsleiste::zeigen() {
    for (qsizetype i = 0; i < cmd1.size(); ++i) {
        const Eintrag& eintrag = Eintraege()[size_t(i)];
        cmd1[i]->setVisible(eintrag.moeglich(*this));
        // These go with the first change, which may end by a click on another button.
        if (eintrag.befehl == Kopie)
            look::keepPlace(cmd1[i], offenerVorgang());
        if (eintrag.befehl == Loeschen)
            look::keepPlace(cmd1[i], !journal_ && beleg_);
    }
}

/// The stored invoice in the window, while the user points at no other document.
bool Befehlsleiste::offeneRechnung() const {
    return stand_.vorgangstyp() == Beleg::Rechnung && stand_.gespeichert() && !andererBeleg() && !journal_;
}

/// The stored quotation or order in the window.
bool Befehlsleiste::offenerVorgang() const {
    return !journal_ && stand_.gespeichert() && stand_.oVorgang->art.Tabelle == "Vorgang";
}

bool Befehlsleiste::in_Zahlungen() const {
    return journal_ && journal_->in_Zahlungen();
}

/// Rows that stand for documents, while the user is among them.
bool Befehlsleiste::gelisteteDokumente() const {
    return journal_ && !journal_->leer() && !in_Zahlungen();
}

bool Befehlsleiste::andererBeleg() const {
    return beleg_
           && (beleg_->vorgangstyp != stand_.vorgangstyp() || beleg_->id != stand_.oVorgang->id_Vorgang);
}

/// The user points at another document that has positions for the open one.
bool Befehlsleiste::kannAufnehmen() const {
    return !journal_ && andererBeleg() && stand_.oVorgang->art.Quellen.contains(beleg_->vorgangstyp)
           && !entstehtAus(beleg_->id);
}

/// The document in the window has just been made from that one and waits to be saved.
bool Befehlsleiste::entstehtAus(qint64 Vorgang_id) const {
    const Cl_Vorgang& vorgang = *stand_.oVorgang;
    return !stand_.gespeichert() && vorgang.Überführung && vorgang.Bezugsvorgang_id == Vorgang_id;
}
