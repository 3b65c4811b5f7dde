#include "lineitems/Summenblatt.h"

#include "documents/Belegsummen.h"
#include "platform/forms/Guard.h"
#include "platform/text/Format.h"
#include "platform/text/Numbers.h"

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
    on(&stand_, &Vorgangsstand::Positionen_geaendert, this, &Summenblatt::Berechnen_Summen);
    on(&stand_, &Vorgangsstand::Ansicht_geaendert, this, &Summenblatt::Ansicht_anzeigen);

    on(cb_MwSt, &ComboBox::chosen, this, [this] {
        vorgang().MWST_SATZ_SQL_VALUE = cb_MwSt->key().toInt();
        Berechnen_Summen();
    });
    on(chk_Steuerschuldner, &CheckBox::clicked, this, &Summenblatt::Steuerschuld_waehlen);
    on(cb_Rabattgruppe, &ComboBox::chosen, this,
       [this] { Rabattgruppe_waehlen(cb_Rabattgruppe->key().toDouble()); });

    for (const Preisvorgabe vorgabe : {Festpreis, Prozent, Betragsnachlass, Gesamt})
        on(opt_preis[vorgabe], &OptionButton::chosen, this,
           [this, vorgabe] { Preisvorgabe_waehlen(vorgabe); });
    for (const bool brutto : {true, false})
        on(Opt_brutto_netto[brutto ? 0 : 1], &OptionButton::chosen, this,
           [this, brutto] { brutto_netto_umrechnen(brutto); });
    on(tx_nachlass_dm, &NumberBox::entered, this, [this] {
        const bool brutto = Opt_brutto_netto[0]->isChecked();
        const qint64 betrag = tx_nachlass_dm->stored();
        Nachlass_geben(brutto ? Netto_aus_Brutto(betrag, vorgang().MWST_SATZ_SQL_VALUE) : betrag,
                       Betragsnachlass);
    });
    on(TX_nachlass_prozent, &NumberBox::entered, this, [this] {
        Nachlass_geben(::Prozent(vorgang().Netto_SQL_VALUE, TX_nachlass_prozent->number()), Prozent);
    });
    // Passing through the box is no fixed price, confirming the old amount is one.
    on(tx_Festbrutto, &NumberBox::edited, this, [this] { Festpreis_getippt_ = true; });
    on(tx_Festbrutto, &NumberBox::entered, this, [this] { Festpreis_getippt_ = true; });
    on(tx_Festbrutto, &NumberBox::left, this, [this] {
        if (std::exchange(Festpreis_getippt_, false))
            Festpreis_verteilen();
    });
    on(tx_mahngebuehr, &NumberBox::edited, this, [this] {
        vorgang().Zusatz_SQL_VALUE = tx_mahngebuehr->stored();
        Berechnen_Summen();
    });
}

void Summenblatt::neuer_Vorgang() {
    vorgang().Summen_berechnen();
    anzeigen();
    tx_mahngebuehr->setStored(vorgang().Zusatz_SQL_VALUE);
    stand_.Summen_offen = true;
    Q_EMIT stand_.Ansicht_geaendert();
}

void Summenblatt::Berechnen_Summen() {
    vorgang().Summen_berechnen();
    anzeigen();
    stand_.setGeaendert();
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
    lbl_Netto->setStored(v.Netto_SQL_VALUE - v.Nachlass_netto_SQL_Value);
    lbl_mwst->setStored(v.MWST_SQL_VALUE);
    lbl_BruttoGesamt->setStored(v.Brutto_SQL_VALUE);
    for (QWidget* teil : std::as_const(Nachlasszeilen_))
        teil->setVisible(v.Rabatt);
    MwSt_Satz_anzeigen();
    Preisvorgabe_anzeigen(geltende_Preisvorgabe());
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
    chk_Steuerschuldner->setVisible(stand_.vorgangstyp() == "Rechnung");
}

Summenblatt::Preisvorgabe Summenblatt::geltende_Preisvorgabe() const {
    const Cl_Vorgang& v = vorgang();
    return v.Rabatt ? (v.Rabattprozent ? Prozent : Betragsnachlass) : v.Festpreis ? Festpreis : Gesamt;
}

/// Chooses the option and fills its box with what holds now.
void Summenblatt::Preisvorgabe_anzeigen(Preisvorgabe vorgabe) {
    const Cl_Vorgang& v = vorgang();
    opt_preis[vorgabe]->setChecked(true);
    eingabe_->setCurrentIndex(vorgabe);
    if (vorgabe == Festpreis) {
        tx_Festbrutto->setStored(v.Brutto_SQL_VALUE);
        Festpreis_getippt_ = false;
    } else if (vorgabe == Prozent) {
        const bool leer = text::toWhole(double(v.Netto_SQL_VALUE) / 100) == 0;
        TX_nachlass_prozent->setNumber(
            leer ? 0 : double(v.Nachlass_netto_SQL_Value) * 100 / double(v.Netto_SQL_VALUE));
    } else if (vorgabe == Betragsnachlass) {
        if (v.Rabatt)
            Opt_brutto_netto[v.Rabattbrutto ? 0 : 1]->setChecked(true);
        tx_nachlass_dm->setStored(v.Nachlass_netto_SQL_Value);
        if (Opt_brutto_netto[0]->isChecked())
            brutto_netto_umrechnen(true);
    }
}

void Summenblatt::Ansicht_anzeigen() {
    const bool oeffnet = stand_.Preisvorgabe_offen && frm_preisvorgabe->isHidden();
    setVisible(stand_.Summen_offen);
    frm_preisvorgabe->setVisible(stand_.Preisvorgabe_offen);
    if (oeffnet)
        opt_preis[geltende_Preisvorgabe()]->setFocus();
}

// What the user chooses

void Summenblatt::Preisvorgabe_waehlen(Preisvorgabe vorgabe) {
    if (vorgabe == Gesamt) {
        vorgang().Preisvorgabe_aufheben();
        return Berechnen_Summen();
    }
    Preisvorgabe_anzeigen(vorgabe);
    NumberBox* box = vorgabe == Festpreis ? tx_Festbrutto
                     : vorgabe == Prozent ? TX_nachlass_prozent
                                          : tx_nachlass_dm;
    box->setFocus();
    box->selectAll();
}

void Summenblatt::Nachlass_geben(qint64 netto, Preisvorgabe vorgabe) {
    vorgang().Nachlass_netto_SQL_Value = netto;
    vorgang().Rabattprozent = vorgabe == Prozent;
    vorgang().Rabattbrutto = vorgabe == Betragsnachlass && Opt_brutto_netto[0]->isChecked();
    Berechnen_Summen();
    opt_preis[vorgabe]->setFocus();
}

void Summenblatt::Festpreis_verteilen() {
    const qint64 netto = Netto_aus_Brutto(tx_Festbrutto->stored(), vorgang().MWST_SATZ_SQL_VALUE);
    vorgang().Preisvorgabe_aufheben();
    vorgang().Positionen.Festpreis(netto);
    vorgang().Festpreis = true;
    Berechnen_Summen();
}

/// Shows the typed discount the other way; what the document grants changes only with Enter.
void Summenblatt::brutto_netto_umrechnen(bool brutto) {
    const qint64 betrag = tx_nachlass_dm->stored();
    const int satz = vorgang().MWST_SATZ_SQL_VALUE;
    tx_nachlass_dm->setStored(brutto ? Belegsummen_berechnen(betrag, 0, satz).Brutto
                                     : Netto_aus_Brutto(betrag, satz));
}

void Summenblatt::Steuerschuld_waehlen(bool beim_Empfaenger) {
    vorgang().Steuerschuld = beim_Empfaenger;
    vorgang().MWST_SATZ_SQL_VALUE = beim_Empfaenger ? 0 : MwSt_Satz_des_Bueros();
    Berechnen_Summen();
}

void Summenblatt::Laden_Rabatte() {
    try {
        Recordset gruppen(oDatenbank->cn, "select Kurz,Rabatt from Rabatte order by Kurz");
        while (gruppen.next())
            if (const QString rabatt = gruppen["Rabatt"].text(); text::isNumber(rabatt))
                cb_Rabattgruppe->add(gruppen["Kurz"].text(), gruppen["Rabatt"].number());
    } catch (const DataError&) {
        return; // without groups everything costs its list price
    }
    if (cb_Rabattgruppe->count() > 0) {
        // New documents begin at list prices, whatever the groups are called.
        cb_Rabattgruppe->setCurrentIndex(qMax(0, cb_Rabattgruppe->findData(100.0)));
        stand_.Rabattfaktor = cb_Rabattgruppe->key().toDouble();
    }
}

/// Prices the positions that are there now; those that follow get the group's price, too.
void Summenblatt::Rabattgruppe_waehlen(double faktor) {
    stand_.Rabattfaktor = faktor;
    vorgang().Preisvorgabe_aufheben();
    if (!vorgang().Positionen.Leer())
        vorgang().Positionen.PosRabatt(&Position::Liste, faktor);
    Berechnen_Summen();
}
