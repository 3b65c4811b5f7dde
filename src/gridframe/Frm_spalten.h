#pragma once

#include "gridframe/cFeldliste.h"
#include "platform/grid/Grid.h"

#include <QGroupBox>

class ComboBox;

/// The panel of print windows in which the user ticks the printed columns, types their widths, "*1200" for
/// one that takes its share of the page, and chooses a page layout.
///
///     rahmen->zeigen(felder);
///     Pic_rand->show(rahmen, ort);
///     on(rahmen, &Frm_spalten::bestaetigt, this, [this] { rahmen->uebernehmen(felder); ... });
class Frm_spalten : public QGroupBox, private GridListener {
    Q_OBJECT
public:
    explicit Frm_spalten(QWidget* parent = nullptr);

    void zeigen(const cFeldliste& felder);
    /// For the print alone: the list on the screen stays as it is.
    void uebernehmen(cFeldliste& felder) const;
    QString Drucklayout() const;
    void setDrucklayout(const QString& name);

Q_SIGNALS:
    void bestaetigt();

private:
    void validate(GridEdit& edit) override;

    Grid* Spaltengrid;
    ComboBox* Cb_drucker;
};
