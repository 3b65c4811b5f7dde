#include "editor/Vorgangszeile.h"

#include "documents/Rechnungsnummer.h"
#include "platform/text/Format.h"

QString Vorgangszeile(const Cl_Vorgang& vorgang) {
    if (vorgang.id_Vorgang == 0)
        return "<neu>";
    const QString nummer =
        vorgang.vorgangstyp == Beleg::Rechnung
            ? Rechnungsnummer(vorgang.id_Vorgang)
            : vorgang.art.Vorsatz + text::format(vorgang.nummer, vorgang.art.Nummer.Formatstring_Nummer());
    return nummer + " - " + vorgang.suchname;
}
