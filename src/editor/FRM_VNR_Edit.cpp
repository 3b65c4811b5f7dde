#include "editor/FRM_VNR_Edit.h"

#include "database/Arbeitsdatenbank.h"
#include "documents/Cl_Vorgang.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QGridLayout>

FRM_VNR_Edit::FRM_VNR_Edit(QWidget* parent)
    : QWidget(parent), tx_VNummer(named(new TextBox, "tx_VNummer")),
      lb_Vnummer(named(new Label, "lb_Vnummer")), lb_Naechste(named(hintLabel(), "lb_Naechste")) {
    setObjectName("FRM_VNR_Edit");
    tx_VNummer->setTypingLimit(9);
    lb_Vnummer->setMinimumWidth(120);
    auto* CMD_VNR_Speichern = named(new QPushButton("Speichern"), "CMD_VNR_Speichern");
    CMD_VNR_Speichern->setToolTip("Speichern einer geänderten Vorgangsnummer");

    auto* felder = new QGridLayout(this);
    look::space(felder);
    felder->addWidget(new Label("neue Vorgangsnummer"), 0, 0, 1, 2);
    felder->addWidget(tx_VNummer, 1, 0);
    felder->addWidget(lb_Vnummer, 1, 1);
    felder->addWidget(lb_Naechste, 2, 0, 1, 2);
    felder->addWidget(CMD_VNR_Speichern, 3, 0, 1, 2, Qt::AlignRight);

    on(tx_VNummer, &TextBox::changed, this, [this] {
        oVorgangsnummer.setValue(tx_VNummer->text().toInt());
        lb_Vnummer->setText(oVorgangsnummer.FormatedNumber());
        lb_Naechste->setText("Neue zählen dann ab "
                             + QString::number(qMax<qint64>(oVorgangsnummer.Value(), hoechste_) + 1)
                             + ".\nAnders: „Dokument“, „Rechnungstexte“");
    });
    on(CMD_VNR_Speichern, &QPushButton::clicked, this, [this] {
        Q_EMIT Speichern(tx_VNummer->text());
        if (isVisible()) // it was refused
            backTo(tx_VNummer);
    });
}

void FRM_VNR_Edit::Laden(const Cl_Vorgang& vorgang) {
    oVorgangsnummer.setFormatstring(
        vorgang.vorgangstyp == Beleg::Mahnung ? "0000" : vorgang.art.Nummer.Formatstring());
    oVorgangsnummer.setDatum(vorgang.Datum(0));
    hoechste_ = Hoechste_Nummer(vorgang.art, vorgang.nummer); // those that share it go along
    lb_Naechste->setVisible(!vorgang.art.je_Kunde());
    tx_VNummer->clear(); // the same number in another form is a change, too
    tx_VNummer->setText(QString::number(vorgang.nummer));
    tx_VNummer->setFocus(Qt::TabFocusReason);
}
