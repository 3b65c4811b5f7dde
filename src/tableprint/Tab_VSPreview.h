#pragma once

#include "platform/print/PreviewWindow.h"
#include "tableprint/cl_Seitendruck.h"

#include <QPointer>

class FloatingPanel;
class Frm_spalten;

/// Prints what a list shows, with the columns that the user chooses. Each print opens a window of its own.
///
///     (new Tab_VSPreview)->Drucken_Tabelle(*Journal);            // to look at first
///     (new Tab_VSPreview(false))->Drucken_Tabelle(*Journal);     // straight to the printer
class Tab_VSPreview : public PreviewWindow {
    Q_OBJECT
public:
    explicit Tab_VSPreview(bool preview = true);
    /// The chosen columns are kept in the list's `felder` for its next print.
    void Drucken_Tabelle(cl_flexgrid& liste, const QString& titel = {});

private:
    void Ausdruck_erstellen(const QString& Drucklayout);
    void Spalten_waehlen();
    void Spalten_uebernehmen();

    QPointer<cl_flexgrid> Liste_;
    Drucktabelle Tabelle_;
    FloatingPanel* Pic_rand;
    Frm_spalten* Spalten_;
};
