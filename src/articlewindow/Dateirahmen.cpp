#include "articlewindow/Dateirahmen.h"

#include "articleupkeep/Artikelset.h"
#include "articleupkeep/Korrekturliste.h"
#include "database/cl_Datenbank.h"
#include "exchange/Fragemodus.h"
#include "exchange/Preislistenexport.h"
#include "exchange/Preislistenimport.h"
#include "platform/files/Files.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Window.h"
#include "platform/text/Case.h"
#include "shell/Einstellungen.h"

FRM_Korrektur::FRM_Korrektur(Artikelsicht& sicht)
    : Dateirahmen("FRM_Korrektur", "Korrektur-File:"), sicht_(sicht) {
    datei_ = Dateizeilen({"tx_PfadKorrektur", "tx_FileKorrektur", "cmd_picPfadKorrektur"},
                         "Korrekturfile auswählen", "Korrektur-File (*.*)", Schreiben);
    Knopf("cmd_KorrekturFile", "Import", [this] {
        sicht_.Korrekturen().Laden_Korrekturfile(Lieferant_, datei_.Pfad());
        Q_EMIT fertig();
        sicht_.Liste_neu_laden();
    });
    Knopf("CMD_KorrekturFileSpeichern", "Speichern", [this] {
        const QString pfad = datei_.Pfad();
        if (files::fileExists(pfad) && !ask("Das File existiert bereits!\rÜberschreiben ?"))
            return;
        sicht_.Korrekturen().Speichern_Korrekturfile(Lieferant_, pfad, sicht_.Artikel_ids(true));
        Q_EMIT fertig();
    });
}

void FRM_Korrektur::vorbereiten() {
    datei_.Datei->clear();
    Lieferant_ = sicht_.Lieferant();
}

FRM_Hinterlegungsfile::FRM_Hinterlegungsfile() : Dateirahmen("FRM_Hinterlegungsfile", "Artikelset-File:") {
    datei_ = Dateizeilen({"tx_PfadHinterlegungsfile", "tx_Hinterlegungsfile", "pic_Hinterlegunsfile"},
                         "Pfad auswählen", "Artikelsets (*.txt)");
    Knopf("CMD_Hinterlegungsfile", "Import", [this] {
        Einlesen_Hinterlegungsfile(datei_.Pfad());
        Q_EMIT fertig();
    });
}

FRM_XMLExport::FRM_XMLExport(Artikelsicht& sicht) : Dateirahmen("FRM_XMLExport", "XML-File:") {
    datei_ =
        Dateizeilen({"tx_xmlpfad", "tx_xmlfile", "cmd_PicPfad"}, "Pfad auswählen", "XML (*.xml)", Schreiben);
    chk_XMLEKExport = named(new CheckBox("EK einschließen"), "chk_XMLEKExport");
    Chk_nurLeistungen = named(new CheckBox("nur Leistungen mit Hinterlegung"), "Chk_nurLeistungen");
    Chk_nurLeistungen->setToolTip("exportiert nur Artikelstamm und keine Preislistentexte");
    Zeile(chk_XMLEKExport);
    Zeile(Chk_nurLeistungen);
    Knopf("cmd_XMLExport", "Export", [this, &sicht] {
        datei_.Pfad();
        const auto geschrieben = Export_XML_Artikelstamm({.Ordner = datei_.Ordner->text(),
                                                          .Datei = datei_.Datei->text(),
                                                          .Gruppierung = sicht.Gruppierung(),
                                                          .nurArtikelstamm = Chk_nurLeistungen->isChecked(),
                                                          .mitEK = chk_XMLEKExport->isChecked(),
                                                          .Titel = window()->parentWidget()->windowTitle()});
        if (!geschrieben)
            return;
        Q_EMIT fertig();
        if (!geschrieben->isEmpty())
            sicht.melden("Gespeichert: " + geschrieben->join(", "));
    });
}

void FRM_XMLExport::vorbereiten() {
    datei_.leeren();
    chk_XMLEKExport->setChecked(false);
    Chk_nurLeistungen->setChecked(false);
}

FRM_XMLImport::FRM_XMLImport(Artikelsicht& sicht) : Dateirahmen("FRM_XMLImport", "XML-File:") {
    TabStripImport = named(new QTabBar, "TabStripImport");
    TabStripImport->addTab("Preislistenbestand");
    TabStripImport->addTab("Fragemodus");
    Zeile(TabStripImport);
    datei_ = Dateizeilen({"tx_xmlpfadimport", "tx_xmlfileimport", "cmd_PicPfadImport"}, "Pfad auswählen",
                         "XML (*.xml)");
    cbArchivImport = named(new ComboBox, "cbArchivImport");
    Hersteller_ = Zeile("Hersteller:", cbArchivImport);
    on(TabStripImport, &QTabBar::currentChanged, this, [this](int index) {
        cbArchivImport->setVisible(index == 0);
        Hersteller_->setVisible(index == 0);
    });
    Knopf("cmd_xmlimport", "Import", [this, &sicht] {
        const QString pfad = datei_.Pfad();
        const bool fertiger = TabStripImport->currentIndex() == 0
                                  ? Import_XML_Preislistenbestand(pfad, cbArchivImport->currentText())
                                  : Import_XML_Fragemodus(pfad);
        if (!fertiger)
            return;
        Q_EMIT fertig();
        sicht.Baum_neu_laden();
    });
}

void FRM_XMLImport::vorbereiten() {
    datei_.leeren();
    TabStripImport->setCurrentIndex(0);
    combo_Hersteller();
}

void FRM_XMLImport::combo_Hersteller() {
    const QString eigener = INI_Lesen("Allgemein", "Hersteller");
    cbArchivImport->clear();
    int gewaehlt = -1; // the import changes all his articles: no guess
    for (Recordset hersteller(oDatenbank->cn, "Select ID,Hersteller from ast_Hersteller order by ID");
         hersteller.next();) {
        if (text::same(hersteller[1].text(), eigener))
            gewaehlt = cbArchivImport->count();
        cbArchivImport->add(hersteller[0].text() + " - " + hersteller[1].text());
    }
    cbArchivImport->choose(gewaehlt);
}
