#include "start/AboutBox.h"

#include "database/Arbeitsdatenbank.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Look.h"

#include <QApplication>
#include <QBoxLayout>
#include <QVersionNumber>

constexpr int Bildgroesse = 64;

static QString Version() {
    const auto version = QVersionNumber::fromString(QApplication::applicationVersion());
    return QString("Version %1.%2  Revision %3")
        .arg(version.majorVersion())
        .arg(version.minorVersion())
        .arg(version.microVersion());
}

AboutBox::AboutBox() : Window("AboutBox") {
    const QString programm = QApplication::applicationDisplayName();
    setWindowTitle("Über " + programm);

    auto* texte = new QVBoxLayout;
    look::space(texte, false);
    const auto zeile = [&](const QString& name, const QString& text) {
        auto* label = named(new Label(text), name);
        texte->addWidget(label);
        return label;
    };
    QFont gross = font();
    gross.setPointSizeF(1.8 * gross.pointSizeF());
    zeile("lblAppName", programm)->setFont(gross);
    zeile("lblVersion", Version());
    zeile("lblComments", "Angebote, Aufträge, Rechnungen, Kunden, Artikel und Preislisten");
    zeile("lblDescription", "Vertriebsprogramm in " + QApplication::applicationDirPath());
    texte->addSpacing(look::margin);
    zeile("lblDatenbank", "Datenbank: " + (oDatenbank ? oDatenbank->Datenbank : "keine Angabe"));
    zeile("lblDatenbankversion",
          QString("Version: %1.%2").arg(arbeitsdatenbank.Version_DB).arg(arbeitsdatenbank.Updateversion_DB));
    texte->addSpacing(look::margin);
    zeile("lblTrademark", "Qt ist eine Marke der Qt Company Ltd.")->setEnabled(false);

    auto* bild = named(new QLabel, "imgAppIcon");
    bild->setPixmap(QApplication::windowIcon().pixmap(Bildgroesse));
    auto* ok = named(new QPushButton("OK"), "cmdOK");
    ok->setDefault(true);
    on(ok, &QPushButton::clicked, this, [this] { unload(); });

    auto* alles = new QGridLayout(this);
    look::space(alles);
    alles->setHorizontalSpacing(2 * look::margin);
    alles->addWidget(bild, 0, 0, Qt::AlignTop);
    alles->addLayout(texte, 0, 1);
    alles->addWidget(ok, 1, 1, Qt::AlignRight);
    alles->setSizeConstraint(QLayout::SetFixedSize);
    centre();
}
