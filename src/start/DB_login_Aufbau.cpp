#include "platform/forms/Colors.h"
#include "platform/forms/Look.h"
#include "start/DB_login.h"

#include <QBoxLayout>
#include <QFormLayout>
#include <QGroupBox>

void DB_login::aufbauen() {
    setWindowTitle("Datenbank Login");
    int nummer = 0;
    const auto feld = [&](QFormLayout* form, const QString& titel, const QString& name,
                          QPushButton* suchen = nullptr) {
        auto* box = named(new TextBox, name);
        auto* zeile = new QHBoxLayout;
        look::space(zeile, false);
        zeile->addWidget(box);
        if (suchen)
            zeile->addWidget(suchen);
        form->addRow(named(new Label(titel), "Label1", nummer++), zeile);
        return box;
    };
    auto* Datenbank_suchen = named(new QPushButton("..."), "Command3");
    auto* Systemdb_suchen = named(new QPushButton("..."), "Command4");
    for (QPushButton* suchen : {Datenbank_suchen, Systemdb_suchen}) {
        suchen->setFixedWidth(2 * look::controlHeight);
        suchen->setToolTip("Datei auswählen");
    }

    auto* datenbank = new QFormLayout;
    look::space(datenbank, false);
    tx_Datenbank = feld(datenbank, "Datenbank:", "tx_Datenbank", Datenbank_suchen);
    tx_Systemdb = feld(datenbank, "Systemdb:", "tx_Systemdb", Systemdb_suchen);
    tx_Server = feld(datenbank, "Servername:", "tx_Server");
    tx_Datenbank->setMinimumWidth(360);

    auto* frm_login = named(new QGroupBox("Login:"), "frm_login");
    auto* login = new QFormLayout(frm_login);
    look::space(login);
    tx_Benutzer = feld(login, "Loginname:", "Text1");
    tx_Kennwort = feld(login, "Password:", "Text2");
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

    on(Datenbank_suchen, &QPushButton::clicked, this,
       [this] { Datei_waehlen(tx_Datenbank, "Access-Datenbank auswählen", "Access(*.mdb)"); });
    on(Systemdb_suchen, &QPushButton::clicked, this, [this] {
        Datei_waehlen(tx_Systemdb, "Access-SystemDB auswählen", "Access(*.mdw);;Access2.0(*.mda)");
    });
}
