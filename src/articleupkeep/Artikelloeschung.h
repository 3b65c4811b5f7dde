#pragma once

#include <QList>

/// What has become of articles that were to be deleted.
struct Loeschergebnis {
    qint64 geloescht = 0;
    qint64 ausgelaufen = 0; ///< still in use: they are discontinued
    QStringList Seiten;     ///< of the price list that still show them

    QString Meldung() const;
};

/// Takes along the services that were derived from them.
///
///     say(Loeschen_Artikel({17, 18}).Meldung());
Loeschergebnis Loeschen_Artikel(const QList<qint64>& ids);

/// Those that documents, plans, other articles or pages of the price list refer to, as a condition on
/// Artikel.
QString Artikel_in_Benutzung();

/// Removes what belonged to articles that are gone (Artikelverweise.h).
void Artikelreste_loeschen();
/// Of that only what the product selector knew of them.
void Wissensreste_loeschen();
