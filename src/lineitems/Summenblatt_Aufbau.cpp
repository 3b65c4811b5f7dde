#include "database/Belegkopf.h"
#include "database/Schema.h"
#include "lineitems/Summenblatt.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "shell/Einstellungen.h"

#include <QBoxLayout>
#include <QButtonGroup>
#include <QFormLayout>
#include <QGroupBox>
#include <QStackedWidget>

static const NumberForm Geld = {"#,##0.00", 100};
static constexpr int Betragsbreite = 92;

static NumberLabel* Betragsfeld(const char* name) {
    auto* feld = named(new NumberLabel, name);
    feld->setForm(Geld);
    feld->setMinimumWidth(Betragsbreite);
    QFont fett = feld->font();
    fett.setBold(true);
    feld->setFont(fett);
    return feld;
}

static NumberBox* Zahlenfeld(const char* name, const char* tip, const NumberForm& form, Range bereich) {
    auto* feld = named(new NumberBox, name);
    feld->setForm(form);
    feld->setRange(bereich);
    feld->setToolTip(tip);
    feld->setFixedWidth(Betragsbreite);
    return feld;
}

static void vergroessern(QWidget* text) {
    QFont gross = text->font();
    gross.setBold(true);
    gross.setPointSizeF(gross.pointSizeF() * 1.25);
    text->setFont(gross);
}

QWidget* Summenblatt::frm_summen_aufbauen() {
    cb_MwSt = named(new ComboBox, "Combo7");
    for (const int satz : {MwSt_Satz_des_Bueros(), 1900, 1600, 700, 0})
        MwSt_Satz_aufnehmen(satz);
    cb_Rabattgruppe = named(new ComboBox, "Combo1");
    cb_Rabattgruppe->setToolTip("Rabattgruppe: bestimmt die Preise aller rabattfähigen Positionen, auch "
                                "von Hand geänderte\nNachlaß auf die Summe: „FP“ über den Positionen");
    for (ComboBox* liste : {cb_MwSt, cb_Rabattgruppe}) {
        liste->setMinimumContentsLength(6);
        liste->setFocusPolicy(Qt::TabFocus); // after a click, typing goes on where it was
    }
    chk_Steuerschuldner = named(new CheckBox("Steuerschuld bei Leistungsempfänger"), "chk_Steuerschuldner");

    auto* steuer = new QFormLayout;
    look::space(steuer, false);
    steuer->setFieldGrowthPolicy(QFormLayout::FieldsStayAtSizeHint);
    steuer->addRow(named(new Label("MwSt.:"), "Label3", 3), cb_MwSt);
    steuer->addRow("Rabatt:", cb_Rabattgruppe);
    steuer->addRow(chk_Steuerschuldner);

    // From the bottom up, so that tax and gross sum stay in their places when a discount comes or goes.
    auto* summen = new QGridLayout;
    summen->setHorizontalSpacing(2 * look::gap);
    summen->setVerticalSpacing(2);
    summen->setRowStretch(0, 1);
    const auto zeile = [&](int nummer, QWidget* titel, NumberLabel* betrag) {
        summen->addWidget(titel, nummer, 0, Qt::AlignRight | Qt::AlignVCenter);
        summen->addWidget(betrag, nummer, 1);
    };
    const auto titel = [](int index, const char* text) { return named(new Label(text), "Label1", index); };
    lbl_Netto_gesamt = Betragsfeld("lbl_Netto_gesamt");
    lbl_Nachlass_Netto = Betragsfeld("lbl_Nachlass_Netto");
    lbl_Netto = Betragsfeld("lbl_Netto");
    lbl_mwst = Betragsfeld("lbl_mwst");
    lbl_BruttoGesamt = Betragsfeld("lbl_BruttoGesamt");
    LB_Mwst = named(new Label, "LB_Mwst");
    auto* satz = new QWidget;
    auto* teile = new QHBoxLayout(satz);
    teile->setContentsMargins({});
    teile->setSpacing(0);
    for (Label* teil : {titel(2, "MwSt ("), LB_Mwst, titel(4, "%):")})
        teile->addWidget(teil);
    auto *nachlass = titel(11, "Nachlaß:"), *netto = titel(12, "Netto:"), *brutto = titel(3, "Brutto:");
    Nachlasszeilen_ = {nachlass, lbl_Nachlass_Netto, netto, lbl_Netto};
    for (Label* text : {brutto, static_cast<Label*>(lbl_BruttoGesamt)})
        vergroessern(text);
    zeile(1, titel(1, "Netto ges.:"), lbl_Netto_gesamt);
    zeile(2, nachlass, lbl_Nachlass_Netto);
    zeile(3, netto, lbl_Netto);
    zeile(4, satz, lbl_mwst);
    zeile(5, brutto, lbl_BruttoGesamt);
    Lb_Abschlaege = hintLabel();
    summen->addWidget(Lb_Abschlaege, 6, 0, 1, 2, Qt::AlignRight);

    auto* rahmen = named(new QGroupBox("Gesamtbeträge"), "frm_summen");
    auto* alles = new QHBoxLayout(rahmen);
    look::space(alles);
    alles->setSpacing(2 * look::gap);
    alles->addLayout(steuer);
    alles->addWidget(frm_preisvorgabe_aufbauen());
    alles->addStretch();
    alles->addLayout(summen);
    for (QWidget* zeitweise : std::initializer_list<QWidget*>{frm_preisvorgabe, chk_Steuerschuldner})
        look::keepPlace(zeitweise);
    return rahmen;
}

QWidget* Summenblatt::frm_preisvorgabe_aufbauen() {
    const QString waehrung = einstellungen.Waehrung, rand = waehrung.size() < 2 ? " " : "";
    const QString texte[] = {"Festpreis", "% Nachlaß", "Nachlass [" + rand + waehrung + rand + "]", "Gesamt"};
    auto* arten = new QVBoxLayout;
    arten->setSpacing(2);
    for (const Option option : {Festpreis, Prozent, Betragsnachlass, Gesamt}) {
        opt_preis[option] = named(new OptionButton(texte[option]), "opt_preis", option);
        arten->addWidget(opt_preis[option]);
    }

    tx_Festbrutto = Zahlenfeld("tx_Festbrutto", "Festpreis", Geld, Zahlenbereich("Vorgang", "VK_brutto"));
    TX_nachlass_prozent = Zahlenfeld("TX_nachlass_prozent", "Nachlaß in Prozent", {"#,##0.00", 1},
                                     Zahlenbereich("Vorgang", "Nachlass_prozent"));
    tx_nachlass_dm =
        Zahlenfeld("tx_nachlass_dm", "Nachlaß als Betrag", Geld, Zahlenbereich("Vorgang", "Nachlass_netto"));
    auto* frm_brutto_netto = named(new QWidget, "frm_brutto_netto");
    auto* betrag = new QVBoxLayout(frm_brutto_netto);
    betrag->setContentsMargins({});
    betrag->setSpacing(2);
    betrag->addWidget(tx_nachlass_dm);
    // Without a group of their own the options around them would take them from the way of the Tab key.
    auto* gruppe = new QButtonGroup(frm_brutto_netto);
    for (int i = 0; i < 2; ++i) {
        Opt_brutto_netto[size_t(i)] =
            named(new OptionButton(i == 0 ? "Brutto" : "Netto"), "Opt_brutto_netto", i);
        betrag->addWidget(Opt_brutto_netto[size_t(i)]);
        gruppe->addButton(Opt_brutto_netto[size_t(i)]);
    }
    Opt_brutto_netto[0]->setChecked(true);
    betrag->addStretch();

    eingabe_ = new QStackedWidget;
    for (QWidget* feld : std::initializer_list<QWidget*>{tx_Festbrutto, TX_nachlass_prozent}) {
        auto* seite = new QWidget;
        auto* oben = new QVBoxLayout(seite);
        oben->setContentsMargins({});
        oben->addWidget(feld);
        oben->addStretch();
        eingabe_->addWidget(seite);
    }
    eingabe_->addWidget(frm_brutto_netto);
    eingabe_->addWidget(new QWidget);

    frm_preisvorgabe = named(new QWidget, "frm_preisvorgabe");
    auto* alles = new QHBoxLayout(frm_preisvorgabe);
    look::space(alles, false);
    alles->addLayout(arten);
    alles->addWidget(eingabe_);
    return frm_preisvorgabe;
}

QWidget* Summenblatt::Frm_MA_Summen_aufbauen() {
    lbl_MA_Ges = Betragsfeld("lbl_MA_Ges");
    lbl_MA_Zahlung = Betragsfeld("lbl_MA_Zahlung");
    tx_mahngebuehr =
        Zahlenfeld("tx_mahngebühr", "Mahngebühr", Geld, Zahlenbereich("Mahnung", "Versandkosten"));
    auto* zahlbetrag = named(new Label("Zahlbetrag:"), "Label1", 13);
    for (Label* text : {zahlbetrag, static_cast<Label*>(lbl_MA_Zahlung)})
        vergroessern(text);

    auto* rahmen = named(new QGroupBox("Mahnbeträge"), "Frm_MA_Summen");
    auto* summen = new QGridLayout(rahmen);
    look::space(summen);
    summen->setColumnStretch(0, 1);
    const std::pair<Label*, QWidget*> zeilen[] = {
        {named(new Label("Gesamt Brutto:"), "Label1", 15), lbl_MA_Ges},
        {named(new Label("Mahngebühr:"), "Label1", 14), tx_mahngebuehr},
        {zahlbetrag, lbl_MA_Zahlung},
    };
    summen->setRowStretch(0, 1);
    for (int i = 0; i < 3; ++i) {
        summen->addWidget(zeilen[i].first, i + 1, 1, Qt::AlignRight | Qt::AlignVCenter);
        summen->addWidget(zeilen[i].second, i + 1, 2);
    }
    return rahmen;
}
