#include "editor/Adressblock.h"
#include "editor/Anschriftfenster.h"
#include "editor/Kundenblatt.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QBoxLayout>

static Label* neuer_Titel() {
    auto* titel = new Label("Kundenanschrift");
    QFont fett = titel->font();
    fett.setBold(true);
    titel->setFont(fett);
    return titel;
}

void Adressblock::aufbauen() {
    kunde_->hide();
    TX_adr = new Anschriftfenster("TX_adr");
    TX_adr->setObjectName("frm_adresse");
    Tx_lief = new Anschriftfenster("Tx_lief", true);
    Tx_lief->setObjectName("frm_liefer");
    titel_ = neuer_Titel();
    k_Nummer_alt = named(new Label, "k_Nummer_alt");

    const std::pair<const char*, const char*> knoepfe[] = {
        {"user-identity", "Kundenanschrift"},
        {"go-home", "Lieferanschrift"},
        {"document-edit", "weitere Adressdaten"},
        {"system-search", "Adresse auswählen"},
    };
    for (size_t i = 0; i < cmd_adresse.size(); ++i) {
        cmd_adresse[i] = named(new PictureButton(knoepfe[i].first, knoepfe[i].second), "cmd_adresse", int(i));
        cmd_adresse[i]->setFocusPolicy(Qt::TabFocus); // after a click, typing goes on where it was
    }

    auto* kopf = new QHBoxLayout;
    look::space(kopf, false);
    kopf->setSpacing(2);
    kopf->addWidget(titel_);
    kopf->addSpacing(look::margin);
    kopf->addWidget(new Label("Kd.-Nr.:"));
    kopf->addSpacing(2);
    kopf->addWidget(k_Nummer_alt);
    kopf->addStretch();
    for (const size_t i : {3, 2, 0, 1}) // the picker comes and goes without moving the others
        kopf->addWidget(cmd_adresse[i]);

    auto* alles = new QVBoxLayout(this);
    look::space(alles, false);
    alles->setSpacing(2);
    alles->addLayout(kopf);
    alles->addWidget(TX_adr);
    alles->addWidget(Tx_lief);
    alles->addStretch();

    brief_ = named(new QWidget, "Frame1");
    tx_adr1 = new Anschriftfenster("tx_adr1");
    adr_suchname = named(new Label, "adr_suchname");
    adr_suchname->setToolTip("Suchname des Kunden");
    auto* briefkopf = new QHBoxLayout;
    look::space(briefkopf, false);
    briefkopf->addStrut(look::controlHeight); // the address stands where it does beside the positions
    briefkopf->addWidget(neuer_Titel());
    briefkopf->addWidget(adr_suchname, 1);
    auto* brief = new QVBoxLayout(brief_);
    look::space(brief, false);
    brief->setSpacing(2);
    brief->addLayout(briefkopf);
    brief->addWidget(tx_adr1);
    Lieferanschrift_zeigen(false);
}

void Adressblock::Lieferanschrift_zeigen(bool lieferanschrift) {
    titel_->setText(lieferanschrift ? "Lieferanschrift" : "Kundenanschrift");
    TX_adr->setVisible(!lieferanschrift);
    Tx_lief->setVisible(lieferanschrift);
    cmd_adresse[0]->setVisible(lieferanschrift);
    cmd_adresse[1]->setVisible(!lieferanschrift);
}
