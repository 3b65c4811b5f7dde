#include "dbtools/SQL_Wartung.h"

#include "database/Datenbankkopien.h"
#include "platform/forms/Boxes.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/text/Numbers.h"
#include "shell/Dateien.h"

#include <QBoxLayout>
#include <QFontDatabase>

SQL_Wartung::SQL_Wartung()
    : Window("SQL_Wartung"), Text1(named(new MemoBox, "Text1")),
      Label1(named(new Label("Bereit!"), "Label1")) {
    setWindowTitle("Wartung mittels SQL");
    Text1->setFont(QFontDatabase::systemFont(QFontDatabase::FixedFont));
    Label1->setWordWrap(true);
    Label1->setAlignment(Qt::AlignTop);
    auto* kopf = new QHBoxLayout;
    look::space(kopf, false);
    const auto knopf = [&](int index, const char* bild, const char* text, const char* tip, auto befehl) {
        auto* neuer = named(new PictureButton(bild, tip), "cmd2", index);
        neuer->setText(text);
        on(neuer, &PictureButton::clicked, this, befehl);
        kopf->addWidget(neuer);
    };
    knopf(0, "document-open", "Öffnen", "vorhandenes Wartungs-Script öffnen", [this] { oeffnen(); });
    knopf(1, "system-run", "Ausführen", "Script ausführen", [this] { ausfuehren(); });
    knopf(2, "go-previous", "Zurück", "", [this] { unload(); });
    kopf->addStretch();
    on(Text1, &MemoBox::changed, this, [this] { Label1->setText("Bereit!"); });

    auto* alles = new QVBoxLayout(this);
    look::space(alles);
    alles->addLayout(kopf);
    alles->addWidget(Text1, 7);
    alles->addWidget(Label1, 3);
    resize(700, 480);
    centre();
    Text1->setFocus();
}

void SQL_Wartung::oeffnen() {
    const QString pfad = Dialogs::current().openFile(
        {.title = "SQL-File zum Laden auswählen", .filter = "SQL-File (*.sql);;Textfile (*.txt);;alle (*)"});
    if (!pfad.isEmpty())
        Text1->setText(File_Lesen(pfad).value_or(""));
}

/// The state before the first change: one condition too few, and a table is empty.
bool SQL_Wartung::Stand_aufbewahrt() {
    if (aufbewahrt_ || Text1->text().trimmed().startsWith("select", Qt::CaseInsensitive))
        return true;
    try {
        Stand_aufbewahren();
    } catch (const Error& fehler) {
        if (!ask("Der jetzige Stand der Datenbank lässt sich nicht aufbewahren:\r" + fehler.text()
                 + "\r\rTrotzdem ausführen ?"))
            return false;
    }
    return aufbewahrt_ = true;
}

void SQL_Wartung::ausfuehren() {
    const BusyPointer beschaeftigt;
    if (!Stand_aufbewahrt())
        return;
    try {
        showStep("Die Anweisung wird ausgeführt ...");
        const LongCommand geduld(oDatenbank->cn);
        Transaction alles(oDatenbank->cn); // a server takes several statements at once
        const qint64 betroffene = oDatenbank->cn.execute(Text1->text());
        alles.commit();
        Label1->setText((betroffene == 0 ? QString()
                                         : "Die Anweisung betraf" + text::fromNumberWithSign(betroffene)
                                               + " Datensätze.\r")
                        + "Ok!");
    } catch (const DataError& fehler) {
        Label1->setText("ADO-Error :" + text::fromNumberWithSign(fehler.number()) + u'\r' + fehler.text());
    }
}
