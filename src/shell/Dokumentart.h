#pragma once

#include "shell/cVorgangsnummer.h"

#include <QList>

#include <span>

/// Stages of documents. The table "Vorgang" keeps them in the column stufe; the last two stand in tables of
/// their own.
enum Vorgangsstufe {
    Stufe_Angebot = 80,
    Stufe_Auftrag = 100,
    Stufe_Planung = 120,       ///< an order whose material is planned
    Stufe_Planung_Stern = 130, ///< the same, shown as "P*"
    Stufe_Rechnung = 200,
    Stufe_Mahnung = 300,
};

/// Kinds of invoices: Vorgangstyp_id in the table "Rechnung", and their places in Dokumentart::Arten.
enum Rechnungsart { Art_Rechnung, Art_Teilrechnung, Art_Gutschrift, Art_Anzahlung };
/// That one is a credit note, as a condition on rows X there. "not " + this holds for all others, also for
/// old ones without a kind.
QString SQL_istGutschrift(const QString& X);

/// The kinds of documents.
enum class Beleg { Angebot, Auftrag, Rechnung, Mahnung, Planung, Provision };

/// A kind of document. Everything in which kinds differ, and which is no rule of its own, stands in this one
/// table; a further kind is a further row, and a word in Beleg.
///
///     const Dokumentart& art = Dokumentart::von(Beleg::Angebot);
///     "Select * from " + art.Tabelle + " where " + art.Key() + "=17"
struct Dokumentart {
    Beleg Typ;
    QString Name;           ///< as it is shown, and stored with texts and layouts
    QString Tabelle;        ///< of the heads; the positions are in "Vorgang_pos", found by "Vorgang_id"
    QList<int> Stufen = {}; ///< a new one gets the first
    /// Columns of the document's date and of the second one: valid until, delivery or due date.
    std::array<const char*, 2> Datum = {"", ""};
    const cVorgangsnummer& Nummer; ///< how its number is written
    const char* Zaehler = "";      ///< column of "Nummern" that counts it; "": counts for each customer
    const char* Texte = "";        ///< ends the settings keys of its text files: "vorAngebot", "nachAngebot"

    /// A kind of invoice or dunning letter. What it leaves empty is as in all of them.
    struct Unterart {
        QString Name; ///< its title, stored with each document
        const char *Texte = "", *Vorsatz = "", *Dateivorsatz = "";
    };
    QList<Unterart> Arten = {}; ///< by Vorgangstyp_id; none: those of the table "Vorgangsart"
    Unterart Art(int Vorgangstyp_id) const;

    /// What keeps one from being deleted: tables with conditions on a row X there and the document's row K.
    QStringList Loeschsperren = {};
    QString Loeschhinweis = {};

    // In the transaction window
    QList<Beleg> Quellen = {}; ///< kinds that positions can be taken from
    const char* Reiter = "";   ///< text of its tab; "": it is not written there
    const char* Baumkey = "";  ///< begins the keys of its nodes: "n0.17"; groups have its letter as capital
    QString Gruppiert = {};    ///< condition on the documents that are grouped by search name; "": none are
    const char* Vorsatz = "";  ///< before its number
    const char* Titel_bis = "";
    std::array<const char*, 2> Datumstips = {"", ""};

    // On paper
    const char* Dateivorsatz = "";                     ///< begins the names of its PDF files
    std::array<const char*, 2> Druckumfang = {"", ""}; ///< the short and the long form to choose from
    const char* Druckhinweis = "";                     ///< stands below them
    bool ausfuehrlich = false; ///< the long form has long texts and pictures; else it has prices
    /// The data box. An empty label leaves its place out.
    struct Datenfeld {
        const cVorgangsnummer* Nummer = nullptr; ///< how its number is written there,
        const cVorgangsnummer* Bezug = nullptr;  ///< and that of the document it refers to
        // In lines
        const char *Nr = "", *Datum = "", *vorDatum = "", *Kunde = "", *Bestellangabe = "", *Bearbeiter = "";
        // In pairs: labels side by side, their values below
        std::array<std::array<const char*, 2>, 3> Paare = {};
    } Kopf = {};

    QString Positionstabelle() const { return Tabelle + "_pos"; }
    QString Key() const { return Tabelle + "_id"; }
    bool je_Kunde() const { return !*Zaehler; } ///< numbers begin at 1 for each customer
    QString Stufenliste() const;                ///< "100,120,130"

    static std::span<const Dokumentart> alle();
    static std::span<const Dokumentart> mit_Reiter(); ///< in the order of their tabs
    static const Dokumentart& von(Beleg typ);
};
