#pragma once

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
