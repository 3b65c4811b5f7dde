#pragma once

#include "shell/cVorgangsnummer.h"

#include <span>

class Cl_Vorgang;

/// The kinds of documents in the transaction window, in the order of their tabs.
struct Vorgangstyp {
    const char *Name, *Kurz;
    int stufe;
    const char* bis; ///< caption of the second date
    const char *Tip_Datum, *Tip_bis;
    const char* Vorsatz; ///< before the number in the status line
    const cVorgangsnummer& Nummer;

    static std::span<const Vorgangstyp> alle();
    static const Vorgangstyp& von(const QString& name); ///< an Error when there is no such kind
};

/// "AN000017 - Lindt"; "<neu>" until it is stored.
QString Vorgangszeile(const Cl_Vorgang& vorgang);
