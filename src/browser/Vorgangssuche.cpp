#include "browser/Vorgangssuche.h"

#include "database/cl_Datenbank.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "shell/SQL_Text.h"

#include <QGridLayout>
#include <QTimer>

Vorgangssuche::Vorgangssuche(QWidget* parent)
    : QFrame(parent), felder_({{"tx_VNr", "Vorg.-Nr.:", "Vorgang"},
                               {"Tx_Knr", "K.-Nr.:", "Adressen"},
                               {"Tx_Rnr", "Re.-Nr.:", "Rechnung"}}) {
    setObjectName("Frm_search");
    auto* plaetze = new QGridLayout(this);
    look::space(plaetze, false);
    plaetze->setContentsMargins(0, look::gap, 0, 0);
    for (int zeile = 0; zeile < felder_.size(); ++zeile) {
        Feld& feld = felder_[zeile];
        feld.box = named(new NumberBox, feld.Name);
        feld.box->setForm({"0"});
        feld.box->setTypingLimit(9);
        plaetze->addWidget(new Label(feld.Beschriftung), zeile, 0);
        plaetze->addWidget(feld.box, zeile, 1);
        on(feld.box, &TextBox::entered, this, [this, zeile] { suchen(felder_[zeile]); });
        on(feld.box, &TextBox::edited, this, [this, box = feld.box] {
            for (const Feld& andere : std::as_const(felder_))
                if (andere.box != box)
                    andere.box->clear();
        });
    }
    auto* cmd_search = named(new QPushButton("suche"), "cmd_search");
    plaetze->addWidget(cmd_search, int(felder_.size()) - 1, 2);
    plaetze->setColumnStretch(1, 1);
    setFocusProxy(felder_[0].box);
    on(cmd_search, &QPushButton::clicked, this, [this] {
        if (std::ranges::none_of(felder_, [this](const Feld& feld) { return suchen(feld); }))
            Q_EMIT aufgegeben();
    });
}

/// False when the box holds no number.
bool Vorgangssuche::suchen(const Feld& feld) {
    if (feld.box->text().trimmed().isEmpty() || feld.box->stored() == 0)
        return false;
    Recordset zeile(oDatenbank->cn, QString("select Adressen_id from ") + feld.Tabelle
                                        + " where Nummer=" + SQL_Zahl(feld.box->stored()));
    if (zeile.next() && zeile[0].wholeOr(0) != 0) {
        Q_EMIT gesucht(zeile[0].whole());
        return true;
    }
    say(QString("Die Nummer %1 gibt es nicht.").arg(feld.box->stored()));
    // After Enter has moved on: typing replaces the number.
    QTimer::singleShot(0, feld.box, [box = feld.box] { backTo(box); });
    return true;
}
