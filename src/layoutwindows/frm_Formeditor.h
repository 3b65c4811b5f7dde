#pragma once

#include "platform/forms/Window.h"
#include "shell/Einstellungen.h"

/// The letterhead editor: texts, pictures, the logo's box and the border line are placed on a sheet that shows
/// the margins of a page layout.
///
///     auto* editor = new frm_Formeditor(Laden_Drucklayout(), "C:\\Druckvorlagen\\Briefpapier.flt", this);
///     editor->openModal();
///     if (editor->Edit_FormLayout != bisher) ...
class frm_Formeditor : public Window {
    Q_OBJECT
public:
    /// `datei`: the letterhead to edit; "" begins a new one.
    explicit frm_Formeditor(const Drucklayout& blatt, const QString& datei = {}, QWidget* owner = nullptr);

    /// The file last opened or saved; "" for a letterhead without one.
    QString Edit_FormLayout;
    /// As handed over, with AdrMarginTop and NumMarginTop as they stood at the last saving.
    Drucklayout Drucklayout_Werte;
};
