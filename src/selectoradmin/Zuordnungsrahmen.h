#pragma once

#include "selectoradmin/Antwortzuordnung.h"
#include "selectoradmin/Wissensrahmen.h"

/// How the chosen answer excludes the marked articles, or the chosen part of the price list.
class FRM_Zuordnung : public Wissensrahmen<Ausschluss, bool> {
    Q_OBJECT
public:
    FRM_Zuordnung();
    void vorbereiten(const Befehl& befehl);

private:
    OptionButton *diese_, *andere_;
    CheckBox* chkZuordnungPreisliste;
};

class FRM_Leistungszuordnung : public Wissensrahmen<> {
    Q_OBJECT
public:
    FRM_Leistungszuordnung();
    void vorbereiten(const Befehl& befehl) { befehl_ = befehl; }
};

/// Its title says what the marked articles become.
class FRM_Alternativzuordnung : public Wissensrahmen<> {
    Q_OBJECT
public:
    FRM_Alternativzuordnung();
    void vorbereiten(const QString& titel, const Befehl& befehl);
};

class FRM_ZuordnungLoeschen : public Wissensrahmen<QList<Zuordnungsart>> {
    Q_OBJECT
public:
    FRM_ZuordnungLoeschen();
    void vorbereiten(const Befehl& befehl);

private:
    QList<CheckBox*> arten_;
};
