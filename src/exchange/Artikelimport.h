#pragma once

#include "exchange/Lieferantenzuordnung.h"
#include "exchange/XMLImport.h"

#include <QHash>
#include <QMap>
#include <QStringList>

/// Takes over the records of an article master file. Articles are found by their number and changed, or made
/// anew; all of them belong to one manufacturer then.
///
/// Those that are there already keep what their prices are reckoned from. A new one gets its supplier's
/// selling factor, and whichever has no discount group gets the one that the file names: with the factor 1 it
/// is still sold at the supplier's list price. The list price that the file tells stays until the office has
/// it calculated: older files name no groups.
///
///     Artikelimport import(hersteller_id);
///     for (XMLImport datei(pfad); datei.next();) import.Import_Artikel(datei.Satz());
///     for (XMLImport datei(pfad); datei.next();) import.Import_Positionen(datei.Satz());
///     import.Listenpreise_beibehalten();
class Artikelimport {
public:
    explicit Artikelimport(qint64 hersteller_id) : hersteller_(hersteller_id) {}

    void Import_Artikel(const XMLSatz& satz);
    /// What it consists of; when all articles are there.
    void Import_Positionen(const XMLSatz& satz);
    /// With their first discount group articles cost less. Those that were sold at what they cost, and the
    /// services that sell them, stay at the supplier's list price.
    void Listenpreise_beibehalten();

    QStringList Bilder; ///< file names that the texts need
    /// Records and components without a usable number ("") or with impossible values.
    QStringList Ausgelassene;
    QStringList Fehlende_Teile; ///< a line for each

private:
    int Stufe(const QString& kathegorie);
    void auslassen(const QString& nummer);
    void Texte(const XMLSatz& bausteine, const QString& id);
    void Lieferant(const XMLSatz& satz, const QString& id, const QString& nummer);
    bool Rabattgruppe_sicherstellen(const QString& RGR, int lieferant, const QString& faktor);

    qint64 hersteller_;
    Lieferantenzuordnung lieferanten_;
    /// Here, by those in the file; of one that several suppliers have there the first.
    QHash<QString, QString> nummern_;
    QMap<QString, int> stufen_;
    QList<qint64> erstmals_rabattiert_; ///< links to suppliers with their first discount group
};

/// Key of the article with this number; 0 when there is none.
qint64 Artikel_id_von(const QString& matchcode);
/// A date of an exchange file as SQL; now when it is none.
QString SQL_Stand(const QString& stand);
/// A GUID in the form of the database; "" when the text is none.
QString GUID_aus(const QString& text);
