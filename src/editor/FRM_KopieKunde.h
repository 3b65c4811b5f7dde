#pragma once

#include "gridframe/cl_flexgrid.h"

class Label;
class OptionButton;

/// Asks for whom the open document is copied, or whose it is to be.
class FRM_KopieKunde : public QWidget {
    Q_OBJECT
public:
    explicit FRM_KopieKunde(QWidget* parent = nullptr);
    /// Names the document and marks the customer; without one the copy begins without, too.
    void Laden(const QString& vorgang, qint64 id_Kunde);

Q_SIGNALS:
    void Kopieren(qint64 id_Kunde); ///< 0: for a new customer
    void Kunde_wechseln(qint64 id_Kunde);

private:
    void Kunde_markieren();
    void weiter();

    Label* Lb_Kopie;
    Grid* Kundegrid;
    std::array<OptionButton*, 3> opt_kundenkopie; ///< new customer, the marked one, change of customer
    std::unique_ptr<cl_flexgrid> Kundenliste_;
};
