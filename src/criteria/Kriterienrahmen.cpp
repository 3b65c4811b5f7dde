#include "criteria/Kriterienrahmen.h"

#include "database/Schema.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "shell/Eingabefehler.h"
#include "shell/Eingaberahmen.h"

#include <QGridLayout>

Kriterienrahmen::Kriterienrahmen(const Kriterium& kriterium)
    : QGroupBox(kriterium.Titel), kriterium_(kriterium) {
    setObjectName(kriterium.Rahmen);
    auto* felder = new QGridLayout(this);
    look::space(felder);
    constexpr int breite = 260;
    for (const Kriterium::Eingabe& eingabe : kriterium.Eingaben) {
        auto* box = named(new TextBox, eingabe.Box);
        box->setTypingLimit(Textlaenge(kriterium.Tabelle, eingabe.Spalte));
        box->setMinimumWidth(breite);
        auto* text = new Label(eingabe.Beschriftung);
        text->setBuddy(box);
        const int zeile = felder->rowCount();
        felder->addWidget(text, zeile, 0);
        felder->addWidget(box, zeile, 1);
        if (*eingabe.Hinweis)
            felder->addWidget(hintLabel(eingabe.Hinweis), zeile + 1, 1);
        boxen_ << box;
    }
    const auto knopf = [&](const QString& name, const char* text, bool neu) {
        auto* neuer = named(new QPushButton(text), name);
        felder->addWidget(neuer, felder->rowCount(), 1, Qt::AlignRight);
        on(neuer, &QPushButton::clicked, this, [this, neu] { speichern(neu); });
        return neuer;
    };
    neu_ = knopf(kriterium.Knopf, "Neu", true);
    if (QLatin1StringView(kriterium.Key) == "Mitarbeiter")
        aendern_ = knopf("cmd_mitarbeiter(1)", "Ändern", false);
    setFocusProxy(boxen_[0]);
}

void Kriterienrahmen::beginnen(const QStringList& texte, bool neu) {
    for (int i = 0; i < boxen_.size(); ++i)
        boxen_[i]->setText(texte.value(i));
    begonnen_ = Eingaben();
    neu_->setVisible(neu);
    if (aendern_)
        aendern_->setVisible(!neu);
}

void Kriterienrahmen::Neu() {
    QStringList vorgaben;
    for (const Kriterium::Eingabe& eingabe : kriterium_.Eingaben)
        vorgaben << eingabe.Vorgabe;
    setTitle(kriterium_.Titel);
    beginnen(vorgaben, true);
}

void Kriterienrahmen::Signatur(qint64 Mitarbeiter_id, const QString& bisherige) {
    Mitarbeiter_id_ = Mitarbeiter_id;
    setTitle("Signatur ändern");
    beginnen({bisherige}, false);
}

QStringList Kriterienrahmen::Eingaben() const {
    QStringList texte;
    for (const TextBox* box : boxen_)
        texte << box->text();
    return texte;
}

bool Kriterienrahmen::aufgeben() const {
    return !geaendert() || Angaben_verwerfen(title());
}

void Kriterienrahmen::speichern(bool neu) {
    const QStringList texte = Eingaben();
    qint64 id = Mitarbeiter_id_;
    try {
        if (neu)
            id = kriterium_.anlegen(texte);
        else
            Signatur_aendern(id, texte[0]);
    } catch (const Eingabefehler& fehler) {
        say(fehler.text());
        for (int i = 0; i < boxen_.size(); ++i) {
            const Kriterium::Eingabe& eingabe = kriterium_.Eingaben[i];
            if (fehler.Spalte != eingabe.Spalte)
                continue;
            if (eingabe.Art == Kriterium::Eingabe::Kontonummer && fehler.text() != kriterium_.schon_da)
                boxen_[i]->clear();
            backTo(boxen_[i]);
        }
        return;
    }
    Q_EMIT gespeichert(id);
}
