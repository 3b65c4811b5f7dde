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
    auto* Command3 = named(new QPushButton("..."), "Command3");
    auto* Command4 = named(new QPushButton("..."), "Command4");
    for (QPushButton* suchen : {Command3, Command4}) {
        suchen->setFixedWidth(2 * look::controlHeight);
        suchen->setToolTip("Datei auswählen");
    }

    auto* datenbank = new QFormLayout;
    look::space(datenbank, false);
    tx_Datenbank = feld(datenbank, "Datenbank:", "tx_Datenbank", Command3);
    tx_Systemdb = feld(datenbank, "Systemdb:", "tx_Systemdb", Command4);
    tx_Server = feld(datenbank, "Servername:", "tx_Server");
    tx_Datenbank->setMinimumWidth(360);

    auto* frm_login = named(new QGroupBox("Login:"), "frm_login");
    auto* login = new QFormLayout(frm_login);
    look::space(login);
    Text1 = feld(login, "Loginname:", "Text1");
    Text2 = feld(login, "Password:", "Text2");
    Text2->setEchoMode(QLineEdit::Password);
    Text1->setPlaceholderText("wie in den Einstellungen");

    Label2 = named(new Label, "Label2");
    QFont fett = font();
    fett.setBold(true);
    Label2->setFont(fett);
    QPalette rot = palette();
    rot.setColor(QPalette::WindowText, QColor(0xC0, 0x39, 0x2B));
    Label2->setPalette(rot);
    Command1 = named(new QPushButton("Login-Test"), "Command1");
    Command2 = named(new QPushButton("Übernehmen"), "Command2");
    auto* unten = new QHBoxLayout;
    look::space(unten, false);
    unten->addWidget(Label2, 1);
    unten->addWidget(Command1);
    unten->addWidget(Command2);

    auto* alles = new QVBoxLayout(this);
    look::space(alles);
    alles->addLayout(datenbank);
    alles->addWidget(frm_login);
    alles->addLayout(unten);

    on(Command3, &QPushButton::clicked, this,
       [this] { Datei_waehlen(tx_Datenbank, "Access-Datenbank auswählen", "Access(*.mdb)"); });
    on(Command4, &QPushButton::clicked, this, [this] {
        Datei_waehlen(tx_Systemdb, "Access-SystemDB auswählen", "Access(*.mdw);;Access2.0(*.mda)");
    });
}
