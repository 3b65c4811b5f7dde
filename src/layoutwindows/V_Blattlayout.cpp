#include "layoutwindows/V_Blattlayout.h"

#include "layoutwindows/Blattskizze.h"
#include "layoutwindows/FRM_Firmendaten.h"
#include "layoutwindows/frm_Formeditor.h"
#include "platform/files/Files.h"
#include "platform/forms/Dialogs.h"
#include "platform/print/PrintOutput.h"
#include "platform/text/Error.h"
#include "platform/text/Numbers.h"

#include <QTabWidget>

V_Blattlayout::V_Blattlayout() : Window("V_Blattlayout") {
    aufbauen();
    Laden(0);
    on(Cb_drucker, &ComboBox::chosen, this, &V_Blattlayout::Layout_wechseln);
    on(TabStrip1, &QTabWidget::currentChanged, this, &V_Blattlayout::Seite_wechseln);
    on(Firmendaten, &FRM_Firmendaten::gespeichert, Skizze, &Blattskizze::Briefpapier_lesen);
    centre();
}

void V_Blattlayout::Laden(int layout) {
    layout_ = layout;
    Cb_drucker->setCurrentIndex(layout);
    bisher_ = Laden_Drucklayout(Cb_drucker->itemText(layout));
    const bool standard = layout == 0;
    Briefpapierfelder->setVisible(standard);
    tx_FormlayoutFile->setText(bisher_.FormLayout);
    if (bisher_.Druckername.isEmpty())
        bisher_.Druckername = defaultPrinter();
    Lb_druckername->setText(bisher_.Druckername.isEmpty() ? "keiner eingerichtet" : bisher_.Druckername);
    cb_druckerliste->setEnabled(!standard && cb_druckerliste->count() > 0);
    cb_druckerliste->setCurrentIndex(
        cb_druckerliste->findText(bisher_.Druckername, Qt::MatchFixedString | Qt::MatchCaseSensitive));
    tx_Kopien->setNumber(bisher_.Kopien);
    Skizze->zeigen(bisher_, paperOf(bisher_.Druckername));
    Skizze->setBriefpapier(bisher_.FormLayout);
}

Drucklayout V_Blattlayout::Eingaben() const {
    Drucklayout blatt = Skizze->Werte();
    blatt.Kopien = int(text::roundShown(tx_Kopien->number(), 0));
    blatt.FormLayout = tx_FormlayoutFile->text();
    if (cb_druckerliste->currentIndex() >= 0) // else its printer is not installed at the moment
        blatt.Druckername = cb_druckerliste->currentText();
    return blatt;
}

void V_Blattlayout::speichern() {
    const Drucklayout blatt = Eingaben();
    if (blatt.FormLayout != bisher_.FormLayout && !blatt.FormLayout.isEmpty()
        && !files::fileExists(blatt.FormLayout))
        throw Error("File: '" + blatt.FormLayout + "' nicht gefunden!");
    speichern_Drucklayout(Cb_drucker->itemText(layout_), blatt, bisher_);
    Laden(layout_);
}

bool V_Blattlayout::Layout_verlassen() {
    return Eingaben() == bisher_
           || askToSave("Das Seitenlayout \"" + Cb_drucker->itemText(layout_)
                            + "\" wurde noch nicht gespeichert!\rSollen die Änderungen übernommen werden ?",
                        [this] { return speichern(), true; });
}

bool V_Blattlayout::Firmendaten_verlassen() {
    return !Firmendaten->geaendert()
           || askToSave(
               "Die Firmendaten wurden noch nicht gespeichert!\rSollen die Änderungen übernommen werden ?",
               [this] { return Firmendaten->speichern(), true; });
}

Window::Closing V_Blattlayout::mayClose() {
    return Layout_verlassen() && Firmendaten_verlassen() ? Closing::Close : Closing::Stay;
}

void V_Blattlayout::Layout_wechseln(int layout) {
    Cb_drucker->setCurrentIndex(layout_); // it is its entries that the question is about
    if (Layout_verlassen())
        Laden(layout);
}

void V_Blattlayout::Seite_wechseln(int seite) {
    if (TabStrip1->widget(seite) == Firmendaten)
        return Firmendaten->Laden();
    const auto zeigen = [this](int index) {
        const QSignalBlocker still(TabStrip1);
        TabStrip1->setCurrentIndex(index);
    };
    zeigen(TabStrip1->indexOf(Firmendaten));
    if (!Firmendaten_verlassen())
        return;
    Firmendaten->Laden(); // drops what the user did not want
    zeigen(seite);
}

void V_Blattlayout::Briefpapier_zeigen(const QString& datei) {
    tx_FormlayoutFile->setText(datei);
    Skizze->setBriefpapier(datei);
}

void V_Blattlayout::Briefpapier_waehlen() {
    const QString datei = Dialogs::current().openFile(
        {.title = "Datei öffnen", .folder = einstellungen.Pfad_Druckvorlagen, .filter = "Editor (*.flt)"});
    if (!datei.isEmpty())
        Briefpapier_zeigen(datei);
}

void V_Blattlayout::Briefpapier_bearbeiten() {
    const QString bisher = tx_FormlayoutFile->text();
    auto* editor = new frm_Formeditor(Eingaben(), bisher, this);
    editor->openModal();
    Drucklayout blatt = Skizze->Werte();
    blatt.AdrMarginTop = editor->Drucklayout_Werte.AdrMarginTop;
    blatt.NumMarginTop = editor->Drucklayout_Werte.NumMarginTop;
    Skizze->zeigen(blatt, paperOf(blatt.Druckername));

    const QString datei = editor->Edit_FormLayout;
    editor->unload();
    if (datei.isEmpty() || datei == bisher || !ask("Zuletzt bearbeitetes Layout übernehmen ?", {}, true))
        return Skizze->Briefpapier_lesen();
    Briefpapier_zeigen(datei);
    speichern();
}
