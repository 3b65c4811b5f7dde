#include "printwindow/FRM_Dokumentdruck.h"

#include "documents/Vorgangsablauf.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/forms/Twips.h"
#include "printwindow/Vorgang_VSPreview.h"
#include "shell/Einstellungen.h"

#include <QBoxLayout>

FRM_Dokumentdruck::FRM_Dokumentdruck(QWidget* parent)
    : QWidget(parent), FRM_Umfang(named(new QGroupBox, "FRM_Umfang")),
      Chk_Anschreiben(named(new CheckBox("Anschreiben"), "Chk_druck", 0)),
      Chk_kurz(named(new CheckBox, "Chk_druck", 2)), Chk_ausfuehrlich(named(new CheckBox, "Chk_druck", 3)),
      Grid_Kopien(named(new Grid, "Grid_Kopien")) {
    setObjectName("FRM_Dokumentdruck");
    auto* umfang = new QVBoxLayout(FRM_Umfang);
    look::space(umfang);
    for (CheckBox* ausgabe : {Chk_Anschreiben, Chk_kurz, Chk_ausfuehrlich})
        umfang->addWidget(ausgabe);

    auto* knoepfe = new QHBoxLayout;
    look::space(knoepfe, false);
    for (const bool vorschau : {false, true}) {
        auto* knopf = named(new QPushButton(vorschau ? "Vorschau" : "Druck"), "cmd_Dokumentdruck", vorschau);
        knoepfe->addWidget(knopf);
        on(knopf, &QPushButton::clicked, this, [this, vorschau] {
            if (Grid_Kopien->finishEdit())
                Q_EMIT gewaehlt(vorschau);
        });
    }
    auto* layout = new QVBoxLayout(this);
    look::space(layout);
    layout->addWidget(FRM_Umfang);
    layout->addWidget(Grid_Kopien);
    layout->addLayout(knoepfe);

    Grid_Kopien->addListener(this);
    on(Grid_Kopien, &Grid::cellClicked, this, [this](int row, int) { Grid_Kopien->edit(row, 0); });
    Laden_Druckkopien();
}

FRM_Dokumentdruck::~FRM_Dokumentdruck() {
    Vorschau_schliessen();
}

void FRM_Dokumentdruck::Laden_Druckkopien() {
    constexpr double Anzahlbreite = 700, Namensbreite = 2300;
    Grid_Kopien->setColumns({{.title = "Anz.",
                              .width = Anzahlbreite,
                              .alignment = Qt::AlignRight,
                              .editable = true,
                              .typingLimit = 3},
                             {.title = "Layoutname", .width = Namensbreite}});
    for (const char* name : {"Standard", "Vordruck", "Spezial"})
        Grid_Kopien->addRow({QString::number(Laden_Drucklayout(name).Kopien), name});
    const double hoehe = Grid_Kopien->rowHeight(0) + 3 * Grid_Kopien->rowHeight(1);
    Grid_Kopien->setFixedSize(toPixels(Anzahlbreite + Namensbreite) + 2, toPixels(hoehe) + 2);
}

void FRM_Dokumentdruck::validate(GridEdit& edit) {
    static const QRegularExpression andere("[^0-9]");
    edit.text.remove(andere);
    if (edit.text.isEmpty())
        edit.text = "0";
}

void FRM_Dokumentdruck::Laden(const QString& Druckform) {
    const auto [kurz, ausfuehrlich] = Dokumentart::von(Druckform).Druckumfang;
    FRM_Umfang->setTitle(Druckform);
    Chk_kurz->setText(kurz);
    Chk_ausfuehrlich->setText(ausfuehrlich);
    Chk_Anschreiben->setFocus();
}

/// One for each thing that is ticked; the covering letter alone only when nothing else is.
QList<Druckauftrag> FRM_Dokumentdruck::Ausgaben(const Druckauftrag& dokumente) const {
    Druckauftrag auftrag = dokumente;
    auftrag.mitAnschreiben = Chk_Anschreiben->isChecked();
    const bool mitVarianten = Dokumentart::von(auftrag.Druckform).ausfuehrlich;
    QList<Druckauftrag> ausgaben;
    for (const CheckBox* ausgabe : {Chk_kurz, Chk_ausfuehrlich}) {
        if (!ausgabe->isChecked())
            continue;
        const bool ausfuehrlich = ausgabe == Chk_ausfuehrlich;
        auftrag.Variante = mitVarianten && ausfuehrlich ? 2 : 1;
        if (!mitVarianten)
            auftrag.mitPosPreisen = ausfuehrlich;
        ausgaben << auftrag;
    }
    if (ausgaben.isEmpty() && auftrag.mitAnschreiben) {
        auftrag.Variante = 0;
        ausgaben << auftrag;
    }
    return ausgaben;
}

bool FRM_Dokumentdruck::Drucken_Dokumente(const Druckauftrag& dokumente, bool vorschau) {
    const QList<Druckauftrag> ausgaben = Ausgaben(dokumente);
    if (ausgaben.isEmpty()) {
        say("Bitte Druckausgabe angeben !");
        return false;
    }
    if (dokumente.ids.isEmpty()) {
        say("Bitte Druckvorgänge auswählen !");
        return false;
    }

    Vorschau_schliessen();
    for (int zeile = 1; zeile <= Grid_Kopien->rowCount(); ++zeile) {
        const int kopien = Grid_Kopien->text(zeile, 0).toInt();
        if (kopien <= 0)
            continue;
        for (const Druckauftrag& ausgabe : ausgaben) {
            auto* fenster = new Vorgang_VSPreview(Grid_Kopien->text(zeile, 1), kopien, vorschau);
            oVorschau << fenster;
            fenster->Drucken_Vorgang(ausgabe);
        }
        if (vorschau)
            break;
    }
    if (dokumente.Druckform == "Mahnung" && Chk_ausfuehrlich->isChecked())
        Mahnstufe_erhoehen(dokumente.ids);
    return true;
}

void FRM_Dokumentdruck::Vorschau_schliessen() {
    for (const auto& fenster : std::exchange(oVorschau, {}))
        if (fenster)
            fenster->unload();
}
