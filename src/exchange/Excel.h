#pragma once

#include "platform/grid/Grid.h"

/// Saves a list as an Excel file, as the user sees it: its visible columns with their titles and formats, all
/// rows. Numbers and dates can be computed with there; the titles stay in sight.
///
///     if (Export_Excel(*fgrid, "C:\\Daten\\Rechnungen")) pane->hide();
///
/// The file always ends in ".xlsx". Asks before it replaces one. False when there is no new file then; the
/// user has been told why.
bool Export_Excel(const Grid& liste, const QString& datei);

/// The same without questions; what fails is an Error.
void Excel_schreiben(const Grid& liste, const QString& datei);
