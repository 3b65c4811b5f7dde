#include "gridframe/Druckspalten.h"

#include "platform/grid/Grid.h"
#include "platform/text/Numbers.h"

cFeldliste Druckspalten(const cFeldliste& felder, double breite, bool PrintFlag1, bool PrintFlag2) {
    cFeldliste gedruckt;
    double variabel = 0;
    for (const cFeld& feld : felder) {
        if (!feld.Visible || (feld.PrintByFlag1 && !PrintFlag1) || (feld.PrintByFlag2 && !PrintFlag2))
            continue;
        gedruckt << feld;
        if (feld.VarCol)
            variabel += feld.width;
        else
            breite -= feld.width;
    }
    for (cFeld& feld : gedruckt)
        if (feld.VarCol && variabel > 0)
            feld.width = qMax(0.0, breite * feld.width / variabel);
    return gedruckt;
}

void Spaltenliste_zeigen(Grid* liste, const cFeldliste& felder) {
    liste->setColumns({{.key = "Spalte", .title = "Spalte", .width = 2400},
                       {.key = "Breite", .title = "Breite", .alignment = Qt::AlignRight, .editable = true}});
    for (const cFeld& feld : felder) {
        const QString breite = (feld.VarCol ? "*" : "") + text::fromNumber(qRound64(feld.width));
        const int row = liste->addRow({feld.Header.isEmpty() ? feld.Feldname : feld.Header, breite});
        liste->setTick(row, 0, feld.Visible);
    }
}

void Spaltenliste_uebernehmen(const Grid* liste, cFeldliste& felder) {
    for (int i = 0; i < felder.size(); ++i) {
        QString breite = liste->text(i + 1, 1).trimmed();
        felder[i].VarCol = text::numberOrZero(breite) <= 0;
        if (felder[i].VarCol)
            breite.remove(0, 1);
        if (const double zahl = text::numberOrZero(breite); zahl > 0)
            felder[i].width = zahl;
        felder[i].Visible = liste->isTicked(i + 1, 0);
    }
}
