#include "gridframe/cl_flexgrid1.h"

#include "platform/text/Case.h"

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
