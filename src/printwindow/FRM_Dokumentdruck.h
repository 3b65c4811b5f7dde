#pragma once

#include "platform/grid/Grid.h"
#include "printwindow/Druckauftrag.h"

#include <QGroupBox>
#include <QPointer>

class CheckBox;
class Vorgang_VSPreview;

/// Asks what to print of documents, and how many copies with which page layout; then prints them or shows
/// them first.
///
///     rahmen->Laden("Rechnung");
///     on(rahmen, &FRM_Dokumentdruck::gewaehlt, this, [this](bool vorschau) {
///         if (rahmen->Drucken_Dokumente({.Druckform = "Rechnung", .ids = {17}}, vorschau))
///             Pic_rand->hide();
///     });
class FRM_Dokumentdruck : public QWidget, private GridListener {
    Q_OBJECT
public:
    explicit FRM_Dokumentdruck(QWidget* parent = nullptr);
    /// Closes the windows that still show what was printed last.
    ~FRM_Dokumentdruck() override;

    /// What can be printed of a kind of document.
    void Laden(const QString& Druckform);
    /// Prints what the user has ticked of these documents; false when there is still something to choose.
    /// Printing dunning letters "mit Erhöhung" raises the level of their invoices.
    bool Drucken_Dokumente(const Druckauftrag& dokumente, bool vorschau);

Q_SIGNALS:
    void gewaehlt(bool vorschau);

private:
    void Laden_Druckkopien();
    void validate(GridEdit& edit) override;
    QList<Druckauftrag> Ausgaben(const Druckauftrag& dokumente) const;
    void Vorschau_schliessen();

    QGroupBox* FRM_Umfang;
    CheckBox *Chk_Anschreiben, *Chk_kurz, *Chk_ausfuehrlich;
    Grid* Grid_Kopien;
    QList<QPointer<Vorgang_VSPreview>> oVorschau;
};
