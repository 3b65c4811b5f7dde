#include "browser/Vorgangsbaum.h"
#include "editor/Adressblock.h"
#include "editor/Befehlsleiste.h"
#include "editor/Dokumenttexte.h"
#include "editor/FRM_VNR_Edit.h"
#include "editor/FRM_VorgangNeu.h"
#include "editor/Vorgang_edit.h"
#include "editor/Vorgangskopf.h"
#include "lineitems/Positionsblatt.h"
#include "lineitems/Summenblatt.h"
#include "platform/forms/Look.h"
#include "platform/forms/Twips.h"

#include <QBoxLayout>
#include <QStackedWidget>

constexpr double Hoehe = 10800, Breite = 19200; // twips
constexpr double Baumbreite = 0.2;

void Vorgang_edit::aufbauen() {
    resize(toPixels(Breite), toPixels(Hoehe));
    setStatusteile({"Kunde", "Auftrag", "Vorgang"});

    befehle_ = named(new Befehlsleiste(stand_), "Befehle");
    kopf()->addWidget(befehle_);
    kopf()->addStretch();

    baum_ = new Vorgangsbaum(stand_);
    Lb_EKWarnung_ = named(new Label("Alle Leistungen der Preisliste \"Sonstige\" sind auf ihre Inhalte und "
                                    "Kalkulationsparameter hin zu überprüfen und dienen nur als Vorschlag "
                                    "bzw. Richtgröße ohne Gewähr."),
                          "Lb_EKWarnung");
    Lb_EKWarnung_->setWordWrap(true);
    Lb_EKWarnung_->setStyleSheet("color: red");
    Lb_EKWarnung_->hide();
    auto* links = new QWidget;
    auto* spalte = new QVBoxLayout(links);
    look::space(spalte, false);
    spalte->addWidget(baum_, 1);
    spalte->addWidget(Lb_EKWarnung_);
    setBaumspalte(links);
    setBaumbreite(Baumbreite);

    // The document reads like the letter that it becomes.
    adresse_ = new Adressblock(stand_);
    kopf_ = new Vorgangskopf(stand_);
    positionen_ = new Positionsblatt(stand_);
    summen_ = new Summenblatt(stand_);
    texte_ = std::make_unique<Dokumenttexte>(stand_);
    Teile_ = {kopf_, adresse_, texte_.get()};

    Frm_Positionen_ = named(new QStackedWidget, "Frm_Positionen");
    Frm_Positionen_->addWidget(positionen_);
    Frm_Positionen_->addWidget(texte_->Zusatztexte());

    auto* dokument = new QWidget;
    auto* A_Blatt = new QGridLayout(dokument);
    look::space(A_Blatt, false);
    A_Blatt->setHorizontalSpacing(2 * look::margin);
    A_Blatt->setColumnStretch(0, 1);
    A_Blatt->setColumnStretch(1, 1);
    A_Blatt->setRowStretch(1, 1);
    A_Blatt->addWidget(adresse_, 0, 0);
    A_Blatt->addWidget(kopf_, 0, 1);
    A_Blatt->addWidget(Frm_Positionen_, 1, 0, 1, 2);
    A_Blatt->addWidget(summen_, 2, 0, 1, 2);
    Blatt("A_Blatt", dokument);

    auto* brief = new QWidget;
    auto* an_Blatt = new QVBoxLayout(brief);
    look::space(an_Blatt, false);
    an_Blatt->addWidget(adresse_->Briefanschrift(), 0, Qt::AlignLeft);
    an_Blatt->addWidget(texte_->Anschreiben(), 1);
    Blatt("an_Blatt", brief);

    const struct {
        const char *Bild, *Text, *Tip;
    } blaetter[] = {
        {"view-list-text", "Positionen", "Vorgangspositionen / Schnellerfassung"},
        {"document-edit", "Texte", "Zusatztexte zum Dokument"},
        {"mail-message", "Brief", "Kundenanschreiben"},
    };
    for (const auto& blatt : blaetter) {
        const int index = int(cmd3_.size());
        PictureButton* knopf = Befehl(index, blatt.Bild, blatt.Text);
        knopf->setToolTip(QString("%1 (F%2)").arg(blatt.Tip).arg(index + 5));
        knopf->setShortcut(Qt::Key_F5 + index);
        knopf->setStaysPressed(true);
        on(knopf, &PictureButton::clicked, this, [this, index] { Blatt_waehlen(index); });
        cmd3_ << knopf;
    }

    Pic_rand = named(new FloatingPanel(this), "Pic_rand");
    FRM_VNR_Edit_ = new FRM_VNR_Edit(Pic_rand);
    FRM_VorgangNeu_ = new FRM_VorgangNeu(Pic_rand);
    FRM_VNR_Edit_->hide();
    FRM_VorgangNeu_->hide();

    setTabOrder(kopf_->TX_Suchname, positionen_->eingabe_grid());
}

void Vorgang_edit::Blatt_waehlen(int index) {
    for (qsizetype i = 0; i < cmd3_.size(); ++i)
        cmd3_[i]->setChecked(i == index);
    Blatt_zeigen(index == 2 ? "an_Blatt" : "A_Blatt");
    if (index < 2)
        Frm_Positionen_->setCurrentIndex(index);
}
