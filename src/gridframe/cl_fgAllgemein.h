#pragma once

#include "gridframe/cl_flexgrid.h"

/// A list with computed columns: {.Feldname = "Offen", .Calcterm = "Menge_gesamt-Menge_geliefert"}. A cell
/// whose term names something that is no number stays empty. Terms are computed from right to left: a-b-c is
/// a-(b-c). A column "Hochrechnen" says "ja" or "nein".
class cl_fgAllgemein : public cl_flexgrid {
    Q_OBJECT
public:
    explicit cl_fgAllgemein(cFeldliste felder = {}, cl_Datenbank& datenbank = *oDatenbank);

protected:
    void nachLaden() override;
    void afterEdit(int Row, int Col) override;

private:
    void berechnen(int Row);
};
