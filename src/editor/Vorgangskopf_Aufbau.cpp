#include "database/Schema.h"
#include "editor/Vorgangskopf.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QBoxLayout>
#include <QToolButton>

void Vorgangskopf::aufbauen() {
    TX_Suchname = named(new TextBox, "TX_Suchname");
    TX_Suchname->setTypingLimit(Textlaenge("Vorgang", "Suchname"));
    TX_Suchname->setToolTip("Suchname für den Vorgang");

    lb_Vorgangstyp = named(new Label, "Label1", 5);
    QFont titel = font();
    titel.setPointSizeF(titel.pointSizeF() * 1.6);
    titel.setBold(true);
    lb_Vorgangstyp->setFont(titel);
    auto* reiter = new QHBoxLayout;
    reiter->setSpacing(0);
    reiter->addWidget(lb_Vorgangstyp);
    reiter->addStretch();
    for (const Dokumentart& art : Dokumentart::mit_Reiter()) {
        auto* tab = named(new QToolButton, "cmd6", int(Reiter.size()));
        tab->setText(art.Reiter);
        tab->setShortcut(Qt::CTRL | Qt::Key(Qt::Key_1 + Reiter.size()));
        tab->setToolTip(QString("%1 (Strg+%2)").arg(art.Name).arg(Reiter.size() + 1)
                        + (art.Typ == Beleg::Auftrag ? ", aus offenem Angebot: „Überf.“" : ""));
        tab->setFocusPolicy(Qt::NoFocus);
        tab->setCheckable(true);
        tab->setMinimumWidth(36);
        on(tab, &QToolButton::clicked, this, [this, tab, typ = art.Typ] {
            const bool andere = typ != stand_.vorgangstyp();
            tab->setChecked(!andere); // until the document is there
            if (andere)
                Q_EMIT Vorgangstyp_gewaehlt(typ);
        });
        reiter->addWidget(tab);
        Reiter << tab;
    }

    V_nummer = named(new Label, "V_nummer");
    QFont fett = font();
    fett.setBold(true);
    V_nummer->setFont(fett);
    cmd_VNR_edit = named(new QToolButton, "cmd_VNR_edit");
    cmd_VNR_edit->setText(">");
    cmd_VNR_edit->setToolTip("Vorgangsnummer ändern");
    look::keepPlace(cmd_VNR_edit);
    auto* nummer = new QHBoxLayout;
    look::space(nummer, false);
    nummer->addWidget(V_nummer, 1);
    nummer->addWidget(cmd_VNR_edit);

    for (const int i : {0, 1})
        VDatum[i] = named(new DateBox, "VDatum", i);
    VDatum[1]->setAfter([this] { return VDatum[0]->value().date(); });
    Label_Datum = named(new Label, "Label3", 1);
    cb_Vorgangsart = named(new ComboBox, "Combo2");
    cb_Vorgangsart->setToolTip("Dokumenttyp für Nummernfeld");
    cb_Bearbeiter = named(new ComboBox, "Combo3");
    cb_Bearbeiter->setToolTip("Bearbeiter des Dokuments\nWeitere legen Sie unter „Einstellungen“, „Kriterien "
                              "und allg. Daten“, „Mitarbeiter“ an");
    cb_Vertreter = named(new ComboBox, "Combo5");
    cb_Vertreter->setToolTip("Energieberater/Provisionsempfänger mit „Prov. Konto“");
    Label_Vertreter = named(new Label("Vertr.:"), "Label3", 2);
    Label_Art = new Label("Art:");
    Lb_VorgangZu = named(new Label, "Lb_VorgangZu");
    Lb_VorgangZu->setShortens(true);
    for (ComboBox* liste : {cb_Vorgangsart, cb_Bearbeiter, cb_Vertreter}) {
        liste->setMinimumContentsLength(7);  // leaves room for the address on small screens
        liste->setFocusPolicy(Qt::TabFocus); // after a click, typing goes on where it was
    }
    for (ComboBox* liste : {cb_Vorgangsart, cb_Vertreter})
        look::keepPlace(liste);

    auto* felder = new QGridLayout(this);
    look::space(felder, false);
    felder->setVerticalSpacing(look::gap / 2);
    felder->setColumnStretch(1, 1);
    felder->setColumnStretch(3, 1);
    for (const Dokumentart& art : Dokumentart::mit_Reiter()) // the same places for all kinds of documents
        felder->setColumnMinimumWidth(
            2, qMax(felder->columnMinimumWidth(2), fontMetrics().horizontalAdvance(art.Titel_bis)));
    felder->addLayout(reiter, 0, 0, 1, 4);
    felder->addWidget(new Label("Nr.:"), 1, 0);
    felder->addLayout(nummer, 1, 1);
    felder->addWidget(Label_Art, 1, 2);
    felder->addWidget(cb_Vorgangsart, 1, 3);
    felder->addWidget(named(new Label("Dat:"), "Label3", 0), 2, 0);
    felder->addWidget(VDatum[0], 2, 1);
    felder->addWidget(Label_Datum, 2, 2);
    felder->addWidget(VDatum[1], 2, 3);
    felder->addWidget(new Label("Bearb.:"), 3, 0);
    felder->addWidget(cb_Bearbeiter, 3, 1);
    felder->addWidget(Label_Vertreter, 3, 2);
    felder->addWidget(cb_Vertreter, 3, 3);
    felder->addWidget(new Label("Suchname:"), 4, 0);
    felder->addWidget(TX_Suchname, 4, 1, 1, 3);
    felder->addWidget(Lb_VorgangZu, 5, 0, 1, 4);
    felder->setRowStretch(6, 1);

    const QList<QWidget*> folge = {TX_Suchname, cb_Vorgangsart, VDatum[0],
                                   VDatum[1],   cb_Bearbeiter,  cb_Vertreter};
    for (int i = 1; i < folge.size(); ++i)
        setTabOrder(folge[i - 1], folge[i]);
}
