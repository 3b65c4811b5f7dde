#include "browser/Baumwahl.h"
#include "editor/Adressblock.h"
#include "editor/Befehlsleiste.h"
#include "editor/Dokumenttexte.h"
#include "editor/FRM_KopieKunde.h"
#include "editor/FRM_VNR_Edit.h"
#include "editor/FRM_VorgangNeu.h"
#include "editor/Vorgang_edit.h"
#include "editor/Vorgangskopf.h"
#include "exchange/FRM_Excel.h"
#include "journals/FRM_EditZahlungseingang.h"
#include "journals/Journal.h"
#include "lineitems/Frm_Posgrid.h"
#include "lineitems/Positionsblatt.h"
#include "lineitems/Summenblatt.h"
#include "platform/forms/Colors.h"
#include "platform/forms/Look.h"
#include "positionpanel/FRM_AngebotsForm.h"
#include "positionpanel/Frm_ArtikelEdit.h"
#include "positionpanel/frm_Kalkulation.h"
#include "printwindow/FRM_Dokumentdruck.h"

#include <QBoxLayout>
#include <QScreen>
#include <QStackedWidget>

constexpr double Bildschirmanteil = 0.94;
constexpr QSize Kleinste{1000, 740}, Groesste{1600, 1000}; ///< to begin with
constexpr double Baumbreite = 0.25;
constexpr int Breite_Kopf = 520;

void Vorgang_edit::aufbauen() {
    resize((screen()->availableSize() * Bildschirmanteil).expandedTo(Kleinste).boundedTo(Groesste));
    setStatusteile({"Kunde", "Auftrag", "Vorgang"});

    befehle_ = named(new Befehlsleiste(stand_, wahl_), "Befehle");
    kopf()->addWidget(befehle_, 1);
    kopf()->addSpacing(2 * look::margin);
    for (const auto& [bild, text, tip] :
         {std::tuple("view-list-text", "Positionen", "Vorgangspositionen / Schnellerfassung"),
          {"document-edit", "Texte", "Zusatztexte zum Dokument"},
          {"mail-message", "Brief", "Kundenanschreiben"}}) {
        const int index = int(cmd3_.size());
        PictureButton* knopf = Knopf("cmd3", index, bild, text);
        knopf->setToolTip(QString("%1 (F%2)").arg(tip).arg(index + 5));
        knopf->setShortcut(Qt::Key_F5 + index);
        knopf->setStaysPressed(true);
        knopf->setFocusPolicy(Qt::NoFocus);
        on(knopf, &PictureButton::clicked, this, [this, knopf, index] {
            if (!Rand_raeumen())
                return knopf->setChecked(false); // the journal stays
            Blatt_waehlen(index);
            const char* worin[] = {"eingabe_grid", "RichTextBoxV", "RichTextBox0"};
            findControl(this, worin[index])->setFocus();
        });
        kopf()->addWidget(knopf);
        cmd3_ << knopf;
    }
    Fragemodus_ = Knopf("cmd3", 4, "question", "Fragemodus", "Fragemodus (F9)");
    Fragemodus_->setShortcut(Qt::Key_F9);
    Fragemodus_->setFocusPolicy(Qt::NoFocus);
    kopf()->addWidget(Fragemodus_);

    baumwahl_ = new Baumwahl(stand_);
    baum_ = baumwahl_->vorgaenge;
    Lb_EKWarnung_ = named(new Label("Alle Leistungen der Preisliste \"Sonstige\" sind auf ihre Inhalte und "
                                    "Kalkulationsparameter hin zu überprüfen und dienen nur als Vorschlag "
                                    "bzw. Richtgröße ohne Gewähr."),
                          "Lb_EKWarnung");
    Lb_EKWarnung_->setWordWrap(true);
    Lb_EKWarnung_->setStyleSheet("color: " + QColor(look::warning).name());
    Lb_EKWarnung_->hide();
    auto* links = new QWidget;
    auto* spalte = new QVBoxLayout(links);
    look::space(spalte, false);
    spalte->addWidget(baumwahl_, 1);
    spalte->addWidget(Lb_EKWarnung_);
    setBaumspalte(links);
    setBaumbreite(Baumbreite);

    // The document reads like the letter that it becomes.
    adresse_ = new Adressblock(stand_);
    kopf_ = new Vorgangskopf(stand_);
    positionen_ = new Positionsblatt(stand_);
    summen_ = new Summenblatt(stand_);
    texte_ = std::make_unique<Dokumenttexte>(stand_);
    Teile_ = {kopf_, adresse_, texte_.get(), baumwahl_};

    auto* positionen = new QWidget;
    auto* liste = new QVBoxLayout(positionen);
    look::space(liste, false);
    liste->addWidget(positionen_, 1);
    liste->addWidget(summen_);
    Frm_Positionen_ = named(new QStackedWidget, "Frm_Positionen");
    Frm_Positionen_->addWidget(positionen);
    Frm_Positionen_->addWidget(texte_->Zusatztexte());

    // On wide screens address and head keep their size and stand at their edges of the sheet.
    adresse_->setMaximumWidth(Breite_Kopf);
    kopf_->setMaximumWidth(Breite_Kopf);
    auto* oben = new QHBoxLayout;
    oben->addWidget(adresse_, 1);
    oben->addSpacing(2 * look::margin);
    oben->addStretch();
    oben->addWidget(kopf_, 1);
    auto* dokument = new QWidget;
    auto* A_Blatt = new QVBoxLayout(dokument);
    look::space(A_Blatt, false);
    A_Blatt->addLayout(oben);
    A_Blatt->addWidget(Frm_Positionen_, 1);
    Blatt("A_Blatt", dokument);

    auto* brief = new QWidget;
    auto* an_Blatt = new QVBoxLayout(brief);
    look::space(an_Blatt, false);
    adresse_->Briefanschrift()->setMaximumWidth(Breite_Kopf);
    an_Blatt->addWidget(adresse_->Briefanschrift());
    an_Blatt->addWidget(texte_->Anschreiben(), 1);
    Blatt("an_Blatt", brief);
    journal_ = new Journal;
    Blatt("Journal", journal_);

    Pic_rand = named(new FloatingPanel(this), "Pic_rand");
    FRM_VNR_Edit_ = new FRM_VNR_Edit(Pic_rand);
    FRM_VorgangNeu_ = new FRM_VorgangNeu(Pic_rand);
    FRM_Dokumentdruck_ = new FRM_Dokumentdruck(Pic_rand);
    Frm_EditZahlungseingang_ = new FRM_EditZahlungseingang(Pic_rand);
    FRM_KopieKunde_ = new FRM_KopieKunde(Pic_rand);
    FRM_Excel_ = new FRM_Excel("Liste ausgewählter Vorgänge als Excel-Datei:", Pic_rand);
    Frm_Posgrid_ = new Frm_Posgrid(Pic_rand);
    Frm_ArtikelEdit_ = new Frm_ArtikelEdit(stand_, *positionen_, Pic_rand);
    frm_Kalkulation_ = new frm_Kalkulation(stand_, Pic_rand);
    FRM_AngebotsForm_ = new FRM_AngebotsForm(Pic_rand);
    for (QWidget* rahmen : std::initializer_list<QWidget*>{
             FRM_VNR_Edit_, FRM_VorgangNeu_, FRM_Dokumentdruck_, Frm_EditZahlungseingang_, FRM_KopieKunde_,
             FRM_Excel_, Frm_Posgrid_, Frm_ArtikelEdit_, frm_Kalkulation_, FRM_AngebotsForm_})
        rahmen->hide();

    // Enter leads from the address by the search name to the positions.
    setTabOrder(kopf_->TX_Suchname, positionen_->eingabe_grid());
}

/// The user goes on in the open document. Beside it that one stays marked whose positions it can take.
void Vorgang_edit::zu_den_Positionen() {
    Blatt_waehlen(0);
    wahl_.setzen({});
}

/// The open document is meant then, unless the user has chosen somebody in the tree: rows of a book are out
/// of sight.
void Vorgang_edit::Blatt_waehlen(int index) {
    for (qsizetype i = 0; i < cmd3_.size(); ++i)
        cmd3_[i]->setChecked(i == index);
    Blatt_zeigen(index == 2 ? "an_Blatt" : "A_Blatt");
    if (index < 2)
        Frm_Positionen_->setCurrentIndex(index);
    setWindowTitle(stand_.oVorgang->art.Name);
    if (wahl_.wo() == Gewaehltes::Buch || wahl_.jetzt().id_Kunde == 0) {
        Frage_beenden();
        wahl_.setzen({});
        im_Baum_zeigen();
    }
    Befehle_zeigen();
}
