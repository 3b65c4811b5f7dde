#pragma once

#include "platform/forms/Panes.h"
#include "shell/Eingaberahmen.h"

#include <QTimer>

/// The command pane of a window, with a frame for each command. It closes when that is done, or when the user
/// turns to something for which the frame was not opened.
///
///     aufnehmen({new FRM_Gruppe, new FRM_GruppeInsert});
///     zeigen<FRM_GruppeInsert>("Artikel aufnehmen", gruppe);     // as its vorbereiten() takes them
class Befehlspane : public SidePane {
    Q_OBJECT
public:
    /// After each choice in the window: what was opened for something else closes, once that is done.
    void Auswahl_geaendert() { Auswahl_.start(); }
    void aufgeben(); ///< closes it, unless the user stays with what he has typed

protected:
    Befehlspane(const QString& name, Window* owner);
    void aufnehmen(const QList<Eingaberahmen*>& rahmen);

    /// Asks before what was typed is lost. False: the user stays with it.
    virtual bool verlassen();
    Closing mayClose() override { return verlassen() ? Closing::Hide : Closing::Stay; }

    /// Without a title the frame's names the pane.
    template<class Rahmen, class... Vorgaben>
    void zeigen(Rahmen* rahmen, const QString& titel, const Vorgaben&... vorgaben) {
        if (!verlassen())
            return;
        rahmen->vorbereiten(vorgaben...);
        vorzeigen(rahmen, titel);
    }
    template<class Rahmen, class... Vorgaben>
    void zeigen(const QString& titel, const Vorgaben&... vorgaben) {
        zeigen(findChild<Rahmen*>(), titel, vorgaben...);
    }

private:
    void vorzeigen(Eingaberahmen* rahmen, const QString& titel);

    QTimer Auswahl_;
    bool getippt_ = false;
};
