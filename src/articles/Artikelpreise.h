#pragma once

#include <QtGlobal>

/// Computes the four prices of an article anew, all in hundredths:
///
///     EK          the supplier's price less the article's discount group; without such a group, what the
///                 parts of a package or service cost
///     EK_Manuell  follows EK while Aktualisierung_EK is 1; that is switched off where there is nothing to
///                 compute from
///     VK          EK_Manuell times VK_Faktor
///     VK_Liste    follows VK while Aktualisierung_VK is 1
void Preise_aktualisieren(qint64 Artikel_id);
