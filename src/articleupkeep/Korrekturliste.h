#pragma once

#include "articleupkeep/Nummernwechsel.h"

#include <QMap>

/// New numbers of suppliers' articles, gathered by hand and from files until the user runs them.
///
///     Korrekturen.eintragen(1, "4711", "4712");
///     Korrekturen.eintragen(1, "4800", "----");       the article is to be deleted
///     say(Korrekturen.ausfuehren(1).Meldung());
class Korrekturliste {
public:
    /// As typed: "" takes the correction back.
    void eintragen(int Lieferant, const QString& KBN, const QString& NKBN);
    /// As it is shown beside the old number; "" without a correction.
    QString NKBN(int Lieferant, const QString& KBN) const;
    bool leer() const;
    void verwerfen(int Lieferant) { Liste_.remove(Lieferant); }

    /// Adds the corrections of a file.
    void Laden_Korrekturfile(int Lieferant, const QString& datei);
    /// Writes those that concern these articles.
    void Speichern_Korrekturfile(int Lieferant, const QString& datei, const QList<qint64>& Artikel_ids) const;

    /// Runs all of a supplier and forgets them.
    Wechselergebnis ausfuehren(int Lieferant);

private:
    QMap<int, QMap<QString, QString>> Liste_; ///< by supplier, then new number by old one
};
