#include "platform/print/PrintOutput.h"

#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Error.h"

#include <QBuffer>
#include <QCoreApplication>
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

QByteArray pdfOf(const PrintDocument& document, const QPageRanges& pages) {
    QList<int> printed;
    for (int page = 1; page <= document.pageCount(); ++page)
        if (pages.isEmpty() || pages.contains(page))
            printed << page;
    if (printed.isEmpty())
        throw Error("Das Dokument hat keine solchen Seiten.");
    QBuffer pdf;
    pdf.open(QIODevice::WriteOnly);
    QPdfWriter writer(&pdf);
    writer.setTitle(document.name());
    writer.setCreator(QCoreApplication::applicationName());
    writer.setPageSize(document.pageSize());
    writer.setPageMargins({});
    writer.setResolution(1440);
    QPainter painter(&writer);
    for (const int page : std::as_const(printed)) {
        if (page != printed.first())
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
    const QByteArray pdf = pdfOf(document, order.pages);
    if (!order.file.isEmpty())
        return files::writeBytes(order.file, pdf);
    const QPrinterInfo info = printerOf(order.printer);
    if (info.isNull() && !order.printer.isEmpty())
        throw Error(QString("Den Drucker „%1“ gibt es auf diesem Rechner nicht.").arg(order.printer));
    if (info.isNull())
        throw Error(noPrinter);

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
    job.write(pdf);
    job.closeWriteChannel();
    constexpr int patience = 60'000;
    if (!job.waitForFinished(patience) || job.exitStatus() != QProcess::NormalExit || job.exitCode() != 0) {
        const QString reason = QString::fromLocal8Bit(job.readAllStandardError()).trimmed();
        throw Error(
            QString("Der Drucker „%1“ nimmt das Dokument nicht an.\r%2").arg(info.printerName(), reason));
    }
}

void writePdf(const PrintDocument& document, const QString& path) {
    files::writeBytes(path, pdfOf(document, {}));
}

QString askForPdf(const QString& name, const QString& folder) {
    const QString path = Dialogs::current().saveFile({.title = "Als PDF speichern",
                                                      .folder = folder,
                                                      .name = name + ".pdf",
                                                      .filter = "PDF Datei(*.pdf)",
                                                      .suffix = "pdf"});
    const bool keep =
        !path.isEmpty() && files::fileExists(path) && !ask("Datei existiert bereits, überschreiben ?");
    return keep ? QString() : path;
}
