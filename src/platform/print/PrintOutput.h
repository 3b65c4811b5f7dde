#pragma once

#include "platform/print/PrintDocument.h"

#include <QPageRanges>
#include <QPrinter>
#include <QStringList>

/// Where recorded pages go, and which printers there are: none when the print system stays silent.
///
///     PrintDocument document(paperOf(layout.Druckername));
///     ...
///     print(document, {.printer = layout.Druckername, .copies = 2});

QStringList printerNames();
QString defaultPrinter(); ///< "" when there is none
QString noPrinter();      ///< why, for the user
bool printersUnknown();   ///< the print system has not answered yet

/// The paper in a printer; "" or an unknown name: in the default printer. Without any printer A4, and a
/// word when that is because the print system is silent.
QPageSize paperOf(const QString& printer = {});

struct PrinterAbilities {
    QList<QPrinter::DuplexMode> duplex = {};
    QPrinter::DuplexMode usualDuplex = QPrinter::DuplexNone;
    bool color = false;
    bool usuallyGrey = false;
};
PrinterAbilities abilitiesOf(const QString& printer);

struct PrintOrder {
    QString printer = {};     ///< "": the default printer
    int copies = 1;           ///< 0 prints one, too
    QPageRanges pages = {};   ///< none: all
    QStringList options = {}; ///< in the words of the print system: "sides=two-sided-long-edge"
    QString file = {};        ///< a PDF file in place of any printer
};
/// An Error when there is no such printer or it does not take the pages.
void print(const PrintDocument& document, const PrintOrder& order = {});

/// Real, searchable text; the file is replaced safely.
void writePdf(const PrintDocument& document, const QString& path);
/// Asks for the path of a PDF file, and again before one that exists is replaced; "" when the user gave up.
QString askForPdf(const QString& name, const QString& folder);
