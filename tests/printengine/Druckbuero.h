#pragma once

#include "../documents/Vorgangsbuero.h"
#include "documents/Vorgangsablauf.h"
#include "printengine/Kopfblock.h"
#include "printengine/RSSummen.h"
#include "printengine/RSTabellendruck.h"
#include "shell/SQL_Text.h"

/// The sample office with a print job on its letterhead.
struct Druckbuero : Vorgangsbuero {
    Druckbuero() : Vorgangsbuero(usualDialect(), true) {}

    cl_PrintV druck{"Standard"};

    static QString Tabelle(const QString& art) {
        return art == "Angebot" || art == "Auftrag" ? QString("Vorgang") : art;
    }

    static cFeldliste Felder(const QString& art, Positionsdruck typ = Positionsdruck::Einfach) {
        const Qt::Alignment rechts = Qt::AlignRight;
        const auto betrag = [&](const char* name, const QString& term, const char* titel,
                                bool sichtbar = true) {
            return cFeld{.Feldname = name,
                         .SQLTerm = term,
                         .Header = titel,
                         .Formatstring = "#,##0.00",
                         .Faktor = 100,
                         .Visible = sichtbar,
                         .ValueAlign = rechts,
                         .HeaderAlign = rechts};
        };
        const cFeld nn{.Feldname = "nn", .SQLTerm = "VA.nn", .Header = "Pos", .width = 600};
        const cFeld kurztext{.Feldname = "Kurztext",
                             .SQLTerm = "VA.Kurztext",
                             .Header = "Bezeichnung",
                             .width = 3500,
                             .Formatstring = "@",
                             .VarCol = true};
        const cFeld postyp = cFeld::Versteckt("Postyp", "VA.Postyp");
        if (art == "Mahnung")
            return {nn,
                    {.Feldname = "Matchcode", .SQLTerm = "VA.Matchcode", .Header = "Re.-Nr.", .width = 1000},
                    kurztext,
                    betrag("Preis1", "convert(float,VA.vk_Gesamt)", "Betrag"),
                    {.Feldname = "Datum1",
                     .SQLTerm = "R.Datum_bis",
                     .Header = "Fällig",
                     .Formatstring = "dd.mm.yyyy",
                     .ValueAlign = Qt::AlignHCenter,
                     .HeaderAlign = Qt::AlignHCenter},
                    betrag("Preis2", "convert(float,VA.VK_Offen)", "Offen"),
                    betrag("Preis3", "convert(float,VA.VK_Zahlung)", "Fällig"),
                    postyp};
        const auto verborgen = [](const char* name, const char* term, const char* titel) {
            return cFeld{.Feldname = name, .SQLTerm = term, .Header = titel, .PrintByFlag2 = true};
        };
        cFeldliste felder = {
            nn,
            {.Feldname = "Menge",
             .SQLTerm = "VA.Menge_gesamt",
             .Header = "Menge",
             .width = 850,
             .Formatstring = "#,##0.00",
             .ValueAlign = rechts,
             .HeaderAlign = rechts},
            {.Feldname = "Matchcode", .SQLTerm = "VA.Matchcode", .Header = "Art.-Nr.", .width = 1400},
            kurztext,
            verborgen("LP", "VA.Langposition", "LP"),
            verborgen("LANG", "VA.Langtext", typ == Positionsdruck::Einfach ? "Bezeichnung" : "Lang"),
            verborgen("A_ID", "VA.Artikel_id", "A_ID"),
            betrag("Preis1", "convert(float,VA.VK_preis)", "VK/ME"),
            betrag("Preis3", "VA.VK_preis", "Gesamt"),
            postyp,
        };
        if (art != "Rechnung")
            felder << betrag("Preis4", "VA.VK_Liste", "L-Preis", false)
                   << verborgen("Bild", "VA.Abbildung", "Bild");
        return felder;
    }

    static Recordset Positionen(const QString& art, qint64 id, const cFeldliste& felder) {
        const QString tabelle = Tabelle(art);
        return {
            oDatenbank->cn,
            felder.SQL("from " + tabelle + "_pos as VA"
                       + (art == "Mahnung" ? " left join Rechnung as R on R.Rechnung_id=VA.Rechnung_id" : "")
                       + " where VA." + tabelle + "_id=" + QString::number(id) + " order by VA.nn")};
    }

    /// What stands on a page, from the top, each line's texts joined by "|".
    QStringList Zeilen(int seite) const {
        std::map<int, std::map<double, QString>> zeilen;
        for (const QString& schritt : druck.steps(seite)) {
            if (!schritt.startsWith("text "))
                continue;
            const QStringList ort = schritt.section(u' ', 1, 1).split(u',');
            zeilen[qRound(ort[1].toDouble())][ort[0].toDouble()] = schritt.section(u'"', 1, -2);
        }
        QStringList texte;
        for (const auto& [y, zeile] : zeilen) {
            QStringList teile;
            for (const auto& [x, text] : zeile)
                teile << text;
            texte << teile.join(u'|');
        }
        return texte;
    }
};
