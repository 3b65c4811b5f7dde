#pragma once

#include "platform/print/PrintDocument.h"

#include <QStringList>

/// Where recorded pages go, and which printers there are.
///
///     PrintDocument document(paperOf(layout.Druckername));
///     ...
///     print(document, {.printer = layout.Druckername, .copies = 2});

QStringList printerNames();
QString defaultPrinter(); ///< "" when there is none

/// The paper in a printer; "" or an unknown name: in the default printer. Without any printer A4.
QPageSize paperOf(const QString& printer = {});

struct PrintOrder {
    QString printer = {}; ///< "": the default printer
    int copies = 1;       ///< 0 prints one, too
    int fromPage = 1;
    int toPage = 0;           ///< 0: the last
    QStringList options = {}; ///< in the words of the print system: "sides=two-sided-long-edge"
    QString file = {};        ///< a PDF file in place of any printer
};
/// The system's print dialog; no order when the user gave up. `name` is proposed for a file.
std::optional<PrintOrder> askForPrinter(const QString& name);
/// An Error when there is no such printer or it does not take the pages.
void print(const PrintDocument& document, const PrintOrder& order = {});

/// Real, searchable text; the file is replaced safely.
void writePdf(const PrintDocument& document, const QString& path);
