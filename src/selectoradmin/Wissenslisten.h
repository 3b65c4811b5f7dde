#pragma once

#include "gridframe/cGridTabelle.h"
#include "selector/Auswahlbedingung.h"

// What the lists of the window show, as data.
//
//     const Wissensliste liste = Wissensliste_Artikel("A.Stufe=102", Antwortmodus::Uebrige, auswahl);
//     tabelle = liste.zeigen(VSFlexGrid1);          the list's rows are edited there
//     tabelle->Ids("A_ID");                         the marked ones

struct Wissensliste {
    cFeldliste felder;
    QString SQLFrom, SQLWhere, sqlOrder;

    /// With `Test`, keys are shown, too. nullptr after a message when the database refused.
    std::unique_ptr<cGridTabelle> zeigen(Grid* grid, bool Test = false) const;
};

/// What the registered answers do to a list: nothing, keep what they leave, keep what they exclude. With the
/// last one features list the pages of the price list to which answers are assigned.
enum class Antwortmodus { Alle = 1, Uebrige, Ausgeschlossene, Seiten };

/// On "Artikel as A"; `Bedingung` may be "" for all.
QString Artikel_nach_Antworten(const QString& Bedingung, Antwortmodus modus, const Auswahl& auswahl);
/// On "adp_Struktur as S", for the tree of the price list; "" for all.
QString Seiten_nach_Antworten(Antwortmodus modus, const Auswahl& auswahl);

// Columns V_ID and ID, A_ID and so on hold the keys.

Wissensliste Wissensliste_Artikel(const QString& Bedingung, Antwortmodus modus, const Auswahl& auswahl);
Wissensliste Wissensliste_Zubehoer(qint64 Artikel_id);
/// `mit_Antworten`: a row for each answer that is assigned to the page.
Wissensliste Wissensliste_Seiten(const QString& Bedingung, bool mit_Antworten);

Wissensliste Wissensliste_Antworten(qint64 Frage_id);
/// Services and packages whose numbers begin so.
Wissensliste Wissensliste_Leistungen(const QString& Anfang);
/// The answers that exclude an article, by itself or with one of its pages.
Wissensliste Wissensliste_Ausschluss(qint64 Artikel_id);
Wissensliste Wissensliste_Antwortvektor(const QList<Antwort>& antworten);
