#include "documents/OffenePosten.h"

void Offene_Betraege_berechnen(QList<OffenePosten>& posten, Dialect dialect) {
    for (OffenePosten& dieser : posten) {
        dieser.Brutto_offen = dieser.Brutto - dieser.Zahlungen;
        for (const OffenePosten& anderer : std::as_const(posten)) {
            if (&anderer == &dieser)
                continue;
            if (dieser.Vorgangstyp_id != OffenePosten::Gutschrift) {
                if (!anderer.storniert)
                    dieser.Brutto_offen += anderer.Brutto;
            } else if (dialect != Dialect::Jet
                       || (!anderer.storniert && anderer.Vorgangstyp_id != OffenePosten::Gutschrift)) {
                dieser.Brutto_offen = 0;
            }
        }
    }
}
