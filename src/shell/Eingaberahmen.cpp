#include "shell/Eingaberahmen.h"

#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "shell/Eingabefehler.h"

constexpr int Breite = 340;

bool Angaben_verwerfen(const QString& titel) {
    return askToDiscard("Die Angaben unter „" + titel
                        + "“ wurden noch nicht übernommen!\rKönnen sie verworfen werden ?");
}

Eingaberahmen::Eingaberahmen(const QString& name, const QString& titel)
    : QGroupBox(titel), zeilen_(new QGridLayout), knoepfe_(new QHBoxLayout) {
    setObjectName(name);
    setMinimumWidth(Breite);
    look::space(zeilen_, false);
    zeilen_->setColumnStretch(1, 1);
    look::space(knoepfe_, false);
    knoepfe_->addStretch();
    auto* alles = new QVBoxLayout(this);
    look::space(alles);
    alles->addLayout(zeilen_);
    alles->addSpacing(look::gap);
    alles->addLayout(knoepfe_);
}

void Eingaberahmen::Zeile(QWidget* beschriftung, QWidget* eingabe) {
    const int zeile = zeilen_->rowCount();
    zeilen_->addWidget(beschriftung, zeile, 0);
    zeilen_->addWidget(eingabe, zeile, 1);
}

Label* Eingaberahmen::Zeile(const QString& beschriftung, QWidget* eingabe) {
    auto* label = new Label(beschriftung);
    Zeile(label, eingabe);
    return label;
}

void Eingaberahmen::Zeile(QWidget* inhalt) {
    zeilen_->addWidget(inhalt, zeilen_->rowCount(), 0, 1, 2);
}

CheckBox* Eingaberahmen::Wahl(const QString& name, const QString& text, QWidget* wert) {
    auto* wahl = named(new CheckBox(text), name);
    wert->setEnabled(false);
    on(wahl, &QCheckBox::toggled, wert, &QWidget::setEnabled);
    Zeile(wahl, wert);
    return wahl;
}

void Eingaberahmen::Hinweis(const QString& text) {
    auto* hinweis = new Label(text);
    hinweis->setWordWrap(true);
    Zeile(hinweis);
}

Label* Eingaberahmen::Fusszeile(const QString& text) {
    auto* zeile = hintLabel(text);
    zeile->setWordWrap(true);
    layout()->addWidget(zeile);
    return zeile;
}

TextBox* Eingaberahmen::Textbox(const QString& name, int hoechstens) {
    auto* box = named(new TextBox, name);
    box->setTypingLimit(hoechstens);
    return box;
}

NumberBox* Eingaberahmen::Faktorbox(const QString& name, Range bereich) {
    auto* box = named(new NumberBox, name);
    box->setForm({"##0.00"});
    box->setRange(bereich);
    box->setNumber(1);
    box->setAlignment(Qt::AlignRight);
    return box;
}

QPushButton* Eingaberahmen::Knopf(const QString& name, const QString& text,
                                  const std::function<void()>& befehl) {
    auto* knopf = named(new QPushButton(text), name);
    knoepfe_->addWidget(knopf);
    on(knopf, &QPushButton::clicked, this, [this, befehl] {
        const BusyPointer arbeit;
        try {
            befehl();
        } catch (const Eingabefehler& fehler) {
            say(fehler.text());
            if (QWidget* eingabe = Eingaben_.value(fehler.Spalte))
                backTo(eingabe);
        }
    });
    return knopf;
}

QPushButton* Eingaberahmen::Suchknopf(const QString& name, const QString& tip) {
    auto* knopf = named(new QPushButton("..."), name);
    knopf->setToolTip(tip);
    knopf->setFixedWidth(2 * look::controlHeight);
    return knopf;
}

QWidget* Eingaberahmen::Reihe(const QList<QWidget*>& teile, int breiter) {
    auto* reihe = new QWidget;
    auto* layout = new QHBoxLayout(reihe);
    look::space(layout, false);
    for (QWidget* teil : teile)
        layout->addWidget(teil);
    layout->setStretch(breiter, 1);
    return reihe;
}

QString Dateiwahl::Pfad() const {
    if (Datei->text().trimmed().isEmpty())
        throw Eingabefehler("Datei", "Bitte Filename angeben!");
    if (!files::folderExists(Ordner->text().trimmed()))
        throw Eingabefehler("Ordner", "Bitte gültigen Pfad angeben!");
    return files::join(Ordner->text().trimmed(), Datei->text().trimmed());
}

void Dateiwahl::leeren() const {
    Ordner->clear();
    Datei->clear();
}

Dateiwahl Dateirahmen::Dateizeilen(const Namen& namen, const QString& titel, const QString& filter,
                                   Zweck zweck) {
    const Dateiwahl wahl = {Textbox(namen.Ordner, 0), Textbox(namen.Datei, 0),
                            Suchknopf(namen.Suchen, titel)};
    on(wahl.Suchen, &QPushButton::clicked, this, [=] {
        const FileQuestion frage = {.title = titel, .folder = wahl.Ordner->text(), .filter = filter};
        const QString pfad =
            zweck == Schreiben ? Dialogs::current().saveFile(frage) : Dialogs::current().openFile(frage);
        if (pfad.isEmpty())
            return;
        wahl.Ordner->setText(files::folderOf(pfad));
        wahl.Datei->setText(files::nameOf(pfad));
    });
    Zeile("Verzeichnis:", Reihe({wahl.Ordner, wahl.Suchen}));
    Zeile("Filename:", wahl.Datei);
    Eingaben_["Ordner"] = wahl.Ordner;
    Eingaben_["Datei"] = wahl.Datei;
    setFocusProxy(wahl.Ordner);
    return wahl;
}
