#include "platform/print/PrintOutput.h"

#include "platform/files/Files.h"
#include "platform/text/Error.h"

#include <QBuffer>
#include <QPdfWriter>
#include <QPrinter>
#include <QPrinterInfo>

namespace {

QPrinterInfo printerOf(const QString& name) {
    const QPrinterInfo wanted = name.isEmpty() ? QPrinterInfo() : QPrinterInfo::printerInfo(name);
    if (!wanted.isNull())
        return wanted;
    const QPrinterInfo standard = QPrinterInfo::defaultPrinter();
    return standard.isNull() ? QPrinterInfo::availablePrinters().value(0) : standard;
}

/// Draws pages on a printer or a PDF file. False when it does not take them.
template<class Device>
bool draw(Device& device, const PrintDocument& document, int from, int to) {
    device.setPageSize(document.pageSize());
    device.setPageMargins({});
    device.setResolution(1440);
    QPainter painter;
    if (!painter.begin(&device))
        return false;
    for (int page = from; page <= to; ++page) {
        if (page > from && !device.newPage())
            return false;
        document.paintPage(painter, page);
    }
    return painter.end();
}

} // namespace

QStringList printerNames() {
    return QPrinterInfo::availablePrinterNames();
}

QString defaultPrinter() {
    return printerOf({}).printerName();
}

QPageSize paperOf(const QString& printer) {
    const QPageSize paper = printerOf(printer).defaultPageSize();
    return paper.isValid() ? paper : QPageSize(QPageSize::A4);
}

void print(const PrintDocument& document, const PrintOrder& order) {
    const QPrinterInfo info = printerOf(order.printer);
    if (info.isNull())
        throw Error("Es ist kein Drucker eingerichtet.");
    const int last = document.pageCount();
    const int from = qMax(1, order.fromPage);
    const int to = order.toPage <= 0 ? last : qMin(order.toPage, last);
    if (from > to)
        throw Error("Das Dokument hat keine solchen Seiten.");

    QPrinter printer(info, QPrinter::HighResolution);
    printer.setFullPage(true);
    printer.setDocName(document.name());
    printer.setCopyCount(qMax(1, order.copies));
    printer.setCollateCopies(true);
    if (!draw(printer, document, from, to) || printer.printerState() == QPrinter::Error)
        throw Error(QString("Der Drucker „%1“ nimmt das Dokument nicht an.").arg(info.printerName()));
}

void writePdf(const PrintDocument& document, const QString& path) {
    QBuffer pdf;
    pdf.open(QIODevice::WriteOnly);
    QPdfWriter writer(&pdf);
    writer.setTitle(document.name());
    writer.setCreator(QCoreApplication::applicationName());
    if (!draw(writer, document, 1, document.pageCount()))
        throw Error(QString("Die Datei „%1“ kann nicht geschrieben werden.").arg(path));
    files::writeBytes(path, pdf.data());
}
