#include "database/Schema.h"
#include "layoutwindows/FRM_Rechnungstexte.h"
#include "platform/forms/Look.h"

#include <QBoxLayout>
#include <QTabWidget>

namespace {
/// A kind of document that has texts before and after its positions.
struct Textart {
    int index;
    const char *Key, *Titel, *Vorsatz, *Nachsatz;
    const char* Suchen; ///< tip of the buttons, behind "Vorsatz " and "Nachsatz "
};
const QList<Textart> Textarten[] = {
    {{0, "Rechnung", "Rechnung", "Rechnung", "Rechnung", "zur Rechnung"},
     {1, "Gutschrift", "Gutschrift", "Gutschrift", "Gutschrift", "zur Gutschrift"},
     {2, "Sonstige", "Sonstige", "sonstige Rechnungen", "sonstige Rechnung", "sonstige Rechnung"}},
    {{6, "Erinnerung", "Erinnerung", "Zahlungserinnerung", "Zahlungserinnerung",
      "zur Mahnung (Stufe Erinnerung)"},
     {3, "Mahnung1", "1.Mahnung", "1. Mahnung", "1. Mahnung", "zur Mahnung (Stufe 1. Mahnung)"},
     {4, "Mahnung2", "2.Mahnung", "2. Mahnung", "2. Mahnung", "zur Mahnung (Stufe 2. Mahnung)"},
     {5, "Mahnung3", "3.Mahnung", "3. Mahnung", "3. Mahnung", "zur Mahnung (Stufe 3. Mahnung)"}},
    {{7, "Angebot", "Angebot", "Angebot", "Angebot", "zum Angebot"},
     {8, "Auftrag", "Auftrag", "Auftrag", "Auftrag", "zum Auftrag"},
     {9, "Provision", "Provision", "", "", ""}}, // its files are only kept
};
} // namespace

void FRM_Rechnungstexte::aufbauen() {
    Seiten = named(new QTabWidget, "TabStrip1");
    auto* alles = new QVBoxLayout(this);
    look::space(alles);
    alles->addWidget(Seiten);

    QGridLayout* seite = Seite_anlegen(Rechnungen, "Rechnungstexte", "Einstellung der Texte für Rechnung");
    Nummernfeld(seite, Kreise[1], "tx_rnummer", "letzte vergebene Rechnungsnummer");
    Maskenfeld(seite, Masken[2], Kreise[1].Box, "tx_RFormat", "lb_RFormat",
               "Maske Re.-Nr.:", "Rechnungsnummer");

    Seite_anlegen(Mahnungen, "Mahnungstexte", "Einstellung der Texte für Mahnungen");

    seite = Seite_anlegen(Vorgaenge, "Vorgangstexte", "Einstellung der Texte für Angebot/Auftrag");
    Nummernfeld(seite, Kreise[0], "tx_Anummer", "letzte vergebene Angebots/Auftragsnummer");
    Maskenfeld(seite, Masken[0], Kreise[0].Box, "tx_ANFormat", "lb_ANFormat",
               "Maske Ang.-Nr.:", "Angebotsnummer");
    Maskenfeld(seite, Masken[1], Kreise[0].Box, "tx_AFormat", "LB_Aformat",
               "Maske AB.-Nr.:", "Auftragsnummer");

    const auto titel = [this](int index) {
        const char* arten[] = {"Rechnungen", "Mahnungen", "Angebot/Auftrag"};
        setWindowTitle(QString("Voreinstellung ") + arten[index]);
    };
    titel(0);
    on(Seiten, &QTabWidget::currentChanged, this, titel);
}

/// A tab with its texts and "Übernehmen". Returns the grid above the texts, for numbers and formats.
QGridLayout* FRM_Rechnungstexte::Seite_anlegen(Seite seite, const QString& titel, const QString& tip) {
    auto* blatt = named(new QWidget, "Pic_" + titel);
    const int tab = Seiten->addTab(blatt, titel);
    Seiten->setTabToolTip(tab, tip);

    auto* Nummernteil = new QWidget;
    Nummernteil->setVisible(mit_Datenbank_);
    auto* nummern = new QGridLayout(Nummernteil);
    look::space(nummern, false);
    nummern->setColumnStretch(2, 1);

    auto* texte = new QGridLayout;
    look::space(texte, false);
    texte->setColumnStretch(1, 1);
    texte->setColumnStretch(3, 1);
    texte->addWidget(new Label("Vorsatztext"), 0, 1);
    texte->addWidget(new Label("Nachsatz"), 0, 3);
    for (const Textart& art : Textarten[seite]) {
        const int zeile = texte->rowCount();
        auto* beschriftung = new Label(art.Titel);
        texte->addWidget(beschriftung, zeile, 0);
        beschriftung->setVisible(*art.Suchen);
        const auto feld = [&](const char* stelle, const QString& box, const QString& boxtip,
                              const QString& suchtip, int spalte) {
            TextBox* text = Textdateien[QString(stelle) + art.Key] = named(new TextBox, box, art.index);
            text->setToolTip(boxtip);
            text->setMinimumWidth(260);
            auto* suchen = named(new QPushButton("..."), QString("cmd_%1_suchen").arg(stelle), art.index);
            suchen->setFixedWidth(2 * look::controlHeight);
            suchen->setToolTip(suchtip);
            on(suchen, &QPushButton::clicked, this, [this, text] { Datei_waehlen(text); });
            texte->addWidget(text, zeile, spalte);
            texte->addWidget(suchen, zeile, spalte + 1);
            text->setVisible(*art.Suchen);
            suchen->setVisible(*art.Suchen);
        };
        feld("vor", "tx_vorquelle", QString("Vorsatztext ") + art.Vorsatz,
             QString("Vorsatz %1 suchen").arg(art.Suchen), 1);
        feld("nach", "tx_nachquelle", QString("Nachsatz ") + art.Nachsatz,
             QString("Nachsatz %1 suchen").arg(art.Suchen), 3);
    }

    auto* uebernehmen = named(new QPushButton("Übernehmen"), "Command1", seite);
    on(uebernehmen, &QPushButton::clicked, this, [this, seite] { Uebernehmen(seite); });

    auto* alles = new QVBoxLayout(blatt);
    look::space(alles);
    alles->addWidget(Nummernteil);
    alles->addSpacing(look::gap);
    alles->addLayout(texte);
    alles->addStretch();
    auto* unten = new QHBoxLayout;
    unten->addWidget(hintLabel("Die Texte selbst schreiben Sie unter „Vorgänge“ mit „Texte“."));
    unten->addStretch();
    unten->addWidget(uebernehmen);
    alles->addLayout(unten);
    return nummern;
}

void FRM_Rechnungstexte::Nummernfeld(QGridLayout* seite, Nummernkreis& kreis, const QString& name,
                                     const QString& titel) {
    kreis.Box = named(new NumberBox, name);
    kreis.Box->setForm({"0"});
    kreis.Box->setRange(Zahlenbereich("Nummern", kreis.Spalte));
    kreis.Box->setAlignment(Qt::AlignRight);
    seite->addWidget(new Label(titel), 0, 0);
    seite->addWidget(kreis.Box, 0, 1);
}

void FRM_Rechnungstexte::Maskenfeld(QGridLayout* seite, Maske& maske, NumberBox* nummer, const QString& box,
                                    const QString& anzeige, const QString& titel, const QString& wessen) {
    maske.Nummer = nummer;
    maske.Box = named(new TextBox, box);
    maske.Box->setTypingLimit(Textlaenge("Nummern", maske.Spalte));
    maske.Box->setToolTip("Maske zum Aufbau der " + wessen + " z.B. jjmm-00000 (jj: Jahr, mm: Monat)");
    maske.Anzeige = named(new Label, anzeige);
    const int zeile = seite->rowCount();
    seite->addWidget(new Label(titel), zeile, 0);
    seite->addWidget(maske.Box, zeile, 1);
    seite->addWidget(maske.Anzeige, zeile, 2);
}
