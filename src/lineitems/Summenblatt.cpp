#include "lineitems/Summenblatt.h"

#include "database/Belegkopf.h"
#include "documents/Vorgangsablauf.h"
#include "platform/forms/Guard.h"
#include "platform/text/Format.h"
#include "platform/text/Numbers.h"
#include "shell/Betrag.h"

#include <QBoxLayout>
#include <QStackedWidget>

Summenblatt::Summenblatt(Vorgangsstand& stand, QWidget* parent) : QWidget(parent), stand_(stand) {
    summen_ = new QStackedWidget;
    summen_->addWidget(frm_summen_aufbauen());
    summen_->addWidget(Frm_MA_Summen_aufbauen());
    auto* alles = new QVBoxLayout(this);
    alles->setContentsMargins({});
    alles->addWidget(summen_);
    verbinden();
    Laden_Rabatte();
}

void Summenblatt::verbinden() {
    on(&stand_, &Vorgangsstand::Positionen_geaendert, this, [this] {
        Rabattgruppe_folgen(vorgang());
        Berechnen_Summen();
    });
    on(&stand_, &Vorgangsstand::Ansicht_geaendert, this, &Summenblatt::Ansicht_anzeigen);

    on(cb_MwSt, &ComboBox::chosen, this, [this] {
        entscheiden([this, satz = cb_MwSt->key().toInt()] { vorgang().MWST_SATZ_SQL_VALUE = satz; });
    });
    on(chk_Steuerschuldner, &CheckBox::clicked, this, &Summenblatt::Steuerschuld_waehlen);
    on(cb_Rabattgruppe, &ComboBox::chosen, this,
       [this] { Rabattgruppe_waehlen(cb_Rabattgruppe->key().toDouble()); });

    for (const Option option : {Festpreis, Prozent, Betragsnachlass, Gesamt})
        on(opt_preis[option], &OptionButton::chosen, this, [this, option] { Preisvorgabe_waehlen(option); });
    for (const OptionButton* option : Opt_brutto_netto)
        on(option, &OptionButton::chosen, this, &Summenblatt::Nachlass_anzeigen);
    // Whichever way a box is left, what was typed there counts. Passing through it gives nothing, confirming
    // the old amount by Enter does.
    for (const Option option : {Festpreis, Prozent, Betragsnachlass}) {
        const NumberBox* feld = Eingabefeld(option);
        on(feld, &NumberBox::edited, this, [this, feld] {
            getippt_ = feld->isValid();
            stand_.setGeaendert();
        });
        on(feld, &NumberBox::entered, this, [this] {
            bestaetigt_ = true;
            Q_EMIT bestaetigt();
        });
        on(feld, &NumberBox::left, this, [this, option] {
            if (getippt_ || bestaetigt_)
                Preisvorgabe_geben(option);
        });
    }
    on(tx_mahngebuehr, &NumberBox::edited, this, [this] {
        vorgang().Zusatz_SQL_VALUE = tx_mahngebuehr->stored();
        Berechnen_Summen();
    });
}

void Summenblatt::neuer_Vorgang() {
    getippt_ = bestaetigt_ = false;
    Opt_brutto_netto[0]->setChecked(true);
    Rabattgruppe_finden();
    vorgang().Summen_berechnen();
    schon_berechnet_ = Abschlaege_lesen(vorgang()).Brutto;
    anzeigen();
    tx_mahngebuehr->setStored(vorgang().Zusatz_SQL_VALUE);
    stand_.Summen_offen = true;
    Q_EMIT stand_.Ansicht_geaendert();
}

void Summenblatt::Berechnen_Summen() {
    vorgang().Summen_berechnen();
    anzeigen();
    stand_.setGeaendert();
    Q_EMIT stand_.Summen_geaendert();
}

void Summenblatt::entscheiden(const std::function<void()>& entscheidung) {
    try {
        if (stand_.Position_uebernehmen())
            entscheidung();
    } catch (const Error&) {
        anzeigen(); // what still holds
        throw;
    }
    Berechnen_Summen();
}

// What the document says

void Summenblatt::anzeigen() {
    const Cl_Vorgang& v = vorgang();
    summen_->setCurrentIndex(istMahnung());
    if (istMahnung()) {
        lbl_MA_Ges->setStored(v.Netto_SQL_VALUE);
        lbl_MA_Zahlung->setStored(v.Brutto_SQL_VALUE);
        return;
    }
    lbl_Netto_gesamt->setStored(v.Netto_SQL_VALUE);
    lbl_Nachlass_Netto->setStored(v.Nachlass_netto_SQL_Value);
    lbl_Netto->setStored(v.Netto());
    lbl_mwst->setStored(v.MWST_SQL_VALUE);
    lbl_BruttoGesamt->setStored(v.Brutto_SQL_VALUE);
    Lb_Abschlaege->setVisible(schon_berechnet_ != 0 && v.Bezugsvorgang_id != 0 && !v.istGutschrift()
                              && !v.Lieferung);
    Lb_Abschlaege->setText((v.istSchlussrechnung() ? "Der Druck zieht schon Berechnetes ab: "
                                                   : "Andere Anzahlungen und Teilrechnungen: ")
                           + Betragstext(schon_berechnet_));
    for (QWidget* teil : std::as_const(Nachlasszeilen_))
        teil->setVisible(v.Nachlass_netto_SQL_Value != 0);
    MwSt_Satz_anzeigen();
    Rabattgruppe_anzeigen();
    Preisvorgabe_anzeigen(geltende_Option());
}

void Summenblatt::MwSt_Satz_aufnehmen(int satz) {
    if (cb_MwSt->findData(satz) < 0)
        cb_MwSt->add(satz == 0 ? "0" : text::format(satz / 100.0, u"##0.0"), satz);
}

void Summenblatt::MwSt_Satz_anzeigen() {
    const int satz = vorgang().MWST_SATZ_SQL_VALUE;
    LB_Mwst->setText(text::format(satz / 100.0, u"##0.0"));
    MwSt_Satz_aufnehmen(satz);
    cb_MwSt->setCurrentIndex(cb_MwSt->findData(satz));
    cb_MwSt->setEnabled(!vorgang().Steuerschuld);
    chk_Steuerschuldner->setChecked(vorgang().Steuerschuld);
    chk_Steuerschuldner->setVisible(stand_.vorgangstyp() == Beleg::Rechnung);
}

Summenblatt::Option Summenblatt::geltende_Option() const {
    switch (vorgang().Vorgabe()) {
    case Preisvorgabe::Festpreis:
        return Festpreis;
    case Preisvorgabe::Prozent:
        return Prozent;
    case Preisvorgabe::Netto:
    case Preisvorgabe::Brutto:
        return Betragsnachlass;
    case Preisvorgabe::Gesamt:
        break;
    }
    return Gesamt;
}

/// Under the name that was chosen. One that the office has no longer is called by its discount.
void Summenblatt::Rabattgruppe_anzeigen() {
    const double faktor = stand_.Rabattfaktor;
    if (cb_Rabattgruppe->currentIndex() >= 0 && cb_Rabattgruppe->key().toDouble() == faktor)
        return;
    if (faktor != 100 && cb_Rabattgruppe->findData(faktor) < 0)
        cb_Rabattgruppe->add(text::fromNumber(100 - faktor) + " %", faktor);
    cb_Rabattgruppe->setCurrentIndex(cb_Rabattgruppe->findData(faktor));
}

/// Chooses the option and fills its box with what holds now.
void Summenblatt::Preisvorgabe_anzeigen(Option option) {
    const Cl_Vorgang& v = vorgang();
    opt_preis[option]->setChecked(true);
    eingabe_->setCurrentIndex(option);
    if (option == Festpreis) {
        tx_Festbrutto->setStored(v.Brutto_SQL_VALUE);
    } else if (option == Prozent) {
        TX_nachlass_prozent->setNumber(v.Nachlass_prozent());
    } else if (option == Betragsnachlass) {
        if (geltende_Option() == Betragsnachlass)
            Opt_brutto_netto[v.Vorgabe() == Preisvorgabe::Brutto ? 0 : 1]->setChecked(true);
        Nachlass_anzeigen();
    }
}

/// As gross or net amount, whichever is marked.
void Summenblatt::Nachlass_anzeigen() {
    const Cl_Vorgang& v = vorgang();
    const qint64 netto = v.Nachlass_netto_SQL_Value;
    tx_nachlass_dm->setStored(netto != 0 && Opt_brutto_netto[0]->isChecked() ? v.Nachlass_brutto() : netto);
}

void Summenblatt::Ansicht_anzeigen() {
    const bool oeffnet = stand_.Preisvorgabe_offen && frm_preisvorgabe->isHidden();
    setVisible(stand_.Summen_offen);
    frm_preisvorgabe->setVisible(stand_.Preisvorgabe_offen);
    if (oeffnet)
        opt_preis[geltende_Option()]->setFocus();
}

// What the user chooses

void Summenblatt::Preisvorgabe_waehlen(Option option) {
    if (option == Gesamt)
        return entscheiden([this] { vorgang().Preisvorgabe_aufheben(); });
    if (!stand_.Position_uebernehmen())
        return anzeigen();
    Preisvorgabe_anzeigen(option);
    backTo(Eingabefeld(option));
}

NumberBox* Summenblatt::Eingabefeld(Option option) const {
    return option == Festpreis ? tx_Festbrutto : option == Prozent ? TX_nachlass_prozent : tx_nachlass_dm;
}

void Summenblatt::Preisvorgabe_geben(Option option) {
    const bool getippt = std::exchange(getippt_, false);
    bestaetigt_ = false;
    const NumberBox* feld = Eingabefeld(option);
    entscheiden(
        [&, zahl = feld->number(), betrag = feld->stored(), brutto = Opt_brutto_netto[0]->isChecked()] {
            if (option == Festpreis)
                vorgang().Festpreis_geben(betrag);
            else if (option == Prozent)
                vorgang().Nachlass_prozent_geben(zahl);
            else if (brutto)
                vorgang().Nachlass_brutto_geben(betrag, getippt);
            else
                vorgang().Nachlass_geben(betrag, getippt);
        });
}

void Summenblatt::Steuerschuld_waehlen(bool beim_Empfaenger) {
    entscheiden([&] {
        vorgang().Steuerschuld = beim_Empfaenger;
        vorgang().MWST_SATZ_SQL_VALUE = beim_Empfaenger ? 0 : MwSt_Satz_des_Bueros();
    });
}

void Summenblatt::Laden_Rabatte() {
    try {
        Recordset gruppen(oDatenbank->cn, "select Kurz,Rabatt from Rabatte order by Kurz");
        cb_Rabattgruppe->clear();
        while (gruppen.next())
            if (const QString rabatt = gruppen["Rabatt"].text(); text::isNumber(rabatt))
                cb_Rabattgruppe->add(gruppen["Kurz"].text(), gruppen["Rabatt"].number());
    } catch (const DataError&) {
        // Without groups everything costs its list price.
    }
}

void Summenblatt::Rabatte_auffrischen() {
    const QString gewaehlte = cb_Rabattgruppe->currentText();
    Laden_Rabatte();
    cb_Rabattgruppe->setCurrentIndex(cb_Rabattgruppe->findText(gewaehlte));
    // Further positions cost as much as those there are.
    if (vorgang().Positionen.Leer() && stand_.Rabattfaktor != 100 && cb_Rabattgruppe->currentIndex() >= 0)
        stand_.Rabattfaktor = cb_Rabattgruppe->key().toDouble();
    Rabattgruppe_anzeigen();
}

void Summenblatt::Rabattgruppe_finden() {
    Rabatt_steht_fest_ = false;
    stand_.Rabattfaktor = 100;
    Rabattgruppe_folgen(vorgang()); // no document stores its group
    if (!stand_.gespeichert() && vorgang().Leer() && vorgang().Bezugsvorgang_id != 0) {
        Cl_Vorgang auftrag(Beleg::Auftrag); // a part of it is billed at its prices
        auftrag.Laden(vorgang().Bezugsvorgang_id);
        Rabattgruppe_folgen(auftrag);
    }
}

/// After the first positions came: further ones cost as much as most of them. Shares of a fixed price say
/// nothing about that.
void Summenblatt::Rabattgruppe_folgen(const Cl_Vorgang& welchem) {
    if (Rabatt_steht_fest_ || welchem.Vorgabe() == Preisvorgabe::Festpreis)
        return;
    QList<double> stufen = {100}; // whatever the groups are called
    for (int i = 0; i < cb_Rabattgruppe->count(); ++i)
        stufen << cb_Rabattgruppe->itemData(i).toDouble();
    const auto stufe = welchem.Positionen.Rabattstufe(stufen);
    Rabatt_steht_fest_ = stufe.has_value();
    stand_.Rabattfaktor = stufe.value_or(stand_.Rabattfaktor);
}

/// Prices the positions that are there now; those that follow get the group's price, too. Another price than
/// the former group's was typed, and no group brings it back.
void Summenblatt::Rabattgruppe_waehlen(double faktor) {
    QStringList getippte;
    entscheiden([&] {
        QList<qint64> preise;
        for (const Position& position : std::as_const(vorgang().Positionen))
            preise << position.VK;
        vorgang().Positionen.PosRabatt(&Position::Liste, faktor);
        for (const Position& position : std::as_const(vorgang().Positionen))
            if (const qint64 preis = preise.takeFirst();
                preis != position.VK && vorgang().Vorgabe() != Preisvorgabe::Festpreis
                && preis != Verkaufspreis(position.Liste, position.Rabtyp, stand_.Rabattfaktor))
                getippte << Betragstext(preis) + " (Pos. " + position.Pos + u')';
        vorgang().Preisvorgabe_aufheben();
        stand_.Rabattfaktor = faktor;
        Rabatt_steht_fest_ = true;
    });
    if (!getippte.isEmpty())
        Q_EMIT stand_.Preishinweis("„Rabatt“ hat auch abweichende Preise neu berechnet. Vorher: "
                                   + getippte.join(", "));
}
