#pragma once

#include "parts/Planungslisten.h"
#include "printwindow/Druckauftrag.h"

// What should not go out unnoticed: articles that were not found, invoices that are no longer open as their
// reminder says, and files that the settings name but nobody finds any more, so that letterhead or closing
// text may be missing.

/// A line for each; none: nothing speaks against printing.
QStringList Druckbedenken(const QString& Drucklayout, const Druckauftrag& auftrag);
QStringList Druckbedenken(const QString& Drucklayout, const Planungsauftrag& auftrag);

/// Tells them in one question; false: the user would rather mend them first.
bool Trotzdem_drucken(QStringList bedenken);
