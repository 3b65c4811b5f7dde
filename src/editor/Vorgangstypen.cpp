#include "editor/Vorgangstypen.h"

#include "documents/Cl_Vorgang.h"
#include "platform/text/Error.h"
#include "platform/text/Format.h"

std::span<const Vorgangstyp> Vorgangstyp::alle() {
    static const Vorgangstyp typen[] = {
        {"Angebot", "AN", 80, "bis:", "Angebotsdatum", "Angebot gültig bis", "AN", Nummer_Angebot},
        {"Auftrag", "AB", 100, "L.-Dat:", "Auftragsdatum", "voraussichtl. Liefertermin", "A", Nummer_Auftrag},
        {"Rechnung", "R", 200, "bis:", "Rechnungsdatum", "Zahlung bis", "R", Nummer_Rechnung},
        {"Mahnung", "M", 300, "bis:", "Mahndatum", "Zahlungstermin", "", Nummer_Mahnung},
    };
    return typen;
}

const Vorgangstyp& Vorgangstyp::von(const QString& name) {
    for (const Vorgangstyp& typ : alle())
        if (name == typ.Name)
            return typ;
    throw Error("Den Vorgangstyp '" + name + "' gibt es nicht.");
}

QString Vorgangszeile(const Cl_Vorgang& vorgang) {
    if (vorgang.id_Vorgang == 0)
        return "<neu>";
    const Vorgangstyp& typ = Vorgangstyp::von(vorgang.vorgangstyp);
    return typ.Vorsatz + text::format(vorgang.nummer, typ.Nummer.Formatstring_Nummer()) + " - "
           + vorgang.suchname;
}
