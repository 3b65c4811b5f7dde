#pragma once

#include "platform/print/PrintOutput.h"

/// Asks on which printer, how often and which pages to print, or for a PDF file, which is proposed as `name`
/// in this folder. No order when the user gave up.
///
///     if (const auto order = askForPrinter("Preisliste 01.1", folder))
///         print(document, *order);
std::optional<PrintOrder> askForPrinter(const QString& name, const QString& folder);
