#include "start/DB_login.h"

#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "shell/Einstellungen.h"

DB_login::DB_login() : Window("DB_login") {
    aufbauen();
    centre();
    Angaben_geaendert();
    for (TextBox* feld : {tx_Datenbank, tx_Systemdb, tx_Server, Text1, Text2})
        on(feld, &TextBox::changed, this, &DB_login::Angaben_geaendert);
    // A system database belongs to a file, never to a server: the box that gets text empties the other.
    const auto verdraengt = [this](TextBox* feld, TextBox* anderes) {
        on(feld, &TextBox::changed, this, [feld, anderes] {
            if (!feld->text().isEmpty())
                anderes->clear();
        });
    };
    verdraengt(tx_Server, tx_Systemdb);
    verdraengt(tx_Systemdb, tx_Server);
    on(Command1, &QPushButton::clicked, this, &DB_login::Testen);
    on(Command2, &QPushButton::clicked, this, &DB_login::Uebernehmen);
}

void DB_login::Datei_waehlen(TextBox* feld, const QString& titel, const QString& filter) {
    const QString datei = Dialogs::current().openFile(
        {.title = titel, .folder = einstellungen.Pfad_Datenbank, .filter = filter});
    if (!datei.isEmpty())
        feld->setText(datei);
}

void DB_login::Angaben_geaendert() {
    Command2->setEnabled(false);
    Label2->setText({});
}

void DB_login::Testen() {
    if (tx_Datenbank->text().trimmed().isEmpty())
        return say("Keine Datenbank angegeben!");
    oTestDatenbank = std::make_unique<cl_Datenbank>();
    oTestDatenbank->datenpfad = files::folderOf(tx_Datenbank->text());
    oTestDatenbank->Datenbank = files::nameOf(tx_Datenbank->text());
    oTestDatenbank->Systemdb = tx_Systemdb->text();
    oTestDatenbank->server = tx_Server->text();
    oTestDatenbank->Benutzer = Text1->text();
    oTestDatenbank->Kennwort = Text2->text();
    const BusyPointer beschaeftigt;
    const QString name = oTestDatenbank->Ado_Login(false);
    Label2->setText(name.isEmpty() ? "Login_Fehler" : "Login ok");
    Command2->setEnabled(!name.isEmpty());
    setWindowTitle(name.isEmpty() ? QString("Datenbank-Login") : "Datenbank " + name);
}

void DB_login::Uebernehmen() {
    oDatenbank = std::move(oTestDatenbank);
    unload();
}
