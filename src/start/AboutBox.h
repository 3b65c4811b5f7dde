#pragma once

#include "platform/forms/Window.h"

/// What program this is, and on which database it works.
class AboutBox : public Window {
    Q_OBJECT
public:
    AboutBox();
};
