#pragma once

#include "exchange/XMLExport.h"

/// The articles that belong into a file together with these: all services of the same manufacturers, and
/// whatever any of them consists of.
QList<qint64> Artikel_ergaenzen(const QList<qint64>& ids);

/// Writes services, packages, suppliers' articles and those of other levels, each run by number, with their
/// texts and components. First gives every article a registration date, a date and a GUID that lacks one.
/// `mitEK` adds purchase prices of services and packages.
///
///     XMLExport xml("C:\\Austausch\\Liste_Artikelstamm.xml", "Artikelstamm");
///     Artikelstamm_schreiben(xml, Artikel_ergaenzen({17}), false);
///     xml.speichern();
void Artikelstamm_schreiben(XMLExport& xml, const QList<qint64>& ids, bool mitEK);

/// Gives rows that leave the house for the first time a registration date, a date and a GUID. Tables:
/// "Artikel" with the key "Artikel_id", "adp_Struktur" with "Struktur_ID".
void Export_registrieren(const QString& tabelle, const QString& key, const QList<qint64>& ids);
