#pragma once

#include <QtGlobal>

/// Makes a customer of an address in the archive and returns the key of the new one. Asks when the search
/// name is taken; it then gets a "+". 0 when the user declines or there is no such address.
qint64 Übernahme_kundenadresse(qint64 archiv_id);
