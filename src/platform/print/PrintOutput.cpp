#include "platform/print/PrintOutput.h"

#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Busy.h"
#include "platform/text/Error.h"

#include <QBuffer>
#include <QPdfWriter>
#include <QPrintDialog>
#include <QPrinter>
#include <QPrinterInfo>
#include <QProcess>

namespace {

/// Null when there is none of that name.
QPrinterInfo printerOf(const QString& name) {
    if (!name.isEmpty())
        return QPrinterInfo::printerInfo(name);
    const QPrinterInfo standard = QPrinterInfo::defaultPrinter();
    return standard.isNull() ? QPrinterInfo::availablePrinters().value(0) : standard;
}

QByteArray pdfOf(const PrintDocument& document, int from, int to) {
    QBuffer pdf;
    pdf.open(QIODevice::WriteOnly);
    QPdfWriter writer(&pdf);
    writer.setTitle(document.name());
    writer.setCreator(QCoreApplication::applicationName());
    writer.setPageSize(document.pageSize());
    writer.setPageMargins({});
    writer.setResolution(1440);
    QPainter painter(&writer);
    for (int page = from; page <= to; ++page) {
        if (page > from)
            writer.newPage();
        document.paintPage(painter, page);
    }
    painter.end();
    return pdf.data();
}

} // namespace

QStringList printerNames() {
    return QPrinterInfo::availablePrinterNames();
}

QString defaultPrinter() {
    return printerOf({}).printerName();
}

QPageSize paperOf(const QString& printer) {
    const QPrinterInfo wanted = printerOf(printer);
    const QPageSize paper = (wanted.isNull() ? printerOf({}) : wanted).defaultPageSize();
    return paper.isValid() ? paper : QPageSize(QPageSize::A4);
}

std::optional<PrintOrder> askForPrinter(const QString& name) {
    QPrinter printer(QPrinter::HighResolution);
    printer.setDocName(name);
    QPrintDialog dialog(&printer, QApplication::activeWindow());
    dialog.setOptions(QPrintDialog::PrintToFile | QPrintDialog::PrintPageRange
                      | QPrintDialog::PrintCollateCopies);
    const UsersTurn turn;
    if (dialog.exec() != QDialog::Accepted)
        return {};
    PrintOrder order{.printer = printer.printerName(), .copies = printer.copyCount()};
    if (dialog.printRange() == QPrintDialog::PageRange) {
        order.fromPage = printer.fromPage();
        order.toPage = printer.toPage();
    }
    if (printer.outputFormat() == QPrinter::PdfFormat)
        order.file = files::pathText(printer.outputFileName());
    if (printer.duplex() == QPrinter::DuplexNone)
        order.options << "sides=one-sided";
    else if (printer.duplex() != QPrinter::DuplexAuto)
        order.options << (printer.duplex() == QPrinter::DuplexShortSide ? "sides=two-sided-short-edge"
                                                                        : "sides=two-sided-long-edge");
    if (printer.colorMode() == QPrinter::GrayScale)
        order.options << "print-color-mode=monochrome";
    return order;
}

void print(const PrintDocument& document, const PrintOrder& order) {
    const int last = document.pageCount();
    const int from = qMax(1, order.fromPage);
    const int to = order.toPage <= 0 ? last : qMin(order.toPage, last);
    if (from > to)
        throw Error("Das Dokument hat keine solchen Seiten.");
    if (!order.file.isEmpty())
        return files::writeBytes(order.file, pdfOf(document, from, to));
    const QPrinterInfo info = printerOf(order.printer);
    if (info.isNull() && !order.printer.isEmpty())
        throw Error(QString("Den Drucker „%1“ gibt es auf diesem Rechner nicht.").arg(order.printer));
    if (info.isNull())
        throw Error("Es ist kein Drucker eingerichtet.");

    // The print system's own program tells when a job is refused; Qt's printer class does not.
    QStringList arguments{"-d", info.printerName(), "-n", QString::number(qMax(1, order.copies)),
                          "-t", document.name()};
    const QStringList common{"collate=true", "print-scaling=none", "media=" + document.pageSize().key()};
    for (const QString& option : common + order.options)
        arguments << "-o" << option;
    QProcess job;
    job.start("lp", arguments);
    if (!job.waitForStarted())
        throw Error("Zum Drucken fehlt das Programm „lp“ (Paket cups-client).");
    job.write(pdfOf(document, from, to));
    job.closeWriteChannel();
    constexpr int patience = 60'000;
    if (!job.waitForFinished(patience) || job.exitStatus() != QProcess::NormalExit || job.exitCode() != 0) {
        const QString reason = QString::fromLocal8Bit(job.readAllStandardError()).trimmed();
        throw Error(
            QString("Der Drucker „%1“ nimmt das Dokument nicht an.\r%2").arg(info.printerName(), reason));
    }
}

void writePdf(const PrintDocument& document, const QString& path) {
    files::writeBytes(path, pdfOf(document, 1, document.pageCount()));
}
