#include "database/Schema.h"
#include "editor/Anschriftfenster.h"
#include "editor/Kundenblatt.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QBoxLayout>

constexpr int Breite = 560, Breite_kurz = 70;

void Kundenblatt::aufbauen() {
    setObjectName("FRM_EditAdresse");
    setFixedWidth(Breite);
    const auto neu = [this](const char* spalte, const char* name, const char* tip = "") {
        auto* box = named(new TextBox, name);
        box->setTypingLimit(Textlaenge("Adressen", spalte));
        box->setToolTip(tip);
        felder_[spalte] = box;
        return box;
    };

    auto* titel = new Label("Kundenadresse");
    QFont fett = font();
    fett.setBold(true);
    titel->setFont(fett);

    auto* tx_suchnameneu = neu("Suchname", "tx_suchnameneu", "Suchname des Kunden");
    auto* Tx_BuKonto = neu("Konto", "Tx_BuKonto", "Zusatz zur Kundennummer (Buchungskonto)");
    Tx_BuKonto->setFixedWidth(Breite_kurz);
    Lb_Kundennummer = named(new Label, "Lb_Kundennummer");
    auto* kopf = new QHBoxLayout;
    look::space(kopf, false);
    for (QWidget* widget : std::initializer_list<QWidget*>{
             new Label("Suchname:"), tx_suchnameneu, new Label("Kd.-Nr.:"), Lb_Kundennummer, Tx_BuKonto})
        kopf->addWidget(widget);
    kopf->setStretchFactor(tx_suchnameneu, 1);

    const struct {
        const char *titel, *name, *tip;
    } zeilen[Anschriftzeilen.size()] = {
        {"Anrede:", "Tx_anrede", ""},
        {"Name:", "tx_anschrift1", "Anschrift 1. Zeile"},
        {"", "tx_anschrift2", "Anschrift 2. Zeile"},
        {"", "tx_anschrift3", "Anschrift 3. Zeile"},
        {"Strasse:", "tx_strasse", "Strasse und Hausnummer bzw. PSF"},
        {"Land:", "tx_LKZ", "Länderkennzeichen"},
        {"PLZ/Ort:", "tx_PLZ", "PLZ"},
        {"", "tx_ort", "Ort"},
    };
    auto* anschrift = new QGridLayout;
    look::space(anschrift, false);
    for (int i = 0; i < int(Anschriftzeilen.size()); ++i) {
        const Anschriftzeile& art = Anschriftzeilen[size_t(i)];
        const auto& [beschriftung, name, tip] = zeilen[i];
        TextBox* box = neu(art.Spalte, name, tip);
        const bool kurz = i == 5 || i == 6;
        if (kurz)
            box->setFixedWidth(Breite_kurz);
        if (i == 7) {
            anschrift->addWidget(box, 6, 2);
            continue;
        }
        anschrift->addWidget(new Label(beschriftung), i, 0);
        anschrift->addWidget(box, i, 1, 1, kurz ? 1 : 2);
    }

    auto* daneben = new QGridLayout;
    look::space(daneben, false);
    const struct {
        const char *titel, *spalte, *name;
    } weitere[] = {
        {"Tel1:", "Telefon1", "Tx_telefon1"}, {"Tel2:", "Telefon2", "Tx_telefon2"},
        {"Mob.:", "Mobil", "tx_Mobil"},       {"Fax:", "Fax", "tx_fax"},
        {"E-Mail:", "EMail", "tx_email"},
    };
    for (const auto& [beschriftung, spalte, name] : weitere) {
        const int zeile = daneben->rowCount();
        daneben->addWidget(new Label(beschriftung), zeile, 0);
        daneben->addWidget(neu(spalte, name), zeile, 1);
    }
    daneben->setRowStretch(daneben->rowCount(), 1);

    auto* cmd_SpeichernADR = named(new QPushButton("Speichern"), "cmd_SpeichernADR");
    on(cmd_SpeichernADR, &QPushButton::clicked, this, &Kundenblatt::Speichern_gewuenscht);

    auto* alles = new QGridLayout(this);
    look::space(alles, false);
    alles->setHorizontalSpacing(2 * look::margin);
    alles->addWidget(titel, 0, 0, 1, 2);
    alles->addLayout(kopf, 1, 0, 1, 2);
    alles->addLayout(anschrift, 2, 0);
    alles->addLayout(daneben, 2, 1);
    alles->addWidget(cmd_SpeichernADR, 3, 0, 1, 2, Qt::AlignRight);
}
