#include "articlewindow/Eigenschaftsrahmen.h"

#include "articleupkeep/Artikeleigenschaften.h"
#include "articleupkeep/Artikelloeschung.h"
#include "database/Lesen.h"
#include "database/Schema.h"
#include "database/cl_Datenbank.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Window.h"

Frm_Eigenschaften::Frm_Eigenschaften(Artikelsicht& sicht)
    : Mengenrahmen(sicht, "Frm_Eigenschaften", "Eigenschaften ändern", "opt_eigenschaften") {
    Chk_E_Auslaufartikel = named(new CheckBox("Kz. Auslauf-Artikel"), "Chk_E_Auslaufartikel");
    Chk_E_Auslaufartikel->setToolTip("Erklärt die ausgewählten Artikel zu Auslaufartikeln");
    Chk_E_Update = named(new CheckBox("Kz. zentrale Wartung"), "Chk_E_Update");
    Chk_E_Update->setToolTip("läßt für ausgewählte Artikel ein Update zu");
    Tx_MEneu = Textbox("Tx_MEneu", Textlaenge("Artikel", "Einheit"));
    cb_E_Rabatt = named(new ComboBox, "cb_E_Rabatt");
    cb_E_Rabatt->setEditable(true);
    cb_E_Rabatt->add("R - rabattfähig");
    cb_E_Rabatt->add("F - Festpreis");
    cb_E_Lagergruppe = named(new ComboBox, "cb_E_Lagergruppe");
    cb_E_Lagergruppe->setLineEdit(Textbox("tx_E_Lagergruppe", Textlaenge("Artikel", "LSGruppe")));

    Chk_F_Auslaufartikel = Wahl("Chk_F_Auslaufartikel", "Auslaufartikel ändern", Chk_E_Auslaufartikel);
    Chk_F_Update = Wahl("Chk_F_Update", "Update-Erlaubnis ändern", Chk_E_Update);
    Chk_F_ME = Wahl("Chk_F_ME", "Mengeneinheit ändern", Tx_MEneu);
    Chk_F_Rabatt = Wahl("Chk_F_Rabatt", "Rabattkennz. ändern", cb_E_Rabatt);
    Chk_F_Lagergruppe = Wahl("Chk_F_Lagergruppe", "Gruppenzugehör. ändern", cb_E_Lagergruppe);
    Knopf("Cmd_Eigenschaften", "Ausführen", [this] { ausfuehren(); });
}

void Frm_Eigenschaften::vorbereiten() {
    voreinstellen();
    Tx_MEneu->clear();
    cb_E_Rabatt->choose(0);
    cb_E_Lagergruppe->clear();
    const QStringList gruppen = Texte_lesen(
        oDatenbank->cn,
        "Select distinct Lagergruppe from ast_Datanorm where not Lagergruppe is Null order by Lagergruppe");
    for (const QString& gruppe : gruppen)
        cb_E_Lagergruppe->add(gruppe);
    cb_E_Lagergruppe->setEditText({});
}

void Frm_Eigenschaften::ausfuehren() {
    Artikeleigenschaften neue;
    if (Chk_F_Auslaufartikel->isChecked())
        neue.Auslauf_Artikel = Chk_E_Auslaufartikel->isChecked();
    if (Chk_F_Update->isChecked())
        neue.Fremd_artikel = Chk_E_Update->isChecked();
    if (Chk_F_ME->isChecked())
        neue.Einheit = Tx_MEneu->text();
    if (Chk_F_Rabatt->isChecked())
        neue.Rabatt = cb_E_Rabatt->currentText();
    if (Chk_F_Lagergruppe->isChecked())
        neue.Lagergruppe = cb_E_Lagergruppe->currentText();
    aendern(neue);
}

FRM_Loeschen::FRM_Loeschen(Artikelsicht& sicht)
    : Mengenrahmen(sicht, "FRM_Löschen", "Achtung", "opt_Löschen") {
    Hinweis("Löschen erfolgt unter dem Vorbehalt, daß die Artikel nicht in Hinterlegungen, Dokumenten bzw. "
            "in der Preisliste verwendet werden.");
    Hinweis("Solche Artikel werden Auslaufartikel und nicht gelöscht.");
    Knopf("cmd_Löschen", "Löschen", [this] {
        const QList<qint64> ids = sicht_.Artikel_ids(alle());
        Q_EMIT fertig();
        if (!gemeint(ids, "gelöscht", 0))
            return;
        const QString meldung = Loeschen_Artikel(ids).Meldung();
        sicht_.Liste_neu_laden();
        say(meldung);
    });
}
