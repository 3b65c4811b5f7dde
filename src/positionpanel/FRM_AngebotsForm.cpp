#include "positionpanel/FRM_AngebotsForm.h"

#include "articles/Bestandteile.h"
#include "articles/Katalogtext.h"
#include "platform/forms/Boxes.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/richtext/RichTextBox.h"
#include "platform/text/Error.h"
#include "positionpanel/Kalkulation.h"
#include "shell/Betrag.h"
#include "shell/SQL_Text.h"

#include <QBoxLayout>
#include <QTabWidget>

constexpr int Bildbreite = 170;
constexpr QSize Textgroesse{560, 240};

FRM_AngebotsForm::FRM_AngebotsForm(QWidget* parent, bool mit_Einkauf) : QWidget(parent) {
    setObjectName("FRM_AngebotsForm");
    auto* felder = new QGridLayout;
    look::space(felder, false);
    felder->setColumnStretch(1, 1);
    const auto text = [&](const char* beschriftung, const char* name, int zeile) {
        auto* feld = named(new Label, name);
        feld->setShortens(true);
        felder->addWidget(new Label(beschriftung), zeile, 0);
        felder->addWidget(feld, zeile, 1);
        return feld;
    };
    const auto zahl = [&](const char* beschriftung, const char* name, int zeile, const NumberForm& form) {
        auto* feld = named(new NumberLabel, name);
        feld->setForm(form);
        auto* davor = new Label(beschriftung);
        felder->addWidget(davor, zeile, 2);
        felder->addWidget(feld, zeile, 3);
        if (zeile > 0 && !mit_Einkauf) { // the first is the list price
            davor->hide();
            feld->hide();
        }
        return feld;
    };
    tx_matchcodeneu = text("Art.-Nr.:", "tx_matchcodeneu", 0);
    tx_Kurztextneu = text("Kurztext:", "tx_Kurztextneu", 1);
    tx_Produkttyp = text("Prod.-Typ:", "tx_Produkttyp", 2);
    tx_Sonderpreis_LP = zahl("LP:", "tx_Sonderpreis_LP", 0, {"#,##0.00", 100});
    tx_Sonderpreis = zahl("EK:", "tx_Sonderpreis", 1, {"#,##0.00", 100});
    lbAufschlag = zahl("Aufschlag %:", "lbAufschlag", 2, {"#,##0.0", 1});

    RichTextBoxP = named(new RichTextBox, "RichTextBoxP");
    RichTextBoxP->setToolTip("ausführlicher Text zur Position");
    RichTextBoxP->setReadOnly(true);
    RichTextBoxP->setMinimumSize(Textgroesse);
    Pos_Image = named(new PictureBox, "Pos_Image");
    Pos_Image->setFixedWidth(Bildbreite);
    tx_Quelle = named(new Label, "tx_Quelle");
    tx_Quelle->setShortens(true);
    auto* darstellung = new QWidget;
    auto* teile = new QGridLayout(darstellung);
    look::space(teile);
    teile->addWidget(Pos_Image, 0, 0);
    teile->addWidget(RichTextBoxP, 0, 1);
    teile->addWidget(tx_Quelle, 1, 0, 1, 2);

    AStGrid = named(new Grid, "AStGrid");
    AStGrid->setSelecting(Grid::Selecting::Row);
    AstEditTab = named(new QTabWidget, "AstEditTab");
    AstEditTab->addTab(darstellung, "Angebotsform");
    AstEditTab->addTab(AStGrid, "Zusammensetzung");
    cmd_Speichernpos = named(new QPushButton("Aufnehmen"), "cmd_Speichernpos");
    cmd_Speichernpos->setToolTip("Übernahme ins Angebot");

    auto* alles = new QVBoxLayout(this);
    look::space(alles, false);
    alles->addWidget(new Label("Angebots-/Auftragsposition"));
    alles->addLayout(felder);
    alles->addWidget(AstEditTab, 1);
    alles->addWidget(cmd_Speichernpos, 0, Qt::AlignRight);

    on(AstEditTab, &QTabWidget::currentChanged, this, &FRM_AngebotsForm::gLaden_Hinterlegung);
    on(cmd_Speichernpos, &QPushButton::clicked, this, [this] { Q_EMIT Aufnehmen(tx_matchcodeneu->text()); });
}

void FRM_AngebotsForm::Laden_Angebotstext(qint64 Artikel_id, bool Blatt_behalten) {
    const BusyPointer beschaeftigt;
    Recordset artikel(
        oDatenbank->cn,
        "Select Matchcode,Kurztext,Produkttyp,EK_Manuell,VK_Liste from Artikel where Artikel_id="
            + SQL_Zahl(Artikel_id));
    if (!artikel.next())
        throw Error("Der Artikel ist nicht mehr vorhanden.");
    Artikel_id_ = Artikel_id;
    tx_matchcodeneu->setText(artikel["Matchcode"].text());
    tx_Kurztextneu->setText(artikel["Kurztext"].text());
    tx_Produkttyp->setText(artikel["Produkttyp"].text());
    const auto preis = [&](NumberLabel* feld, const char* spalte) {
        feld->setStored(Artikelpreis(artikel[spalte]));
        if (artikel[spalte].isNull())
            feld->clear();
    };
    preis(tx_Sonderpreis, "EK_Manuell");
    preis(tx_Sonderpreis_LP, "VK_Liste");
    lbAufschlag->setNumber(Aufschlag(tx_Sonderpreis_LP->stored(), tx_Sonderpreis->stored()));

    const Katalogtext katalog = Katalogtext_lesen(Artikel_id, {.aktuelles_Bild = true});
    RichTextBoxP->setContent(katalog.Text);
    tx_Quelle->setText(katalog.Bild);
    Pos_Image->setPicture(katalog.Bild.isEmpty() ? QImage() : Bilder_.laden(katalog.Bild));
    if (!Blatt_behalten)
        AstEditTab->setCurrentIndex(0);
    gLaden_Hinterlegung();
}

void FRM_AngebotsForm::gLaden_Hinterlegung() {
    if (AstEditTab->currentWidget() != AStGrid)
        return;
    const BusyPointer beschaeftigt;
    Tabelle_Hinterlegung_ = Bestandteile_zeigen(AStGrid, Artikel_id_);
}
