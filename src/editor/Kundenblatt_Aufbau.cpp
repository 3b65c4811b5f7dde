#include "editor/Kundenblatt.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QBoxLayout>

constexpr int Breite = 560, Breite_kurz = 70;

void Kundenblatt::aufbauen() {
    setObjectName("FRM_EditAdresse");
    setFixedWidth(Breite);
    auto* titel = new Label("Kundenadresse");
    QFont fett = font();
    fett.setBold(true);
    titel->setFont(fett);

    auto* tx_suchnameneu = named(new TextBox, "tx_suchnameneu");
    tx_suchnameneu->setToolTip("Suchname des Kunden");
    auto* Tx_BuKonto = named(new TextBox, "Tx_BuKonto");
    Tx_BuKonto->setToolTip("Zusatz zur Kundennummer (Buchungskonto)");
    Tx_BuKonto->setFixedWidth(Breite_kurz);
    Lb_Kundennummer = named(new Label, "Lb_Kundennummer");
    auto* kopf = new QHBoxLayout;
    look::space(kopf, false);
    for (QWidget* widget : std::initializer_list<QWidget*>{
             new Label("Suchname:"), tx_suchnameneu, new Label("Kd.-Nr.:"), Lb_Kundennummer, Tx_BuKonto})
        kopf->addWidget(widget);
    kopf->setStretchFactor(tx_suchnameneu, 1);

    felder_ = new Adressfelder({"Konto"}, false);
    felder_->Kopffeld(tx_suchnameneu, "Suchname", "");
    felder_->Kopffeld(Tx_BuKonto, "Konto", "");

    auto* cmd_SpeichernADR = named(new QPushButton("Speichern"), "cmd_SpeichernADR");
    on(cmd_SpeichernADR, &QPushButton::clicked, this, &Kundenblatt::Speichern_gewuenscht);

    auto* alles = new QVBoxLayout(this); // Tab follows it
    look::space(alles, false);
    alles->addWidget(titel);
    alles->addLayout(kopf);
    alles->addWidget(felder_);
    alles->addWidget(cmd_SpeichernADR, 0, Qt::AlignRight);
}
