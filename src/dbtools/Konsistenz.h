#pragma once

#include <QMap>
#include <QString>

/// Something that is wrong in the article master.
struct Fund {
    qint64 id; ///< of the row that is one too many
    QString Text;
    qint64 Ziel = 0; ///< the article that can take the place of a doubled one; 0: none
};

/// One of the tests that the article master should pass, and how its findings are repaired.
///
///     for (const Konsistenztest& test : Konsistenztests())
///         funde[test.Code] = test.suchen();
///     Konsistenz_herstellen(funde);
struct Konsistenztest {
    const char *Code, *Titel;
    const char *Tabelle, *Schluessel; ///< whose rows are found
    const char* Muster;               ///< of the text: "%1 - %2"
    QString Abfrage;                  ///< the id and the texts, then the Ziel

    QList<Fund> suchen() const;
};
QList<Konsistenztest> Konsistenztests(); ///< in the order in which they run

/// Removes what was found, in one transaction, as far as it is still wrong. A doubled article becomes one
/// with the article that stays; those that do not go together stay both.
void Konsistenz_herstellen(const QMap<QString, QList<Fund>>& funde);
