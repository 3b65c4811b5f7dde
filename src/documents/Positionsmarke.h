#pragma once

#include "documents/Positionsliste.h"

/// Knows where a row of a document stands while others come, go and move around it.
///
///     marke.setzen(angebot.Positionen, 2);
///     angebot.Positionen.einfuegen(0);
///     marke.stelle();       3
class Positionsmarke {
public:
    void setzen(const Positionsmelder& liste, int stelle);
    void aufheben();
    int stelle() const { return stelle_; } ///< -1: there is no such row any more, or none was marked
    bool verloren() const { return zuhoerer_ && stelle_ < 0; }

private:
    int stelle_ = -1;
    std::unique_ptr<QObject> zuhoerer_;
};
