#pragma once

#include "documents/Cl_Vorgang.h"

/// "AN000017 - Lindt"; "<neu>" until it is stored.
QString Vorgangszeile(const Cl_Vorgang& vorgang);
