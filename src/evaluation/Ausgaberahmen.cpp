#include "evaluation/Ausgaberahmen.h"

#include "exchange/FRM_Excel.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QBoxLayout>

static constexpr const char* Listennamen[] = {"Umsatz pro Artikel", "Umsatz pro Verkäufer"};

Excelrahmen::Excelrahmen(QWidget* parent)
    : QWidget(parent), datei_(new FRM_Excel("Gewählte Liste als Excel-Datei:")) {
    setObjectName("Frm_excel");
    setFocusProxy(datei_);
    auto* spalte = new QVBoxLayout(this);
    look::space(spalte);
    for (const int i : {0, 1}) {
        Opt_excel[i] = named(new OptionButton(Listennamen[i]), "Opt_excel", i);
        spalte->addWidget(Opt_excel[i]);
    }
    spalte->addWidget(datei_);
    on(datei_, &FRM_Excel::Speichern, this,
       [this](const QString& datei) { Q_EMIT Speichern(Opt_excel[1]->isChecked(), datei); });
}

void Excelrahmen::Laden(bool mit_Zusammenfassung) {
    Opt_excel[0]->choose();
    Opt_excel[1]->setEnabled(mit_Zusammenfassung);
    datei_->Laden();
}

Listendruck::Listendruck(QWidget* parent) : QWidget(parent) {
    setObjectName("Frm_druck");
    auto* spalte = new QVBoxLayout(this);
    look::space(spalte);
    for (const int i : {0, 1}) {
        Chk_druck[i] = named(new CheckBox(Listennamen[i]), i == 0 ? "Chk_druck1" : "Chk_druck2");
        spalte->addWidget(Chk_druck[i]);
    }
    auto* knoepfe = new QHBoxLayout;
    look::space(knoepfe, false);
    spalte->addLayout(knoepfe);
    for (const bool vorschau : {false, true}) {
        auto* knopf = named(new QPushButton(vorschau ? "Vorschau" : "Druck"), "cmd_druck", vorschau);
        knoepfe->addWidget(knopf);
        on(knopf, &QPushButton::clicked, this, [this, vorschau] {
            Q_EMIT Drucken(Chk_druck[0]->isChecked(), Chk_druck[1]->isChecked(), vorschau);
        });
    }
    setFocusProxy(Chk_druck[0]);
}

void Listendruck::Laden(bool mit_Zusammenfassung) {
    Chk_druck[0]->setChecked(true);
    Chk_druck[1]->setChecked(false);
    Chk_druck[1]->setEnabled(mit_Zusammenfassung);
}
