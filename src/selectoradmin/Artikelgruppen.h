#pragma once

#include <QList>
#include <QString>

// Groups of articles: alternatives, of which a quotation needs one, and simple ones, from which accessories
// are taken. A group's articles are in it once.
//
//     const qint64 id = Neuanlage_Alternativgruppe("Raumregler", {12, 17});
//     Aendern_Alternativgruppe(id, "Raumregler", true);

struct Artikelgruppe {
    qint64 Gruppe_id;
    QString Name;
    bool alternativ;
};
QList<Artikelgruppe> Artikelgruppen(); ///< by name, which several may have
Artikelgruppe Laden_Alternativgruppe(qint64 Gruppe_id);

/// A simple group. An Eingabefehler of the column "Gruppenname" when there is one of that name, or none is
/// given.
qint64 Neuanlage_Alternativgruppe(const QString& Name, const QList<qint64>& Artikel_ids = {});
void Aendern_Alternativgruppe(qint64 Gruppe_id, const QString& Name, bool alternativ);
/// Accessories that came from it stay, and belong to no group.
void Loeschen_Alternativgruppe(qint64 Gruppe_id);

void Einfuegen_Gruppenartikel(qint64 Gruppe_id, const QList<qint64>& Artikel_ids);
void Entfernen_Gruppenartikel(qint64 Gruppe_id, const QList<qint64>& Artikel_ids);

struct Matchcodeaufnahme {
    qint64 angegeben = 0, aufgenommen = 0;
};
/// Article numbers with "," or line ends between them. Those that nobody has are passed over.
Matchcodeaufnahme Aufnehmen_Matchcodeliste(qint64 Gruppe_id, const QString& liste);
