#include "layoutwindows/frm_Formeditor.h"

#include "layoutwindows/Briefpapieransicht.h"
#include "layoutwindows/frm_Formeditor_frames.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "platform/print/PrintOutput.h"
#include "platform/text/Numbers.h"

#include <QMenu>

static const QString Dateiart = "Editor (*.flt)";

frm_Formeditor::frm_Formeditor(const Drucklayout& blatt, const QString& datei, QWidget* owner)
    : Window("frm_Formeditor", owner), Drucklayout_Werte(blatt),
      document_(std::make_shared<PrintDocument>(paperOf(blatt.Druckername))),
      blatt_(blatt, {document_->pageWidth(), document_->pageHeight()}),
      Formeditor_Verzeichnis_(einstellungen.Pfad_Druckvorlagen) {
    aufbauen();
    centre();
    neu();
    if (files::fileExists(datei))
        guarded([&] { laden(datei); });
    else if (!datei.isEmpty())
        say("Datei: " + datei + "\rkonnte nicht geöffnet werden!");
}

void frm_Formeditor::setDatei(const QString& datei) {
    Edit_FormLayout = datei;
    Dateiinhalt_ = datei.isEmpty() ? QByteArray() : files::readBytes(datei);
    setWindowTitle("Briefpapier - Editor" + (datei.isEmpty() ? " ( neu )" : " (" + datei + ")"));
    if (!datei.isEmpty())
        Formeditor_Verzeichnis_ = files::folderOf(datei);
}

void frm_Formeditor::neu() {
    blatt_.beginnen();
    setDatei({});
    VSPrinter1->waehlen({});
    aktualisieren();
}

/// Of a file that cannot be read nothing stays.
void frm_Formeditor::laden(const QString& datei) {
    neu();
    blatt_.beginnen(datei_laden(datei));
    setDatei(datei);
    aktualisieren();
}

void frm_Formeditor::oeffnen() {
    if (!Aenderungen_geklaert())
        return;
    const QString datei = Dialogs::current().openFile(
        {.title = "Datei öffnen", .folder = Formeditor_Verzeichnis_, .filter = Dateiart, .suffix = "flt"});
    if (!datei.isEmpty())
        laden(datei);
}

bool frm_Formeditor::Speichern() {
    if (const auto ende = blatt_.Kopf_unter_Grenze();
        ende
        && ask("Ab Seite 2 beginnt der Text an der roten Linie und bedeckt einen Teil des Briefkopfs.\rDie "
               "Linie unter den Briefkopf setzen ?",
               {}, true)) {
        blatt_.setPlatz({Blattelement::Grenzlinie}, {0, *ende, 0, 0});
        aktualisieren();
    }
    const QString datei = Dialogs::current().saveFile({.title = "Datei speichern",
                                                       .folder = Formeditor_Verzeichnis_,
                                                       .name = files::nameOf(Edit_FormLayout),
                                                       .filter = Dateiart,
                                                       .suffix = "flt"});
    if (datei.isEmpty())
        return false;
    if (files::fileExists(datei)) {
        const bool dieselbe = datei == Edit_FormLayout;
        const bool fremd = dieselbe && files::readBytes(datei) != Dateiinhalt_;
        if (!ask(fremd ? "Die Datei wurde inzwischen geändert, überschreiben ?"
                       : "Datei existiert bereits, überschreiben ?",
                 {}, dieselbe && !fremd))
            return false;
    }
    datei_speichern(blatt_.Briefpapier, datei);
    blatt_.gesichert();
    setDatei(datei);
    Drucklayout_Werte.AdrMarginTop = text::toWhole32(blatt_.AdrMarginTop);
    Drucklayout_Werte.NumMarginTop = text::toWhole32(blatt_.NumMarginTop);
    aktualisieren();
    return true;
}

bool frm_Formeditor::Aenderungen_geklaert() {
    return !blatt_.geaendert() || askToSave("Briefpapiervorlage speichern ?", [this] { return Speichern(); });
}

Window::Closing frm_Formeditor::mayClose() {
    return Aenderungen_geklaert() ? Closing::Close : Closing::Stay;
}

void frm_Formeditor::einfuegen(Blattelement::Arten art) {
    const Blattelement neu{art, -1};
    if (art == Blattelement::Zeile) {
        label_modus->setText("Text");
        zeigen(new frm_rtf(blatt_, neu, this));
    } else if (art == Blattelement::Bild) {
        label_modus->setText("Bild");
        zeigen(new frm_eigenschaften(blatt_, neu, this));
    } else if (blatt_.Briefpapier.Logos.isEmpty()) {
        zeigen(new frm_logo(blatt_, neu, this));
    } else {
        say("Nur ein Logo pro Briefpapiervorlage erlaubt!");
    }
}

void frm_Formeditor::bearbeiten() {
    label_modus->setText("Bearbeiten");
    zeigen(new frm_rtf(blatt_, VSPrinter1->Auswahl(), this));
}

void frm_Formeditor::Eigenschaften() {
    const Blattelement auswahl = VSPrinter1->Auswahl();
    if (auswahl.istLinie())
        zeigen(new frm_y(blatt_, auswahl, this));
    else if (auswahl.Art == Blattelement::Logo)
        zeigen(new frm_logo(blatt_, auswahl, this));
    else
        zeigen(new frm_eigenschaften(blatt_, auswahl, this));
}

void frm_Formeditor::zeigen(frm_Formeditor_frames* dialog) {
    dialog->centre();
    dialog->openModal();
    label_modus->setText("Auswahl");
    const Blattelement element = dialog->Element();
    const bool verworfen = element.Index < 0;
    VSPrinter1->waehlen(verworfen ? Blattelement() : element);
    if (!verworfen)
        VSPrinter1->setFocus(); // Enter opens its menu
    aktualisieren();
}

void frm_Formeditor::Menue_zeigen(const QPoint& ort) {
    const Blattelement auswahl = VSPrinter1->Auswahl();
    menue_Bearbeiten->setVisible(auswahl.Art == Blattelement::Zeile);
    menue_Loeschen->setVisible(!auswahl.istLinie());
    popupmenu1->popup(ort);
}

void frm_Formeditor::aktualisieren() {
    VSPrinter1->zeichnen();
    cmd_Speichern->setVisible(blatt_.geaendert());
}
