#include "exchange/Auftragsdatei.h"

#include "exchange/Festfelder.h"
#include "platform/files/Files.h"
#include "platform/text/Dates.h"

void Export_Auftrag(const QString& datei, const QString& nummer, const QString& suchname,
                    const QList<Position>& positionen) {
    files::LineWriter text(datei);
    text.write("V " + text::today().toString("yyMMdd") + (nummer + u' ' + suchname).left(80));
    for (const Position& position : positionen)
        if (position.typ == Postyp::Position || position.typ == Postyp::Option)
            text.write("A     " + Textfeld(position.Nummer, 17) + Mengenfeld(position.Menge, 8));
    text.commit();
}
