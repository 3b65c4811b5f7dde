#include "platform/print/PrintOutput.h"

#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Error.h"

#include <QBuffer>
#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QDir>
#include <QFile>
#include <QPdfWriter>
#include <QPrinterInfo>
#include <QProcess>
#include <QRegularExpression>

#include <atomic>
#include <future>
#include <thread>

namespace {

std::atomic_bool asking = false; ///< also while a question hangs
bool toldOfSilence = false;
const QString silence = "Der Druckserver antwortet nicht.\r";

void paintWhileWaiting() {
    showLateStep("Warten auf den Druckserver ...");
    repaintNow();
}

/// Every question to the print system goes through here: its server may accept one and answer after minutes
/// or never. Nothing after a few seconds, and at once as long as an earlier question hangs. A print has more
/// patience, first with the earlier one, then with its own.
template<class Question>
auto answerTo(Question question, bool forPrint = false) -> std::optional<decltype(question())> {
    using namespace std::chrono_literals;
    const BusyPointer busy;
    const auto patience = forPrint ? 20s : 0s;
    QDeadlineTimer end(patience);
    const auto waitOn = [&] {
        if (end.hasExpired())
            return false;
        paintWhileWaiting();
        std::this_thread::sleep_for(20ms);
        return true;
    };
    while (asking.exchange(true))
        if (!waitOn())
            return {};
    end.setRemainingTime(patience);
    std::packaged_task<decltype(question())()> task([question = std::move(question)] {
        auto answer = question();
        asking = false;
        return answer;
    });
    auto answer = task.get_future();
    std::thread(std::move(task)).detach(); // nobody could end it, and the program must not wait for it
    while (answer.wait_for(forPrint ? 0s : 4s) != std::future_status::ready)
        if (!waitOn())
            return {};
    if (!forPrint) // a window may still wait in vain
        toldOfSilence = false;
    return answer.get();
}

struct Printer {
    QString name; ///< "" when there is none
    QPageSize paper;
    PrinterAbilities abilities;
    QString doubt; ///< why another one may be meant
};

/// The user's default, also when it is not there: a printer of the network leaves the list while it is
/// switched off.
QString chosenPrinter() {
    static const QRegularExpression name("^Default (\\S+)", QRegularExpression::MultilineOption);
    QFile choice(QDir::homePath() + "/.cups/lpoptions");
    return choice.open(QIODevice::ReadOnly) ? name.match(QString::fromUtf8(choice.readAll())).captured(1)
                                            : QString();
}

/// Nothing when the print system is silent.
std::optional<Printer> printerOf(const QString& name, bool forPrint = false) {
    const auto question = [name] {
        QPrinterInfo info = name.isEmpty() ? QPrinterInfo::defaultPrinter() : QPrinterInfo::printerInfo(name);
        QString doubt;
        if (name.isEmpty() && info.isNull()) {
            const QStringList names = QPrinterInfo::availablePrinterNames();
            info = QPrinterInfo::printerInfo(names.value(0));
            const QStringList variants = names.filter("/"); // "HP/Letterhead": HP with other settings
            if (const QString chosen = chosenPrinter(); !chosen.isEmpty())
                doubt = QString("Der Standarddrucker „%1“ ist nicht erreichbar.").arg(chosen);
            else if (names.size() - variants.size() > 1)
                doubt = "Es ist kein Standarddrucker gewählt, oder er ist ausgeschaltet.";
        }
        return Printer{info.printerName(),
                       info.defaultPageSize(),
                       {.duplex = info.supportedDuplexModes(),
                        .usualDuplex = info.defaultDuplexMode(),
                        .color = info.supportedColorModes().contains(QPrinter::Color),
                        .usuallyGrey = info.defaultColorMode() == QPrinter::GrayScale},
                       doubt};
    };
    return answerTo(question, forPrint);
}

/// Two-sided, the back of a document's last sheet stays empty.
QByteArray pdfOf(const PrintDocument& document, const QPageRanges& pages, bool twoSided = false) {
    constexpr int empty = 0;
    QList<int> printed;
    for (int page = 1; page <= document.pageCount(); ++page) {
        if (!pages.isEmpty() && !pages.contains(page))
            continue;
        if (twoSided && printed.size() % 2 == 1 && document.sheets().contains(page))
            printed << empty;
        printed << page;
    }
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
        if (page == empty)
            continue;
        document.paintPage(painter, page);
        if (page % 20 == 0)
            showLateStep(QString("Seite %1 wird ausgegeben ...").arg(page));
    }
    painter.end();
    return pdf.data();
}

} // namespace

QStringList printerNames() {
    return answerTo(&QPrinterInfo::availablePrinterNames).value_or(QStringList());
}

QString defaultPrinter() {
    return printerOf({}).value_or(Printer()).name;
}

QString noPrinter() {
    return asking ? silence + "Bitte versuchen Sie es später noch einmal."
                  : "Es ist kein Drucker eingerichtet.\r"
                    "Bitte richten Sie ihn zuerst in den Einstellungen des Rechners ein.\r"
                    "Die Vorschau und PDF-Dateien von Dokumenten gehen auch ohne ihn.";
}

bool printersUnknown() {
    return asking;
}

QPageSize paperOf(const QString& printer) {
    std::optional<Printer> known = printerOf(printer);
    if (known && known->name.isEmpty() && !printer.isEmpty())
        known = printerOf({});
    if (!known && !std::exchange(toldOfSilence, true))
        say(silence + "Bis er es wieder tut, gilt A4 als Papier. Vorschau und PDF-Dateien gehen weiterhin.");
    // Many drivers come with American Letter as their default, which nobody here puts into a printer.
    const bool usable =
        known && known->doubt.isEmpty() && known->paper.isValid() && known->paper.id() != QPageSize::Letter;
    return usable ? known->paper : QPageSize(QPageSize::A4);
}

PrinterAbilities abilitiesOf(const QString& printer) {
    return printerOf(printer).value_or(Printer()).abilities;
}

void print(const PrintDocument& document, const PrintOrder& order) {
    if (!order.file.isEmpty())
        return files::writeBytes(order.file, pdfOf(document, order.pages));
    const std::optional<Printer> known = printerOf(order.printer, true);
    const QString printer = known.value_or(Printer()).name;
    if (known && printer.isEmpty() && !order.printer.isEmpty())
        throw Error(QString("Den Drucker „%1“ gibt es auf diesem Rechner nicht.").arg(order.printer));
    if (printer.isEmpty())
        throw Error(noPrinter());
    if (!known->doubt.isEmpty()) {
        static QString agreed; // a command may print many documents
        const QString question = known->doubt + "\rAuf dem Drucker „" + printer + "“ drucken ?";
        if (question != agreed && !ask(question))
            throw Error(
                "Es wurde nichts gedruckt.\r"
                "Den Standarddrucker wählen Sie im Startfenster unter „Dokument“, „Standarddrucker“.");
        agreed = question;
    }
    const bool twoSided = known->abilities.usualDuplex != QPrinter::DuplexNone;
    const QByteArray pdf = pdfOf(document, order.pages, twoSided);

    // The print system's own program tells when a job is refused; Qt's printer class does not.
    QStringList arguments{"-d", printer, "-n", QString::number(qMax(1, order.copies)), "-t", document.name()};
    const QString paper = document.pageSize().key();
    // A page size that the user has set for this printer would go before the medium.
    QStringList common{"collate=true", "print-scaling=none", "media=" + paper, "PageSize=" + paper};
    if (!twoSided && !document.sheets().isEmpty()) // else a printer may follow a setting of its own
        common << "sides=one-sided";
    for (const QString& option : common + order.options)
        arguments << "-o" << option;
    QProcess job;
    job.start("lp", arguments);
    if (!job.waitForStarted())
        throw Error("Zum Drucken fehlt das Programm „lp“ (Paket cups-client).");
    job.write(pdf);
    job.closeWriteChannel();
    const QDeadlineTimer end(60'000);
    while (!job.waitForFinished(20) && job.state() != QProcess::NotRunning && !end.hasExpired())
        paintWhileWaiting();
    if (job.state() != QProcess::NotRunning || job.exitStatus() != QProcess::NormalExit
        || job.exitCode() != 0) {
        const QString reason = QString::fromLocal8Bit(job.readAllStandardError()).trimmed();
        throw Error(QString("Der Drucker „%1“ nimmt das Dokument nicht an.\r%2").arg(printer, reason));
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
    const bool keep = !path.isEmpty() && files::fileExists(path)
                      && !ask("Datei existiert bereits, überschreiben ?", {}, true);
    return keep ? QString() : path;
}
