#include "printwindow/FRM_Dokumentdruck.h"

#include "platform/forms/Controls.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QBoxLayout>

FRM_Dokumentdruck::FRM_Dokumentdruck(QWidget* parent)
    : Druckrahmen("FRM_Dokumentdruck", parent), FRM_Umfang(named(new QGroupBox, "FRM_Umfang")),
      Chk_Anschreiben(named(new CheckBox("Anschreiben"), "Chk_druck", 0)),
      Chk_kurz(named(new CheckBox, "Chk_druck", 2)), Chk_ausfuehrlich(named(new CheckBox, "Chk_druck", 3)),
      Hinweis_(hintLabel()) {
    auto* umfang = new QVBoxLayout(FRM_Umfang);
    look::space(umfang);
    for (CheckBox* ausgabe : {Chk_Anschreiben, Chk_kurz, Chk_ausfuehrlich})
        umfang->addWidget(ausgabe);
    setAngebot(FRM_Umfang);
    Knoepfe("cmd_Dokumentdruck", {{"Druck", false}, {"Vorschau", true}});
    layout()->addWidget(Hinweis_); // the buttons stand where they do without it
}

void FRM_Dokumentdruck::Laden(Beleg Druckform, const QString& Nummer) {
    const Dokumentart& art = Dokumentart::von(Druckform);
    const auto [kurz, ausfuehrlich] = art.Druckumfang;
    von_vorn();
    FRM_Umfang->setTitle((art.Name + u' ' + Nummer).trimmed());
    Chk_kurz->setText(kurz);
    Chk_ausfuehrlich->setText(ausfuehrlich);
    Hinweis_->setText(art.Druckhinweis);
    Hinweis_->setVisible(!Hinweis_->text().isEmpty());
}

/// One for each thing that is ticked; the covering letter alone only when nothing else is.
QList<Druckrahmen::Ausgabe> FRM_Dokumentdruck::Ausgaben(const Druckauftrag& dokumente) const {
    Druckauftrag auftrag = dokumente;
    auftrag.mitAnschreiben = Chk_Anschreiben->isChecked();
    const bool mitVarianten = Dokumentart::von(auftrag.Druckform).ausfuehrlich;
    QList<Ausgabe> ausgaben;
    for (const CheckBox* ausgabe : {Chk_kurz, Chk_ausfuehrlich}) {
        if (!ausgabe->isChecked())
            continue;
        const bool ausfuehrlich = ausgabe == Chk_ausfuehrlich;
        auftrag.Variante = mitVarianten && ausfuehrlich ? 2 : 1;
        if (!mitVarianten)
            auftrag.mitPosPreisen = ausfuehrlich;
        auftrag.mitErhoehung = auftrag.Druckform == Beleg::Mahnung && ausfuehrlich;
        ausgaben << auftrag;
    }
    if (ausgaben.isEmpty() && auftrag.mitAnschreiben) {
        auftrag.Variante = 0;
        ausgaben << auftrag;
    }
    return ausgaben;
}

bool FRM_Dokumentdruck::Drucken_Dokumente(const Druckauftrag& dokumente, bool vorschau) {
    const QList<Ausgabe> ausgaben = Ausgaben(dokumente);
    if (!ausgaben.isEmpty() && dokumente.ids.isEmpty()) {
        say("Bitte Druckvorgänge auswählen !");
        return false;
    }
    return drucken(ausgaben, vorschau);
}
