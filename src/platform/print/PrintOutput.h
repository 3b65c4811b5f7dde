#pragma once

#include "platform/print/PrintDocument.h"

#include <QStringList>

/// Where recorded pages go. Without any printer the page is A4 and printing is an Error.

QStringList printerNames();
QString defaultPrinter(); ///< "" when there is none

struct PrintOrder {
    QString printer = {}; ///< "" or an unknown name: the default printer
    int copies = 1;       ///< 0 prints one, too
    int fromPage = 1;
    int toPage = 0; ///< 0: the last
};
void print(const PrintDocument& document, const PrintOrder& order = {});

/// Real, searchable text; the file is replaced safely.
void writePdf(const PrintDocument& document, const QString& path);
