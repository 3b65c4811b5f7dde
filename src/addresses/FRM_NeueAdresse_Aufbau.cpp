#include "addresses/FRM_NeueAdresse.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QBoxLayout>

constexpr int Breite = 640, Breite_kurz = 70;

namespace {
class Ziffernbox : public TextBox {
    bool accepts(const QString& text) const override {
        return std::all_of(text.begin(), text.end(), [](QChar c) { return c >= u'0' && c <= u'9'; });
    }
};
} // namespace

template<class Box = TextBox>
static Box* neueBox(const char* name, const char* tip = "") {
    auto* box = named(new Box, name);
    box->setToolTip(tip);
    return box;
}

void FRM_NeueAdresse::aufbauen(bool uebernehmen) {
    setObjectName("FRM_NeueAdresse");
    setFixedWidth(Breite);

    tx_suchnameneu = neueBox("tx_suchnameneu", "Suchname des Kunden");
    tx_signatur = neueBox("tx_signatur", "Signatur (Kürzel) des Mitarbeiters");
    tx_Kundennummer = neueBox<Ziffernbox>("tx_Kundennummer");
    tx_Kundennummer->setTypingLimit(10);
    tx_anschrift1 = neueBox("tx_anschrift1", "Anschrift 1. Zeile");
    auto* tx_anschrift2 = neueBox("tx_anschrift2", "Anschrift 2. Zeile");
    auto* tx_anschrift3 = neueBox("tx_anschrift3", "Anschrift 3. Zeile");
    auto* tx_strasse = neueBox("tx_strasse", "Strasse und Hausnummer bzw. PSF");
    auto* tx_LKZ = neueBox("tx_LKZ", "Länderkennzeichen");
    auto* tx_PLZ = neueBox("tx_PLZ", "PLZ");
    auto* tx_ort = neueBox("tx_ort", "Ort");
    auto* Tx_telefon1 = neueBox("Tx_telefon1");
    auto* Tx_telefon2 = neueBox("Tx_telefon2");
    auto* tx_Mobil = neueBox("tx_Mobil");
    auto* tx_fax = neueBox("tx_fax");
    auto* tx_email = neueBox("tx_email");
    tx_Konto = neueBox("tx_Konto");
    for (TextBox* box : {tx_signatur, tx_Kundennummer, tx_LKZ, tx_PLZ, tx_Konto})
        box->setFixedWidth(Breite_kurz);

    Lb_Kunde = named(new Label, "Lb_Kunde");
    Lb_Kundennummer = named(new Label("Kd-Nr.:"), "Lb_Kundennummer");
    auto* lb_signatur = named(new Label("Sign.:"), "lb_signatur");
    auto* Lb_Email = named(new Label("E-Mail:"), "Lb_Email");
    felder_ = {
        {tx_suchnameneu, "Suchname", "Suchname"},
        {tx_signatur, "", "Signatur", lb_signatur},
        {tx_Kundennummer, "Nummer", ""},
        {tx_anschrift1, "Anschrift1", "Anschrift1"},
        {tx_anschrift2, "Anschrift2", "Anschrift2"},
        {tx_anschrift3, "Anschrift3", "Anschrift3"},
        {tx_strasse, "Strasse", "Strasse"},
        {tx_LKZ, "LKZ", "LKZ"},
        {tx_PLZ, "PLZ", "PLZ"},
        {tx_ort, "Ort", "Ort"},
        {Tx_telefon1, "Telefon1", "Telefon1"},
        {Tx_telefon2, "Telefon2", "Telefon2"},
        {tx_Mobil, "Mobil", "Mobil"},
        {tx_fax, "Fax", "Fax"},
        {tx_email, "EMail", "", Lb_Email},
        {tx_Konto, "Konto", "Konto_Provision"},
    };

    auto* anschrift = new QGroupBox("Anschrift");
    auto* zeilen = new QGridLayout(anschrift);
    look::space(zeilen);
    zeilen->addWidget(tx_anschrift1, 0, 0, 1, 3);
    zeilen->addWidget(tx_anschrift2, 1, 0, 1, 3);
    zeilen->addWidget(tx_anschrift3, 2, 0, 1, 3);
    zeilen->addWidget(new Label("Straße:"), 3, 0);
    zeilen->addWidget(tx_strasse, 3, 1, 1, 2);
    zeilen->addWidget(new Label("Land:"), 4, 0);
    zeilen->addWidget(tx_LKZ, 4, 1);
    zeilen->addWidget(new Label("PLZ/Ort:"), 5, 0);
    zeilen->addWidget(tx_PLZ, 5, 1);
    zeilen->addWidget(tx_ort, 5, 2);

    // Number and signature share one place: a record has either.
    auto* kopf = new QHBoxLayout;
    look::space(kopf, false);
    for (QWidget* widget :
         std::initializer_list<QWidget*>{new Label("Suchname:"), tx_suchnameneu, lb_signatur, tx_signatur,
                                         Lb_Kundennummer, Lb_Kunde, tx_Kundennummer})
        kopf->addWidget(widget);
    kopf->setStretchFactor(tx_suchnameneu, 1);

    auto* daneben = new QGridLayout; // its lines stand beside those of the postal address
    look::space(daneben, false);
    daneben->setContentsMargins(0, 0, 0, look::margin);
    daneben->setRowStretch(0, 1);
    const std::pair<Label*, TextBox*> weitere[] = {
        {new Label("Tel1:"), Tx_telefon1},
        {new Label("Tel2:"), Tx_telefon2},
        {new Label("Mob.:"), tx_Mobil},
        {new Label("Fax:"), tx_fax},
        {Lb_Email, tx_email},
        {new Label("Konto:"), tx_Konto},
    };
    for (const auto& [titel, box] : weitere) {
        const int zeile = daneben->rowCount();
        daneben->addWidget(titel, zeile, 0);
        daneben->addWidget(box, zeile, 1);
    }

    auto* cmd_matchcode = named(new QPushButton("Speichern"), "cmd_matchcode");
    cmd_matchcode->setShortcut(QKeySequence("Ctrl+S"));
    auto* cmd_uebernehmen = named(new QPushButton("Übernehmen"), "cmd_command1");
    cmd_uebernehmen->setVisible(uebernehmen);
    on(cmd_matchcode, &QPushButton::clicked, this, [this] { speichern(false); });
    on(cmd_uebernehmen, &QPushButton::clicked, this, [this] { speichern(true); });
    auto* knoepfe = new QHBoxLayout;
    look::space(knoepfe, false);
    knoepfe->addStretch();
    knoepfe->addWidget(cmd_matchcode);
    knoepfe->addWidget(cmd_uebernehmen);

    auto* alles = new QGridLayout(this);
    look::space(alles);
    alles->setHorizontalSpacing(2 * look::margin);
    alles->addLayout(kopf, 0, 0, 1, 2);
    alles->addWidget(anschrift, 1, 0);
    alles->addLayout(daneben, 1, 1);
    alles->addLayout(knoepfe, 2, 0, 1, 2);

    const QList<QWidget*> folge = {
        tx_suchnameneu, tx_signatur, tx_Kundennummer, tx_anschrift1, tx_anschrift2, tx_anschrift3,
        tx_strasse,     tx_LKZ,      tx_PLZ,          tx_ort,        Tx_telefon1,   Tx_telefon2,
        tx_Mobil,       tx_fax,      tx_email,        tx_Konto,      cmd_matchcode, cmd_uebernehmen};
    for (int i = 1; i < folge.size(); ++i)
        setTabOrder(folge[i - 1], folge[i]);
}
