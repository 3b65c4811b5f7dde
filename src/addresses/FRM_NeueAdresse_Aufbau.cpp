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

void FRM_NeueAdresse::aufbauen(bool uebernehmen) {
    setObjectName("FRM_NeueAdresse");
    setFixedWidth(Breite);

    auto* tx_suchnameneu = named(new TextBox, "tx_suchnameneu");
    tx_suchnameneu->setToolTip("Suchname des Kunden");
    auto* tx_signatur = named(new TextBox, "tx_signatur");
    tx_signatur->setToolTip("Signatur (Kürzel) des Mitarbeiters");
    auto* tx_Kundennummer = named(new Ziffernbox, "tx_Kundennummer");
    tx_Kundennummer->setTypingLimit(10);
    for (TextBox* box : {tx_signatur, static_cast<TextBox*>(tx_Kundennummer)})
        box->setFixedWidth(Breite_kurz);
    Lb_Kunde = named(new Label, "Lb_Kunde");
    Lb_Kundennummer = named(new Label("Kd-Nr.:"), "Lb_Kundennummer");
    auto* lb_signatur = named(new Label("Sign.:"), "lb_signatur");

    felder_ = new Adressfelder({"Anrede"});
    felder_->Kopffeld(tx_suchnameneu, "Suchname", "Suchname");
    felder_->Kopffeld(tx_signatur, "", "Signatur", lb_signatur);
    felder_->Kopffeld(tx_Kundennummer, "Nummer", "");

    // Number and signature share one place: a record has either.
    auto* kopf = new QHBoxLayout;
    look::space(kopf, false);
    for (QWidget* widget :
         std::initializer_list<QWidget*>{new Label("Suchname:"), tx_suchnameneu, lb_signatur, tx_signatur,
                                         Lb_Kundennummer, Lb_Kunde, tx_Kundennummer})
        kopf->addWidget(widget);
    kopf->setStretchFactor(tx_suchnameneu, 1);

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

    auto* alles = new QVBoxLayout(this); // Tab follows it
    look::space(alles);
    alles->addLayout(kopf);
    alles->addWidget(felder_);
    alles->addLayout(knoepfe);
}
