#pragma once

#include "platform/richtext/RichText.h"

// How a text fits on paper. All in twips.

double Texthoehe(const RichText& text, double breite);
/// Whether a line ends there for want of room.
bool bricht_um(const RichText& text, double breite);

/// The narrowest width at which the text, set at `breite` with that many lines, still breaks alike. One that
/// needs more lines on paper than on the screen gets a little more room.
double min_width_rtf(const RichText& text, double breite, int zeilen);
