#pragma once

#include "criteria/Kriterium.h"
#include "gridframe/cl_flexgrid.h"

/// The rows of a criterion, edited in place. What other windows rely on stays: names of levels that the
/// program knows, and the numbers of suppliers, which can only be given to those without one.
///
///     liste = std::make_unique<Kriterienliste>(*Kriterium::von("konto"));
///     liste->zeigen(fgrid);
class Kriterienliste : public cl_flexgrid {
    Q_OBJECT
public:
    explicit Kriterienliste(const Kriterium& kriterium);

    const Kriterium& Welches;
    void zeigen(Grid* grid);
    QString aktuelle_Id() const; ///< "": none

private:
    void nachLaden() override;
    void validate(GridEdit& edit) override;
    void afterEdit(int, int) override { nachLaden(); }
    bool notStored(const GridEdit& edit, const DataError& error) override;
};
