#include "layoutwindows/Blattskizze.h"
#include "layoutwindows/FRM_Firmendaten.h"
#include "layoutwindows/V_Blattlayout.h"
#include "platform/forms/Look.h"
#include "platform/print/PrintOutput.h"

#include <QBoxLayout>
#include <QTabWidget>

void V_Blattlayout::aufbauen() {
    setWindowTitle("Seitenlayout Angebot, Rechnung und alle anderen Dokumente");
    TabStrip1 = named(new QTabWidget, "TabStrip1");
    auto* alles = new QVBoxLayout(this);
    look::space(alles);
    alles->addWidget(TabStrip1);
    const int format = TabStrip1->addTab(Seitenformat(), "Seitenformat");
    TabStrip1->setTabToolTip(format, "Einstellung der Seitenränder und Schriftfeldpositionen");
    Firmendaten = new FRM_Firmendaten;
    TabStrip1->addTab(Firmendaten, "Firmendaten");
    resize(900, 730);
}

QWidget* V_Blattlayout::Seitenformat() {
    Skizze = named(new Blattskizze, "Skizze");
    auto* skizze = new QVBoxLayout;
    look::space(skizze, false);
    skizze->addWidget(Skizze, 1);
    skizze->addWidget(
        named(new Label("Alle Angaben in cm. Zum Ändern ziehen Sie die Marken mit der Maus."), "Label4", 0),
        0, Qt::AlignHCenter);

    Cb_drucker = named(new ComboBox, "Cb_drucker");
    Cb_drucker->setToolTip("Bestimmt verwendeten Drucker und ein Seitenlayout");
    for (const char* layout : Drucklayoutnamen)
        Cb_drucker->add(layout);
    Lb_druckername = named(new Label, "Lb_druckername");
    Lb_druckername->setToolTip("Name des aktuell verwendeten Druckers");
    Lb_druckername->setShortens(true);
    auto* drucker = new QHBoxLayout;
    look::space(drucker, false);
    drucker->addWidget(new Label("Drucker:"));
    drucker->addWidget(Lb_druckername, 1);
    cb_druckerliste = named(new ComboBox, "cb_druckerliste");
    cb_druckerliste->setToolTip("Auswahl eines Druckers für das Drucker-Layout");
    cb_druckerliste->addItems(printerNames());
    on(cb_druckerliste, &ComboBox::chosen, this,
       [this] { Skizze->zeigen(Skizze->Werte(), paperOf(cb_druckerliste->currentText())); });
    tx_Kopien = named(new NumberBox, "tx_Kopien");
    tx_Kopien->setForm({"##0"});
    tx_Kopien->setRange({0, 999});
    tx_Kopien->setTypingLimit(3);
    tx_Kopien->setMaximumWidth(60);
    tx_Kopien->setToolTip("Voreinstellung der Anzahl v. Kopien");
    auto* kopien = new QHBoxLayout;
    look::space(kopien, false);
    kopien->addWidget(named(new Label("Anz.:"), "Label5"));
    kopien->addWidget(tx_Kopien);
    kopien->addStretch();
    auto* uebernehmen = named(new QPushButton("Übernehmen"), "Command1");
    on(uebernehmen, &QPushButton::clicked, this, &V_Blattlayout::speichern);

    auto* felder = new QVBoxLayout;
    look::space(felder, false);
    felder->addWidget(named(new Label("Drucker-Layoutname"), "Label3"));
    felder->addWidget(Cb_drucker);
    felder->addSpacing(look::margin);
    felder->addLayout(drucker);
    felder->addWidget(cb_druckerliste);
    felder->addLayout(kopien);
    felder->addSpacing(look::margin);
    felder->addWidget(Briefpapierzeile());
    felder->addStretch();
    felder->addWidget(uebernehmen, 0, Qt::AlignRight);

    auto* seite = new QWidget;
    auto* spalten = new QHBoxLayout(seite);
    look::space(spalten);
    spalten->setSpacing(2 * look::margin);
    spalten->addLayout(skizze, 3);
    spalten->addLayout(felder, 2);
    return seite;
}

QWidget* V_Blattlayout::Briefpapierzeile() {
    Briefpapierfelder = new QWidget;
    look::keepPlace(Briefpapierfelder);
    tx_FormlayoutFile = named(new TextBox, "tx_FormlayoutFile");
    on(tx_FormlayoutFile, &TextBox::left, this,
       [this] { Skizze->setBriefpapier(tx_FormlayoutFile->text()); });

    auto* felder = new QGridLayout(Briefpapierfelder);
    look::space(felder, false);
    felder->addWidget(named(new Label("Formlayout-File"), "lb_Formlayout"), 0, 0, 1, 4);
    felder->addWidget(tx_FormlayoutFile, 1, 0, 1, 4);
    const auto knopf = [&](const char* name, const char* bild, const char* wort, const char* tip,
                           auto aktion) {
        auto* neu = named(new PictureButton(bild, tip), name);
        neu->setText(wort);
        on(neu, &PictureButton::clicked, this, aktion);
        felder->addWidget(neu, 2, felder->count() - 2);
    };
    knopf("cmd_Formlayout", "document-open", "Auswählen", "Briefpapiervorlage auswählen",
          &V_Blattlayout::Briefpapier_waehlen);
    knopf("cmd_Formlayout_leer", "edit-clear", "Ausschalten", "Briefpapiervorlage ausschalten",
          [this] { Briefpapier_zeigen({}); });
    knopf("cmd_BriepapierEditor", "document-edit", "Bearbeiten", "Briefpapiereditor starten",
          &V_Blattlayout::Briefpapier_bearbeiten);
    felder->setColumnStretch(3, 1);
    return Briefpapierfelder;
}
