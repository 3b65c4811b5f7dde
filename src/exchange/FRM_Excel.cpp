#include "exchange/FRM_Excel.h"

#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QGridLayout>

constexpr int Feldbreite = 360;
static QString letzter_Ordner;

FRM_Excel::FRM_Excel(const QString& was, QWidget* parent)
    : QWidget(parent), Tx_Excelfile(named(new TextBox, "Tx_Excelfile")) {
    setObjectName("FRM_Excel");
    setFocusProxy(Tx_Excelfile);
    Tx_Excelfile->setMinimumWidth(Feldbreite);
    auto* Cmd_dir_excel = named(new QPushButton("..."), "Cmd_dir_excel");
    Cmd_dir_excel->setToolTip("Datei wählen");
    auto* CMD_EXEL = named(new QPushButton("Speichern"), "CMD_EXEL");

    auto* felder = new QGridLayout(this);
    look::space(felder);
    felder->addWidget(new Label(was), 0, 0, 1, 2);
    felder->addWidget(Tx_Excelfile, 1, 0);
    felder->addWidget(Cmd_dir_excel, 1, 1);
    felder->addWidget(CMD_EXEL, 2, 0, 1, 2, Qt::AlignRight);

    const auto speichern = [this] {
        if (Tx_Excelfile->text().trimmed().isEmpty() && !Datei_waehlen())
            return;
        const QString datei = Tx_Excelfile->text().trimmed();
        letzter_Ordner = files::folderOf(datei);
        Q_EMIT Speichern(datei);
    };
    on(Cmd_dir_excel, &QPushButton::clicked, this, &FRM_Excel::Datei_waehlen);
    on(CMD_EXEL, &QPushButton::clicked, this, speichern);
    on(Tx_Excelfile, &TextBox::entered, this, speichern);
}

void FRM_Excel::Laden() {
    Tx_Excelfile->clear();
    Tx_Excelfile->setFocus();
}

bool FRM_Excel::Datei_waehlen() {
    const QString bisher = Tx_Excelfile->text().trimmed(), Ordner = files::folderOf(bisher);
    const QString datei = Dialogs::current().saveFile({.title = "Datei speichern unter",
                                                       .folder = Ordner.isEmpty() ? letzter_Ordner : Ordner,
                                                       .name = files::nameOf(bisher),
                                                       .filter = "Excel-Dateien (*.xlsx);;Alle Dateien (*)"});
    if (!datei.isEmpty())
        Tx_Excelfile->setText(datei);
    return !datei.isEmpty();
}
