#pragma once

#include "../documents/Vorgangsbuero.h"
#include "documents/Vorgangsablauf.h"
#include "platform/print/PrintOutput.h"
#include "printengine/Kopfblock.h"
#include "printengine/RSSummen.h"
#include "printengine/RSTabellendruck.h"
#include "shell/Dateien.h"
#include "shell/SQL_Text.h"

/// The sample office with its letterhead, and the parts of the print engine put together to whole documents.
struct Druckbuero : Vorgangsbuero {
    Druckbuero() : Vorgangsbuero(Dialect::Jet, true) {}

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
                    betrag("Preis1", "CDBL(VA.vk_Gesamt)", "Betrag"),
                    {.Feldname = "Datum1",
                     .SQLTerm = "R.Datum_bis",
                     .Header = "Fällig",
                     .Formatstring = "dd.mm.yyyy",
                     .ValueAlign = Qt::AlignHCenter,
                     .HeaderAlign = Qt::AlignHCenter},
                    betrag("Preis2", "CDBL(VA.VK_Offen)", "Offen"),
                    betrag("Preis3", "CDBL(VA.VK_Zahlung)", "Fällig"),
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
            betrag("Preis1", "CDBL(VA.VK_preis)", "VK/ME"),
            betrag("Preis3", "CDBL(VA.VK_preis)*VA.Menge_gesamt", "Gesamt"),
            postyp,
        };
        if (art != "Rechnung")
            felder << betrag("Preis4", "CDBL(VA.VK_Liste)*VA.Menge_gesamt", "L-Preis", false)
                   << verborgen("Bild", "VA.Abbildung", "Bild");
        return felder;
    }

    static Recordset Kopf(const QString& art, qint64 id) {
        const QString eigene =
            art == "Rechnung"
                ? "V.Datum_Rechnung as Vorgangsdatum,V1.Nummer as VNummer,V1.Datum_AB as vor_Datum,"
                  "V.Vorgangsart,V.Datum_bis as Datum2,V.Datum_Storno"
            : art == "Mahnung" ? "V.Datum_Mahnung as Vorgangsdatum,V.Mahnungsart as Vorgangsart"
            : art == "Auftrag"
                ? "V.Datum_AB as Vorgangsdatum,V.vor_Lieferung as vor_Datum,V.VK_Liste,V.VK_Preis"
                : "V.Vorgangsdatum,V.Datum_bis as vor_Datum,V.VK_Liste,V.VK_Preis";
        Recordset rs(oDatenbank->cn,
                     "Select V.Nummer as Vorgangsnummer,V.Bearbeiter_id,ADR.Nummer as Kundennummer,ADR.Konto,"
                     "ADR.Anrede,ADR.Anschrift1,ADR.Anschrift2,ADR.Anschrift3,ADR.Strasse,ADR.LKZ,ADR.PLZ,"
                     "ADR.Ort,V.lAnschrift1,V.lAnschrift2,V.lAnschrift3,V.lStrasse,V.lLKZ,V.lPLZ,V.lOrt,"
                         + eigene + " from (" + Tabelle(art)
                         + " as V left join Adressen as ADR on ADR.Adressen_id=V.Adressen_id)"
                         + (art == "Rechnung" ? " left join Vorgang as V1 on V1.Vorgang_id=V.Vorgang_id" : "")
                         + " where V." + Tabelle(art) + "_id=" + QString::number(id));
        rs.next();
        return rs;
    }

    static Recordset Positionen(const QString& art, qint64 id, const cFeldliste& felder) {
        const QString tabelle = Tabelle(art);
        return {
            oDatenbank->cn,
            felder.SQL("from " + tabelle + "_pos as VA"
                       + (art == "Mahnung" ? " left join Rechnung as R on R.Rechnung_id=VA.Rechnung_id" : "")
                       + " where VA." + tabelle + "_id=" + QString::number(id) + " order by VA.nn")};
    }

    /// One document on pages of its own, behind those printed before.
    void drucken(const QString& art, qint64 id, Positionsdruck typ = Positionsdruck::Einfach,
                 const QString& texte = {}) {
        const Dokumentlayout_Werte layout = Laden_Dokumentlayout(art);
        if (druck.pageCount() == 0)
            druck.NeuerAuftrag(art);
        else
            druck.neues_Dokument();
        Kopfblock_drucken(druck, layout, Kopf(art, id), art, 1);
        druck.Fliesstext(Text("vor" + texte), layout.Einzug[0], layout.Einzug[3]);
        druck.y += layout.Abstand[2];

        druck.Einzug(layout.Einzug[1], layout.Einzug[4]);
        const Summenblock summen = RSSummen(Tabelle(art), id);
        const cFeldliste felder = Felder(art, typ);
        Recordset positionen = Positionen(art, id, felder);
        RSTabellendruck(druck, layout, felder, positionen, typ, summen.Hoehe(druck, layout));
        summen.drucken(druck, layout);
        druck.Einzug(0, 0);

        druck.y += layout.Abstand[3];
        druck.Fliesstext(Text("nach" + texte), layout.Einzug[2], layout.Einzug[5]);
    }

    static QString Text(const QString& key) {
        const QString datei = einstellungen.Textdateien.value(key);
        return datei.isEmpty() ? QString()
                               : File_Lesen(einstellungen.Pfad_Druckvorlagen + datei).value_or(QString());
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
