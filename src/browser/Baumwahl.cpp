#include "browser/Baumwahl.h"

#include "browser/Artikelquellen.h"
#include "browser/Vorgangsbaum.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QBoxLayout>
#include <QStackedWidget>

Baumwahl::Baumwahl(Vorgangsstand& stand)
    : vorgaenge(new Vorgangsbaum(stand)), quellen(new Artikelquellen), Modi_(new QWidget),
      baeume_(new QStackedWidget) {
    auto* knoepfe = new QHBoxLayout(Modi_);
    look::space(knoepfe, false);
    for (const auto& [bild, text, tip] :
         {std::tuple("view-list-tree", "&Vorgang", "vorhandenen Vorgang bearbeiten"),
          {"folder-book", "&Preisliste", "Auswählen aus Preisliste"},
          {"folder", "S&onstiges", "Auswählen aus Preisliste \"Sonstige\""}}) {
        const auto modus = Modus(Vorgaenge + CMD_Tree.size());
        auto* knopf = named(new PictureButton(bild, tip), "CMD_Tree", modus);
        knopf->setText(text);
        knopf->setStaysPressed(true);
        on(knopf, &PictureButton::clicked, this, [this, modus] {
            waehlen(modus);
            baeume_->currentWidget()->setFocus();
        });
        knoepfe->addWidget(knopf);
        CMD_Tree << knopf;
    }
    knoepfe->addStretch();
    baeume_->addWidget(vorgaenge);
    baeume_->addWidget(quellen);
    auto* spalte = new QVBoxLayout(this);
    look::space(spalte, false);
    spalte->addWidget(Modi_);
    spalte->addWidget(baeume_, 1);
    waehlen(modus_);
}

void Baumwahl::waehlen(Modus modus) {
    for (qsizetype i = 0; i < CMD_Tree.size(); ++i)
        CMD_Tree[i]->setChecked(Vorgaenge + i == modus);
    if (modus == modus_)
        return;
    if (modus == Preisliste)
        quellen->Laden_Katalogbaum("aktuelle Preisliste");
    if (modus == Sonstige)
        quellen->Laden_Katalogbaum("Sonstige", "Sonstige");
    modus_ = modus;
    baeume_->setCurrentWidget(modus == Vorgaenge ? static_cast<QWidget*>(vorgaenge) : quellen);
    Q_EMIT gewechselt();
}

void Baumwahl::Artikel_anbieten() {
    if (modus_ == Vorgaenge && !Modi_->isHidden())
        waehlen(Preisliste);
}

void Baumwahl::zeigen(const Cl_Vorgang& vorgang) {
    const bool Mahnung = vorgang.vorgangstyp == Beleg::Mahnung;
    Modi_->setHidden(Mahnung);
    if (!Mahnung)
        return;
    quellen->Suche_schliessen();
    waehlen(Vorgaenge);
}
