#include "start/DB_login.h"

#include "database/Arbeitsdatenbank.h"
#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "shell/Einstellungen.h"

DB_login::DB_login() : Window("DB_login") {
    aufbauen();
    centre();
    Angaben_geaendert();
    for (TextBox* feld : {tx_Datenbank, tx_Server, tx_Benutzer, tx_Kennwort})
        on(feld, &TextBox::changed, this, &DB_login::Angaben_geaendert);
    on(cmd_Testen, &QPushButton::clicked, this, &DB_login::Testen);
    on(cmd_Uebernehmen, &QPushButton::clicked, this, &DB_login::Uebernehmen);
}

void DB_login::Datei_waehlen() {
    const QString datei = Dialogs::current().openFile({.title = "Datenbank auswählen",
                                                       .folder = einstellungen.Pfad_Datenbank,
                                                       .filter = "Datenbank (*.mdb)"});
    if (!datei.isEmpty())
        tx_Datenbank->setText(datei);
}

void DB_login::Angaben_geaendert() {
    cmd_Uebernehmen->setEnabled(false);
    lb_Ergebnis->setText({});
}

void DB_login::Testen() {
    if (tx_Datenbank->text().trimmed().isEmpty())
        return say("Keine Datenbank angegeben!");
    oTestDatenbank = std::make_unique<cl_Datenbank>();
    oTestDatenbank->datenpfad = files::folderOf(tx_Datenbank->text());
    oTestDatenbank->Datenbank = files::nameOf(tx_Datenbank->text());
    oTestDatenbank->server = tx_Server->text();
    oTestDatenbank->Benutzer = tx_Benutzer->text();
    oTestDatenbank->Kennwort = tx_Kennwort->text();
    const BusyPointer beschaeftigt;
    const QString name = oTestDatenbank->Ado_Login(false);
    lb_Ergebnis->setText(name.isEmpty() ? "Login_Fehler" : "Login ok");
    cmd_Uebernehmen->setEnabled(!name.isEmpty());
    setWindowTitle(name.isEmpty() ? QString("Datenbank-Login") : "Datenbank " + name);
}

void DB_login::Uebernehmen() {
    const BusyPointer beschaeftigt;
    oDatenbank = std::move(oTestDatenbank);
    oDatenbank->gewaehlt = true;
    Arbeitsdatenbank_oeffnen();
    unload();
}
