#pragma once

#include "articleupkeep/Artikelloeschung.h"

#include <QStringList>

#include <functional>
#include <optional>

// Suppliers change the numbers of their articles. Those numbers (KBN) are part of the numbers under which the
// article master holds them, and of those of the services that sell them.

struct Nummernwechsel {
    QString KBN, NKBN; ///< old and new
};

/// What came of a whole list of changes.
struct Wechselergebnis {
    std::optional<Loeschergebnis> Loeschung; ///< of articles that the supplier has given up
    QStringList Vergeben;                    ///< "4711 -> 4712": another article keeps its new number
    bool alte_Preise = false;                ///< until those of the new numbers are read in

    void Verkaufsnummer_bleibt(const Nummernwechsel& wechsel);
    QString Meldung() const; ///< "" when there is nothing to tell
};

/// Runs the changes one by one, each when its new number is free: of 4711 to 4712 and 4712 to 4713 the second
/// one first. Gives those that must stay undone.
QStringList Nummern_wechseln(int Lieferant, const QList<Nummernwechsel>& liste,
                             const std::function<void(const Nummernwechsel&)>& wechseln);

/// Whether the service of the old number must keep it, because another article has the new one.
bool Verkaufsnummer_vergeben(const Nummernwechsel& wechsel);

/// Gives a supplier's article, and the service that sells it, the new number. False when the service keeps
/// its own.
bool Umnummerieren_KBN(int Lieferant, const Nummernwechsel& wechsel);
