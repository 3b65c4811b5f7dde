#include "gridframe/cl_flexgrid1.h"

#include "platform/text/Case.h"
#include "platform/text/Numbers.h"

cl_flexgrid1::cl_flexgrid1(cFeldliste spalten, const QString& Tabname, const QString& Keyname,
                           cl_Datenbank& datenbank)
    : cGridTabelle(std::move(spalten), datenbank) {
    for (cFeld& feld : felder) {
        const QString tabelle = text::same(feld.Feldname, u"KBN") ? "Ast_Datanorm" : Tabname;
        feld.EditFeldname = QStringList{tabelle, Keyname, feld.TabellenFeldName()}.join(u',');
        if (text::same(feld.Feldname, u"VPE_KORREKTUR"))
            feld.Auswahl = {{"1", "ja"}, {"0", "nein"}};
    }
}

/// An edit that goes into another column is one of that column. The cell shows what is stored there.
void cl_flexgrid1::validate(GridEdit& edit) {
    const cFeld& feld = felder[edit.column - 1];
    if (feld.Editfeld.isEmpty())
        return cGridTabelle::validate(edit);
    const QString& zahl = text::isNumber(edit.text) ? edit.text : grid_->text(edit.row, edit.column);
    const qint64 wert = text::toWhole(text::numberOrZero(zahl) * feld.Faktor);
    GridEdit ziel{edit.row, grid_->column(feld.Editfeld), QString::number(wert)};
    cGridTabelle::validate(ziel);
    if (ziel.refused)
        return edit.refuse();
    grid_->setText(ziel.row, ziel.column, ziel.text);
    edit.text = text::fromNumber(double(wert) / feld.Faktor);
}
