#include "articlewindow/dn_Edit.h"

#include "database/cl_Datenbank.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/text/Case.h"
#include "shell/Eingabefehler.h"

#include <QBoxLayout>
#include <QGridLayout>

bool dn_Edit::anzeigen(qint64 dn_id) {
    const QPointer<dn_Edit> fenster(new dn_Edit(dn_id));
    fenster->openModal();
    return fenster && fenster->geändert_;
}

dn_Edit::dn_Edit(qint64 dn_id) : Window("dn_Edit"), satz_(dn_id) {
    setWindowTitle("Datanorm editieren");
    static const char* const titel[] = {
        "KBN/Art.-Nr.:", "Textkennz.:",   "Kurztext Zeile 1:", "Kurztext Zeile 2:",
        "Preiskennz.:",  "Preiseinheit:", "Mengeneinheit:",    "Listenpreis:",
        "Rabattgruppe:", "Haupt-WGr.:",   "Warengr.:",         "Langtext-Schl.:",
    };
    auto* felder = new QGridLayout;
    look::space(felder, false);
    felder->setColumnMinimumWidth(1, 300);
    const QList<Field> spalten = oDNDatenbank->cn.columns("DNA_Datanorm");
    for (const QString& spalte : Datanormsatz::Spalten) {
        const int zeile = int(Text1.size());
        auto* box = named(new TextBox, "Text1", zeile);
        box->setText(satz_.Werte[spalte]);
        for (const Field& feld : spalten)
            if (text::same(feld.name, spalte))
                box->setTypingLimit(feld.size);
        felder->addWidget(named(new Label(titel[zeile]), "Label1", zeile), zeile, 0);
        felder->addWidget(box, zeile, 1);
        Text1 << box;
        if (spalte == "preis")
            box->setToolTip("Angabe immer in kleinster Einheit als ganze Zahl !!!");
    }
    chk_löschen = named(new CheckBox("Löschvermerk"), "chk_löschen");
    auto* Command1 = named(new QPushButton("Übernehmen"), "Command1");
    auto* Command2 = named(new QPushButton("Löschen"), "Command2");
    on(Command1, &QPushButton::clicked, this, [this] { uebernehmen(); });
    on(Command2, &QPushButton::clicked, this, [this] { loeschen(); });

    auto* knoepfe = new QHBoxLayout;
    look::space(knoepfe, false);
    knoepfe->addWidget(chk_löschen);
    knoepfe->addStretch();
    knoepfe->addWidget(Command1);
    knoepfe->addWidget(Command2);
    auto* alles = new QVBoxLayout(this);
    look::space(alles);
    alles->addLayout(felder);
    alles->addLayout(knoepfe);
    Text1[0]->setFocus();
    centre();
}

void dn_Edit::uebernehmen() {
    for (int i = 0; i < Text1.size(); ++i)
        satz_.Werte[Datanormsatz::Spalten[i]] = Text1[i]->text();
    if (satz_.Nummer_geaendert()
        && !ask("Artikelnummeränderung '" + satz_.KBN() + "' -> '" + satz_.Werte["KBN"]
                + "' gefordert!\rÄnderung durchführen ?")) {
        Text1[0]->setText(satz_.KBN());
        return;
    }
    try {
        satz_.speichern(chk_löschen->isChecked());
    } catch (const Eingabefehler& fehler) {
        say(fehler.text());
        backTo(Text1[0]);
        return;
    }
    geändert_ = true;
    unload();
}

void dn_Edit::loeschen() {
    if (!text::same(Text1[0]->text(), satz_.KBN()))
        throw Error("Artikelnummer wurde geändert!");
    if (!ask("Artikel '" + satz_.KBN() + "' endgültig aus Datenbank entfernen !\rLöschen durchführen ?"))
        return;
    satz_.loeschen();
    geändert_ = true;
    unload();
}
