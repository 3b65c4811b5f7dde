#pragma once

#include "PageTexts.h"
#include "Test.h"
#include "WorkingOffice.h"
#include "catalogue/cPRLAbschnitt.h"

/// An office whose price list a test writes.
struct Katalogbuero : WorkingOffice {
    Bausteine bausteine;

    /// "01.2.3"; returns its Struktur_ID.
    static qint64 Seite(const QString& stelle, const QString& titel, const QString& Preisliste = {}) {
        const QStringList teile = stelle.split(u'.');
        const QString pref = Preisliste.isEmpty() ? QString("Null") : u'\'' + Preisliste + u'\'';
        run(QString("Insert into adp_Struktur (Pref,Reg,Kapitel,Seite,Register,Nametext) values "
                    "(%1,'%2',%3,%4,'%5','%6')")
                .arg(pref, teile[0], teile[1], teile[2], stelle, titel));
        return number("Select max(Struktur_ID) from adp_Struktur");
    }
    static void Text(qint64 seite, const QString& art, const QString& memo, const QString& name = "Text") {
        run(QString(
                "Insert into adp_S_Text (Struktur_ID,Nametext,Datasource,[Memo]) values (%1,'%2','%3',%4)")
                .arg(QString::number(seite), art, name, memo.isNull() ? "Null" : u'\'' + memo + u'\''));
    }
    static void Artikel(qint64 seite, const QString& nummer, const QString& typ, int cent = 10000,
                        const QString& rabatt = "R") {
        run(QString("Insert into Artikel (Matchcode,Produkttyp,VK_Liste,Rabatt,Stufe) values "
                    "('%1','%2',%3,'%4',102)")
                .arg(nummer, typ, QString::number(cent), rabatt));
        run(QString(
                "Insert into adp_S_Item (Struktur_ID,Item_ID,nn) Select %1,max(Artikel_id),max(Artikel_id) "
                "from Artikel")
                .arg(seite));
    }

    std::shared_ptr<PrintDocument> zeichnen(const QString& seiten,
                                            const cPRLAbschnitt::Preise& preise = {.Stand = "12/2026"}) {
        cPRLAbschnitt abschnitt(seiten, "", preise, bausteine);
        while (abschnitt.naechste_Seite()) {
        }
        return abschnitt.Dokument;
    }
    std::shared_ptr<PrintDocument> zeichnen(qint64 seite, const cPRLAbschnitt::Preise& preise = {}) {
        return zeichnen("S.Struktur_ID=" + QString::number(seite), preise);
    }
};

/// Where a text stands on a page; (-1, -1) when it is not there.
inline QPoint Ort(const PrintDocument& druck, int blatt, const QString& text) {
    for (const QString& schritt : druck.steps(blatt))
        if (schritt.startsWith("text ") && schritt.section(u'"', 1, -2).startsWith(text)) {
            const QStringList ort = schritt.section(u' ', 1, 1).split(u',');
            return {ort[0].toInt(), ort[1].toInt()};
        }
    return {-1, -1};
}
