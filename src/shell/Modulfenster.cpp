#include "shell/Modulfenster.h"

#include "platform/forms/Look.h"
#include "platform/text/Case.h"
#include "shell/UI_Modul.h"

#include <QBoxLayout>
#include <QStackedWidget>

Modulfenster::Modulfenster(const QString& name, const QString& FM_Name_, QWidget* owner)
    : Window(name, owner), FM_Name(FM_Name_), Frm_kopf(named(new QWidget, "Frm_kopf")),
      lb_tree_left(named(new Label, "lb_tree_left")), TreeL(named(new Tree, "TreeL")),
      FRM_Right(named(new QWidget, "FRM_Right")), StatusBar1(named(new StatusLine, "StatusBar1")),
      quer_(named(new Splitter(Qt::Horizontal), "pic_split1")),
      hoch_(named(new Splitter(Qt::Vertical), "pic_split2v")), inhalt_(new QStackedWidget) {
    auto* spalte = new QWidget;
    auto* baum = new QVBoxLayout(spalte);
    baum->setContentsMargins({});
    baum->setSpacing(look::gap / 2);
    baum->addWidget(lb_tree_left);
    baum->addWidget(TreeL, 1);

    quer_->addWidget(spalte);
    quer_->addWidget(inhalt_);
    quer_->setFractions({0.25, 0.75});
    hoch_->addWidget(quer_);

    look::space(new QHBoxLayout(Frm_kopf), false);
    auto* befehle = new QVBoxLayout(FRM_Right);
    look::space(befehle, false);
    befehle->addStretch();
    Frm_kopf->hide();
    FRM_Right->hide();

    auto* mitte = new QHBoxLayout;
    look::space(mitte, false);
    mitte->addWidget(new ScrollPage(hoch_), 1);
    mitte->addWidget(FRM_Right);
    auto* innen = new QVBoxLayout;
    look::space(innen);
    innen->addWidget(Frm_kopf);
    innen->addLayout(mitte, 1);
    auto* aussen = new QVBoxLayout(this);
    aussen->setContentsMargins({});
    aussen->setSpacing(0);
    aussen->addLayout(innen, 1);
    aussen->addWidget(StatusBar1);
}

QBoxLayout* Modulfenster::kopf() {
    Frm_kopf->show();
    return static_cast<QBoxLayout*>(Frm_kopf->layout());
}

QBoxLayout* Modulfenster::Baumspalte() {
    return static_cast<QBoxLayout*>(TreeL->parentWidget()->layout());
}

void Modulfenster::setBaumspalte(QWidget* spalte) {
    lb_tree_left = nullptr;
    TreeL = nullptr;
    delete quer_->replaceWidget(0, spalte);
    spalte->show();
}

void Modulfenster::setStatusteile(const QStringList& teile) {
    auto* neu = named(new StatusLine(teile), "StatusBar1");
    delete layout()->replaceWidget(StatusBar1, neu);
    delete std::exchange(StatusBar1, neu);
}

void Modulfenster::Blatt(const QString& name, QWidget* blatt) {
    inhalt_->addWidget(named(blatt, name));
}

void Modulfenster::Blatt_zeigen(const QString& name) {
    for (int i = 0; i < inhalt_->count(); ++i)
        if (text::same(inhalt_->widget(i)->objectName(), name))
            inhalt_->setCurrentIndex(i);
}

QString Modulfenster::gezeigtesBlatt() const {
    return inhalt_->currentWidget() ? inhalt_->currentWidget()->objectName() : QString();
}

void Modulfenster::Unten(const QString& name, QWidget* panel, double anteil) {
    hoch_->addWidget(named(panel, name));
    hoch_->setFractions({1 - anteil, anteil});
}

PictureButton* Modulfenster::Knopf(const QString& name, int index, const QString& icon, const QString& text,
                                   const QString& tip) {
    auto* knopf = named(new PictureButton(icon, tip), name, index);
    knopf->setText(text);
    return knopf;
}

PictureButton* Modulfenster::Befehl(int index, const QString& icon, const QString& text) {
    PictureButton* knopf = Knopf("cmd3", index, icon, text);
    static_cast<QBoxLayout*>(FRM_Right->layout())->addWidget(knopf);
    FRM_Right->show();
    return knopf;
}

void Modulfenster::setBaumbreite(double anteil) {
    quer_->setFractions({anteil, 1 - anteil});
}

void Modulfenster::setBaum_sichtbar(bool sichtbar) {
    quer_->widget(0)->setVisible(sichtbar);
}

void Modulfenster::setInhalt_sichtbar(bool sichtbar) {
    inhalt_->setVisible(sichtbar);
}

void Modulfenster::unloading() {
    if (!FM_Name.isEmpty())
        Fensterposition_speichern(*this, FM_Name);
}
