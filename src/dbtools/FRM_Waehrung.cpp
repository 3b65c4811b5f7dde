#include "dbtools/FRM_Waehrung.h"

#include "database/Arbeitsdatenbank.h"
#include "database/Datenbankkopien.h"
#include "database/Schema.h"
#include "dbtools/Datenbankdatei.h"
#include "dbtools/Waehrungsumstellung.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/text/Case.h"
#include "platform/text/Format.h"
#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"

#include <QBoxLayout>
#include <QGroupBox>

constexpr char16_t Faktorformat[] = u"#######0.0#######";

FRM_Waehrung::FRM_Waehrung() : Window("FRM_Währung") {
    aufbauen();
    Basiswaehrung = text::upper(Waehrung_der_Datenbank());
    tx_Waehrung_db->setText(Basiswaehrung);
    Zweitwaehrung_anzeigen();
}

void FRM_Waehrung::aufbauen() {
    setWindowTitle("Währungsumstellung Datenbank");
    QFont fett = font();
    fett.setBold(true);
    const auto box = [&](const char* name, const QFont& schrift) {
        auto* neue = named(new TextBox, name);
        neue->setFont(schrift);
        on(neue, &TextBox::changed, this, &FRM_Waehrung::Beispiel_anzeigen);
        return neue;
    };
    Lb_Beispiel = named(new Label, "Lb_Beispiel");
    tx_Waehrung_db = box("tx_Währung_db", fett);
    tx_ZweitwaehrungFaktor = box("tx_ZweitwährungFaktor", font());
    tx_Zweitwaehrung = box("tx_Zweitwährung", fett);
    for (TextBox* name : {tx_Waehrung_db, tx_Zweitwaehrung})
        name->setTypingLimit(Textlaenge("db_version", "Wtyp_DB"));
    auto* cmd1 =
        named(new PictureButton("document-save", "Speichert neue Bezeichnung der Basis-Währung"), "cmd1");
    auto* cmd2 = named(new PictureButton("document-save", "Speichert Umrechnungsfaktor und Zweitwährung für "
                                                          "den Arbeitsplatz"),
                       "cmd2");
    auto* Command1 = named(new QPushButton("Umstellung"), "Command1");
    Command1->setToolTip("Umstellung von Basis-Währung auf Zweitwährung");
    on(cmd1, &PictureButton::clicked, this, &FRM_Waehrung::umbenennen);
    on(cmd2, &PictureButton::clicked, this, &FRM_Waehrung::speichern);
    on(Command1, &QPushButton::clicked, this, &FRM_Waehrung::umstellen);

    auto* Frame1 = named(new QGroupBox("Datenbank"), "Frame1");
    auto* oben = new QHBoxLayout(Frame1);
    look::space(oben);
    oben->addWidget(named(new Label("Basis-Währung:"), "Label2", 0));
    oben->addWidget(tx_Waehrung_db, 1);
    oben->addWidget(cmd1);

    auto* Frame2 = named(new QGroupBox("2. bzw. neue Währung"), "Frame2");
    auto* unten = new QGridLayout(Frame2);
    look::space(unten);
    unten->addWidget(named(new Label("Umrechnung:"), "Label2", 2), 0, 0);
    unten->addWidget(Lb_Beispiel, 0, 1, 1, 2);
    unten->addWidget(named(new Label("Faktor:"), "Label1"), 1, 0);
    unten->addWidget(tx_ZweitwaehrungFaktor, 1, 1);
    unten->addWidget(tx_Zweitwaehrung, 1, 2);
    unten->addWidget(cmd2, 0, 3, 2, 1, Qt::AlignBottom);

    auto* alles = new QVBoxLayout(this);
    look::space(alles);
    alles->addWidget(Frame1);
    alles->addWidget(Frame2);
    alles->addWidget(Command1, 0, Qt::AlignRight);
    setFixedWidth(440);
    centre();
}

void FRM_Waehrung::Beispiel_anzeigen() {
    Lb_Beispiel->setText(text::format(tx_ZweitwaehrungFaktor->text(), Faktorformat) + u' '
                         + tx_Waehrung_db->text() + " = 1 " + tx_Zweitwaehrung->text());
}

void FRM_Waehrung::Zweitwaehrung_anzeigen() {
    tx_Zweitwaehrung->setText(einstellungen.Zweitwaehrung);
    tx_ZweitwaehrungFaktor->setText(text::format(einstellungen.Zweitwaehrung_Faktor, Faktorformat));
    Zweitwaehrung_ergaenzen();
}

void FRM_Waehrung::Zweitwaehrung_ergaenzen() {
    tx_Zweitwaehrung->setText(tx_Zweitwaehrung->text().trimmed());
    if (!tx_Zweitwaehrung->text().isEmpty())
        return;
    tx_Zweitwaehrung->setText(tx_Waehrung_db->text());
    tx_ZweitwaehrungFaktor->setText("1,0");
}

bool FRM_Waehrung::Basiswaehrung_angegeben() {
    tx_Waehrung_db->setText(tx_Waehrung_db->text().trimmed());
    if (!tx_Waehrung_db->text().isEmpty())
        return true;
    say("Basis-Währung der Datenbank muß angegeben werden.");
    tx_Waehrung_db->setText(Basiswaehrung);
    return false;
}

double FRM_Waehrung::Faktor() const {
    const double faktor = text::numberOrZero(tx_ZweitwaehrungFaktor->text());
    Faktor_pruefen(faktor);
    return faktor;
}

void FRM_Waehrung::umbenennen() {
    if (!Basiswaehrung_angegeben())
        return;
    if (!ask("Achtung!\r\rEs wird nur die Währungsbezeichnung geändert.\rEine Umrechnung der "
             "Währungsbeträge in der Datenbank erfolgt nicht.\r\rFortsetzen ?"))
        return tx_Waehrung_db->setText(Basiswaehrung);
    Umbenennen_Waehrung(tx_Waehrung_db->text());
    Basiswaehrung = tx_Waehrung_db->text();
}

void FRM_Waehrung::speichern() {
    Zweitwaehrung_ergaenzen();
    Faktor();
    Zweitwaehrung_speichern(tx_Zweitwaehrung->text(), tx_ZweitwaehrungFaktor->text().trimmed());
}

void FRM_Waehrung::umstellen() {
    if (!Basiswaehrung_angegeben())
        return;
    const double faktor = Faktor();
    Zweitwaehrung_ergaenzen();
    if (!ask("Die Umstellung der Währungsbeträge erfolgt von der\rBasiswährung zur 2. Währung\rmit dem "
             "vorgegebenen Umrechnungsfaktor.\r\rFortsetzen ?")
        || !Kollegen_gewarnt())
        return Zweitwaehrung_anzeigen();
    if (text::same(Waehrung_der_Datenbank(), tx_Zweitwaehrung->text())) {
        say("Die Währungsangaben der Datenbank ('" + Waehrung_der_Datenbank()
            + "')\rentsprechen der eingestellten Erstwährung ('" + tx_Zweitwaehrung->text()
            + "')\r\rUmrechnung wird nicht ausgeführt!");
    } else {
        const BusyPointer beschaeftigt;
        const QString vorher = Stand_aufbewahren();
        Umstellen_Waehrung(tx_Zweitwaehrung->text(), faktor);
        say("Währungsumstellung abgeschlossen" + Kopie_genannt(vorher));
    }
    Basiswaehrung = text::upper(Waehrung_der_Datenbank());
    tx_Waehrung_db->setText(Basiswaehrung);
    tx_ZweitwaehrungFaktor->setText("1,0"); // prints would divide once more
    speichern();
}
