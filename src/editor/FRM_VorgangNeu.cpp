#include "editor/FRM_VorgangNeu.h"

#include "platform/forms/Guard.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QGridLayout>

FRM_VorgangNeu::FRM_VorgangNeu(QWidget* parent)
    : QWidget(parent), lb_Kunde(named(new Label, "lb_Kunde")),
      CMD_Neurvorgang(named(new QPushButton("Ok"), "CMD_Neurvorgang")) {
    setObjectName("FRM_VorgangNeu");
    QFont fett = font();
    fett.setBold(true);
    lb_Kunde->setFont(fett);
    auto* CMD_NeuerVorgangAndererKunde =
        named(new QPushButton("Anderer Kunde"), "CMD_NeuerVorgangAndererKunde");

    auto* felder = new QGridLayout(this);
    look::space(felder);
    felder->addWidget(new Label("Neuer Vorgang für"), 0, 0, 1, 2);
    felder->addWidget(lb_Kunde, 1, 0, 1, 2);
    felder->addWidget(CMD_Neurvorgang, 2, 0);
    felder->addWidget(CMD_NeuerVorgangAndererKunde, 2, 1);

    on(CMD_Neurvorgang, &QPushButton::clicked, this, &FRM_VorgangNeu::Ok);
    on(CMD_NeuerVorgangAndererKunde, &QPushButton::clicked, this, &FRM_VorgangNeu::AndererKunde);
}

void FRM_VorgangNeu::Laden(const QString& suchname) {
    lb_Kunde->setText(suchname);
    CMD_Neurvorgang->setFocus();
}

/// Who types on beside "Ok" means it, and his first key, too.
void FRM_VorgangNeu::keyPressEvent(QKeyEvent* event) {
    if (!CMD_Neurvorgang->hasFocus() || !writes(event))
        return QWidget::keyPressEvent(event);
    Q_EMIT Ok();
    QCoreApplication::sendEvent(QApplication::focusWidget(), event);
}
