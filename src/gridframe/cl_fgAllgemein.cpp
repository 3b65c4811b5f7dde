#include "gridframe/cl_fgAllgemein.h"

#include "gridframe/Rechenterm.h"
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
        const auto wert = Rechenterm(feld.Calcterm).vonRechts([&](const QString& name) {
            return text::toNumber(grid_->text(Row, name));
        });
        grid_->setText(Row, feld.Feldname, wert ? text::format(*wert, u"#,##0.00") : QString());
    }
}
