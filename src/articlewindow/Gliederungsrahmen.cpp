#include "articlewindow/Gliederungsrahmen.h"

#include "articleupkeep/Gliederung.h"
#include "database/Schema.h"
#include "platform/forms/Window.h"

FRM_PRLInhalt::FRM_PRLInhalt(Artikelsicht& sicht) : Knotenrahmen(sicht, "FRM_PRLInhalt", "Einfügen") {
    for (const char* stufe : {"Register", "Kapitel", "Seite"}) {
        const int index = int(tx_regneu.size());
        auto* box = named(new TextBox, "tx_regneu", index);
        box->setTypingLimit(5);
        tx_regneu << std::pair(Zeile(QString(stufe) + u':', box), box);
        Eingaben_[index == 0 ? "Reg" : stufe] = box;
    }
    tx_Nametext = Textbox("tx_Nametext", Textlaenge("adp_register", "Nametext"));
    Zeile("Name:", tx_Nametext);
    Eingaben_["Nametext"] = tx_Nametext;
    setFocusProxy(tx_Nametext);
    Knopf("CMD_PRLNeu", "Einfügen", [this] {
        QStringList pfad;
        for (const auto& [titel, box] : std::as_const(tx_regneu))
            if (!box->isHidden())
                pfad << box->text().trimmed();
        Neuanlage_Preislistenabschnitt(pfad, tx_Nametext->text());
        Q_EMIT fertig();
        sicht_.Baum_neu_laden(pfad);
    });
}

void FRM_PRLInhalt::vorbereiten(const QStringList& oben) {
    beginnen();
    const QStringList pfad = oben + QStringList{Naechster_Preislistenabschnitt(oben)};
    for (int i = 0; i < tx_regneu.size(); ++i) {
        tx_regneu[i].first->setVisible(i < pfad.size());
        tx_regneu[i].second->setVisible(i < pfad.size());
        tx_regneu[i].second->setText(pfad.value(i));
    }
    tx_Nametext->clear();
    setFocusProxy(pfad.last().isEmpty() ? tx_regneu[pfad.size() - 1].second : tx_Nametext);
}

FRM_WarengruppeNeu::FRM_WarengruppeNeu(Artikelsicht& sicht)
    : Knotenrahmen(sicht, "FRM_WarengruppeNeu", "Warengruppe") {
    tx_HWGR = Textbox("tx_HWGR", Textlaenge("AST_Warengruppen", "Hauptwarengruppe"));
    tx_HWGRBezeichnung = Textbox("tx_HWGRBezeichnung", Textlaenge("AST_Warengruppen", "Bezeichnung"));
    tx_WGR = Textbox("tx_WGR", Textlaenge("AST_Warengruppen", "Warengruppe"));
    tx_WGRBezeichnung = Textbox("tx_WGRBezeichnung", Textlaenge("AST_Warengruppen", "Bezeichnung"));
    Zeile("Hauptwarengruppe:", tx_HWGR);
    Zeile("Bezeichnung:", tx_HWGRBezeichnung);
    Untergruppe_ = {Zeile("Warengruppe:", tx_WGR), tx_WGR, Zeile("Bezeichnung:", tx_WGRBezeichnung),
                    tx_WGRBezeichnung};
    Knopf("CMD_WGRNeu", "einfügen", [this] {
        const bool haupt = tx_WGR->isHidden();
        const QStringList pfad = haupt ? QStringList{tx_HWGR->text().trimmed()}
                                       : QStringList{tx_HWGR->text().trimmed(), tx_WGR->text().trimmed()};
        Neuanlage_Warengruppe(pfad, (haupt ? tx_HWGRBezeichnung : tx_WGRBezeichnung)->text());
        Q_EMIT fertig();
        sicht_.Baum_neu_laden(pfad);
    });
}

void FRM_WarengruppeNeu::vorbereiten(const QString& Hauptwarengruppe, const QString& Bezeichnung) {
    beginnen();
    const bool haupt = Hauptwarengruppe.isEmpty();
    tx_HWGR->setText(Hauptwarengruppe);
    tx_HWGRBezeichnung->setText(Bezeichnung);
    tx_WGR->clear();
    tx_WGRBezeichnung->clear();
    // The main group above is only shown.
    tx_HWGR->setEnabled(haupt);
    tx_HWGRBezeichnung->setEnabled(haupt);
    for (QWidget* teil : std::as_const(Untergruppe_))
        teil->setVisible(!haupt);
    Eingaben_["Bezeichnung"] = haupt ? tx_HWGR : tx_WGR;
    setFocusProxy(haupt ? tx_HWGR : tx_WGR);
}
