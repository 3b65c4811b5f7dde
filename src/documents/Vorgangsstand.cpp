#include "documents/Vorgangsstand.h"

void Vorgangsstand::setGeaendert(bool geaendert) {
    if (geaendert)
        Q_EMIT eingegeben();
    if (geaendert && oVorgang->Leer() && !Position_in_Arbeit)
        return;
    if (std::exchange(geaendert_, geaendert) != geaendert)
        Q_EMIT geaendertGesetzt(geaendert);
}
