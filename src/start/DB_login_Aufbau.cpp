#include "platform/forms/Colors.h"
#include "platform/forms/Look.h"
#include "start/DB_login.h"

#include <QBoxLayout>
#include <QFormLayout>
#include <QGroupBox>

void DB_login::aufbauen() {
    setWindowTitle("Datenbank Login");
    const auto feld = [&](QFormLayout* form, int nummer, const QString& titel, const QString& name,
                          QPushButton* suchen = nullptr) {
        auto* box = named(new TextBox, name);
        auto* zeile = new QHBoxLayout;
        look::space(zeile, false);
        zeile->addWidget(box);
        if (suchen)
            zeile->addWidget(suchen);
        form->addRow(named(new Label(titel), "Label1", nummer), zeile);
        return box;
    };
    auto* Datenbank_suchen = named(new QPushButton("..."), "Command3");
    Datenbank_suchen->setFixedWidth(2 * look::controlHeight);
    Datenbank_suchen->setToolTip("Datei auswählen");

    auto* datenbank = new QFormLayout;
    look::space(datenbank, false);
    tx_Datenbank = feld(datenbank, 0, "Datenbank:", "tx_Datenbank", Datenbank_suchen);
    tx_Server = feld(datenbank, 2, "Servername:", "tx_Server");
    tx_Datenbank->setMinimumWidth(360);

    auto* frm_login = named(new QGroupBox("Login:"), "frm_login");
    auto* login = new QFormLayout(frm_login);
    look::space(login);
    tx_Benutzer = feld(login, 3, "Loginname:", "Text1");
    tx_Kennwort = feld(login, 4, "Kennwort:", "Text2");
    tx_Kennwort->setEchoMode(QLineEdit::Password);
    tx_Benutzer->setPlaceholderText("wie in den Einstellungen");

    lb_Ergebnis = named(new Label, "Label2");
    QFont fett = font();
    fett.setBold(true);
    lb_Ergebnis->setFont(fett);
    QPalette rot = palette();
    rot.setColor(QPalette::WindowText, QColor(look::warning));
    lb_Ergebnis->setPalette(rot);
    cmd_Testen = named(new QPushButton("Login-Test"), "Command1");
    cmd_Uebernehmen = named(new QPushButton("Übernehmen"), "Command2");
    auto* unten = new QHBoxLayout;
    look::space(unten, false);
    unten->addWidget(lb_Ergebnis, 1);
    unten->addWidget(cmd_Testen);
    unten->addWidget(cmd_Uebernehmen);

    auto* alles = new QVBoxLayout(this);
    look::space(alles);
    alles->addLayout(datenbank);
    alles->addWidget(frm_login);
    alles->addLayout(unten);

    on(Datenbank_suchen, &QPushButton::clicked, this, &DB_login::Datei_waehlen);
}
