#pragma once

#include "gridframe/cl_flexgrid.h"

/// A list with columns that are computed alone. They stay empty where a cell that they ask for holds no
/// number. A column "Hochrechnen" says "ja" or "nein".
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
