#pragma once

#include <QString>

// Single articles, packages and services, made and renamed by hand. A number that is taken is an
// Eingabefehler of the column "Matchcode".
//
//     Neuanlage_Artikel({.Nummer = "4711", .Kurztext = "Rohrbogen", .Lieferant = 1, .KBN = "K4711"});
//     Neuanlage_Leistung({.Nummer = "WC-1", .Kurztext = "WC montieren",
//                         .Stufe = arbeitsdatenbank.Stufe_Leistung});

/// An article as it is bought.
struct Artikelangaben {
    QString Nummer; ///< without what stands for the supplier
    QString Kurztext;
    int Lieferant = 0; ///< 0: none
    QString KBN;       ///< the supplier's number for it
};

qint64 Neuanlage_Artikel(const Artikelangaben& angaben);
/// Changes all four. An article that never had a supplier gets none by this; one that loses its supplier
/// loses the data that came from there. From another supplier it costs what it did, until his prices come.
void Umbenennen_Artikel(qint64 Artikel_id, const Artikelangaben& angaben);

/// A package or service.
struct Leistungsangaben {
    QString Nummer, Kurztext;
    int Stufe = 0;
};

qint64 Neuanlage_Leistung(const Leistungsangaben& angaben);
/// With level, unit and list price of the source, and its parts if wanted.
qint64 Kopieren_Leistung(qint64 Quelle_id, const Leistungsangaben& angaben, bool mit_Hinterlegung);
void Umbenennen_Leistung(qint64 Artikel_id, const QString& nummer, const QString& Kurztext);
