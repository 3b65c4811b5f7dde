#include "start/ast_Setdb.h"

#include "database/cl_Datenbank.h"
#include "platform/forms/Colors.h"
#include "platform/forms/Look.h"
#include "start/DB_login.h"

#include <QBoxLayout>
#include <QGroupBox>
#include <QPainter>

constexpr int Bildgroesse = 48;

static QIcon Datenbankbild(QRgb farbe) {
    QPixmap bild = look::icon("folder-database").pixmap(Bildgroesse);
    QPainter maler(&bild);
    maler.setCompositionMode(QPainter::CompositionMode_SourceIn);
    maler.fillRect(bild.rect(), QColor(farbe));
    return bild;
}

ast_Setdb::ast_Setdb()
    : Window("ast_Setdb"), Pic_Datenbank(named(new QPushButton, "Pic_Datenbank")),
      lb_datenbank(named(new Label, "lb_datenbank")), lb_SQL(named(new Label, "lb_SQL")) {
    setWindowTitle("Arbeitsdatenbank");
    Pic_Datenbank->setIconSize({Bildgroesse, Bildgroesse});
    Pic_Datenbank->setToolTip("Andere Datenbank wählen");
    Pic_Datenbank->setAccessibleName(Pic_Datenbank->toolTip());
    QFont fett = font();
    fett.setBold(true);
    lb_datenbank->setFont(fett);
    QPalette blau = palette();
    blau.setColor(QPalette::WindowText, blau.color(QPalette::Highlight));
    lb_datenbank->setPalette(blau);
    fett.setPointSize(12);
    lb_SQL->setFont(fett);

    auto* frm_Datenbank = named(new QGroupBox("aktuelle Datenbank"), "frm_Datenbank");
    auto* innen = new QGridLayout(frm_Datenbank);
    look::space(innen);
    innen->setHorizontalSpacing(2 * look::margin);
    innen->addWidget(Pic_Datenbank, 0, 0, 2, 1);
    innen->addWidget(lb_datenbank, 0, 1, Qt::AlignBottom);
    innen->addWidget(lb_SQL, 1, 1, Qt::AlignTop);
    innen->setColumnMinimumWidth(1, 320);
    auto* aussen = new QVBoxLayout(this);
    look::space(aussen);
    aussen->addWidget(frm_Datenbank);
    aussen->setSizeConstraint(QLayout::SetFixedSize);

    on(Pic_Datenbank, &QPushButton::clicked, this, [this] {
        (new DB_login)->openModal();
        Anzeigen_Datenbank();
    });
    Anzeigen_Datenbank();
    centre();
}

void ast_Setdb::Anzeigen_Datenbank() {
    lb_datenbank->setText(oDatenbank->Bezeichnung());
    lb_SQL->setText(oDatenbank->cn.dialect() == Dialect::Embedded ? "Datenbankdatei" : "SQL-Server");
    Pic_Datenbank->setIcon(Datenbankbild(oDatenbank->ok == 2 ? look::confirmed : look::warning));
}
