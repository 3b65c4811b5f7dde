#include "dbtools/Frm_tabelle.h"

#include "articleupkeep/Artikelloeschung.h"
#include "dbtools/Konsistenzbaum.h"
#include "dbtools/Textimportrahmen.h"
#include "platform/forms/Boxes.h"
#include "platform/forms/Look.h"
#include "shell/Hinweise.h"
#include "shell/UI_Modul.h"

#include <QBoxLayout>

static void Hinterlegungen_einlesen(const CVS_Datei& datei) {
    const Hinterlegungsimport ergebnis = Importieren_Hinterlegungen(datei);
    Hinweise_zeigen(
        QStringList(QString("Für %1 Artikel wurde die Hinterlegung aktualisiert.").arg(ergebnis.Ersetzte))
        + ergebnis.Fehler);
}

Frm_tabelle::Frm_tabelle()
    : Modulfenster("Frm_tabelle", "AST_Tabelle"), SSTree1(new Konsistenzbaum),
      tx_SQL(named(new MemoBox, "tx_SQL")), VSFlexGrid2(named(new Grid, "VSFlexGrid2")),
      importleiste_(new SidePane("AST_Allgemein_eigenschaft", this)), importrahmen_(new Textimportrahmen) {
    setWindowTitle("Systemhaus - Konsistenz");
    setBaum_sichtbar(false);
    const auto knopf = [this](int index, const char* bild, const char* text, const char* tip, auto befehl) {
        PictureButton* neuer = Knopf("cmd1", index, bild, text, tip);
        on(neuer, &PictureButton::clicked, this, befehl);
        kopf()->addWidget(neuer);
    };
    knopf(3, "view-refresh", "Prüfen", "Konsistenztest wiederholen", [this] {
        Blatt_zeigen("SSTree1");
        SSTree1->Pruefen_Konsistenz();
    });
    knopf(6, "tools-wizard", "Korrekt.", "Konsistenz herstellen", [this] {
        Blatt_zeigen("SSTree1");
        SSTree1->Herstellen_Konsistenz();
    });
    knopf(1, "view-list-details", "Artikel", "Artikelauswahl nach Kategorie und Alphabet",
          [this] { Anzeigen_Artikeltabelle(); });
    knopf(7, "document-import", "Hinterl.", "Hinterlegung Leistung-Artikel einlesen",
          [this] { Import_oeffnen("Artikelstamm Hinterlegungs-Import", {}, Hinterlegungen_einlesen); });
    knopf(8, "document-import", "Gruppen", "Alternativgruppe importieren", [this] {
        Import_oeffnen("Artikelstamm Gruppen-Import",
                       {.Trennzeichen = "Tab", .Apostroph = true, .Kopfzeile = false},
                       Importieren_Alternativgruppen);
    });
    kopf()->addStretch();

    tx_SQL->setPlaceholderText("Bedingung, zum Beispiel  A.Warengruppe='10' and A.VK_Liste>0");
    auto* tabelle = new QWidget;
    auto* seite = new QVBoxLayout(tabelle);
    look::space(seite, false);
    seite->addWidget(tx_SQL, 1);
    seite->addWidget(VSFlexGrid2, 4);
    Blatt("SSTree1", SSTree1);
    Blatt("Pic_Tabelle", tabelle);

    importleiste_->addFrame(importrahmen_);
    on(importrahmen_, &Eingaberahmen::fertig, importleiste_, [this] { importleiste_->hide(); });

    resize(960, 640);
    Fensterposition_laden(*this, FM_Name);
    guarded(Wissensreste_loeschen);
}

void Frm_tabelle::Anzeigen_Artikeltabelle() {
    const BusyPointer beschaeftigt;
    Blatt_zeigen("Pic_Tabelle");
    auto neue = std::make_unique<Artikelliste>(Listenwahl{.Bedingung = tx_SQL->text().trimmed()},
                                               Artikelliste::Allgemein);
    if (!neue->zeigen(VSFlexGrid2)) // the old one stays
        return;
    Tabelle_Artikel = std::move(neue);
    StatusBar1->setText(1, Satzzahl(VSFlexGrid2->rowCount()));
}

void Frm_tabelle::Import_oeffnen(const QString& titel, const CVS_Datei& vorgabe,
                                 const std::function<void(const CVS_Datei&)>& einlesen) {
    importrahmen_->vorbereiten(vorgabe, einlesen);
    importleiste_->setWindowTitle(titel);
    importleiste_->openFrame(importrahmen_->objectName());
    importrahmen_->setFocus();
}
