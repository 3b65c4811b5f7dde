#include "gridframe/cl_fgAllgemein.h"

#include "platform/text/Case.h"
#include "platform/text/Format.h"
#include "platform/text/Numbers.h"

cl_fgAllgemein::cl_fgAllgemein(cFeldliste spalten, cl_Datenbank& datenbank)
    : cl_flexgrid(std::move(spalten), datenbank) {
    Headerheight = 400;
    for (cFeld& feld : felder) {
        feld.Readonly |= !feld.wird_gelesen();
        if (text::same(feld.Feldname, u"Hochrechnen") && feld.Auswahl.isEmpty())
            feld.Auswahl = {{"0", "nein"}, {"1", "ja"}};
    }
}

void cl_fgAllgemein::nachLaden() {
    for (int row = 1; row <= grid_->rowCount(); ++row)
        berechnen(row);
}

void cl_fgAllgemein::afterEdit(int Row, int /*Col*/) {
    berechnen(Row);
}

void cl_fgAllgemein::berechnen(int Row) {
    for (const cFeld& feld : std::as_const(felder)) {
        if (feld.wird_gelesen())
            continue;
        const double wert = feld.Rechnung([&](QAnyStringView name) {
            return text::toNumber(grid_->text(Row, name)).value_or(std::nan(""));
        });
        grid_->setText(Row, feld.Feldname, std::isnan(wert) ? QString() : text::format(wert, u"#,##0.00"));
    }
}
