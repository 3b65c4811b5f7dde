#pragma once

#include "documents/Cl_Vorgang.h"

QString Vorgangsnummer(const Cl_Vorgang& vorgang); ///< "AN000017", of a stored one
/// "AN000017 - Lindt"; "<neu>" until it is stored.
QString Vorgangszeile(const Cl_Vorgang& vorgang);
/// The same of a stored one as it is now, a dunning letter as "M002 - Lindt"; "" when it is gone.
QString Vorgangszeile(Beleg vorgangstyp, qint64 id);
