#include "platform/print/PrintOutput.h"

#include "platform/files/Files.h"
#include "platform/text/Error.h"

#include <QBuffer>
#include <QPdfWriter>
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

void print(const PrintDocument& document, const PrintOrder& order) {
    const QPrinterInfo info = printerOf(order.printer);
    if (info.isNull() && !order.printer.isEmpty())
        throw Error(QString("Den Drucker „%1“ gibt es auf diesem Rechner nicht.").arg(order.printer));
    if (info.isNull())
        throw Error("Es ist kein Drucker eingerichtet.");
    const int last = document.pageCount();
    const int from = qMax(1, order.fromPage);
    const int to = order.toPage <= 0 ? last : qMin(order.toPage, last);
    if (from > to)
        throw Error("Das Dokument hat keine solchen Seiten.");

    // The print system's own program tells when a job is refused; Qt's printer class does not.
    QProcess job;
    job.start("lp",
              {"-d", info.printerName(), "-n", QString::number(qMax(1, order.copies)), "-t", document.name(),
               "-o", "collate=true", "-o", "print-scaling=none", "-o", "media=" + document.pageSize().key()});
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
