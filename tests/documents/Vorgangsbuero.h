#pragma once

#include "Test.h"
#include "WorkingOffice.h"
#include "documents/Cl_Vorgang.h"
#include "platform/text/Numbers.h"

/// An office whose documents are written without a window.
struct Vorgangsbuero : WorkingOffice {
    using WorkingOffice::WorkingOffice;

    /// "1|PU-100|Pumpe|2|12,5" is a position with number, short text, quantity and price, which is also its
    /// list price; "0|Heizung|Titel 1" a title.
    static void eingeben(cl_EPositionen& positionen, const QStringList& zeilen) {
        for (const QString& text : zeilen) {
            const QStringList teile = text.split(u'|');
            const qint64 preis = text::toHundredths(text::numberOrZero(teile.value(4)));
            Position position{.typ = Postyp(teile[0].toInt()), .VK = preis, .Liste = preis};
            if (position.typ == Postyp::Titel) {
                position.Kurztext = teile[1];
                position.Titel = teile[2];
            } else {
                position.Nummer = teile[1];
                position.Kurztext = teile[2];
                position.Menge = text::numberOrZero(teile[3]);
                position.Rabtyp = "R";
            }
            positionen.einfuegen(positionen.size(), position);
        }
        positionen.Fertig();
    }

    /// Members of all rows as one text for a comparison: "1|Pumpe/2|Rohr/".
    template<class Liste, class... Member>
    static QString zeilen(const Liste& liste, Member... member) {
        QString text;
        for (const auto& zeile : liste)
            text += QStringList{Text(zeile.*member)...}.join(u'|') + u'/';
        return text;
    }

private:
    static QString Text(const QString& wert) { return wert; }
    static QString Text(Postyp wert) { return QString::number(int(wert)); }
    template<class Zahl>
    static QString Text(Zahl wert) {
        return text::fromNumber(wert);
    }
};
