#include "selectoradmin/Zuordnungsrahmen.h"

#include "platform/forms/Window.h"

FRM_Zuordnung::FRM_Zuordnung() : Wissensrahmen("FRM_Zuordnung", "Zuordnungsart") {
    diese_ = named(new OptionButton("Ausschliessen"), "OptZuordnung", 0);
    andere_ = named(new OptionButton("bei allen anderen Antw. ausschliessen"), "OptZuordnung", 1);
    andere_->setToolTip("Die Artikel werden dann nur bei dieser Antwort angeboten");
    chkZuordnungPreisliste =
        named(new CheckBox("Preisliste ausschliessen (Standard Artikel)"), "chkZuordnungPreisliste");
    for (QWidget* teil : QList<QWidget*>{diese_, andere_, chkZuordnungPreisliste})
        Zeile(teil);
    setFocusProxy(diese_);
    Knopf("CMDZuordnung", "Ausführen", [this] {
        ausfuehren(andere_->isChecked() ? Ausschluss::andere_Antworten : Ausschluss::diese_Antwort,
                   chkZuordnungPreisliste->isChecked());
    });
}

void FRM_Zuordnung::vorbereiten(const Befehl& befehl) {
    befehl_ = befehl;
    diese_->setChecked(true);
    chkZuordnungPreisliste->setChecked(false);
}

FRM_Leistungszuordnung::FRM_Leistungszuordnung() : Wissensrahmen("FRM_Leistungszuordnung", "zur Leistung") {
    auto* art = named(new OptionButton("Ausschliessen"), "OptLZuordnung", 0);
    art->setChecked(true);
    Zeile(art);
    setFocusProxy(Knopf("CMD_Leistungszuordnung", "Ausführen", [this] { ausfuehren(); }));
}

FRM_Alternativzuordnung::FRM_Alternativzuordnung() : Wissensrahmen("FRM_Alternativzuordnung", "Zuordnung") {
    setFocusProxy(Knopf("CMD_Alternativzuordnung", "Ausführen", [this] { ausfuehren(); }));
}

void FRM_Alternativzuordnung::vorbereiten(const QString& titel, const Befehl& befehl) {
    setTitle(titel);
    befehl_ = befehl;
}

FRM_ZuordnungLoeschen::FRM_ZuordnungLoeschen()
    : Wissensrahmen("FRM_ZuordnungLöschen", "Achtung !! Löschen komplett:") {
    for (const Zuordnungsart& art : Zuordnungsarten()) {
        arten_ << named(new CheckBox(art.Text), art.Name);
        Zeile(arten_.last());
    }
    setFocusProxy(arten_[0]);
    Knopf("CMDZuordnungLöschen", "Ausführen", [this] {
        QList<Zuordnungsart> gewaehlte;
        for (int i = 0; i < arten_.size(); ++i)
            if (arten_[i]->isChecked())
                gewaehlte << Zuordnungsarten()[i];
        ausfuehren(gewaehlte);
    });
}

void FRM_ZuordnungLoeschen::vorbereiten(const Befehl& befehl) {
    befehl_ = befehl;
    for (CheckBox* art : std::as_const(arten_))
        art->setChecked(false);
}
