#include "editor/Vorgangszeile.h"

#include "platform/text/Format.h"

QString Vorgangszeile(const Cl_Vorgang& vorgang) {
    if (vorgang.id_Vorgang == 0)
        return "<neu>";
    return vorgang.art.Vorsatz + text::format(vorgang.nummer, vorgang.art.Nummer.Formatstring_Nummer())
           + " - " + vorgang.suchname;
}
