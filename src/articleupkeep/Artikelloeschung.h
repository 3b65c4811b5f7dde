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

/// Those that are parts of others or stand on pages of the price list, as a condition on Artikel.
extern const QString Artikel_in_Benutzung;

/// Removes what belonged to articles that are gone: supplier's data, parts, own texts, what the product
/// selector knows of them.
void Artikelreste_loeschen();
/// The last of these alone.
void Wissensreste_loeschen();
