#pragma once

#include "exchange/XMLImport.h"

#include <QStringList>

/// Takes over the pages of a price list with their texts and articles. An article that is not there yet
/// becomes a service without a price; the article master file completes it.
///
///     Seitenimport import("Sonstige");         "": the own price list
///     for (XMLImport datei(pfad); datei.next();) import.Import_Preisliste(datei.Satz());
class Seitenimport {
public:
    explicit Seitenimport(const QString& pref) : pref_(pref) {}
    void Import_Preisliste(const XMLSatz& seite);

    int Seiten = 0;       ///< stored so far
    QStringList Bilder;   ///< file names that the pages need
    QStringList Hinweise; ///< one line for each page that could not be stored

private:
    void speichern(const XMLSatz& seite);
    void Register(const XMLSatz& seite, const QString& kapitel);
    void Seitenbausteine(const XMLSatz& bausteine, const QString& seite);
    void Leistungen(const XMLSatz& leistungen, const QString& seite);

    QString pref_;
};
