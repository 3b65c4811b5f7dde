#include "database/Schema.h"
#include "lineitems/Positionsblatt.h"
#include "platform/forms/Boxes.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "positionpanel/Frm_ArtikelEdit.h"
#include "shell/cRTFBox.h"

#include <QBoxLayout>
#include <QStackedWidget>

constexpr int Nummernbreite = 140, Preisbreite = 84;
constexpr int Bildbreite = 170;
constexpr QSize Textgroesse{520, 190};

static TextBox* Textfeld(const char* name, const char* tip, const char* spalte) {
    auto* feld = named(new TextBox, name);
    feld->setToolTip(tip);
    feld->setTypingLimit(Textlaenge("Vorgang_pos", spalte));
    return feld;
}

void Frm_ArtikelEdit::aufbauen() {
    setObjectName("Frm_ArtikelEdit");
    Titel_ = new Label;
    QFont fett = font();
    fett.setBold(true);
    Titel_->setFont(fett);
    Hinweis_ = hintLabel();
    auto* kopf = new QHBoxLayout;
    kopf->addWidget(Titel_);
    kopf->addWidget(Hinweis_, 1);

    const auto beschriftung = [](const char* worte, QWidget* feld, const char* name = "") {
        auto* label = named(new Label(worte), name);
        label->setBuddy(feld);
        return label;
    };
    tx_matchcodeneu = Textfeld("tx_matchcodeneu", "Leistungs-/Artikelnummer", "Matchcode");
    tx_matchcodeneu->setFixedWidth(Nummernbreite);
    tx_Kurztextneu = Textfeld("tx_Kurztextneu", "Kurzbezeichnung der Position", "Kurztext");
    Tx_Produkttyp = Textfeld("Tx_Produkttyp", "Bezeichnung in ausführlichem Angebot/Auftrag", "Produkttyp");
    Nummer_ = beschriftung("Art.-Nr.:", tx_matchcodeneu);
    Produkttyp_ << beschriftung("Prod.-Typ:", Tx_Produkttyp) << Tx_Produkttyp;

    auto* oben = new QHBoxLayout;
    oben->setSpacing(look::gap);
    oben->addWidget(tx_matchcodeneu);
    oben->addWidget(Produkttyp_[0]);
    oben->addWidget(Tx_Produkttyp, 1);
    const auto preis = [&](const char* worte, const char* name, const char* label, const char* spalte,
                           const char* tip) {
        auto* feld = named(new NumberBox, name);
        feld->setForm({"#,##0.00", 100});
        feld->setToolTip(tip);
        feld->setRange(Zahlenbereich("Vorgang_pos", spalte));
        feld->setFixedWidth(Preisbreite);
        Preise_ << beschriftung(worte, feld, label) << feld;
        oben->addWidget(Preise_[Preise_.size() - 2]);
        oben->addWidget(feld);
        return feld;
    };
    tx_Sonderpreis =
        preis("VK:", "tx_Sonderpreis", "Lb_Sonderpreis", "VK_preis", "rabattierfähiger Listenpreis je ME");
    tx_Sonderpreis_LP =
        preis("LP:", "tx_Sonderpreis_LP", "Lb_Sonderpreis_LP", "VK_Liste", "Listenpreis je ME");
    tx_Sonderpreis_EK =
        preis("EK:", "tx_Sonderpreis_EK", "Lb_Sonderpreis_EK", "EK_preis", "Einkaufspreis je ME");
    oben->addStretch();

    RichTextBoxP = named(new RichTextBox, "RichTextBoxP");
    RichTextBoxP->setToolTip("ausführlicher Text zur Position");
    RichTextBoxP->setMinimumSize(Textgroesse);
    auto* FRM_Angebotstext = named(new QWidget, "FRM_Angebotstext");
    auto* text = new QVBoxLayout(FRM_Angebotstext);
    look::space(text, false);
    text->addWidget(new cRTFBox(RichTextBoxP));
    text->addWidget(RichTextBoxP, 1);
    Tree_STL = named(new Tree, "Tree_STL");
    pic_STL = named(new QStackedWidget, "pic_STL");
    pic_STL->addWidget(FRM_Angebotstext);
    pic_STL->addWidget(Tree_STL);

    Pos_Image = named(new PictureBox, "Pos_Image");
    Pos_Image->setFixedWidth(Bildbreite);
    Pos_Image->setAcceptDrops(true);
    tx_quelle = named(new TextBox, "tx_quelle", 5);
    tx_quelle->setTypingLimit(Textlaenge("Vorgang_pos", "Abbildung"));
    tx_quelle->setPlaceholderText("Abbildung");
    tx_quelle->setToolTip("Datei der Abbildung; sie kann auch auf das Bild gezogen werden");
    auto* suchen = named(new PictureButton("document-open", "Abbildung suchen"), "cmd_Abbildung_suchen");
    on(suchen, &PictureButton::clicked, this, &Frm_ArtikelEdit::Bild_suchen);
    Bildteile_ << Pos_Image << tx_quelle << suchen;
    auto* mitte = new QHBoxLayout;
    mitte->setSpacing(look::gap);
    mitte->addWidget(Pos_Image);
    mitte->addWidget(pic_STL, 1);

    const auto knopf = [](const char* name, int index, const char* worte, const char* tip) {
        auto* neuer = named(new QPushButton(worte), name, index);
        neuer->setToolTip(tip);
        return neuer;
    };
    cmd_Hinterlegung0 = knopf("cmd_Hinterlegung", 0, "Stückliste", "Stücklisteninformation");
    cmd_Hinterlegung1 = knopf("cmd_Hinterlegung", 1, "Text", "Positionsdarstellung");
    cmd_ResetPos = knopf("cmd_ResetPos", -1, "Zurücksetzen",
                         "Wiederherstellen der Positionsdarstellung aus Artikelstamm");
    cmd_Speichernpos =
        knopf("cmd_Speichernpos", -1, "Speichern", "Speichern der veränderten Positionsdarstellung");
    look::keepPlace(cmd_ResetPos);
    auto* unten = new QHBoxLayout;
    unten->setSpacing(look::gap);
    unten->addWidget(tx_quelle, 1);
    unten->addWidget(suchen);
    unten->addStretch();
    for (QPushButton* einer : {cmd_Hinterlegung0, cmd_Hinterlegung1, cmd_ResetPos, cmd_Speichernpos})
        unten->addWidget(einer);

    auto* alles = new QGridLayout(this);
    look::space(alles, false);
    alles->addLayout(kopf, 0, 0, 1, 2);
    alles->addWidget(Nummer_, 1, 0);
    alles->addLayout(oben, 1, 1);
    alles->addWidget(beschriftung("Kurztext:", tx_Kurztextneu), 2, 0);
    alles->addWidget(tx_Kurztextneu, 2, 1);
    alles->addLayout(mitte, 3, 0, 1, 2);
    alles->addLayout(unten, 4, 0, 1, 2);
    alles->setRowStretch(3, 1);

    setFocusProxy(tx_Kurztextneu);
    QWidget* vorher = tx_matchcodeneu;
    for (QWidget* feld :
         std::initializer_list<QWidget*>{tx_Kurztextneu, tx_Sonderpreis, tx_Sonderpreis_LP, tx_Sonderpreis_EK,
                                         Tx_Produkttyp, RichTextBoxP, cmd_Speichernpos, cmd_ResetPos,
                                         cmd_Hinterlegung0, cmd_Hinterlegung1, tx_quelle, suchen}) {
        setTabOrder(vorher, feld);
        vorher = feld;
    }
}
