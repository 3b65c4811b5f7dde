#include "database/Schema.h"
#include "layoutwindows/FRM_Firmendaten.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QBoxLayout>
#include <QGroupBox>

namespace {
struct Adressbox {
    int index;
    const char *Spalte, *Titel, *Tip;
    int zeile, stelle, breite; ///< in the grid
};
const Adressbox Adressboxen[] = {
    {0, "anschrift1", "Anschrift:", "", 0, 1, 5},
    {1, "anschrift2", "", "", 1, 1, 5},
    {2, "anschrift3", "", "", 2, 1, 5},
    {3, "strasse", "Strasse:", "", 3, 1, 5},
    {4, "lkz", "Land,PLZ,Ort:", "", 4, 1, 1},
    {5, "plz", "", "", 4, 2, 1},
    {6, "ort", "", "", 4, 3, 3},
    {8, "telefon1", "Telefon1:", "Telefon ", 5, 1, 3},
    {9, "telefon2", "Telefon2:", "Telefon ", 6, 1, 3},
    {10, "mobil", "Mobil-Tel.:", "Mobilfunk", 5, 5, 1},
    {11, "fax", "Fax:", "Fax-Nummer", 6, 5, 1},
    {12, "email", "E-Mail:", "E-Mail-Adresse ", 7, 1, 5},
};
} // namespace

void FRM_Firmendaten::aufbauen() {
    setObjectName("FRM_Firmendaten");
    auto* felder = new QGridLayout(this);
    look::space(felder);
    QWidget* vorher = nullptr;
    const auto folgt = [&](QWidget* feld) {
        if (vorher)
            setTabOrder(vorher, feld);
        vorher = feld;
    };
    for (const Adressbox& art : Adressboxen) {
        TextBox* box = TX_Adresse[art.Spalte] = named(new TextBox, "TX_Adresse", art.index);
        box->setTypingLimit(Textlaenge("Firmendaten", art.Spalte));
        box->setToolTip(art.Tip);
        felder->addWidget(box, art.zeile, art.stelle, 1, art.breite);
        if (*art.Titel)
            felder->addWidget(new Label(art.Titel), art.zeile, art.stelle - 1);
        folgt(box);
    }
    TX_Adresse["lkz"]->setMaximumWidth(50);
    TX_Adresse["plz"]->setMaximumWidth(80);
    felder->setColumnStretch(3, 1);
    felder->setColumnStretch(5, 2);
    felder->addWidget(Logorahmen(), 0, 6, 6, 1, Qt::AlignTop);

    tx_adresse_firma = named(new TextBox, "tx_adresse_firma");
    tx_adresse_firma->setTypingLimit(Textlaenge("db_version", "anschrift"));
    tx_adresse_firma->setToolTip("Absenderadresse im Adressfeld");
    Chk_Firmenadresse = named(new CheckBox("nicht verwenden"), "Chk_Firmenadresse");
    Command4 = named(new QPushButton("Übernehmen"), "Command4");
    look::keepPlace(Command4);
    felder->setRowMinimumHeight(8, look::margin);
    felder->addWidget(new Label("Adresse:"), 9, 0);
    felder->addWidget(tx_adresse_firma, 9, 1, 1, 6);
    felder->addWidget(Chk_Firmenadresse, 10, 1, 1, 5);
    auto* hinweis = hintLabel("Die Zeile „Adresse“ steht über der Anschrift des Kunden. Anschrift, Telefon, "
                              "Bankverbindung und Steuernummer auf dem Briefpapier ändern Sie unter "
                              "„Seitenformat“ mit „Bearbeiten“.");
    hinweis->setWordWrap(true);
    felder->setRowMinimumHeight(11, look::margin);
    felder->addWidget(hinweis, 12, 1, 1, 6);
    felder->setRowStretch(13, 1);
    felder->addWidget(Command4, 14, 6, Qt::AlignRight);
    for (QWidget* feld : std::initializer_list<QWidget*>{tx_adresse_firma, Chk_Firmenadresse, cmd_Logo,
                                                         logo_indenttop, logo_height, Command4})
        folgt(feld);
}

QWidget* FRM_Firmendaten::Logorahmen() {
    auto* rahmen = named(new QGroupBox("Firmenlogo"), "Frm_logo");
    auto* felder = new QGridLayout(rahmen);
    look::space(felder);
    cmd_Logo = named(new PictureButton("document-open", "Firmenlogo auswählen und zuordnen"), "cmd_Logo");
    cmd_Logo->setText("Auswählen");
    tx_logo = named(new Label, "tx_logo");
    tx_logo->setShortens(true);
    tx_logo->setMinimumWidth(150);
    felder->addWidget(cmd_Logo, 0, 0);
    felder->addWidget(tx_logo, 0, 1);
    const auto mass = [&](const QString& titel, QWidget* feld, int zeile) {
        feld->setToolTip("in Twips: 567 sind ein Zentimeter");
        felder->addWidget(new Label(titel), zeile, 0);
        felder->addWidget(feld, zeile, 1);
    };
    logo_indenttop = named(new NumberBox, "logo_indenttop");
    logo_height = named(new NumberBox, "logo_height");
    for (NumberBox* box : {logo_indenttop, logo_height}) {
        box->setForm({"0"});
        box->setTypingLimit(5);
    }
    tx_width = named(new Label, "tx_width");
    mass("Abstand oben:", logo_indenttop, 1);
    mass("Höhe:", logo_height, 2);
    mass("Breite:", tx_width, 3);
    return rahmen;
}
