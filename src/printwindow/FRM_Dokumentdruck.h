#pragma once

#include "printwindow/Druckauftrag.h"
#include "printwindow/Druckrahmen.h"

#include <QGroupBox>

class CheckBox;
class Label;

/// Asks what to print of documents, and how many copies with which page layout; then prints them or shows
/// them first.
///
///     rahmen->Laden(Beleg::Rechnung);
///     on(rahmen, &FRM_Dokumentdruck::gewaehlt, this, [this](bool vorschau) {
///         if (rahmen->Drucken_Dokumente({.Druckform = Beleg::Rechnung, .ids = {17}}, vorschau))
///             Pic_rand->hide();
///     });
class FRM_Dokumentdruck : public Druckrahmen {
    Q_OBJECT
public:
    explicit FRM_Dokumentdruck(QWidget* parent = nullptr);

    /// Begins a new choice of what to print of a kind of document, or of the one that has this number.
    void Laden(Beleg Druckform, const QString& Nummer = {});
    /// Prints what the user has ticked of these documents; false when there is still something to choose.
    bool Drucken_Dokumente(const Druckauftrag& dokumente, bool vorschau);

private:
    QList<Ausgabe> Ausgaben(const Druckauftrag& dokumente) const;

    QGroupBox* FRM_Umfang;
    CheckBox *Chk_Anschreiben, *Chk_kurz, *Chk_ausfuehrlich;
    Label* Hinweis_;
};
