#include "articlewindow/Artikelrahmen.h"

#include "articles/Artikelnummer.h"
#include "articleupkeep/Artikelfusion.h"
#include "articleupkeep/Artikelsatz.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Schema.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Window.h"
#include "platform/text/Format.h"
#include "shell/Eingabefehler.h"
#include "shell/SQL_Text.h"

static Recordset Artikel_lesen(qint64 id) {
    return {oDatenbank->cn,
            "Select A.Matchcode,A.Kurztext,A.Stufe,DN.KBN,DN.Lieferant from Artikel as A left join "
            "ast_Datanorm as DN on DN.Artikel_id=A.Artikel_id where A.Artikel_id="
                + SQL_Zahl(id)};
}

Artikelrahmen::Artikelrahmen(Artikelsicht& sicht, const QString& name, const QString& titel)
    : Befehlsrahmen(sicht, name, titel), Kopierhinweis_(Fusszeile()) {}

Recordset Artikelrahmen::beginnen(Bearbeitung art) {
    art_ = art;
    Kopierhinweis_->setVisible(art == Bearbeitung::Kopieren);
    if (art == Bearbeitung::Neuanlage) {
        Ziel_id_ = 0;
        setTitle("Neuer Artikel");
        return {};
    }
    Ziel_id_ = sicht_.aktueller_Artikel();
    Recordset artikel = Artikel_lesen(Ziel_id_);
    gelesen_ = artikel.allText();
    if (!artikel.next())
        throw Error("Der Artikel ist nicht mehr vorhanden.");
    const QString titel = art == Bearbeitung::Umbenennen ? "Artikel %1"
                          : art == Bearbeitung::Kopieren ? "Neuer Artikel nach %1"
                                                         : "Artikel, der in %1 aufgeht";
    setTitle(titel.arg(artikel["Matchcode"].text()));
    return artikel;
}

bool Artikelrahmen::unveraendert() const {
    return Artikel_lesen(Ziel_id_).allText() == gelesen_;
}

void Artikelrahmen::Stand_pruefen() const {
    if (!unveraendert())
        throw Error("Der Artikel wurde inzwischen geändert.\r„Umben.“ zeigt den neuen Stand.");
}

bool Artikelrahmen::folgen() {
    return art_ == Bearbeitung::Neuanlage || (sicht_.aktueller_Artikel() == Ziel_id_ && unveraendert());
}

Frm_artikelneu::Frm_artikelneu(Artikelsicht& sicht)
    : Artikelrahmen(sicht, "Frm_artikelneu", "Neuer Artikel") {
    tx_artikelmatchcode = Textbox("tx_artikelmatchcode", 200);
    LB_Lieferant = named(new Label("_"), "LB_Lieferant");
    Tx_ArtikelKBN = Textbox("Tx_ArtikelKBN", Textlaenge("ast_Datanorm", "KBN"));
    tx_artikelkurztext = Textbox("tx_artikelkurztext", Textlaenge("Artikel", "Kurztext"));
    Cb_lieferant = named(new ComboBox, "Cb_lieferant");
    on(Cb_lieferant, &ComboBox::chosen, this,
       [this] { LB_Lieferant->setText(Artikelnummer("", Cb_lieferant->key().toInt(), bisher_)); });

    Zeile("Art.-Nr.:", Reihe({tx_artikelmatchcode, LB_Lieferant}));
    Zeile("Lieferant:", Cb_lieferant);
    Zeile("KBN:", Tx_ArtikelKBN);
    Zeile("Kurztext:", tx_artikelkurztext);
    Tx_ArtikelKBN->setToolTip("Artikelnummer des Lieferanten");
    Kopierhinweis_->setText("Einheit, Gruppen, Preise und Texte werden nicht übernommen.");
    Eingaben_["Matchcode"] = tx_artikelmatchcode;
    Knopf("cmd_artikelneu", "Speichern", [this] { speichern(); });
    setFocusProxy(tx_artikelmatchcode);
}

void Frm_artikelneu::vorbereiten(Bearbeitung art) {
    const Recordset artikel = beginnen(art);
    Cb_lieferant->clear();
    Cb_lieferant->add("0 - ohne Lieferant", 0);
    for (Recordset zeilen(oDatenbank->cn,
                          "Select Lieferant,Firma from ast_Lieferant where Lieferant>0 order by Lieferant");
         zeilen.next();)
        Cb_lieferant->add(text::format(zeilen[0], u"000") + " - " + zeilen[1].text(),
                          int(zeilen[0].wholeOr(0)));

    QString nummer, KBN, kurztext;
    int lieferant = Lieferant_ = sicht_.Lieferant();
    bisher_.clear();
    if (art != Bearbeitung::Neuanlage) {
        nummer = artikel["Matchcode"].text();
        lieferant = int(artikel["Lieferant"].wholeOr(Lieferant_in(nummer)));
        if (const QString ende = Artikelnummer("", lieferant, nummer); nummer.endsWith(ende))
            nummer.chop(ende.size());
        if (art == Bearbeitung::Umbenennen)
            bisher_ = artikel["Matchcode"].text();
        KBN = artikel["KBN"].text();
        kurztext = artikel["Kurztext"].text();
    }
    tx_artikelmatchcode->setText(nummer);
    Tx_ArtikelKBN->setText(KBN);
    tx_artikelkurztext->setText(kurztext);
    if (!Cb_lieferant->chooseKey(lieferant))
        Cb_lieferant->choose(0);
}

bool Frm_artikelneu::folgen() {
    const int lieferant = sicht_.Lieferant();
    if (lieferant != 0 && std::exchange(Lieferant_, lieferant) != lieferant && art_ == Bearbeitung::Neuanlage)
        Cb_lieferant->chooseKey(lieferant);
    return Artikelrahmen::folgen();
}

void Frm_artikelneu::speichern() {
    const Artikelangaben angaben{.Nummer = tx_artikelmatchcode->text(),
                                 .Kurztext = tx_artikelkurztext->text(),
                                 .Lieferant = Cb_lieferant->key().toInt(),
                                 .KBN = Tx_ArtikelKBN->text().trimmed()};
    qint64 id = Ziel_id_;
    if (art_ == Bearbeitung::Umbenennen)
        Stand_pruefen();
    const bool ohne_Lieferant =
        angaben.Lieferant == 0
        || (art_ == Bearbeitung::Umbenennen
            && SQL_Anzahl(oDatenbank->cn, "ast_Datanorm", "Artikel_id=" + SQL_Zahl(id)) == 0);
    if (ohne_Lieferant && !angaben.KBN.isEmpty()
        && !ask("Ohne Lieferant wird die KBN '" + angaben.KBN + "' nicht gespeichert.\rFunktion Fortsetzen?"))
        return;
    if (art_ == Bearbeitung::Umbenennen)
        Umbenennen_Artikel(id, angaben);
    else
        id = Neuanlage_Artikel(angaben);
    Q_EMIT fertig();
    sicht_.Liste_neu_laden(id);
}

Frm_leistungneu::Frm_leistungneu(Artikelsicht& sicht)
    : Artikelrahmen(sicht, "Frm_leistungneu", "Neuer Artikel") {
    tx_leistungmatchcode = Textbox("tx_leistungmatchcode", Textlaenge("Artikel", "Matchcode"));
    tx_leistungkurztext = Textbox("tx_leistungkurztext", Textlaenge("Artikel", "Kurztext"));
    Cb_Kategorie = named(new ComboBox, "Cb_Kategorie");
    Chk_Hinterlegung = named(new CheckBox("mit Hinterlegung"), "Chk_Hinterlegung");
    Zeile("A.-Nr.:", tx_leistungmatchcode);
    Zeile("Kurztext:", tx_leistungkurztext);
    Zeile("Kategorie:", Cb_Kategorie);
    Cb_Kategorie->setToolTip(
        "Für neues Material wählen Sie zuerst oben „Artikel“, dann links „100-Artikel“.");
    Zeile(Chk_Hinterlegung);
    Kopierhinweis_->setText("Gruppen, Texte, Zubehör, „VK-Faktor“ und „VK autom.“ werden nicht übernommen.");
    Teilehinweis_ = Fusszeile("Teile kommen danach unter „Hinterleg.“ dazu.");
    Eingaben_["Matchcode"] = tx_leistungmatchcode;
    Knopf("cmd_Leistungneu", "Speichern", [this] { speichern(); });
    setFocusProxy(tx_leistungmatchcode);
}

void Frm_leistungneu::vorbereiten(Bearbeitung art) {
    const Recordset artikel = beginnen(art);
    const bool fusion = art == Bearbeitung::Zusammenfassen;
    Cb_Kategorie->clear();
    for (Recordset zeilen(oDatenbank->cn, "Select Stufe,Bezeichnung from ast_stufe order by Stufe");
         zeilen.next();)
        if (const int stufe = int(zeilen[0].wholeOr(0)); fusion || stufe != arbeitsdatenbank.Stufe_Artikel)
            Cb_Kategorie->add(zeilen[0].text() + " - " + zeilen[1].text(), stufe);

    int stufe = sicht_.Stufe();
    tx_leistungmatchcode->clear();
    tx_leistungkurztext->clear();
    if (art != Bearbeitung::Neuanlage) {
        stufe = int(artikel["Stufe"].wholeOr(0));
        tx_leistungmatchcode->setText(artikel["Matchcode"].text());
        tx_leistungkurztext->setText(artikel["Kurztext"].text());
    }
    if (!Cb_Kategorie->chooseKey(stufe) && !Cb_Kategorie->chooseKey(arbeitsdatenbank.Stufe_Leistung))
        Cb_Kategorie->choose(0);
    // What the operation does not change is only shown.
    tx_leistungkurztext->setEnabled(!fusion);
    Cb_Kategorie->setEnabled(art == Bearbeitung::Neuanlage);
    Teilehinweis_->setVisible(art == Bearbeitung::Neuanlage);
    Chk_Hinterlegung->setVisible(art == Bearbeitung::Kopieren);
    Chk_Hinterlegung->setChecked(true);
    tx_leistungmatchcode->selectAll();
}

void Frm_leistungneu::speichern() {
    const Leistungsangaben angaben{.Nummer = tx_leistungmatchcode->text(),
                                   .Kurztext = tx_leistungkurztext->text(),
                                   .Stufe = Cb_Kategorie->key().toInt()};
    if (angaben.Nummer.trimmed().size() < 3)
        throw Eingabefehler("Matchcode", "Artikelnummer unzulässig (min. 3 Zeichen)\rBitte Artikel angeben!");
    qint64 id = Ziel_id_;
    switch (art_) {
    case Bearbeitung::Neuanlage:
        id = Neuanlage_Leistung(angaben);
        break;
    case Bearbeitung::Umbenennen:
        Stand_pruefen();
        Umbenennen_Leistung(id, angaben.Nummer, angaben.Kurztext);
        break;
    case Bearbeitung::Kopieren:
        id = Kopieren_Leistung(id, angaben, Chk_Hinterlegung->isChecked());
        break;
    case Bearbeitung::Zusammenfassen:
        if (SQL_Anzahl(oDatenbank->cn, "Artikel",
                       "Artikel_id<>" + SQL_Zahl(id) + " and Stufe=" + SQL_Zahl(angaben.Stufe)
                           + " and Matchcode=" + SQL_Text(angaben.Nummer.trimmed()))
                > 0
            && !ask(
                "„" + angaben.Nummer.trimmed()
                + "“ wird mit Preis, Text und Teilen gelöscht. In Paketen und in der Preisliste steht dann „"
                + Artikel_lesen(id).value(0, 0).text() + "“.\r\rFortsetzen ?"))
            return;
        Exec_Fusion(id, angaben.Nummer);
    }
    Q_EMIT fertig();
    sicht_.Liste_neu_laden(id, art_ == Bearbeitung::Kopieren ? Ziel_id_ : 0);
}
