#include "articlewindow/ast_datanorm.h"

#include "articleupkeep/Datanormexport.h"
#include "platform/files/Files.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/text/Dates.h"
#include "shell/Einstellungen.h"

#include <QBoxLayout>
#include <QGroupBox>

ast_datanorm::ast_datanorm(QWidget* owner) : Window("ast_datanorm", owner) {
    setWindowTitle("Export Leistungen (Datanorm-Format)");
    cb_version = named(new ComboBox, "cb_version");
    cb_version->add("050");
    cb_version->add("04");
    cb_version->choose(0);
    DTPicker1 = named(new DateBox, "DTPicker1");
    DTPicker1->setValue(text::today());
    tx_waehrung = named(new TextBox, "tx_waehrung");
    tx_waehrung->setTypingLimit(3);
    tx_waehrung->setText(einstellungen.Waehrung == "DM" ? QString("DEM") : einstellungen.Waehrung.left(3));
    for (int i = 0; i < 3; ++i) {
        tx_kopf[i] = named(new TextBox, "tx_kopf", i);
        tx_kopf[i]->setTypingLimit(i < 2 ? 40 : 13);
    }
    tx_exportfile = named(new TextBox, "tx_exportfile");
    tx_exportfile->setText("C:\\Datanorm.001");
    chk_Leistungen = named(new CheckBox("Leistungen"), "chk_Leistungen");
    chk_Leistungen->setChecked(true);
    Chk_Sonderleistungen = named(new CheckBox("Sonderleistungen"), "Chk_Sonderleistungen");
    auto* Command1 = named(new QPushButton("Export"), "Command1");
    on(Command1, &QPushButton::clicked, this, [this] { exportieren(); });
    lb_gespeichert = named(new Label, "lb_gespeichert");
    lb_gespeichert->setShortens(true);

    const auto zeile = [](QGridLayout* felder, const char* titel, QWidget* eingabe) {
        const int nummer = felder->rowCount();
        felder->addWidget(new Label(titel), nummer, 0);
        felder->addWidget(eingabe, nummer, 1);
    };
    auto* Frame2 = named(new QGroupBox("Generelle Angaben"), "Frame2");
    auto* angaben = new QGridLayout(Frame2);
    look::space(angaben);
    angaben->setColumnStretch(1, 1);
    zeile(angaben, "Version:", cb_version);
    zeile(angaben, "Stand:", DTPicker1);
    zeile(angaben, "Währung:", tx_waehrung);
    zeile(angaben, "Bezeichnung:", tx_kopf[0]);
    zeile(angaben, "Copyright:", tx_kopf[1]);
    zeile(angaben, "Ersteller:", tx_kopf[2]);

    auto* frm_Neudn = named(new QGroupBox("Datanorm Neuanlage"), "frm_Neudn");
    auto* felder = new QGridLayout(frm_Neudn);
    look::space(felder);
    felder->setColumnStretch(1, 1);
    felder->setColumnMinimumWidth(1, 300);
    felder->addWidget(Frame2, 0, 0, 1, 2);
    zeile(felder, "Exp.-File:", tx_exportfile);
    felder->addWidget(chk_Leistungen, 2, 0, 1, 2);
    felder->addWidget(Chk_Sonderleistungen, 3, 0, 1, 2);
    auto* ende = new QHBoxLayout;
    ende->addWidget(lb_gespeichert, 1);
    ende->addWidget(Command1);
    felder->addLayout(ende, 4, 0, 1, 2);

    auto* alles = new QVBoxLayout(this);
    look::space(alles);
    alles->addWidget(frm_Neudn);
    centre();
}

void ast_datanorm::exportieren() {
    const QString datei = tx_exportfile->text().trimmed();
    if (datei.isEmpty()) {
        say("Bitte geben Sie einen Filenamen an!");
        tx_exportfile->setFocus();
        return;
    }
    if (files::fileExists(datei)
        && !ask("Die Datei '" + datei + "' existiert bereits!\rSoll die Datei überschrieben werden ?"))
        return;
    const Datanormexport auftrag{.Leistungen = chk_Leistungen->isChecked(),
                                 .Sonderleistungen = Chk_Sonderleistungen->isChecked(),
                                 .Version5 = cb_version->currentText() == "050",
                                 .Stand = DTPicker1->value(),
                                 .Waehrung = tx_waehrung->text(),
                                 .Bezeichnung = tx_kopf[0]->text(),
                                 .Copyright = tx_kopf[1]->text(),
                                 .Ersteller = tx_kopf[2]->text()};
    if (!auftrag.Leistungen && !auftrag.Sonderleistungen) {
        say("Bitte wählen Sie Exportmenge!");
        chk_Leistungen->setFocus();
        return;
    }
    const BusyPointer arbeit;
    auftrag.schreiben(datei);
    lb_gespeichert->setText("Gespeichert: " + datei);
}
