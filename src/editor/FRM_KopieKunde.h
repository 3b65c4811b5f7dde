#pragma once

#include "gridframe/cl_flexgrid.h"

class OptionButton;

/// Asks for whom the open document is copied, or whose it is to be.
class FRM_KopieKunde : public QWidget {
    Q_OBJECT
public:
    explicit FRM_KopieKunde(QWidget* parent = nullptr);
    /// Marks the document's customer; without one the copy begins without, too.
    void Laden(qint64 id_Kunde);

Q_SIGNALS:
    void Kopieren(qint64 id_Kunde); ///< 0: for a new customer
    void Kunde_wechseln(qint64 id_Kunde);

private:
    void Kunde_markieren();
    void weiter();

    Grid* Kundegrid;
    std::array<OptionButton*, 3> opt_kundenkopie; ///< new customer, the marked one, change of customer
    std::unique_ptr<cl_flexgrid> Kundenliste_;
};
