#pragma once

#include <QList>

/// What has become of articles that were to be deleted.
struct Loeschergebnis {
    qint64 geloescht = 0;
    qint64 ausgelaufen = 0; ///< still parts of others or on pages of the price list: they are discontinued

    QString Meldung() const;
};

/// Takes along the services that only sold one of them.
///
///     say(Loeschen_Artikel({17, 18}).Meldung());
Loeschergebnis Loeschen_Artikel(const QList<qint64>& ids);

/// Removes what belonged to articles that are gone: supplier's data, parts, own texts.
void Artikelreste_loeschen();
