#include "selectoradmin/Gruppenrahmen.h"

#include "database/Schema.h"
#include "platform/forms/Boxes.h"
#include "platform/forms/Window.h"

static int Namenslaenge() {
    return Textlaenge("AST_Alternativgruppe", "Gruppenname");
}

FRM_Gruppe::FRM_Gruppe() : Wissensrahmen("FRM_Gruppe", "Alternativgruppe") {
    tx_GRBezeichnung = Textbox("tx_GRBezeichnung", Namenslaenge());
    chk_KopierArtikel = named(new CheckBox("Einfügen kopierter Artikel"), "chk_KopierArtikel");
    Zeile("Bezeichn.:", tx_GRBezeichnung);
    Zeile(chk_KopierArtikel);
    Eingaben_["Gruppenname"] = tx_GRBezeichnung;
    setFocusProxy(tx_GRBezeichnung);
    Knopf("CMD_GRNeu", "einfügen",
          [this] { ausfuehren(tx_GRBezeichnung->text(), chk_KopierArtikel->isChecked()); });
}

void FRM_Gruppe::vorbereiten(bool kopierte, const Befehl& befehl) {
    befehl_ = befehl;
    tx_GRBezeichnung->clear();
    chk_KopierArtikel->setChecked(kopierte);
    chk_KopierArtikel->setVisible(kopierte);
}

FRM_UpdGruppe::FRM_UpdGruppe() : Wissensrahmen("FRM_UpdGruppe", "Alternativgruppe") {
    tx_UpdGrBezeichnung = Textbox("tx_UpdGrBezeichnung", Namenslaenge());
    chk_alternativ = named(new CheckBox("Alternativgruppe"), "chk_alternativ");
    Zeile("Bezeichn.:", tx_UpdGrBezeichnung);
    Zeile(chk_alternativ);
    Eingaben_["Gruppenname"] = tx_UpdGrBezeichnung;
    setFocusProxy(tx_UpdGrBezeichnung);
    Knopf("CMD_UpdGruppe", "Übernehmen",
          [this] { ausfuehren(tx_UpdGrBezeichnung->text(), chk_alternativ->isChecked()); });
}

void FRM_UpdGruppe::vorbereiten(const Artikelgruppe& gruppe, const Befehl& befehl) {
    befehl_ = befehl;
    tx_UpdGrBezeichnung->setText(gruppe.Name);
    chk_alternativ->setChecked(gruppe.alternativ);
}

FRM_GruppeInsert::FRM_GruppeInsert() : Wissensrahmen("FRM_GruppeInsert", "Alternativgruppe") {
    tx_Matchcodeliste = named(new MemoBox, "tx_Matchcodeliste");
    tx_Matchcodeliste->setPlaceholderText("Artikelnummern, zum Beispiel  HV1K,HV1KE");
    Zeile(tx_Matchcodeliste);
    setFocusProxy(tx_Matchcodeliste);
    Knopf("CMD_GruppeInsert", "Ausführen", [this] { ausfuehren(tx_Matchcodeliste->text()); });
}

void FRM_GruppeInsert::vorbereiten(const Befehl& befehl) {
    befehl_ = befehl;
    tx_Matchcodeliste->setText({});
}

Gruppenwahl::Gruppenwahl(const Namen& namen)
    : Wissensrahmen(namen.Rahmen, {}), gruppen_(named(new ComboBox, namen.Liste)) {
    Zeile("Gruppe:", gruppen_);
    setFocusProxy(gruppen_);
    Knopf(namen.Knopf, "Ausführen", [this] {
        if (gruppen_->key().isNull())
            throw Error("Es gibt noch keine Gruppe.");
        ausfuehren(gruppen_->key().toLongLong());
    });
}

void Gruppenwahl::vorbereiten(const QString& titel, const Befehl& befehl) {
    setTitle(titel);
    befehl_ = befehl;
    gruppen_->clear();
    for (const Artikelgruppe& gruppe : Artikelgruppen())
        gruppen_->add(gruppe.Name, gruppe.Gruppe_id);
    if (gruppen_->count() > 0)
        gruppen_->choose(0);
}
