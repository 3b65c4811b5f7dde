#pragma once

#include "platform/forms/Window.h"

/// Settings of the documents: last numbers, number formats, and the texts before and after the positions.
///
///     (new FRM_Rechnungstexte)->openModal();
class FRM_Rechnungstexte : public Window {
    Q_OBJECT
public:
    FRM_Rechnungstexte();
};
