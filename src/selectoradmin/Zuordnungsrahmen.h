#pragma once

#include "selectoradmin/Antwortzuordnung.h"
#include "shell/Eingaberahmen.h"

/// A frame of the pane whose command the window gives it each time it opens. An error that the command throws
/// is shown and leaves the frame as it is.
///
///     auto* rahmen = new FRM_Leistungszuordnung;
///     rahmen->vorbereiten([this] { ... });
template<class... Werte>
class Wissensrahmen : public Eingaberahmen {
public:
    using Befehl = std::function<void(const Werte&...)>;

protected:
    using Eingaberahmen::Eingaberahmen;
    void ausfuehren(const Werte&... werte) {
        befehl_(werte...);
        Q_EMIT fertig();
    }
    Befehl befehl_;
};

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
